/*
 * Draws a fixed rack of four tiles, the okey lifted, with a thrown one beside it; i is the React
 * key, so it must be unique within RACK.
 */
import { OkeyTile } from '../okey/OkeyTile.tsx';

const RACK = [
  { i: 0, c: 2, n: 12 },
  { i: 1, c: 2, n: 13 },
  { i: 2, c: 2, n: 1 },
  { i: 3, c: 0, n: 5, j: true },
];

/** Its picture in the picker. */
export const ClassicOkeyPreview = () => (
  <span className="okey-rack-preview" aria-hidden>
    {RACK.map((tile) => (
      <OkeyTile key={tile.i} tile={tile} width={23} className={tile.j ? 'lifted' : undefined} />
    ))}
    <OkeyTile tile={{ i: 4, c: 0, n: 4 }} width={20} className="thrown" />
  </span>
);
