/** The numbers by which the helper watches keys: scan codes, and mouse buttons from `MOUSE` on. */
export const MOUSE = 65_536;

/** The id of a key code, or of "Mouse3" to "Mouse5". */
export const keyId = (code: string): number | undefined =>
  isMouseCode(code) ? MOUSE + Number(code.at(-1)) : SCAN.get(code);

export const isMouseCode = (code: string): boolean => /^Mouse[345]$/.test(code);

/** Runs of codes whose ids follow each other. */
const RUNS: [first: number, codes: string][] = [
  [
    1,
    'Escape Digit1 Digit2 Digit3 Digit4 Digit5 Digit6 Digit7 Digit8 Digit9 Digit0 Minus Equal Backspace Tab',
  ],
  [16, 'KeyQ KeyW KeyE KeyR KeyT KeyY KeyU KeyI KeyO KeyP BracketLeft BracketRight Enter ControlLeft'],
  [30, 'KeyA KeyS KeyD KeyF KeyG KeyH KeyJ KeyK KeyL Semicolon Quote Backquote ShiftLeft Backslash'],
  [
    44,
    'KeyZ KeyX KeyC KeyV KeyB KeyN KeyM Comma Period Slash ShiftRight NumpadMultiply AltLeft Space CapsLock',
  ],
  [59, 'F1 F2 F3 F4 F5 F6 F7 F8 F9 F10 NumLock ScrollLock'],
  [71, 'Numpad7 Numpad8 Numpad9 NumpadSubtract Numpad4 Numpad5 Numpad6 NumpadAdd Numpad1 Numpad2 Numpad3'],
  [82, 'Numpad0 NumpadDecimal'],
  [86, 'IntlBackslash F11 F12'],
  [100, 'F13 F14 F15 F16 F17 F18 F19 F20 F21 F22 F23'],
];

/** Ids that stand alone; extended keys have 0xE0 before their code. */
const SINGLE: Record<string, number> = {
  KanaMode: 112,
  IntlRo: 115,
  F24: 118,
  Convert: 121,
  NonConvert: 123,
  IntlYen: 125,
  MediaTrackPrevious: 0xe010,
  MediaTrackNext: 0xe019,
  NumpadEnter: 0xe01c,
  ControlRight: 0xe01d,
  AudioVolumeMute: 0xe020,
  MediaPlayPause: 0xe022,
  MediaStop: 0xe024,
  AudioVolumeDown: 0xe02e,
  AudioVolumeUp: 0xe030,
  NumpadDivide: 0xe035,
  PrintScreen: 0xe037,
  AltRight: 0xe038,
  Home: 0xe047,
  ArrowUp: 0xe048,
  PageUp: 0xe049,
  ArrowLeft: 0xe04b,
  ArrowRight: 0xe04d,
  End: 0xe04f,
  ArrowDown: 0xe050,
  PageDown: 0xe051,
  Insert: 0xe052,
  Delete: 0xe053,
  MetaLeft: 0xe05b,
  MetaRight: 0xe05c,
  ContextMenu: 0xe05d,
  Pause: 0xe11d,
};

const SCAN = new Map([
  ...RUNS.flatMap(([first, codes]) =>
    codes.split(' ').map((code, at): [string, number] => [code, first + at]),
  ),
  ...Object.entries(SINGLE),
]);
