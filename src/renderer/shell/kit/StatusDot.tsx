import type { CSSProperties } from 'react';
import type { Status } from '../../../domain/records.ts';

export interface StatusDotProps {
  status: Status;
  /** In pixels. */
  size: number;
  /** The colour of the surface under the dot. */
  ring?: string;
}

/** Four shapes as well as four colours: full disc, half disc, bar, ring. */
export const StatusDot = ({ status, size, ring }: StatusDotProps) => (
  <i
    className="kit-status"
    data-status={status === 'invisible' ? 'offline' : status}
    style={{ '--dot': `${size}px`, '--ring': ring } as CSSProperties}
  />
);
