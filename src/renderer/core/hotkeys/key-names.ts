/**
 * How keys are written and shown. A bind is the text of an accelerator ("CommandOrControl+Shift+M"), the code of a
 * key that is held ("KeyV"), or a mouse button ("Mouse3" to "Mouse5"); empty: none.
 */
import { translate, translateWithContext } from '../translate.ts';

type KeyPress = Pick<KeyboardEvent, 'code' | 'key' | 'ctrlKey' | 'altKey' | 'shiftKey' | 'metaKey'>;

export const isMac = (): boolean => window.korva?.platform === 'darwin';
export const modKeyLabel = (): string => (isMac() ? 'Cmd' : 'Ctrl');

const MOUSE_BIND_LABELS: Readonly<Record<string, string>> = {
  Mouse3: translate('Orta tık'),
  Mouse4: translate('Fare 4'),
  Mouse5: translate('Fare 5'),
};

export const isMouseBind = (bind: string): boolean => Object.hasOwn(MOUSE_BIND_LABELS, bind);

/** By the number that mouse events give a button; left and right can't be bound. */
const MOUSE_BINDS: Readonly<Record<number, string>> = { 1: 'Mouse3', 3: 'Mouse4', 4: 'Mouse5' };

export const mouseBindCode = (button: number): string | undefined => MOUSE_BINDS[button];

export function mouseBindFromButton(button: number): { value: string; label: string } | undefined {
  const value = mouseBindCode(button);
  return value === undefined ? undefined : { value, label: keyLabel(value) };
}

export const isModifierKey = (code: string): boolean =>
  /^(?:Control|Shift|Alt|Meta|OS)(?:Left|Right)?$/.test(code);

/** Keys whose name is the same in an accelerator and on a key cap. */
const SAME_NAMES: Readonly<Record<string, string>> = {
  Backquote: '`',
  Minus: '-',
  Equal: '=',
  BracketLeft: '[',
  BracketRight: ']',
  Backslash: '\\',
  Semicolon: ';',
  Quote: "'",
  Comma: ',',
  Period: '.',
  Slash: '/',
  Tab: 'Tab',
  Enter: 'Enter',
  Insert: 'Insert',
  Delete: 'Delete',
  Home: 'Home',
  End: 'End',
};

/** Shown where the key itself writes nothing. */
const KEY_LABELS: Readonly<Record<string, string>> = {
  ...SAME_NAMES,
  Space: translate('Boşluk'),
  ArrowUp: '↑',
  ArrowDown: '↓',
  ArrowLeft: '←',
  ArrowRight: '→',
  CapsLock: 'Caps Lock',
  ShiftLeft: translate('Sol Shift'),
  ShiftRight: translate('Sağ Shift'),
  ControlLeft: translate('Sol Ctrl'),
  ControlRight: translate('Sağ Ctrl'),
  AltLeft: translate('Sol Alt'),
  AltRight: translate('Sağ Alt'),
  Backspace: translateWithContext('tuş', 'Geri al'),
  PageUp: 'Page Up',
  PageDown: 'Page Down',
  NumpadAdd: 'Num +',
  NumpadSubtract: 'Num -',
  NumpadMultiply: 'Num *',
  NumpadDivide: 'Num /',
  NumpadDecimal: 'Num .',
  NumpadEnter: 'Num Enter',
  IntlBackslash: '<',
  Pause: 'Pause',
  ScrollLock: 'Scroll Lock',
  PrintScreen: 'Print Screen',
};

const plainKey = (code: string): string | undefined =>
  /^Key([A-Z])$/.exec(code)?.[1] ?? /^Digit(\d)$/.exec(code)?.[1];
const numpadDigit = (code: string): string | undefined => /^Numpad(\d)$/.exec(code)?.[1];
const isFunctionKey = (code: string): boolean => /^F(?:[1-9]|1\d|2[0-4])$/.test(code);

/** How a held key is shown. `typed`, what the key wrote, names keys that differ between keyboards. */
export function keyLabel(code: string, typed = ''): string {
  const digit = numpadDigit(code);
  return (
    MOUSE_BIND_LABELS[code] ??
    plainKey(code) ??
    (digit && `Num ${digit}`) ??
    (isFunctionKey(code) ? code : undefined) ??
    ([...typed].length === 1 && typed.trim() ? typed.toLocaleUpperCase('tr') : undefined) ??
    KEY_LABELS[code] ??
    code
  );
}

