import { Disc } from '../wood/index.ts';
import { DAMA_PIECE_R } from './geometry.ts';

/** Around the origin. */
export const DamaPiece = ({ seat, king }: { seat: number; king: boolean }) => (
  <>
    <Disc seat={seat} radius={DAMA_PIECE_R} />
    {king && (
      <g className="crown">
        <circle r={0.86 * DAMA_PIECE_R} />
        <path d="M-13 6-16-9l9 6 7-11 7 11 9-6-3 15z" />
        <path d="M-15 10h30v5h-30z" />
      </g>
    )}
  </>
);
