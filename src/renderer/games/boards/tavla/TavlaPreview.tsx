/*
 * Draws a small, fixed picture of a board, which also serves as the art of the lobby. It takes no
 * state: everything comes from constants in units of its own 130 by 90 view box, independent of
 * TAVLA_GEOMETRY.
 */
import { SmallDisc } from '../wood/index.ts';
import './tavla.css';

const COLUMNS = [0, 1, 2, 3, 4, 5];
/**
 * Columns are 18 apart, from 17 to 107; the triangles are 16 wide, which leaves 2 between them.
 */
const middleOf = (column: number): number => 17 + 18 * column;

/**
 * Heights are the centres of the discs: 76, 68, 60 pile up from the bottom edge, 14, 22, 30 down
 * from the top.
 */
const CHECKERS = [
  { seat: 0, column: 0, heights: [76, 68, 60] },
  { seat: 1, column: 3, heights: [76, 68] },
  { seat: 0, column: 5, heights: [14, 22] },
  { seat: 1, column: 1, heights: [14, 22, 30] },
];

/** The places of the pips, by steps from the middle. */
const DICE = [
  {
    place: 'translate(62 37) rotate(-8)',
    pips: [
      [-1, -1],
      [1, -1],
      [0, 0],
      [-1, 1],
      [1, 1],
    ],
  },
  {
    place: 'translate(84 43) rotate(10)',
    pips: [
      [-1, -1],
      [0, 0],
      [1, 1],
    ],
  },
];

/** Its picture in the picker. */
export const TavlaPreview = () => (
  <svg width="114" height="79" viewBox="0 0 130 90" aria-hidden>
    <rect width="130" height="90" rx="9" fill="#5b3a20" />
    <path fill="#1f5a45" d="M8 6h108v78H8z" />
    {COLUMNS.map((column) => {
      const left = middleOf(column) - 8;
      // Colours alternate along a row, and facing triangles differ.
      const [bottom, top] = column % 2 ? ['#8c5530', '#e2c089'] : ['#e2c089', '#8c5530'];
      return (
        <g key={column}>
          <path fill={bottom} d={`M${left} 84l8-34 8 34z`} />
          <path fill={top} d={`M${left} 6l8 34 8-34z`} />
        </g>
      );
    })}
    <path fill="#3b2413" d="M111 6h5v78h-5z" />
    {CHECKERS.flatMap(({ seat, column, heights }) =>
      heights.map((y) => (
        <SmallDisc key={`${column} ${y}`} seat={seat} x={middleOf(column)} y={y} radius={7.6} />
      )),
    )}
    {DICE.map(({ place, pips }) => (
      <g key={place} transform={place}>
        <rect x="-8.5" y="-8.5" width="17" height="17" rx="4" fill="#fdf8ec" />
        {pips.map(([x, y]) => (
          <circle key={`${x} ${y}`} cx={4.4 * x!} cy={4.4 * y!} r="1.5" fill="#221a12" />
        ))}
      </g>
    ))}
  </svg>
);
