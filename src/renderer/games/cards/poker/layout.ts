/** In percent of the table's width and height. */
export interface Point {
  x: number;
  y: number;
}

const CENTRE: Point = { x: 50, y: 46 };
const RADIUS: Point = { x: 41, y: 37 };

/** The place of the k-th of n players: the first one at the bottom, the others clockwise. */
export function seatEllipsePoint(k: number, n: number): Point {
  const angle = Math.PI / 2 + (2 * Math.PI * k) / n;
  return { x: CENTRE.x + RADIUS.x * Math.cos(angle), y: CENTRE.y + RADIUS.y * Math.sin(angle) };
}

const towardCentre = ({ x, y }: Point, f: number): Point => ({
  x: x + (CENTRE.x - x) * f,
  y: y + (CENTRE.y - y) * f,
});

export const isAtSide = ({ x }: Point): boolean => Math.abs(x - CENTRE.x) > 0.9 * RADIUS.x;

/** Where a bet lies: before its player, and below those at the sides, whose cards are in the way. */
export function betMarkerPoint(point: Point, isOwn: boolean): Point {
  if (isAtSide(point)) return { x: towardCentre(point, 0.16).x, y: point.y + 12 };
  return towardCentre(point, isOwn ? 0.36 : 0.42);
}
