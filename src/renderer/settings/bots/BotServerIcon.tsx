/*
 * Draws a server's picture in a box whose corners and text scale with `size`: 32 pixels give a
 * radius of 11 and text of 12, and the text never goes below 9.
 */
import type { Server } from '../../../domain/records.ts';
import { ServerPicture } from '../../shell/rail/index.ts';

interface Props {
  server: Pick<Server, 'name' | 'icon' | 'icon_color'>;
  /** In pixels. */
  size: number;
}

export const BotServerIcon = ({ server, size }: Props) => (
  <span
    className="bot-server-icon"
    style={{
      width: size,
      height: size,
      borderRadius: Math.round(size / 3),
      fontSize: Math.max(9, Math.round(size * 0.36)),
    }}
  >
    <ServerPicture server={server} />
  </span>
);
