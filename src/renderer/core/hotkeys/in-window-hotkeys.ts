/** Keys and side buttons while the window has the focus. */
import { TEXT_FIELD } from '../hands.ts';
import { uiStore } from '../stores/ui-store.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { bindOf } from './binds.ts';
import { HOTKEY_ACTIONS, holdActions } from './hotkey-actions.ts';
import { heldCode, isModifierKey, matchesAccelerator, mouseBindCode } from './key-names.ts';
import { applyHoldAction, runHotkeyAction } from './run-hotkey-action.ts';

let inWindowHotkeysPaused = false;

/** While a shortcut is recorded, keys do nothing; what was held is let go. */
export function setInWindowHotkeysPaused(on: boolean): void {
  inWindowHotkeysPaused = on;
  if (on) releaseAll();
}

const isTextInput = (target: unknown): boolean => target instanceof Element && target.matches(TEXT_FIELD);

/** The keys that somebody talks with, by their place: what a key writes may change before it is let go. */
const talkingKeys = new Map<string, string>();

/** Listens for the user's keys in this window. Returns what ends it. */
export function setupInWindowHotkeys(): () => void {
  const endHolding = setupHoldKeys(window);
  window.addEventListener('keydown', onKeyDown);
  return () => {
    endHolding();
    window.removeEventListener('keydown', onKeyDown);
  };
}

/** Only the keys that are held and the side buttons, for a stream's own window too. */
export function setupHoldKeys(view: Window): () => void {
  const listening = new AbortController();
  const on = <Type extends keyof WindowEventMap>(
    type: Type,
    listener: (event: WindowEventMap[Type]) => void,
  ) => view.addEventListener(type, listener, { signal: listening.signal });
  /** Since it has the focus. What is held in another window doesn't end with this one. */
  let isPressed = false;
  for (const type of ['keydown', 'mousedown'] as const) on(type, () => void (isPressed = true));
  on('keydown', onHoldKeyDown);
  on('keyup', (event) => {
    const bind = talkingKeys.get(event.code) ?? heldCode(event);
    // Firefox opens its menu bar when Alt is let go, and the next press belongs to that.
    if (isHeld(bind)) event.preventDefault();
    holdKey(bind, false);
    talkingKeys.delete(event.code);
  });
  on('mousedown', onMouseButton);
  on('mouseup', onMouseButton);
  on('auxclick', onMouseButton);
  // A key let go elsewhere would leave the microphone open.
  on('blur', () => {
    isPressed = false;
    releaseAll();
  });
  return () => {
    listening.abort();
    if (isPressed) releaseAll();
  };
}

function onHoldKeyDown(event: KeyboardEvent): void {
  const { code, repeat, ctrlKey, metaKey, altKey } = event;
  // Whoever talks with the space bar would press the button that they clicked last, or write into a field that has
  // come under their hands.
  if (repeat && talkingKeys.has(code)) event.preventDefault();
  const isPlain = !ctrlKey && !metaKey && !altKey && !isTextInput(event.target);
  if (repeat || inWindowHotkeysPaused || !(isModifierKey(code) || isPlain)) return;
  const bind = heldCode(event);
  holdKey(bind, true);
  if (!isHeld(bind)) return;
  talkingKeys.set(code, bind);
  event.preventDefault();
}

function onKeyDown(event: KeyboardEvent): void {
  if (inWindowHotkeysPaused) return;
  const { key, repeat, ctrlKey, metaKey, altKey } = event;
  // On some keyboards it takes the Shift key.
  if ((ctrlKey || metaKey) && !altKey && key === '/') {
    event.preventDefault();
    const { shortcuts, openShortcuts } = uiStore.getState();
    openShortcuts(!shortcuts);
    return;
  }
  if (repeat) return;
  const action = HOTKEY_ACTIONS.find(
    ({ id, kind, scope }) =>
      kind === 'press' &&
      // The host serves the global ones, also while the window has the focus.
      !(scope === 'global' && window.korva) &&
      matchesAccelerator(event, bindOf(id)),
  );
  if (!action) return;
  event.preventDefault();
  runHotkeyAction(action.id);
}

function onMouseButton(event: MouseEvent): void {
  const bind = mouseBindCode(event.button);
  if (!bind || inWindowHotkeysPaused) return;
  const actions = HOTKEY_ACTIONS.filter(({ id }) => bindOf(id) === bind);
  for (const { id, kind } of actions) {
    if (kind === 'press') {
      if (event.type === 'mousedown') runHotkeyAction(id);
    } else if (event.type !== 'auxclick') {
      applyHoldAction(id, event.type === 'mousedown');
    }
  }
  // Else a side button would also turn the page back.
  if (actions.length) event.preventDefault();
}

function holdKey(code: string, down: boolean): void {
  for (const { id } of holdActions()) if (bindOf(id) === code) applyHoldAction(id, down);
}

function isHeld(code: string): boolean {
  const { pttActive, ptmActive } = voiceSessionStore.getState();
  return (pttActive && bindOf('ptt') === code) || (ptmActive && bindOf('ptm') === code);
}

function releaseAll(): void {
  talkingKeys.clear();
  for (const { id } of holdActions()) applyHoldAction(id, false);
}
