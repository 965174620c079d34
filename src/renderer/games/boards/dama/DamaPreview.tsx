/*
 * Draws a small fixed position as one SVG: frame, light field, dark squares as a single path, then
 * the pieces with their crowns. It takes no game state, so the picker and the lobby can both show
 * it.
 */
import { SmallDisc } from '../wood/index.ts';
import './dama.css';

/** Column, row from the top, seat, and whether it is a king. */
const PIECES = [
  [0, 0, 1],
  [1, 0, 1],
  [3, 0, 1],
  [4, 1, 1],
  [2, 1, 1, 'king'],
  [1, 2, 0],
  [3, 3, 0],
  [4, 3, 0],
  [5, 3, 0],
  [0, 3, 0, 'king'],
] as const;

/**
 * Six columns by four rows, counted along each row: place 7 becomes [1, 1].
 */
const SQUARES = Array.from({ length: 24 }, (_, place) => [place % 6, Math.floor(place / 6)] as const);

/** Its picture in the picker. */
export const DamaPreview = () => (
  <svg className="dama-preview" width="114" height="79" viewBox="0 0 130 90" aria-hidden>
    <rect width="130" height="90" rx="9" fill="#5b3a20" />
    <path fill="#e0bd88" d="M11 9h108v72H11z" />
    <path
      fill="#b07c49"
      d={SQUARES.filter(([column, row]) => (column + row) % 2)
        .map(([column, row]) => `M${11 + 18 * column} ${9 + 18 * row}h18v18h-18z`)
        .join('')}
    />
    {PIECES.map(([column, row, seat, king]) => {
      // Centre of an 18-unit square: the field starts at 11, 9 and half a square is 9. Column 3,
      // row 0 gives 74, 18.
      const [x, y] = [20 + 18 * column, 18 + 18 * row];
      return (
        <g key={`${x} ${y}`}>
          <SmallDisc seat={seat} x={x} y={y} radius={7} />
          {king && (
            <path
              className="crown"
              d={`M${x - 3} ${y + 2}l-1-4 2.5 1.5L${x} ${y - 3.5}l1.5 3 2.5-1.5-1 4z`}
            />
          )}
        </g>
      );
    })}
  </svg>
);
