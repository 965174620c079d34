import type { Point } from '../../shell/kit/index.ts';

export const PROFILE_POPOVER_WIDTH = 320;
const PROFILE_POPOVER_GAP = 10;
/** From a point, such as where a row was clicked. */
const POINT_GAP = 4;
const EDGE = 8;
/** So far down a tall anchor the card seems to come out of it. */
const ORIGIN_DEPTH = 22;

interface Room {
  width: number;
  height: number;
}

interface CardPlace {
  left: number;
  top: number;
  /** The point that the card grows out of. */
  origin: string;
}

/** Where a card of this height stands: beside its anchor, on the other side when there is no room, in the window. */
export function placeCard(
  anchor: DOMRect | Point,
  height: number,
  room: Room,
  side: 'left' | 'right' = 'right',
): CardPlace {
  const rect = 'width' in anchor ? anchor : undefined;
  const start = rect
    ? rect.left - PROFILE_POPOVER_WIDTH - PROFILE_POPOVER_GAP
    : anchor.x - PROFILE_POPOVER_WIDTH - POINT_GAP;
  const end = rect ? rect.right + PROFILE_POPOVER_GAP : anchor.x + POINT_GAP;
  const fitsBefore = start >= EDGE;
  const fitsBehind = end + PROFILE_POPOVER_WIDTH <= room.width - EDGE;
  const isBefore = rect && side === 'left' ? fitsBefore : !fitsBehind;

  const left = within(EDGE, isBefore ? start : end, room.width - PROFILE_POPOVER_WIDTH - EDGE);
  const top = within(EDGE, rect ? rect.top : anchor.y, room.height - height - EDGE);
  const center = rect ? rect.left + rect.width / 2 : anchor.x;
  const depth = rect ? rect.top + Math.min(rect.height / 2, ORIGIN_DEPTH) : anchor.y;
  const originX = center < left + PROFILE_POPOVER_WIDTH / 2 ? 'left' : 'right';
  return { left, top, origin: `${originX} ${within(0, depth - top, height)}px` };
}

/** The lower end wins where there is no room for both. */
const within = (low: number, value: number, high: number): number => Math.max(low, Math.min(value, high));
