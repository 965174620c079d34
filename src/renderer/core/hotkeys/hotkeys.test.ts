/*
 * Checks how binds are stored, shown, compared and recorded, what the desktop host is sent, and
 * how the window's listeners react. The smaller tests call the functions directly; the last one
 * sends DOM events through the real listeners and watches mocked voice operations and the stores.
 * Its steps build on each other, as a key held in one step is still held in the next. Just one
 * test sets window.korva, and it removes it again, so the others run as in a browser, where Ctrl
 * is read as CommandOrControl.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { KorvaBridge } from '../../../bridge/korva.ts';
import { ClientStore } from '../store/index.ts';
import { user } from '../store/records-for-tests.ts';
import { audioStore, uiStore } from '../stores/index.ts';
import type { VoiceOperations } from '../voice/voice-operations.ts';
import { loadVoiceEngine, registerVoiceEngine } from '../voice/voice-facade.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import {
  acceleratorLabels,
  bindLabels,
  bindOf,
  captureKeybind,
  findBindConflict,
  setInWindowHotkeysPaused,
  setKeybind,
  setupGlobalHotkeys,
  setupHoldKeys,
  setupInWindowHotkeys,
} from './index.ts';

// Otherwise a bind set by one test, such as F5 for ptm, would still be there in the next.
beforeEach(() => audioStore.setState(audioStore.getInitialState(), true));

/**
 * Returns false when a listener called preventDefault, which needs `cancelable`; `bubbles` lets an
 * event from a field reach the window. Without `key` in the fields the listeners go by `code`.
 */
const press = (code: string, fields: KeyboardEventInit = {}, target: EventTarget = window) =>
  target.dispatchEvent(new KeyboardEvent('keydown', { code, bubbles: true, cancelable: true, ...fields }));

test('a key that was taken away stays away; push-to-talk always has one', () => {
  expect(bindOf('switcher')).toBe('CommandOrControl+K');
  setKeybind('switcher', '');
  // The stored empty string is kept because bindOf falls back with `??`, which passes over
  // undefined but not ''.
  expect(bindOf('switcher')).toBe('');
  setKeybind('ptt', 'Semicolon', 'Ş');
  // The recorded label wins; by its code alone this key would be shown as ";".
  expect(bindLabels('ptt')).toEqual(['Ş']);
  setKeybind('ptt', '');
  expect(bindLabels('ptt')).toEqual(['V']);
});

// The last row shows that push-to-talk on "KeyV" doesn't collide with Ctrl+V: the held key is
// compared as "V", the shortcut as its whole text, so the text editing shortcut is what is found.
test.each([
  ['camera', 'CommandOrControl+Shift+M', { kind: 'action', action: { id: 'mute' } }],
  ['camera', 'CommandOrControl+C', { kind: 'editing' }],
  ['camera', 'CommandOrControl+F', { kind: 'fixed' }],
  ['mute', 'CommandOrControl+Shift+M', undefined],
  ['camera', 'CommandOrControl+V', { kind: 'editing' }],
])('%s on %s', (id, bind, conflict) => {
  if (conflict) expect(findBindConflict(id, bind)).toMatchObject(conflict);
  else expect(findBindConflict(id, bind)).toBeUndefined();
});

test('a held key and a shortcut can be the same key', () => {
  setKeybind('ptm', 'F5');
  expect(findBindConflict('camera', 'F5')).toMatchObject({ action: { id: 'ptm' } });
});

// Ctrl with the key that writes "," gives "CommandOrControl+," wherever that key stands. "ö" is a
// Latin letter that no accelerator can name, so it is refused and not recorded as the "," of its
// place.
test.each([
  ['press', 'KeyA', {}, { error: expect.any(String) }],
  ['press', 'ControlLeft', { ctrlKey: true }, 'wait'],
  ['press', 'F5', {}, { value: 'F5' }],
  ['press', 'NumpadAdd', { metaKey: true }, { value: 'Super+numadd' }],
  ['press', 'CapsLock', { ctrlKey: true }, { error: expect.any(String) }],
  ['hold', 'ShiftLeft', { shiftKey: true }, { value: 'ShiftLeft', label: 'Sol Shift' }],
  ['hold', 'Semicolon', { key: 'ş' }, { value: 'Semicolon', label: 'Ş' }],
  ['hold', 'KeyB', { ctrlKey: true }, { error: expect.any(String) }],
  // On Turkish keyboards
  ['press', 'Backslash', { key: ',', ctrlKey: true }, { value: 'CommandOrControl+,' }],
  ['press', 'Comma', { key: 'ö', ctrlKey: true }, { error: expect.any(String) }],
  ['hold', 'KeyC', { key: 'v' }, { value: 'KeyV', label: 'V' }],
] as const)('recording a %s key: %s %o', (kind, code, fields, expected) => {
  const captured = captureKeybind(kind, new KeyboardEvent('keydown', { code, ...fields }));
  // 'wait' is a bare string, and toMatchObject compares objects.
  if (typeof expected === 'string') expect(captured).toBe(expected);
  else expect(captured).toMatchObject(expected);
});

