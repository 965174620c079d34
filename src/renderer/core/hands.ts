/**
 * Where somebody's hands are. While they type, and for a moment after, nothing takes the focus, changes the place shown
 * or presses a button by itself: whatever does that asks here first, and before a request `fromHere` (`core/store`).
 */

/** What is typed into. A slider takes no letters. */
export const TEXT_FIELD =
  'input:not([type="range"]), textarea, [contenteditable]:not([contenteditable="false"])';

const MOMENT_MS = 3000;
const REST_CHECK_MS = 500;

let usingKeyboard = false;
let typedAt = -Infinity;
/** The text field that the hands are in: until a click, or a key that asks for something else. */
let field: Element | null = null;

const asTextField = (target: EventTarget | null): Element | null =>
  target instanceof Element && target.matches(TEXT_FIELD) ? target : null;

// Seen before any handler can stop the event.
const on = <Type extends keyof WindowEventMap>(type: Type, see: (event: WindowEventMap[Type]) => void) =>
  window.addEventListener(type, see, true);

on('keydown', ({ key, target, altKey, ctrlKey, metaKey }) => {
  usingKeyboard = true;
  // A letter is also typed where there is no field, at a game's board say.
  if (asTextField(target) || (key.length === 1 && key !== ' ')) typedAt = performance.now();
  // Of several lines Enter makes one more, or sends them and stays.
  const leads = key === 'Escape' || (key === 'Enter' && !(target instanceof HTMLTextAreaElement));
  if (leads || altKey || ctrlKey || metaKey) field = null;
});
on('input', ({ target }) => {
  if (!asTextField(target)) return;
  typedAt = performance.now();
  field = asTextField(target);
});
on('focusin', ({ target }) => void (field = asTextField(target)));
on('pointerdown', () => {
  usingKeyboard = false;
  field = null;
});
// Screen readers click without a pointer.
on('click', () => void (field = null));

/** Whether the last thing the user touched was the keyboard. */
export const isUsingKeyboard = (): boolean => usingKeyboard;

/** The focus of a field brings up a keyboard that takes half of the window. */
export const hasScreenKeyboard = (): boolean => matchMedia('(pointer: coarse)').matches;

export const hasTypedSince = (moment: number): boolean => typedAt > moment;

/** Somebody types, or did a moment ago. */
export const isTyping = (): boolean => hasTypedSince(performance.now() - MOMENT_MS);

/** Somebody is in a field of this layer, and hasn't asked to leave it. */
export const isWritingIn = (layer: Element): boolean => layer.contains(field);

/** The field that somebody was in has vanished under their hands. The rest of the text isn't for any other field. */
export const isCutOff = (): boolean => field !== null && !field.isConnected;

/** Nothing is being typed, half written, asked or played. */
function areFree(): boolean {
  const focused = document.activeElement;
  const isEmpty = focused instanceof HTMLTextAreaElement && !focused.value;
  return !isTyping() && !isCutOff() && (focused === document.body || isEmpty);
}

/**
 * The way to the focus for what comes up by itself; false when the hands aren't free. The first letter goes back to
 * where the focus was, with those after it.
 */
export function offerFocus(element: HTMLElement): boolean {
  if (!areFree()) return false;
  const before = document.activeElement;
  element.focus({ preventScroll: true });
  if (!(before instanceof HTMLTextAreaElement)) return true;
  const giveBack = ({ key, altKey, ctrlKey, metaKey }: KeyboardEvent) => {
    if (key.length === 1 && key !== ' ' && !altKey && !ctrlKey && !metaKey) before.focus();
  };
  element.addEventListener('keydown', giveBack);
  element.addEventListener('blur', () => element.removeEventListener('keydown', giveBack), { once: true });
  return true;
}

/** For what opens by itself and can't be passed by. Returns what calls it off. */
export function whenHandsRest(act: () => void): () => void {
  if (areFree()) {
    act();
    return () => {};
  }
  const timer = setInterval(() => {
    if (!areFree()) return;
    clearInterval(timer);
    act();
  }, REST_CHECK_MS);
  return () => clearInterval(timer);
}
