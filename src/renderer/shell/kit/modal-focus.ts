import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { trapTab } from './trap-tab.ts';

/** One record for each open dialog: where the focus goes when it closes. */
const openModals = new Set<{ refocus: Element | null }>();

const FIRST_STOP = 'input, textarea, button:not([data-modal-close])';
const AUTOFOCUS_MS = 10;

/** Whether this dialog is the one that handles Escape and Tab now: the last open one, and no menu over it. */
export function isTopmostModal(element: Element | null): boolean {
  const dialogs = document.querySelectorAll('[role="dialog"][aria-modal="true"]');
  return element !== null && !isShown('[role="menu"]') && dialogs[dialogs.length - 1] === element;
}

// A menu that somebody left hidden in the page must not take Escape away from every dialog.
const isShown = (selector: string): boolean =>
  [...document.querySelectorAll(selector)].some((element) => element.getClientRects().length > 0);

/** For a popup that closes itself when a dialog opens from inside it: the focus then returns to `element`. */
export function retargetModalFocus(container: Element, element: Element): void {
  for (const modal of openModals) if (container.contains(modal.refocus)) modal.refocus = element;
}

/** Escape and Tab, before any element of the page sees them. */
export function useModalKeys(box: RefObject<HTMLElement | null>, open: boolean, onClose: () => void): void {
  const latest = useRef(onClose);
  useEffect(() => {
    latest.current = onClose;
  });

  useEffect(() => {
    if (!open) return;
    const handle = (event: KeyboardEvent) => {
      if (event.isComposing || !box.current || !isTopmostModal(box.current)) return;
      if (event.key === 'Tab') trapTab(event, box.current);
      if (event.key !== 'Escape' || document.querySelector('[data-esc-layer]')) return;
      event.stopImmediatePropagation();
      latest.current();
    };
    window.addEventListener('keydown', handle, true);
    return () => window.removeEventListener('keydown', handle, true);
  }, [box, open]);
}

/** Takes the focus into an opened dialog, and back to where it was when the dialog closes. */
export function useModalFocus(box: RefObject<HTMLElement | null>, open: boolean): void {
  const [before] = useState(() => document.activeElement);

  useLayoutEffect(() => {
    const element = box.current;
    if (!open || !element) return;
    // A field with `autoFocus` has taken the focus already.
    const refocus = element.contains(document.activeElement) ? before : document.activeElement;
    const record = { refocus };
    openModals.add(record);
    const timer = setTimeout(() => {
      if (element.contains(document.activeElement)) return;
      const target =
        element.querySelector('[data-autofocus]') ?? element.querySelector(FIRST_STOP) ?? element;
      if (target instanceof HTMLElement) target.focus();
    }, AUTOFOCUS_MS);

    return () => {
      clearTimeout(timer);
      openModals.delete(record);
      setTimeout(() => {
        if (record.refocus) inheritFocus(element, record.refocus);
        const focused = document.activeElement;
        const hasMovedOn = focused && focused !== document.body && !element.contains(focused);
        if (!hasMovedOn && record.refocus instanceof HTMLElement) record.refocus.focus();
      });
    };
  }, [box, open, before]);
}

/** A dialog that took the place of this one goes back to where this one would have gone. */
function inheritFocus(closed: Element, refocus: Element): void {
  retargetModalFocus(closed, refocus);
  for (const modal of openModals) if (modal.refocus === document.body) modal.refocus = refocus;
}
