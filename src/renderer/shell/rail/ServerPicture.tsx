import type { CSSProperties } from 'react';
import type { Server } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { joinClassNames } from '../../core/classes.ts';
import { useFailedPicture } from '../../core/failed-picture.ts';
import { graphemes, initials } from '../../core/text.ts';

/** A server's icon, or the letters of its name on its colour. It takes its size from the style around it. */
export function ServerPicture({
  server,
  short,
  className,
}: {
  server: Pick<Server, 'name' | 'icon' | 'icon_color'>;
  /** Only the first letter. */
  short?: boolean;
  className?: string;
}) {
  // Remembered with the picture: a new one is tried again.
  const [failed, setFailed] = useFailedPicture();
  const letters = initials(server.name);
  if (server.icon && server.icon !== failed) {
    return (
      <img
        src={artUrl(server.icon)}
        alt=""
        draggable={false}
        className={joinClassNames('server-picture', className)}
        onError={() => setFailed(server.icon!)}
      />
    );
  }
  return (
    <span
      aria-hidden
      className={joinClassNames('server-picture', className)}
      style={{ '--icon': server.icon_color } as CSSProperties}
    >
      {short ? graphemes(letters)[0] : letters}
    </span>
  );
}
