/*
 * Draws one GIF as a button, with a muted looping video where there is an mp4 and an image
 * otherwise. Nearness to the view, pointer and focus decide whether the picture is mounted and
 * whether the video plays, while the button holds its place by the stated size.
 */
import { useEffect, useRef, useState } from 'react';
import type { Gif } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { prefersReducedMotion } from '../../shell/kit/index.ts';
import { useIsNear } from './use-is-near.ts';

export interface GifTileProps {
  gif: Gif;
  onPick(gif: Gif): void;
}

const NEAR = 120;

/** A moving picture, which is in the page only near the view. */
export function GifTile({ gif, onPick }: GifTileProps) {
  const { title, preview } = gif;
  const tile = useRef<HTMLButtonElement>(null);
  const video = useRef<HTMLVideoElement>(null);
  const isNear = useIsNear(tile, NEAR);
  const [isLookedAt, setIsLookedAt] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);
  // Read once when the tile mounts, so a later change of the setting reaches new tiles only.
  const [isCalm] = useState(prefersReducedMotion);
  // A focused tile keeps its picture even away from the view. After a failure the picture stays
  // out until the tile mounts again.
  const isShown = !hasFailed && (isNear || isLookedAt);
  const isPlaying = isShown && (isLookedAt || !isCalm);

  // The ref is empty when there is no video, hence the optional calls. A pause before playback has
  // begun also rejects play(), and the empty catch takes that too.
  useEffect(() => {
    // What can't be played shows its first picture.
    if (isPlaying) video.current?.play().catch(() => {});
    else video.current?.pause();
  }, [isPlaying]);

  return (
    <button
      ref={tile}
      type="button"
      title={title}
      aria-label={title ? translate('GIF gönder: {title}', { title }) : translate('GIF gönder')}
      style={{ aspectRatio: Math.min(2.5, Math.max(0.5, 1 / heightRatio(gif))) }}
      onClick={() => onPick(gif)}
      onPointerEnter={() => setIsLookedAt(true)}
      onPointerLeave={() => setIsLookedAt(false)}
      onFocus={() => setIsLookedAt(true)}
      onBlur={() => setIsLookedAt(false)}
    >
      {isShown &&
        (preview.mp4 ? (
          <video
            ref={video}
            src={preview.mp4}
            muted
            loop
            playsInline
            preload={isCalm ? 'metadata' : 'auto'}
            onError={() => setHasFailed(true)}
          />
        ) : (
          <img
            src={preview.url}
            alt=""
            decoding="async"
            draggable={false}
            onError={() => setHasFailed(true)}
          />
        ))}
    </button>
  );
}

/** Of a preview; square where the service doesn't say. */
export const heightRatio = ({ preview: { width, height } }: Gif): number =>
  width && height ? height / width : 1;