const ACCELERATOR_KEYS: Readonly<Record<string, string>> = {
  ...SAME_NAMES,
  Space: 'Space',
  Backspace: 'Backspace',
  PageUp: 'PageUp',
  PageDown: 'PageDown',
  ArrowUp: 'Up',
  ArrowDown: 'Down',
  ArrowLeft: 'Left',
  ArrowRight: 'Right',
  NumpadAdd: 'numadd',
  NumpadSubtract: 'numsub',
  NumpadMultiply: 'nummult',
  NumpadDivide: 'numdiv',
  NumpadDecimal: 'numdec',
  PrintScreen: 'PrintScreen',
  MediaPlayPause: 'MediaPlayPause',
  MediaTrackNext: 'MediaNextTrack',
  MediaTrackPrevious: 'MediaPreviousTrack',
  MediaStop: 'MediaStop',
  Escape: 'Escape',
};

/** The name of a key in an accelerator; some keys have none. */
export function acceleratorKey(code: string): string | undefined {
  const digit = numpadDigit(code);
  if (digit) return `num${digit}`;
  return plainKey(code) ?? (isFunctionKey(code) ? code : ACCELERATOR_KEYS[code]);
}

/** The code of a held key. Letters count by what is written: on Turkish keyboards they stand in other places. */
export const heldCode = ({ code, key }: KeyPress): string =>
  /^[a-z]$/i.test(key) ? `Key${key.toUpperCase()}` : code;

const SIGNS = Object.values(SAME_NAMES).filter((name) => name.length === 1);

/** The name of a pressed key in an accelerator; letters and signs are named after what they write. */
function pressedKey({ code, key, altKey, shiftKey }: KeyPress): string | undefined {
  const name = acceleratorKey(code);
  const written = key.toUpperCase();
  // Other alphabets go by the place of the keys.
  const isOwn = /^[\p{Script=Latin}\p{P}\p{S}]$/u.test(written);
  if (name?.length !== 1 || code.startsWith('Digit') || !isOwn) return name;
  if (/^[A-Z]$/.test(written) || SIGNS.includes(written)) return written;
  // With Shift and Alt keys write other signs. No accelerator can name ş.
  return altKey || (shiftKey && !/\p{L}/u.test(written)) ? name : undefined;
}

/** The modifiers held, in the order in which accelerators name them. */
function modifiersOf({ ctrlKey, altKey, shiftKey, metaKey }: KeyPress): string[] {
  const mac = isMac();
  return [
    (mac ? metaKey : ctrlKey) && 'CommandOrControl',
    mac && ctrlKey && 'Control',
    altKey && 'Alt',
    shiftKey && 'Shift',
    !mac && metaKey && 'Super',
  ].filter((modifier) => typeof modifier === 'string');
}

function acceleratorOf(press: KeyPress): string | undefined {
  const key = pressedKey(press);
  return key && [...modifiersOf(press), key].join('+');
}

export const matchesAccelerator = (press: KeyPress, bind: string): boolean =>
  bind !== '' && !isMouseBind(bind) && bind === acceleratorOf(press);

/** While a shortcut is recorded: only modifiers are down yet, or this can't be one, or the accelerator. */
export function acceleratorFromEvent(press: KeyPress): string {
  if (isModifierKey(press.code)) return 'wait';
  const key = pressedKey(press);
  if (!key) return 'invalid';
  const modifiers = modifiersOf(press);
  const standsAlone = /^F\d+$|^Media/.test(key);
  return modifiers.length || standsAlone ? [...modifiers, key].join('+') : 'invalid';
}

const ACCELERATOR_LABELS: Readonly<Record<string, string>> = {
  Control: 'Ctrl',
  Super: 'Win',
  Up: '↑',
  Down: '↓',
  Left: '←',
  Right: '→',
  Space: translate('Boşluk'),
  numadd: 'Num +',
  numsub: 'Num -',
  nummult: 'Num *',
  numdiv: 'Num /',
  numdec: 'Num .',
  MediaPlayPause: translate('Oynat/Duraklat'),
  MediaNextTrack: translate('Sonraki'),
  MediaPreviousTrack: translate('Önceki'),
  MediaStop: translate('Durdur'),
  Escape: 'Esc',
};

/** One text for each key cap. */
export function acceleratorLabels(bind: string): string[] {
  if (bind === '') return [];
  if (isMouseBind(bind)) return [MOUSE_BIND_LABELS[bind]!];
  return bind
    .split('+')
    .map((part) =>
      part === 'CommandOrControl'
        ? modKeyLabel()
        : (ACCELERATOR_LABELS[part] ?? part.replace(/^num(\d)$/, 'Num $1')),
    );
}
