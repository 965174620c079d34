/** Seat 0 has the ivory pieces, seat 1 the ebony ones. */
import type { CSSProperties } from 'react';
import { translate } from '../../../core/translate.ts';

const colourOf = (seat: number): string => (seat ? 'ebony' : 'ivory');

export const discName = (seat: number): string => (seat ? translate('Siyah') : translate('Beyaz'));

/** A piece around the origin of a drawing. */
export const Disc = ({ seat, radius }: { seat: number; radius: number }) => (
  <g className={`disc ${colourOf(seat)}`}>
    <circle cy="4" r={radius} />
    <circle r={radius} />
    <circle r={0.72 * radius} />
  </g>
);

/** The colour of a seat beside a name. */
export const DiscIcon = ({ seat, size = 14 }: { seat: number; size?: number }) => (
  <span className={`disc-icon ${colourOf(seat)}`} style={{ '--size': `${size}px` } as CSSProperties} />
);

/** For small pictures, which have no paints of their own. */
export const SmallDisc = ({ seat, x, y, radius }: { seat: number; x: number; y: number; radius: number }) => (
  <g transform={`translate(${x} ${y})`} className={`small-disc ${colourOf(seat)}`}>
    <circle cy="1" r={radius} />
    <circle r={radius} />
    <circle r={0.7 * radius} />
  </g>
);
