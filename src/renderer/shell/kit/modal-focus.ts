import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { returnFocus } from './return-focus.ts';
import { trapTab } from './trap-tab.ts';

/** One record for each open dialog: where the focus goes when it closes. */
const openModals = new Set<{ refocus: Element | null }>();

/** An open dialog. Screens that fill the window lie below them all. */
export const OPEN_DIALOG = '[role="dialog"][aria-modal="true"]:not([data-screen])';

/** Whether this dialog is the one that handles Escape and Tab now: the last open one, and no menu over it. */
function isTopmostModal(element: Element | null): boolean {
  const dialogs = document.querySelectorAll(OPEN_DIALOG);
  return element !== null && !isShown('[role="menu"]') && dialogs[dialogs.length - 1] === element;
}

/** A menu that somebody left hidden in the page must not take Escape away from every dialog. */
export const isShown = (selector: string): boolean =>
  [...document.querySelectorAll(selector)].some((element) => element.getClientRects().length > 0);

/** For a popup that closes itself when a dialog opens from inside it: the focus then returns to `element`. */
export function retargetModalFocus(container: Element, element: Element): void {
  for (const modal of openModals) if (container.contains(modal.refocus)) modal.refocus = element;
}

/** Where the focus of a dialog begins. */
export const firstStop = (box: Element | null): HTMLElement | null =>
  box?.querySelector<HTMLElement>('[data-autofocus]:not(:disabled)') ??
  box?.querySelector<HTMLElement>(
    'input:enabled, textarea:enabled, button:enabled:not([data-modal-close])',
  ) ??
  null;

/** Escape and Tab, before any element of the page sees them. */
export function useModalKeys(box: RefObject<HTMLElement | null>, open: boolean, onClose: () => void): void {
  const close = useEffectEvent(onClose);

  useEffect(() => {
    if (!open) return;
    const handle = (event: KeyboardEvent) => {
      if (event.isComposing || !box.current || !isTopmostModal(box.current)) return;
      if (event.key === 'Tab') trapTab(event, box.current);
      // Held on, the key would close one thing after the other.
      if (event.key !== 'Escape' || event.repeat || isEscapeTaken(box.current)) return;
      // The first one empties what is searched for.
      if (event.target instanceof HTMLInputElement && event.target.type === 'search' && event.target.value)
        return;
      event.stopImmediatePropagation();
      close();
    };
    window.addEventListener('keydown', handle, true);
    return () => window.removeEventListener('keydown', handle, true);
  }, [box, open]);
}

/** By something in the dialog, or a layer that came up over it. */
const isEscapeTaken = (box: Element): boolean =>
  [...document.querySelectorAll('[data-esc-layer]')].some(
    (layer) => box.compareDocumentPosition(layer) & Node.DOCUMENT_POSITION_FOLLOWING,
  );

/**
 * Gives the focus back as soon as a dialog closes. Base UI would wait until it has faded, and keys pressed
 * until then would still go to it.
 */
export function useModalReturn(box: RefObject<HTMLElement | null>, open: boolean): void {
  const [before] = useState(() => document.activeElement);
  /** Takes the keys when what they were on is gone: the row that was deleted, say. */
  const [home] = useState(() => before?.closest('[data-focus-home]') ?? null);
  const returning = useRef<ReturnType<typeof setTimeout>>(undefined);

  useLayoutEffect(() => {
    const element = box.current;
    if (!open || !element) return;
    clearTimeout(returning.current);
    const record = { refocus: before };
    openModals.add(record);

    return () => {
      openModals.delete(record);
      returning.current = setTimeout(() => {
        if (record.refocus) inheritFocus(element, record.refocus);
        returnFocus(element, record.refocus, home);
      });
    };
  }, [box, open, before, home]);
}

/** A dialog that took the place of this one goes back to where this one would have gone. */
function inheritFocus(closed: Element, refocus: Element): void {
  retargetModalFocus(closed, refocus);
  for (const modal of openModals) if (modal.refocus === document.body) modal.refocus = refocus;
}
