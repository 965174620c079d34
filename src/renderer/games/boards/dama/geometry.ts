/** Where squares lie on the drawing. `flip` is for who sits in seat 1: their pieces are at the bottom. */
import type { Point } from '../../kit/index.ts';

export const DAMA_MARGIN = 26;
export const DAMA_CELL = 100;
export const DAMA_BOARD_SIZE = 2 * DAMA_MARGIN + 8 * DAMA_CELL;
export const DAMA_PIECE_R = 37;

/** As the edge of the board has it. */
export const damaSquareName = (square: number): string => `${'abcdefgh'[square & 7]}${(square >> 3) + 1}`;

export function damaSquareCenter(flip: boolean, square: number): Point {
  const [row, column] = [square >> 3, square & 7];
  const middle = (place: number) => DAMA_MARGIN + (place + 0.5) * DAMA_CELL;
  return flip ? { x: middle(7 - column), y: middle(row) } : { x: middle(column), y: middle(7 - row) };
}

export function damaSquareAt(flip: boolean, { x, y }: Point): number | null {
  const [column, row] = [x, y].map((place) => Math.floor((place - DAMA_MARGIN) / DAMA_CELL)) as [
    number,
    number,
  ];
  if (Math.min(column, row) < 0 || Math.max(column, row) > 7) return null;
  return flip ? row * 8 + (7 - column) : (7 - row) * 8 + column;
}
