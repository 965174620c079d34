/** Things on a table move from the middle of one element to the middle of another, or not at all. */
import { type RefObject, useEffect, useLayoutEffect, useRef } from 'react';
import { prefersReducedMotion } from '../../shell/kit/index.ts';

/** A table may be drawn smaller than its own pixels are; boxes on the screen know nothing of it. */
export const zoomOf = (element: Element): number => element.currentCSSZoom ?? 1;

/** How far the middle of `from` lies from the middle of `to`, in the pixels of `to`. */
export function offsetBetween(from: Element, to: Element): { x: number; y: number } {
  const [a, b] = [from.getBoundingClientRect(), to.getBoundingClientRect()];
  const zoom = zoomOf(to);
  return {
    x: (a.x + a.width / 2 - b.x - b.width / 2) / zoom,
    y: (a.y + a.height / 2 - b.y - b.height / 2) / zoom,
  };
}

/** What bears this mark on the table that an element lies on: "deck" finds the one with `data-deck`. */
export const markedOnTable = (element: Element, mark: string): Element | null =>
  element.closest('.felt')!.querySelector(`[data-${mark}]`);

export const seatOnTable = (element: Element, seat: number): Element | null =>
  markedOnTable(element, `seat="${seat}"`);

/** Quick at first, then it settles: for a single hop or throw. */
export const SNAP_EASING = 'cubic-bezier(0.23, 1, 0.32, 1)';
/** Begins and ends gently: for what is carried across the table. */
export const CARRY_EASING = 'cubic-bezier(0.77, 0, 0.175, 1)';

/** A dealt thing flies in from where it was dealt, once, when it is first shown. */
export function useDealIn(
  ref: RefObject<Element | null>,
  getSource: (dealt: Element) => Element | null | undefined,
  { enabled = true, delay = 0 }: { enabled?: boolean; delay?: number } = {},
): void {
  const first = useRef({ getSource, enabled, delay });
  useLayoutEffect(() => {
    const { getSource: find, enabled: isWanted, delay: wait } = first.current;
    const element = ref.current;
    const source = isWanted && element && find(element);
    if (!source || prefersReducedMotion()) return;
    const { x, y } = offsetBetween(source, element);
    const start = { transform: `translate(${x}px, ${y}px) rotate(-12deg) scale(0.85)`, opacity: 0.6 };
    const timing = { duration: 380, delay: wait, fill: 'backwards', easing: SNAP_EASING } as const;
    // Once all dealt cards are measured: a flight that has begun would have the page laid out again for the next one.
    queueMicrotask(() => element.animate([start, { transform: 'none', opacity: 1 }], timing));
  }, [ref]);
}

/** For timers of a view: they go with it. */
export function useTimers(): (work: () => void, ms: number) => void {
  const timers = useRef(new Set<ReturnType<typeof setTimeout>>());
  useEffect(() => {
    const own = timers.current;
    return () => own.forEach(clearTimeout);
  }, []);
  return (work, ms) => void timers.current.add(setTimeout(work, ms));
}
