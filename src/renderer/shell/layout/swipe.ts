import type { TouchEvent } from 'react';
import { TEXT_FIELD } from '../../core/hands.ts';
import { isNarrowLayout } from '../kit/index.ts';

const MIN_TRAVEL = 56;
/** How much more sideways than up or down. */
const MIN_SLANT = 1.8;
const MAX_MS = 600;

const NO_SWIPE = `input, ${TEXT_FIELD}`;

/** Whether this travel of one finger is a swipe in the direction. */
export function isSwipe(direction: 'left' | 'right', dx: number, dy: number, ms: number): boolean {
  const isSideways = Math.abs(dx) >= MIN_TRAVEL && Math.abs(dx) >= MIN_SLANT * Math.abs(dy);
  return isSideways && ms < MAX_MS && dx > 0 === (direction === 'right');
}

let start: { x: number; y: number; at: number } | null = null;

/** Touch handlers for an element that answers a swipe; there are swipes only in the narrow layout. */
export const swipeHandlers = (direction: 'left' | 'right', onSwipe: () => void) => ({
  onTouchStart({ touches, target, currentTarget }: TouchEvent) {
    start = null;
    const touch = touches[0];
    if (touches.length !== 1 || !touch || !isNarrowLayout() || !(target instanceof Element)) return;
    // A dialog that was opened from here lies over it.
    if (!currentTarget.contains(target)) return;
    if (target.closest(NO_SWIPE) || movesSideways(target)) return;
    start = { x: touch.clientX, y: touch.clientY, at: Date.now() };
  },
  onTouchEnd({ changedTouches }: TouchEvent) {
    const touch = changedTouches[0];
    const from = start;
    start = null;
    if (!from || !touch) return;
    if (isSwipe(direction, touch.clientX - from.x, touch.clientY - from.y, Date.now() - from.at)) onSwipe();
  },
  onTouchCancel() {
    start = null;
  },
});

/** Whether a finger that goes sideways scrolls the element or one around it, or moves, draws or sets something there. */
function movesSideways(element: Element): boolean {
  for (let at: Element | null = element; at && at !== document.body; at = at.parentElement) {
    const { overflowX, touchAction } = getComputedStyle(at);
    const scrolls = /auto|scroll/.test(overflowX) && at.scrollWidth > at.clientWidth + 1;
    if (scrolls || /^(?:none|pan-y)$/.test(touchAction)) return true;
  }
  return false;
}
