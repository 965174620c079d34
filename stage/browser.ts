/** The browser behind the stage: Debian's Chromium without a window, driven through a pipe. */
import { spawn, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import type { Readable, Writable } from 'node:stream';
import { browserPath } from '../tools/browser.mjs';
import { DevTools } from './devtools.ts';

let child: ChildProcess | undefined;
let connection: DevTools | undefined;
/** Session ids of pages by their target id, which arrive as events of their own. */
const sessions = new Map<string, string>();
const waiting = new Map<string, (sessionId: string) => void>();
/** A page as it stands behind the one that opened it; `frameId` is the frame that did. */
export interface Popup {
  openerId: string;
  frameId: string | undefined;
  targetId: string;
  sessionId: string;
}
let adopt: (popup: Popup) => void = () => {};

export const devTools = (): DevTools => {
  if (!connection) throw new Error('A window can be made only after the program is ready');
  return connection;
};

export async function startBrowser(folder: string, switches: Map<string, string>): Promise<void> {
  const options = [...switches].map(([name, value]) => (value ? `--${name}=${value}` : `--${name}`));
  const base = [
    '--headless',
    '--remote-debugging-pipe',
    '--no-startup-window',
    `--user-data-dir=${folder}`,
    '--no-first-run',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-popup-blocking',
    '--autoplay-policy=no-user-gesture-required',
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
  ];
  child = spawn(browserPath() ?? 'chromium', [...base, ...options], {
    // Playwright reads the address of the browser's second connection from the error output.
    stdio: ['ignore', 'ignore', 'inherit', 'pipe', 'pipe'],
  });
  child.on('exit', () => process.exit());
  connection = new DevTools(child.stdio[3] as Writable, child.stdio[4] as Readable);
  connection.on(
    'Target.attachedToTarget',
    ({ sessionId, targetInfo: { targetId, openerId, openerFrameId: frameId } }) => {
      sessions.set(targetId, sessionId);
      if (openerId) adopt({ openerId, frameId, targetId, sessionId });
      else waiting.get(targetId)?.(sessionId);
    },
  );
  await connection.send('Target.setAutoAttach', {
    autoAttach: true,
    waitForDebuggerOnStart: true,
    flatten: true,
    filter: [{ type: 'page' }, { exclude: true }],
  });
}

/** Opens an empty page that waits until its scripts are set up. */
export async function openPage(
  width: number,
  height: number,
): Promise<{ targetId: string; sessionId: string }> {
  const { targetId } = await devTools().send('Target.createTarget', {
    url: 'about:blank',
    newWindow: true,
    width,
    height,
  });
  const sessionId =
    sessions.get(targetId) ?? (await new Promise<string>((resolve) => waiting.set(targetId, resolve)));
  return { targetId, sessionId };
}

/** Says who takes care of windows that a page opens. */
export const onPopup = (take: typeof adopt): void => void (adopt = take);

export async function stopBrowser(): Promise<void> {
  if (!child || child.exitCode !== null) return;
  child.removeAllListeners('exit');
  const gone = once(child, 'exit');
  void connection?.send('Browser.close').catch(() => {});
  await gone;
}
