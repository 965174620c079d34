import { isUsingKeyboard, offerFocus } from '../../core/hands.ts';
import { type RefObject, useEffect, useLayoutEffect, useState } from 'react';
import type { Size } from '../../shell/kit/index.ts';

/** How high all is that a turn needs. What has `data-below` under a table may be scrolled to. */
function neededHeight(body: Element): number {
  const below = body.querySelector('[data-below]:not(.felt *)');
  if (!below) return body.scrollHeight;
  return below.getBoundingClientRect().top - body.getBoundingClientRect().top + body.scrollTop;
}

/** From its full size down to where nobody could read or hit it: the panel scrolls then. */
const ZOOMS = [1, 0.95, 0.9, 0.85, 0.8, 0.75, 0.7, 0.65, 0.6];

/**
 * While a game runs, all of its table is in view: what lays itself out higher than the panel is drawn smaller. It stays
 * as small until the panel's size changes, so that nothing jumps from one state to the next.
 */
export function useFittingTable(
  panel: RefObject<HTMLElement | null>,
  { width, height }: Size,
  table: string | undefined,
): void {
  useLayoutEffect(() => {
    const body = panel.current;
    if (!body || table === undefined) return;
    let largest = 1;
    const fit = () => {
      // The lobby's parts give way to the table's, and a bar may need a second line.
      for (const part of body.querySelectorAll('.felt, .game-bar')) observer.observe(part);
      const felt = body.querySelector<HTMLElement>('.felt');
      // The table still has the layout of the panel's last size.
      if (!felt || body.clientWidth !== width || body.clientHeight !== height) return;
      // With reduced motion everything changes in a moment, which is too late to measure it.
      felt.style.transition = 'none';
      // A table has another layout for each size: only trying tells how high it is.
      let least = Infinity;
      for (const zoom of ZOOMS.filter((each) => each <= largest)) {
        felt.style.zoom = `${zoom}`;
        const excess = neededHeight(body) - body.clientHeight;
        if (excess < least) [least, largest] = [excess, zoom];
        if (excess <= 1) return;
      }
      felt.style.zoom = `${largest}`;
    };
    // Once all parts have measured themselves.
    queueMicrotask(fit);
    const observer = new ResizeObserver(fit);
    return () => observer.disconnect();
  }, [panel, width, height, table]);
}

/**
 * The button that was pressed last is gone by the next turn: who plays by keyboard goes on where the choice is. `turn`
 * names what there is to choose, false when there is nothing.
 */
export function useFocusOnTurn(own: RefObject<HTMLElement | null>, turn: string | false): void {
  useEffect(() => {
    if (!turn || !isUsingKeyboard() || document.activeElement !== document.body) return;
    const next = own.current?.querySelector<HTMLElement>('button:enabled');
    if (next) offerFocus(next);
  }, [own, turn]);
}

/** True once, while my turn begins: what I was reading over the table closes then. */
export function useTurnBegins(isMyTurn: boolean): boolean {
  const [wasMyTurn, setWasMyTurn] = useState(isMyTurn);
  if (wasMyTurn !== isMyTurn) setWasMyTurn(isMyTurn);
  return isMyTurn && !wasMyTurn;
}

const ANSWER_MS = 2000;

/**
 * A move of mine that is on its way, until the game's `moment` is another one. After 2 s without an answer it was lost with
 * the connection, or refused: another one can be made.
 */
export function usePending<Sent>(moment: string | number): [Sent | null, (sent: Sent) => void] {
  const [pending, setPending] = useState<{ sent: Sent; moment: string | number } | null>(null);
  if (pending && pending.moment !== moment) setPending(null);
  useEffect(() => {
    if (!pending) return;
    const timer = setTimeout(() => setPending(null), ANSWER_MS);
    return () => clearTimeout(timer);
  }, [pending]);
  return [pending?.moment === moment ? pending.sent : null, (sent) => setPending({ sent, moment })];
}
