/**
 * Where somebody's hands are. While they type, and for a moment after, nothing takes the focus, changes the place shown
 * or presses a button by itself: whatever does that asks here first, and before a request `fromHere` (`core/store`).
 */
import { emptyOnSignOut } from './stores/sign-out.ts';

/** What is typed into. A slider takes no letters. */
export const TEXT_FIELD =
  'input:not([type="range"]), textarea, [contenteditable]:not([contenteditable="false"])';

const MOMENT_MS = 3000;
const REST_CHECK_MS = 500;

/** Carried by the fields in which people write to each other, with the id of the channel or message. */
const MESSAGE_FIELD = '[data-message-field]';

const PRESSED_IN_PASSING = 'button, a, [role="button"], [data-sonner-toast]';

let usingKeyboard = false;
let typedAt = -Infinity;
/** The text field that the hands are in: until a click, or a key that asks for something else. */
let field: HTMLElement | null = null;
/** The message field that the mouse has only left to press something. */
let pressedFrom: HTMLElement | null = null;

const asTextField = (target: EventTarget | null): HTMLElement | null =>
  target instanceof HTMLElement && target.matches(TEXT_FIELD) ? target : null;

// Seen before any handler can stop the event.
const on = <Type extends keyof WindowEventMap>(type: Type, see: (event: WindowEventMap[Type]) => void) =>
  window.addEventListener(type, see, true);

on('keydown', ({ key, target, altKey, ctrlKey, metaKey }) => {
  usingKeyboard = true;
  pressedFrom = null;
  // Of several lines Enter alone makes one more, or sends them and stays.
  const staysOnEnter = target instanceof HTMLTextAreaElement && !ctrlKey && !metaKey;
  const leads = key === 'Escape' || (key === 'Enter' && !staysOnEnter);
  // A letter is also typed where there is no field, at a game's board say. Who presses Enter twice only waits.
  if (!leads && (asTextField(target) || (key.length === 1 && key !== ' '))) typedAt = performance.now();
  if (leads || altKey || ctrlKey || metaKey) field = null;
});
on('input', ({ target }) => {
  if (!asTextField(target)) return;
  typedAt = performance.now();
  field = asTextField(target);
});
on('focusin', ({ target }) => void (field = asTextField(target)));
on('pointerdown', ({ pointerType, target }) => {
  usingKeyboard = false;
  field = null;
  const held = document.activeElement?.closest<HTMLTextAreaElement>(MESSAGE_FIELD);
  // Whoever plays or watches does so by keys, unless they are in the middle of a sentence.
  const leaves = (target as Element).closest('[data-takes-hands]') && !(held?.value && hasJustTyped());
  pressedFrom = pointerType === 'mouse' && held && !leaves ? held : null;
});
on('click', ({ target }) => afterPress((target as Element).closest(PRESSED_IN_PASSING) !== null));
on('contextmenu', () => afterPress(true));
on('dragend', () => afterPress(true));
// Another window has the hands.
on('blur', ({ target }) => {
  if (target === window) field = null;
});

/**
 * Whoever votes, mutes or reacts while writing goes on writing: the next blank would press the button again. Before
 * anything that the click opens notes where to give the focus back.
 */
function afterPress(isInPassing: boolean): void {
  const isElsewhere = !asTextField(document.activeElement) && getSelection()?.isCollapsed;
  if (isInPassing && isElsewhere && pressedFrom?.isConnected) pressedFrom.focus({ preventScroll: true });
  pressedFrom = null;
  field = null;
}

emptyOnSignOut(() => void (field = null));

/** Whether the last thing the user touched was the keyboard. */
export const isUsingKeyboard = (): boolean => usingKeyboard;

/** The focus of a field brings up a keyboard that takes half of the window. */
export const hasScreenKeyboard = (): boolean => matchMedia('(pointer: coarse)').matches;

export const hasTypedSince = (moment: number): boolean => typedAt > moment;

const hasJustTyped = (): boolean => hasTypedSince(performance.now() - MOMENT_MS);

/** Somebody types, did a moment ago, or has paused in the middle of a text. */
export const isWriting = (): boolean =>
  hasJustTyped() || Boolean((asTextField(document.activeElement) as HTMLInputElement | null)?.value);

/** Somebody is in a field of this layer, and hasn't asked to leave it. */
export const isWritingIn = (layer: Element): boolean => layer.contains(field);

/**
 * The field that somebody was in has vanished under their hands. The rest of the text isn't for any other field, only for
 * `next` where that is the same one, drawn anew.
 */
export const isCutOff = (next?: HTMLElement): boolean =>
  field !== null && !field.isConnected && (!next || next.dataset.messageField !== field.dataset.messageField);

/** Neither writing, nor at a button, a question or a game. */
function areFree(): boolean {
  const isAtRest = document.activeElement?.matches(`body, ${MESSAGE_FIELD}`) ?? true;
  return isAtRest && !isWriting() && !isCutOff();
}

/**
 * The way to the focus for what comes up by itself; false when the hands aren't free. The first letter goes back to
 * where the focus was, with those after it.
 */
export function offerFocus(element: HTMLElement): boolean {
  if (!areFree()) return false;
  const before = asTextField(document.activeElement);
  element.focus({ preventScroll: true });
  const giveBack = ({ key, altKey, ctrlKey, metaKey }: KeyboardEvent) => {
    if (key.length === 1 && key !== ' ' && !altKey && !ctrlKey && !metaKey) before?.focus();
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
