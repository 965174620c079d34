/** Shortcuts that the desktop host serves while another program has the focus. */
import type { HotkeyBindResult, HotkeyConfig } from '../../../bridge/korva.ts';
import { createStore } from '../create-store.ts';
import { audioStore } from '../stores/audio-store.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { bindOf } from './binds.ts';
import { HOTKEY_ACTIONS } from './hotkey-actions.ts';
import { applyHoldAction, runHotkeyAction } from './run-hotkey-action.ts';

type Status = HotkeyBindResult['status'];

/** Whether keys can be held outside the window, and what the host said about each bind. */
export const globalHotkeyStore = createStore<{ supported: boolean; status: Status }>(() => ({
  supported: false,
  status: {},
}));

/** What the keys write, by their place, where the browser tells it. */
let layout: ReadonlyMap<string, string> = new Map();

/** The host watches held keys by their place. */
function placeOf(bind: string): string {
  const letter = /^Key([A-Z])$/.exec(bind)?.[1];
  return [...layout].find(([, written]) => written.toUpperCase() === letter)?.[0] ?? bind;
}

/** Held keys are watched only while they can matter. */
function hotkeyConfigOf(): HotkeyConfig {
  const inVoice = voiceSessionStore.getState().status !== 'idle';
  const pushesToTalk = audioStore.getState().inputMode === 'ptt';
  const bindsOf = (wanted: (typeof HOTKEY_ACTIONS)[number]['kind']) =>
    Object.fromEntries(
      HOTKEY_ACTIONS.filter(({ id, kind, scope }) => kind === wanted && scope === 'global' && bindOf(id)).map(
        ({ id }) => [id, wanted === 'hold' ? placeOf(bindOf(id)) : bindOf(id)],
      ),
    );
  const { ptt, ...hold } = inVoice ? bindsOf('hold') : {};
  return { inVoice, hold: ptt && pushesToTalk ? { ptt, ...hold } : hold, press: bindsOf('press') };
}

interface LayoutNavigator extends Navigator {
  /** Only in Chromium. */
  keyboard?: { getLayoutMap(): Promise<ReadonlyMap<string, string>> };
}

let lastSent = '';

/** Gives the host the binds when they changed, or in any case with `force`. Returns what it made of them. */
export async function pushGlobalHotkeys(force = false): Promise<Status | undefined> {
  const host = window.korva;
  if (!host) return undefined;
  const config = hotkeyConfigOf();
  const text = JSON.stringify(config);
  if (!force && text === lastSent) return undefined;
  lastSent = text;
  const { status } = await host.setHotkeys(config);
  globalHotkeyStore.setState({ status });
  return status;
}

/** While the user records a shortcut, the host must not take its keys. */
export const pauseGlobalHotkeys = (on: boolean): void => window.korva?.pauseHotkeys(on);

/** Keeps the host's keys current, where there is a host. Returns what ends it. */
export function setupGlobalHotkeys(): () => void {
  const host = window.korva;
  if (!host) return () => {};
  const push = (force?: boolean) => void pushGlobalHotkeys(force).catch(() => {});
  host.globalPttSupported().then(
    (supported) => globalHotkeyStore.setState({ supported }),
    () => {},
  );
  push(true);
  void (navigator as LayoutNavigator).keyboard?.getLayoutMap().then((map) => {
    layout = map;
    push();
  });
  const ends = [
    host.onHotkeyHold(applyHoldAction),
    host.onHotkeyAction(runHotkeyAction),
    voiceSessionStore.subscribe(() => push()),
    audioStore.subscribe(() => push()),
  ];
  return () => ends.forEach((end) => end());
}
