/** Reads game controllers, which only a page can do: in a hidden window that lives while it is needed. */
import { BrowserWindow } from 'electron';
import { diag } from '../diag.ts';
import { padActivity, type Pad } from './pad-activity.ts';

const KEEP_MS = 600_000;
const SAMPLE_MS = 200;

let watcher: BrowserWindow | undefined;
let neededAt = 0;
let hasLogged = false;

export function watchPads(isNeeded: boolean): void {
  const isWatching = watcher && !watcher.isDestroyed();
  if (isNeeded) {
    neededAt = Date.now();
    if (!isWatching) open();
  } else if (isWatching && Date.now() - neededAt > KEEP_MS) {
    closePadWatch();
    diag('gamepad.watch', 'stop');
  }
}

/** When a controller was last used; 0 when that isn't known. */
export async function lastPadInput(): Promise<number> {
  if (!watcher || watcher.isDestroyed() || watcher.webContents.isLoading()) return 0;
  const time: unknown = await watcher.webContents.executeJavaScript('lastInput').catch(() => 0);
  if (typeof time !== 'number' || !Number.isFinite(time) || time <= 0) return 0;
  if (!hasLogged) diag('gamepad.input', 'first');
  hasLogged = true;
  return Math.min(time, Date.now());
}

function open(): void {
  const window = new BrowserWindow({
    width: 1,
    height: 1,
    show: false,
    skipTaskbar: true,
    focusable: false,
    title: 'KORVA gamepad',
    webPreferences: { sandbox: true, contextIsolation: true, backgroundThrottling: false, spellcheck: false },
  });
  watcher = window;
  hasLogged = false;
  window.webContents.setWindowOpenHandler(() => ({ action: 'deny' }));
  window.webContents.on('will-navigate', (event) => event.preventDefault());
  window.webContents.on('render-process-gone', closePadWatch);
  window.loadURL(`data:text/html;charset=utf-8,${encodeURIComponent(PAGE)}`).catch(() => {});
  diag('gamepad.watch', 'start');
}

export function closePadWatch(): void {
  watcher?.destroy();
  watcher = undefined;
}

/** Sent as text: the page is built in and reaches nothing. */
function sample(isActive: typeof padActivity, every: number): void {
  const scope = globalThis as unknown as {
    lastInput: number;
    navigator: { getGamepads(): ((Pad & { connected: boolean }) | null)[] };
  };
  const samples: Record<string, number[]> = {};
  scope.lastInput = 0;
  setInterval(() => {
    try {
      const pads = [...scope.navigator.getGamepads()].filter((pad) => pad?.connected) as Pad[];
      if (isActive(pads, samples)) scope.lastInput = Date.now();
    } catch {}
  }, every);
}

const PAGE = `<!doctype html>
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline'">
<title>KORVA gamepad</title>
<script>(${sample})(${padActivity}, ${SAMPLE_MS})</script>`;
