/** Reads game controllers, which only a page can do: in a hidden window that lives while it is needed. */
import { BrowserWindow } from 'electron';
import { diag } from '../diag.ts';
import { padActivity, type Pad } from './pad-activity.ts';

const KEEP_MS = 600_000;
const SAMPLE_MS = 200;

let win: BrowserWindow | undefined;
let neededAt = 0;
let logged = false;

export function padWatch(isNeeded: boolean): void {
  const isWatching = win && !win.isDestroyed();
  if (isNeeded) {
    neededAt = Date.now();
    if (!isWatching) open();
  } else if (isWatching && Date.now() - neededAt > KEEP_MS) {
    destroyPadWatch();
    diag('gamepad.watch', 'stop');
  }
}

/** When a controller was last used; 0 when that isn't known. */
export async function lastPadInput(): Promise<number> {
  if (!win || win.isDestroyed() || win.webContents.isLoading()) return 0;
  const time: unknown = await win.webContents.executeJavaScript('lastInput').catch(() => 0);
  if (typeof time !== 'number' || !Number.isFinite(time) || time <= 0) return 0;
  if (!logged) diag('gamepad.input', 'first');
  logged = true;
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
  win = window;
  logged = false;
  window.webContents.setWindowOpenHandler(() => ({ action: 'deny' }));
  window.webContents.on('will-navigate', (event) => event.preventDefault());
  window.webContents.on('render-process-gone', destroyPadWatch);
  window.loadURL(`data:text/html;charset=utf-8,${encodeURIComponent(PAGE)}`).catch(() => {});
  diag('gamepad.watch', 'start');
}

export function destroyPadWatch(): void {
  win?.destroy();
  win = undefined;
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
