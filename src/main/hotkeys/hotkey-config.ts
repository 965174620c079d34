/** Reads what the page wants bound; everything is checked, because the host acts on it everywhere. */
import { isMouseCode, keyId, MOUSE } from './key-ids.ts';

const ACTION = /^[a-z0-9]{1,24}$/;
const MAX_PRESS = 24;
/** Keys that may be watched for holding; mouse buttons don't count. */
const MAX_HOLD_KEYS = 4;
const MODIFIERS = new Set(
  'CommandOrControl CmdOrCtrl Command Cmd Control Ctrl Alt Option AltGr Shift Super Meta'.split(' '),
);

/** Actions by the id of their key or button. */
export type Watched = Map<number, string[]>;

export interface Hotkeys {
  hold: Watched;
  press: Watched;
  /** Action to accelerator. */
  accelerators: Map<string, string>;
}

export function parseHotkeys(received: unknown, isConnected: boolean): Hotkeys {
  const config = Object(received) as Record<string, unknown>;
  const isInVoice = isConnected && config.inVoice === true;
  const hotkeys: Hotkeys = { hold: new Map(), press: new Map(), accelerators: new Map() };

  for (const [action, code] of isInVoice ? entriesOf(config.hold) : []) {
    const id = keyId(code);
    if (id === undefined) continue;
    const keys = [...hotkeys.hold.keys()].filter((key) => key < MOUSE);
    if (id < MOUSE && !keys.includes(id) && keys.length >= MAX_HOLD_KEYS) continue;
    append(hotkeys.hold, id, action);
  }
  for (const [action, bind] of entriesOf(config.press)) {
    if (isMouseCode(bind)) {
      if (isInVoice) append(hotkeys.press, keyId(bind)!, action);
    } else if (validPressAccel(bind)) {
      hotkeys.accelerators.set(action, bind);
    }
  }
  return hotkeys;
}

/** A key with at least one modifier; function and media keys may stand alone. */
export function validPressAccel(text: string): boolean {
  if (!text || text.length > 64) return false;
  const modifiers = text.split('+');
  const key = modifiers.pop()!;
  const isKey = /^([a-z0-9]{1,20}|[-=[\]\\;',./`])$/i.test(key) && !MODIFIERS.has(key);
  const areModifiers =
    modifiers.every((word) => MODIFIERS.has(word)) && new Set(modifiers).size === modifiers.length;
  return isKey && areModifiers && (modifiers.length > 0 || /^(F([1-9]|1\d|2[0-4])|Media\w+)$/.test(key));
}

function entriesOf(received: unknown): [action: string, bind: string][] {
  if (typeof received !== 'object' || !received || Array.isArray(received)) return [];
  const entries = Object.entries(received).slice(0, MAX_PRESS);
  return entries.filter(([action, bind]) => ACTION.test(action) && typeof bind === 'string' && bind);
}

const append = (watched: Watched, id: number, action: string): void =>
  void watched.set(id, [...(watched.get(id) ?? []), action]);
