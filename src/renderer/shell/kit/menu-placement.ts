import type { Point } from './anchor.ts';

interface MenuPlace {
  left: number;
  top: number;
  /** The corner that the menu grows out of. */
  origin: string;
}

interface Box {
  width: number;
  height: number;
}

const EDGE = 8;
const BELOW = 6;
const BESIDE = 8;

/** Where a menu of this size stands: at its anchor, on the other side when there is no room, and in the window. */
export function placeMenu(
  anchor: DOMRect | Point,
  menu: Box,
  window: Box,
  side: 'bottom' | 'left' | 'right' = 'bottom',
  align: 'start' | 'end' = 'start',
): MenuPlace {
  const rect = 'width' in anchor ? anchor : undefined;
  const isBeside = rect !== undefined && side !== 'bottom';
  const growsLeft = side === 'left' || (!isBeside && align === 'end');

  const left = () => {
    if (!rect) return anchor.x;
    if (side === 'left') return rect.left - menu.width - BESIDE;
    if (side === 'right') return rect.right + BESIDE;
    return align === 'end' ? rect.right - menu.width : rect.left;
  };
  const below = isBeside ? rect.top : rect ? rect.bottom + BELOW : anchor.y;
  const above = isBeside
    ? window.height - EDGE - menu.height
    : (rect ? rect.top - BELOW : anchor.y) - menu.height;
  const isFlipped = below + menu.height > window.height - EDGE;

  return {
    left: keepInside(left(), menu.width, window.width),
    top: keepInside(isFlipped ? above : below, menu.height, window.height),
    origin: `${growsLeft ? 'right' : 'left'} ${isFlipped ? 'bottom' : 'top'}`,
  };
}

const keepInside = (start: number, size: number, room: number): number =>
  Math.max(EDGE, Math.min(start, room - size - EDGE));
