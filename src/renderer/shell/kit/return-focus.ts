import { isCutOff, isWritingIn } from '../../core/hands.ts';

/** Taken when a popup opens: the keys go back to its opener, but whoever was writing to somebody goes on writing. */
export function placeToReturn(opener: Element | null): Element | null {
  const focused = document.activeElement;
  return focused?.matches('[data-message-field]') ? focused : (opener ?? focused);
}

/**
 * When a layer closes: the focus goes to the first of the targets that takes it, unless it has already moved on. Where it
 * closes by itself while somebody writes in it, the rest isn't for another field.
 */
export function returnFocus(layer: Element, ...targets: (Element | null)[]): void {
  const focused = document.activeElement;
  if (focused && focused !== document.body && !layer.contains(focused)) return;
  if (isWritingIn(layer) || isCutOff()) return;
  for (const target of targets) {
    if (!(target instanceof HTMLElement)) continue;
    target.focus({ preventScroll: true });
    if (document.activeElement === target) return;
  }
}
