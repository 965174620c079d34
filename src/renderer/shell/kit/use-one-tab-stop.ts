import { type RefObject, useEffect } from 'react';

/**
 * Makes the buttons of a list one stop for Tab: the focused one, else the current place, else the first. The arrows,
 * Home and End lead to the others. What is marked `data-beside` belongs to the button before it, and follows it.
 */
export function useOneTabStop(list: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    const box = list.current;
    if (!box) return;
    const listening = new AbortController();

    const markStop = () => {
      const stops = stopsOf(box);
      const stop =
        stopAt(stops, document.activeElement) ?? stops.find(({ ariaCurrent }) => ariaCurrent) ?? stops[0];
      for (const button of box.querySelectorAll('button')) {
        const isReached = button === stop || (isBeside(button) && stopAt(stops, button) === stop);
        button.tabIndex = isReached ? 0 : -1;
      }
    };
    const onKey = (event: KeyboardEvent) => {
      if (event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;
      const stops = stopsOf(box).filter((button) => button.getClientRects().length > 0);
      const place = stops.indexOf(stopAt(stops, document.activeElement)!);
      const targets: Partial<Record<string, HTMLElement | undefined>> = {
        ArrowUp: stops[place - 1],
        ArrowDown: stops[place + 1],
        Home: stops[0],
        End: stops.at(-1),
      };
      const target = targets[event.key];
      if (place < 0 || !target) return;
      event.preventDefault();
      target.focus({ preventScroll: true });
      target.scrollIntoView({ block: 'nearest' });
    };

    markStop();
    const observer = new MutationObserver(markStop);
    const attributeFilter = ['aria-current', 'inert'];
    observer.observe(box, { childList: true, subtree: true, attributeFilter });
    box.addEventListener('focusin', markStop, listening);
    box.addEventListener('keydown', onKey, listening);
    return () => {
      observer.disconnect();
      listening.abort();
    };
  }, [list]);
}

const isBeside = (button: Element): boolean => button.closest('[data-beside]') !== null;

const stopsOf = (box: HTMLElement): HTMLElement[] =>
  [...box.querySelectorAll('button')].filter((button) => !button.closest('[inert], [data-beside]'));

/** The stop that an element is, or that it stands beside. */
const stopAt = (stops: readonly HTMLElement[], element: Element | null): HTMLElement | undefined =>
  element && isBeside(element)
    ? stops.findLast((stop) => stop.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING)
    : stops.find((stop) => stop === element);
