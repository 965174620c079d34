/** Where everything lies on the board, in hundredths of its width unless told otherwise. */
import { EMLAK_BOARD } from '../../../../domain/games/emlak-board.ts';

type Side = 'bottom' | 'left' | 'top' | 'right';
/** Quarter turns clockwise. */
export type Rotation = 0 | 1 | 2 | 3;

/** Units along an edge: the corners are half as wide again as the other squares. */
const EMLAK_BOARD_UNITS = 12;
export const EMLAK_TILT_DEG = 24;
export const EMLAK_DIE_SIZE = 5.6;

/** From where to where a row or column goes, in units. */
const boardLineSpan = (line: number): readonly [from: number, to: number] =>
  line === 0 ? [0, 1.5] : line === 10 ? [10.5, 12] : [line + 0.5, line + 1.5];

interface SquarePosition {
  row: number;
  column: number;
  side: Side;
  isCorner: boolean;
}

export function boardSquarePosition(sq: number, rot: Rotation): SquarePosition {
  const place = (sq + 10 * rot) % EMLAK_BOARD.length;
  const along = place % 10;
  const isCorner = along === 0;
  if (place < 10) return { row: 10, column: 10 - along, side: 'bottom', isCorner };
  if (place < 20) return { row: 10 - along, column: 0, side: 'left', isCorner };
  if (place < 30) return { row: 0, column: along, side: 'top', isCorner };
  return { row: along, column: 10, side: 'right', isCorner };
}

const percent = (units: number): number => (units / EMLAK_BOARD_UNITS) * 100;

export function squareCenter(sq: number, rot: Rotation): { x: number; y: number } {
  const { row, column } = boardSquarePosition(sq, rot);
  const middle = (line: number) => {
    const [from, to] = boardLineSpan(line);
    return percent((from + to) / 2);
  };
  return { x: middle(column), y: middle(row) };
}

/** The left and top of a square's box, its width and its height. */
export function squareBox(sq: number, rot: Rotation) {
  const { row, column } = boardSquarePosition(sq, rot);
  const [left, right] = boardLineSpan(column);
  const [top, bottom] = boardLineSpan(row);
  return {
    left: `${percent(left)}%`,
    top: `${percent(top)}%`,
    width: `${percent(right - left)}%`,
    height: `${percent(bottom - top)}%`,
  };
}

type Offset = readonly [x: number, y: number];

/** By the number of pawns on a square, in seat order. */
export const TOKEN_OFFSETS: readonly (readonly Offset[])[] = [
  [],
  [[0, 0]],
  [
    [-1.6, 0],
    [1.6, 0],
  ],
  [
    [-1.6, -1.2],
    [1.6, -1.2],
    [0, 1.4],
  ],
  [
    [-1.6, -1.4],
    [1.6, -1.4],
    [-1.6, 1.4],
    [1.6, 1.4],
  ],
  [
    [-2, -1.4],
    [0, -1.4],
    [2, -1.4],
    [-1, 1.4],
    [1, 1.4],
  ],
  [
    [-2, -1.4],
    [0, -1.4],
    [2, -1.4],
    [-2, 1.4],
    [0, 1.4],
    [2, 1.4],
  ],
];

/** The squares whose middles a pawn passes, the first one included and the last one not. */
export const squaresPassed = (from: number, steps: number): number[] =>
  Array.from({ length: Math.abs(steps) }, (_, step) => {
    const sq = from + Math.sign(steps) * step;
    return (sq + EMLAK_BOARD.length) % EMLAK_BOARD.length;
  });

/** Middles of the pips, in hundredths of a face. */
export const DIE_PIPS: Record<number, readonly Offset[]> = {
  1: [[50, 50]],
  2: [
    [27, 27],
    [73, 73],
  ],
  3: [
    [27, 27],
    [50, 50],
    [73, 73],
  ],
  4: [
    [27, 27],
    [73, 27],
    [27, 73],
    [73, 73],
  ],
  5: [
    [27, 27],
    [73, 27],
    [27, 73],
    [73, 73],
    [50, 50],
  ],
  6: [
    [27, 25],
    [73, 25],
    [27, 50],
    [73, 50],
    [27, 75],
    [73, 75],
  ],
};

/** How a die is turned to show a value: degrees about X and Y. */
export const DIE_ROTATIONS: Record<number, Offset> = {
  1: [0, 0],
  2: [0, -90],
  3: [-90, 0],
  4: [90, 0],
  5: [0, 90],
  6: [0, 180],
};
