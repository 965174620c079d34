/*
 * Draws a small fixed picture of the battleship sea: grid, two ships, one hit and two misses as
 * dots.
 */
import { ShipShape } from './ships.tsx';

/**
 * Nine vertical lines from x 10 to 90, starting with `M10 0v70`. The edges get none.
 */
const LINES = Array.from({ length: 9 }, (_, place) => `M${10 * (place + 1)} 0v70`).join('');
/**
 * Six horizontal lines from y 10 to 60. One path holds both sets, so the grid is a single element.
 */
const ROWS = Array.from({ length: 6 }, (_, place) => `M0 ${10 * (place + 1)}h100`).join('');

/** Its picture in the picker: a corner of the sea. */
export const BattleshipPreview = () => (
  <svg width="114" height="79" viewBox="0 0 100 69.2" className="sea-preview" aria-hidden>
    <rect width="100" height="70" rx="5" fill="#165474" />
    <path d={LINES + ROWS} stroke="#fff" strokeOpacity="0.18" strokeWidth="0.4" />
    <ShipShape ship={{ x: 1, y: 1, len: 4, dir: 'h' }} own />
    <ShipShape ship={{ x: 9, y: 3, len: 3, dir: 'v' }} own />
    <circle cx="35" cy="15" r="2.9" fill="#ff5a36" />
    <circle cx="35" cy="15" r="1.5" fill="#ffd34d" />
    <path
      d="M33.4 13.4l3.2 3.2M36.6 13.4l-3.2 3.2"
      stroke="#3a0f06"
      strokeWidth="0.9"
      strokeLinecap="round"
    />
    <path d="M45 45h0M75 25h0" stroke="#e4f2f8" strokeWidth="3" strokeLinecap="round" />
  </svg>
);
