/** How the small card behaves: where it stands, what closes it, where the focus goes. */
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import {
  type Anchor,
  anchorRect,
  OPEN_DIALOG,
  placeToReturn,
  retargetModalFocus,
  returnFocus,
  trapTab,
  useDismiss,
} from '../../shell/kit/index.ts';
import { hasScreenKeyboard } from '../../core/hands.ts';
import { isShown } from '../../shell/kit/modal-focus.ts';
import { OPENED_FROM_POPUPS } from '../../shell/kit/use-dismiss.ts';
import { placeCard } from './card-placement.ts';

type Box = RefObject<HTMLElement | null>;

interface CardLayerProps {
  anchor: Anchor;
  trigger: HTMLElement | null;
  side?: 'left' | 'right';
  onClose(): void;
}

export function useCardLayer(card: Box, props: CardLayerProps): void {
  const { trigger, onClose } = props;
  const place = useCardPlace(card, props);
  // Worked out once, at the first render, because the trigger may be gone by the time of closing.
  // Closing and giving way to a dialog both lead the focus here.
  const [home] = useState(() => placeToReturn(trigger));
  useCardFocus(card, home);
  useOnlyCard(onClose);
  useDismiss(card, onClose, trigger);
  useCardKeys(card, onClose);
  useCloseOnScroll(card, trigger, place, onClose);
  useCloseUnderDialog(card, home, onClose);
}

/** Places the card beside what opened it. Returns what places it anew. */
function useCardPlace(card: Box, { anchor, trigger, side }: CardLayerProps): () => void {
  // Where the trigger stood at first, the base for moving a point along. If it has gone from top
  // 280 to 230 since, a click at y 300 now counts as 250.
  const [opened] = useState(() => trigger?.getBoundingClientRect());

  const place = () => {
    const element = card.current;
    if (!element) return;
    const rect = anchorRect(anchor);
    const now = trigger?.getBoundingClientRect();
    // A point goes with what was clicked.
    const moved =
      'width' in rect || !opened || !now
        ? rect
        : { x: rect.x + now.left - opened.left, y: rect.y + now.top - opened.top };
    const room = { width: window.innerWidth, height: window.innerHeight };
    const { left, top, origin } = placeCard(moved, element.offsetHeight, room, side);
    Object.assign(element.style, { left: `${left}px`, top: `${top}px`, transformOrigin: origin });
  };
  // Lets the effect below run once per card and still place it with the newest props.
  const placeNow = useEffectEvent(place);

  // A layout effect places the card before it is painted. Its height decides how low it may stand,
  // so it is placed anew whenever its size changes, as when content loads.
  useLayoutEffect(() => {
    placeNow();
    const observer = new ResizeObserver(() => placeNow());
    observer.observe(card.current!);
    return () => observer.disconnect();
  }, [card]);
  return place;
}

function useCardFocus(card: Box, home: Element | null): void {
  // Read while rendering, since the effect below moves the focus into the card.
  const [before] = useState(() => document.activeElement);
  useLayoutEffect(() => {
    const element = card.current!;
    element.focus({ preventScroll: true });
    return () => returnFocus(element, home, before);
  }, [card, home, before]);
}

/**
 * Shared by all cards: what closes the open one, or undefined.
 */
let activePopoverCloser: (() => void) | undefined;

/** Closes the one that was open before. */
function useOnlyCard(onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    // A new function for each mount. The cleanup compares it, so a card that goes after its
    // successor has come doesn't clear the successor's entry.
    const own = () => close();
    activePopoverCloser?.();
    activePopoverCloser = own;
    return () => {
      if (activePopoverCloser === own) activePopoverCloser = undefined;
    };
  }, []);
}

function useCardKeys(card: Box, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    const handle = (event: KeyboardEvent) => {
      const element = card.current;
      // Keys pressed while composing text belong to the input method, and those pressed under a
      // menu or the like to that popup.
      if (!element || event.isComposing || isShown(OPENED_FROM_POPUPS)) return;
      if (event.key === 'Tab') trapTab(event, element);
      // A tooltip goes first, and a field takes back what was typed.
      if (event.key !== 'Escape' || isShown('[role="tooltip"]') || element.querySelector('[data-esc-layer]'))
        return;
      // Listening in the capture phase and stopping the event here keeps one Escape from also
      // closing what lies beneath.
      event.stopImmediatePropagation();
      close();
    };
    window.addEventListener('keydown', handle, true);
    return () => window.removeEventListener('keydown', handle, true);
  }, [card]);
}

/** When what was clicked is scrolled out of sight, unless somebody is writing; otherwise the card goes with it. */
function useCloseOnScroll(
  card: Box,
  trigger: HTMLElement | null,
  place: () => void,
  onClose: () => void,
): void {
  const handle = useEffectEvent(({ target }: Event) => {
    const element = card.current;
    if (!element || !(target instanceof Node) || element.contains(target)) return;
    if (target instanceof Element && target.closest(OPENED_FROM_POPUPS)) return;
    // A box that doesn't contain the trigger can't have moved it. Without a trigger there is
    // nothing to follow, so scrolling outside the card closes it.
    if (trigger && !target.contains(trigger)) return;
    if (!trigger || (isOutOfSight(trigger, target) && !isWriting(element))) onClose();
    else place();
  });
  useEffect(() => {
    const listener = (event: Event) => handle(event);
    window.addEventListener('scroll', listener, true);
    return () => window.removeEventListener('scroll', listener, true);
  }, []);
}

/**
 * Being partly visible counts as in sight, touching the edge doesn't: a row whose bottom is 0 in a
 * view that starts at 0 is out. When the page itself scrolls, the target is the document, and the
 * window is the view.
 */
function isOutOfSight(element: Element, scrolled: Node): boolean {
  const { left, top, right, bottom } = element.getBoundingClientRect();
  const view =
    scrolled instanceof Element
      ? scrolled.getBoundingClientRect()
      : new DOMRect(0, 0, window.innerWidth, window.innerHeight);
  return right <= view.left || left >= view.right || bottom <= view.top || top >= view.bottom;
}

/** A keyboard on the screen moves all else by coming up, before anything is written. */
function isWriting(card: Element): boolean {
  const field = document.activeElement;
  const isField = field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement;
  return isField && card.contains(field) && (field.value !== '' || hasScreenKeyboard());
}

/** A dialog or screen that opens over the card takes its place; its focus then returns to where the card's would have. */
function useCloseUnderDialog(card: Box, home: Element | null, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  const known = useRef<Set<Element>>(undefined);
  useLayoutEffect(() => {
    const dialogs = () => [
      ...document.querySelectorAll(`${OPEN_DIALOG}:not([data-emoji-picker]), [data-screen]`),
    ];
    // Dialogs that were open already, such as one the card was opened from, don't close it. The
    // ref keeps the first set when the effect runs again, so a newer dialog isn't taken for an old
    // one.
    const before = (known.current ??= new Set(dialogs()));
    const observer = new MutationObserver(() => {
      if (dialogs().every((dialog) => before.has(dialog))) return;
      // Has to come before closing, while the card is still in the page.
      if (home) retargetModalFocus(card.current!, home);
      close();
    });
    observer.observe(document.body, { childList: true, subtree: true });
    return () => observer.disconnect();
  }, [card, home]);
}
