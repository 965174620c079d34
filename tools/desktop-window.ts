/** The desktop window of `npm start`: it runs on Electron, which is fetched the first time. */
import { spawn, type StdioOptions } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import path from 'node:path';

const root = path.join(import.meta.dirname, '..');
const electron = path.join(root, 'node_modules/electron');

/** Whoever opens Korva stays longer. */
const AT_ONCE_MS = 10_000;
/** With this code the program asks to be started again. */
const RESTART_CODE = 75;

/** Shows Korva until the user quits it. Returns the reason when there is no window, or it closes by itself. */
export async function showWindow(): Promise<string | undefined> {
  const hasScreen = process.platform !== 'linux' || !!(process.env.DISPLAY ?? process.env.WAYLAND_DISPLAY);
  if (!hasScreen) return 'The desktop window needs a screen.';

  if (!process.env.ELECTRON_OVERRIDE_DIST_PATH && !existsSync(path.join(electron, 'path.txt'))) {
    if (lacksRuntime()) {
      return `The desktop window needs Microsoft's Visual C++ runtime: install it from https://aka.ms/vs/17/release/vc_redist.${process.arch}.exe, then start Korva again.`;
    }
    console.log('Fetching Electron for the desktop window. Until then, open the address above in a browser.');
    const code = await run('ignore', 'install.js');
    if (code !== 0) return 'Electron could not be fetched (`npx install-electron` tells why).';
  }

  let code: number | null;
  let openedAt: number;
  do {
    openedAt = Date.now();
    code = await run('inherit', 'cli.js', '.');
  } while (code === RESTART_CODE);
  const hasQuit = code === 0 && Date.now() - openedAt > AT_ONCE_MS;
  return hasQuit ? undefined : 'The desktop window has closed.';
}

/** What unpacks Electron is written in C++. A fresh Windows doesn't have what that needs. */
function lacksRuntime(): boolean {
  const system = path.join(process.env.SystemRoot ?? 'C:\\Windows', 'System32');
  return process.platform === 'win32' && !existsSync(path.join(system, 'vcruntime140.dll'));
}

/** One of Electron's scripts. Without a shell, which would trip over blanks in the folder's name. */
async function run(stdio: StdioOptions, script: string, ...args: string[]): Promise<number | null> {
  const child = spawn(process.execPath, [path.join(electron, script), ...args], {
    cwd: root,
    stdio,
    env: {
      ...process.env,
      KORVA_RESTART_CODE: String(RESTART_CODE),
    },
  });
  const end = () => child.kill();
  process.once('exit', end);
  const [code] = (await once(child, 'exit')) as [number | null];
  process.off('exit', end);
  return code;
}
