/*
 * Puts a server's picture into a square whose corners and letters grow with it: the default of 48
 * pixels gives a radius of 16 and a font size of 17.28.
 */
import type { Server } from '../../../domain/records.ts';
import { ServerPicture } from '../../shell/rail/index.ts';

/**
 * Only these three fields are needed, so a caller without a whole server record can use it too.
 */
interface ServerIconProps {
  server: Pick<Server, 'name' | 'icon' | 'icon_color'>;
  /** Pixels. */
  size?: number;
}

/** A server's picture as it stands beside its name. */
export const ServerIcon = ({ server, size = 48 }: ServerIconProps) => (
  <span
    className="grid flex-none overflow-hidden font-bold [&>*]:size-full [&>*]:min-h-0"
    style={{ width: size, height: size, borderRadius: Math.round(size / 3), fontSize: size * 0.36 }}
  >
    <ServerPicture server={server} />
  </span>
);
