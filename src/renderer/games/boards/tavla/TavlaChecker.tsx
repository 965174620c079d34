import { Disc } from '../wood/index.ts';
import { TAVLA_GEOMETRY } from './geometry.ts';

/** Around the origin; `label` tells how many lie there. */
export const TavlaChecker = ({ seat, label }: { seat: number; label?: number }) => (
  <>
    <Disc seat={seat} radius={TAVLA_GEOMETRY.checker} />
    {label !== undefined && (
      <text y="7.5" className={seat ? 'count on-ebony' : 'count'}>
        {label}
      </text>
    )}
  </>
);

/** Seen from its edge. */
export const BorneOffChecker = ({ seat }: { seat: number }) => (
  <rect x="-23" y="-6" width="46" height="12" rx="4" className={seat ? 'edge-on ebony' : 'edge-on'} />
);
