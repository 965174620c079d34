/**
 * Where things lie on the drawing. View positions count as the one at the bottom reads the board: 0 to 11 along the
 * bottom from the right, 12 to 23 along the top from the left.
 */
import { TAVLA_BAR, TAVLA_OFF } from '../../../../domain/games/tavla.ts';
import type { Point } from '../../kit/index.ts';

export interface TavlaViewpoint {
  /** The seat at the bottom. */
  bottom: number;
  /** It is seat 1, which sees the board mirrored. */
  flip: boolean;
}

const EDGE = 22;
const POINT = 60;
const QUADRANT = 6 * POINT;
const LEFT = EDGE;
const BAR_LEFT = LEFT + QUADRANT;
const RIGHT = BAR_LEFT + 52;
const TRAY = RIGHT + QUADRANT + 12;

export const TAVLA_GEOMETRY = {
  edge: EDGE,
  point: POINT,
  quadrant: QUADRANT,
  left: LEFT,
  bar: BAR_LEFT,
  right: RIGHT,
  tray: TRAY,
  width: TRAY + 62 + EDGE,
  height: 604,
  checker: 27,
  triangle: 232,
  die: 58,
} as const;

const { height: HEIGHT, triangle: TRIANGLE } = TAVLA_GEOMETRY;
const MIDDLE = HEIGHT / 2;

export const viewPoint = ({ flip }: TavlaViewpoint, point: number): number => (flip ? 23 - point : point);

export function pointX(position: number): number {
  if (position < 6) return RIGHT + QUADRANT - (position + 0.5) * POINT;
  if (position < 12) return BAR_LEFT - (position - 6 + 0.5) * POINT;
  if (position < 18) return LEFT + (position - 12 + 0.5) * POINT;
  return RIGHT + (position - 18 + 0.5) * POINT;
}

/** The i-th of `count` checkers on a point, from the edge of the board. */
export function checkerPosition(view: TavlaViewpoint, point: number, i: number, count: number): Point {
  const position = viewPoint(view, point);
  const spacing = count <= 5 ? 54 : 208 / (count - 1);
  return { x: pointX(position), y: position < 12 ? 555 - i * spacing : 49 + i * spacing };
}

export function barCheckerPosition(
  { bottom }: TavlaViewpoint,
  seat: number,
  i: number,
  count: number,
): Point {
  const spacing = count <= 4 ? 49.68 : 166 / (count - 1);
  return { x: BAR_LEFT + 26, y: seat === bottom ? 373 + i * spacing : 231 - i * spacing };
}

export const offCheckerPosition = ({ bottom }: TavlaViewpoint, seat: number, i: number): Point => ({
  x: TRAY + 31,
  y: seat === bottom ? 570 - 15 * i : 34 + 15 * i,
});

export const checkersOf = (board: readonly number[], point: number, seat: number): number =>
  Math.max(0, seat ? -board[point]! : board[point]!);

export const pointOwner = (board: readonly number[], point: number): 0 | 1 | null =>
  board[point]! > 0 ? 0 : board[point]! < 0 ? 1 : null;

/** What lies under a place: a point with its whole column, the bar, the tray, or nothing. */
export function pointAt(view: TavlaViewpoint, { x, y }: Point): number | null {
  if (x >= 800 && x <= 872 && y >= 22 && y <= 582) return TAVLA_OFF;
  if (x >= BAR_LEFT && x < RIGHT) return TAVLA_BAR;
  const isTop = y < MIDDLE;
  if (x >= LEFT && x < BAR_LEFT) {
    const column = Math.floor((x - LEFT) / POINT);
    return viewPoint(view, isTop ? 12 + column : 11 - column);
  }
  if (x >= RIGHT && x < RIGHT + QUADRANT) {
    const column = Math.floor((x - RIGHT) / POINT);
    return viewPoint(view, isTop ? 18 + column : 5 - column);
  }
  return null;
}

export const pointTriangle = (x: number, isBottom: boolean): string =>
  isBottom ? `M${x - 28} 582h56l-28-${TRIANGLE}z` : `M${x - 28} 22h56l-28 ${TRIANGLE}z`;

/** Everybody reads 1 at their bottom right. */
export const pointLabel = (bottom: number, point: number): number => (bottom ? 24 - point : point + 1);
