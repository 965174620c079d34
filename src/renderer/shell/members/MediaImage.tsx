import { Gamepad2, Music } from 'lucide-react';
import type { ReactNode } from 'react';
import type { Id } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { useFailedPicture } from '../../core/failed-picture.ts';

interface MediaImageProps {
  /** The art. */
  id: Id | null | undefined;
  /** In pixels. */
  size: number;
  /** A cover fills its square, an icon stands on a tile. */
  kind: 'icon' | 'cover';
  /** Without the tile. */
  bare?: boolean;
  /** Shown when there is no picture, or it can't be loaded; without it a glyph of its kind. */
  fallback?: ReactNode;
  className?: string;
}

/** The picture of a game, or of what somebody listens to. */
export function MediaImage({ id, size, kind, bare = false, fallback, className }: MediaImageProps) {
  const Glyph = kind === 'cover' ? Music : Gamepad2;
  const [failed, setFailed] = useFailedPicture();
  const hasPicture = Boolean(id) && id !== failed;
  const isCover = kind === 'cover';
  const onTile = !bare && !(isCover && hasPicture);
  const pictureSize = onTile ? Math.round(size * 0.72) : size;
  return (
    <span
      className={joinClassNames('media-image', onTile && 'tile', className)}
      style={{ width: size, height: size, borderRadius: size <= 18 ? 3 : 6 }}
    >
      {hasPicture ? (
        <img
          src={artUrl(id!)}
          alt=""
          loading="lazy"
          decoding="async"
          draggable={false}
          style={{ width: pictureSize, height: pictureSize, objectFit: isCover ? 'cover' : 'contain' }}
          onError={() => setFailed(id!)}
        />
      ) : (
        (fallback ?? <Glyph size={onTile ? Math.round(size / 2) : size} aria-hidden />)
      )}
    </span>
  );
}
