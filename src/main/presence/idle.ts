/** Whether the user is away: no keys or mouse anywhere, no game controller, and no speaking in voice. */
import { powerMonitor } from 'electron';
import { handleIpc, onIpc } from '../guard.ts';
import { host, liveWin, news, sendToPage } from '../host.ts';
import { destroyPadWatch, lastPadInput, padWatch } from './pad-watch.ts';

const IDLE_SECONDS = 600;
const IDLE_EVERY_MS = 60_000;
/** Outside voice a controller matters only once keyboard and mouse rest. */
const PAD_AFTER_SECONDS = 60;
const PADS_EVERY_MS = 15_000;

let idle = false;
/** The screen is locked and the user hasn't been heard since. */
let isLocked = false;
let lastVoice = 0;

export function setupIdle(): void {
  handleIpc('presence:idle-seconds', secondsNow);
  onIpc('presence:active', () => {
    lastVoice = Date.now();
    isLocked = false;
    report(false);
  });
  const check = async () => {
    const seconds = await secondsNow();
    report(isLocked || seconds >= IDLE_SECONDS);
  };
  setInterval(() => void check(), IDLE_EVERY_MS).unref();
  setInterval(() => watchPadsIfNeeded(powerMonitor.getSystemIdleTime()), PADS_EVERY_MS).unref();
  news.on('windowClosed', destroyPadWatch);
  // A new page takes the user for present until it hears otherwise; the next check tells it.
  news.on('newPage', () => void (idle = false));
  powerMonitor.on('resume', () => void check());
  const lock = (locked: boolean) => () => {
    isLocked = locked;
    report(locked);
  };
  powerMonitor.on('lock-screen', lock(true));
  powerMonitor.on('unlock-screen', lock(false));
}

/** Whole seconds since the latest sign of life; the two times are 0 when there was none. */
export function idleSeconds(systemIdle: number, lastPad: number, voice: number, now: number): number {
  const since = [lastPad, voice].filter((time) => time > 0).map((time) => Math.max(0, (now - time) / 1000));
  return Math.floor(Math.min(Math.max(0, systemIdle), ...since));
}

async function secondsNow(): Promise<number> {
  const systemIdle = powerMonitor.getSystemIdleTime();
  watchPadsIfNeeded(systemIdle);
  return idleSeconds(systemIdle, await lastPadInput(), lastVoice, Date.now());
}

const watchPadsIfNeeded = (systemIdle: number) =>
  padWatch(!!liveWin() && (host.voice.connected || systemIdle >= PAD_AFTER_SECONDS));

function report(next: boolean): void {
  if (next === idle) return;
  idle = next;
  sendToPage('presence:idle', next);
}