test('each part of a shortcut has its key cap', () => {
  expect(acceleratorLabels('CommandOrControl+Shift+M')).toEqual(['Ctrl', 'Shift', 'M']);
  expect(acceleratorLabels('Super+num7')).toEqual(['Win', 'Num 7']);
  expect(acceleratorLabels('Mouse4')).toEqual(['Fare 4']);
});

test('the host is asked for no held keys outside voice', () => {
  const setHotkeys = vi.fn(async () => ({ status: {} }));
  // Any other member becomes a function that returns an empty function, which serves as the
  // unsubscriber that setupGlobalHotkeys collects from the host.
  window.korva = new Proxy({} as KorvaBridge, {
    get: (_, name) =>
      name === 'setHotkeys' ? setHotkeys : name === 'globalPttSupported' ? async () => true : () => () => {},
  });
  // Set up and ended at once: the first push calls setHotkeys before its first await, so nothing
  // has to be waited for.
  setupGlobalHotkeys()();
  expect(setHotkeys).toHaveBeenLastCalledWith(
    expect.objectContaining({ hold: {}, press: expect.objectContaining({ mute: bindOf('mute') }) }),
  );
  // With a host left behind, the window would leave global shortcuts to it, and Ctrl+Shift+M in
  // the next test would do nothing.
  delete window.korva;
});

test('in the window: held keys, shortcuts, and what must not reach them', async () => {
  // Has to write pttActive: isHeld reads it, and without it the key would neither be remembered as
  // talking nor have its default prevented.
  const pushToTalk = vi.fn((pttActive: boolean) => voiceSessionStore.setState({ pttActive }));
  const toggleMute = vi.fn();
  const load = vi.fn(
    async () => ({ pushToTalk, toggleMute, pushToMute: vi.fn() }) as unknown as VoiceOperations,
  );
  registerVoiceEngine(load);
  const end = setupInWindowHotkeys();
  const field = document.body.appendChild(document.createElement('input'));

  // Before the voice engine is loaded, neither a talk key nor the release on blur may load it.
  press('KeyV');
  window.dispatchEvent(new Event('blur'));
  expect(load).not.toHaveBeenCalled();
  await loadVoiceEngine();
  // Typing in a text field and Ctrl+V don't talk; the third press does, which gives the single
  // `true` expected below.
  press('KeyV', {}, field);
  press('KeyV', { ctrlKey: true });
  press('KeyV');
  // The focus has come into a field meanwhile.
  expect(press('KeyV', { repeat: true }, field)).toBe(false);
  window.dispatchEvent(new Event('blur'));
  expect(pushToTalk.mock.calls).toEqual([[true], [false]]);

  // The volume was just set; and no button may be pressed by talking.
  field.type = 'range';
  setKeybind('ptt', 'Space');
  expect(press('Space', {}, field)).toBe(false);
  expect(pushToTalk).toHaveBeenLastCalledWith(true);
  expect(press('Space', { repeat: true }, field)).toBe(false);
  expect(press('Enter', {}, field)).toBe(true);
  // Somebody's stream ends while I talk here, and its window closes.
  const stream = document.body.appendChild(document.createElement('iframe'));
  // No key went down in the stream's window, so ending its listeners must not release the space
  // bar held here.
  setupHoldKeys(stream.contentWindow!)();
  stream.remove();
  expect(pushToTalk).toHaveBeenLastCalledWith(true);
  field.type = 'text';

  // Unlike a plain talk key, a shortcut with modifiers also works from within a text field.
  const isLeftAlone = press('KeyM', { ctrlKey: true, shiftKey: true }, field);
  expect(isLeftAlone).toBe(false);
  expect(toggleMute).toHaveBeenCalledOnce();

  // On the sign-in screen there is nowhere to go.
  press('KeyK', { ctrlKey: true });
  expect(uiStore.getState().switcher).toBe(false);
  ClientStore.setState({ me: user('ali') });
  // Pausing also releases the space bar, held since the steps above.
  setInWindowHotkeysPaused(true);
  press('KeyK', { ctrlKey: true });
  expect(uiStore.getState().switcher).toBe(false);
  setInWindowHotkeysPaused(false);
  press('KeyK', { ctrlKey: true });
  expect(uiStore.getState().switcher).toBe(true);

  // Button 3 of a mouse event is "Mouse4". The switcher is open by now, so the same action closes
  // it.
  setKeybind('switcher', 'Mouse4');
  const back = new MouseEvent('mousedown', { button: 3, bubbles: true, cancelable: true });
  expect(window.dispatchEvent(back)).toBe(false);
  expect(uiStore.getState().switcher).toBe(false);

  end();
  field.remove();
  // Still one call in all: the listeners are gone.
  press('KeyM', { ctrlKey: true, shiftKey: true });
  expect(toggleMute).toHaveBeenCalledOnce();
});
