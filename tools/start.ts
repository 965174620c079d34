/**
 * Starts Korva: builds what has changed, starts the local server, and opens the desktop window; where
 * Electron's binary is missing and can't be fetched, it prints the address of the page.
 */
import { spawn, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import path from 'node:path';
import { LOCAL_PORT } from '../src/domain/address.ts';
import { createServer } from '../src/server/server.ts';
import { build } from './build.ts';

const root = path.join(import.meta.dirname, '..');

const port = Number(process.env.KORVA_PORT ?? LOCAL_PORT);
// The desktop page comes from no server: the build tells it which is its own.
process.env.KORVA_SERVER ??= `http://localhost:${port}`;
await build();
const server = await createServer({
  folder: process.env.KORVA_DATA ?? path.join(root, '.data'),
  port,
  host: process.env.KORVA_HOST,
  pageFolder: path.join(root, 'dist/page'),
  log: console.error,
});
console.log(`\nKorva: ${server.url}\n`);

const electron = findElectron();
if (electron) {
  const window = spawn(electron, ['.'], { cwd: root, stdio: 'inherit' });
  window.on('close', () => void stop());
} else {
  console.log('The desktop window needs Electron, which is not here: open the address above in a browser.');
}
process.on('SIGINT', () => void stop());
process.on('SIGTERM', () => void stop());

async function stop(): Promise<void> {
  await server.close();
  process.exit(0);
}

/** Electron's program, fetched when it can be; nothing on a computer without a screen. */
function findElectron(): string | undefined {
  const hasScreen = process.platform !== 'linux' || !!(process.env.DISPLAY ?? process.env.WAYLAND_DISPLAY);
  if (!hasScreen) return undefined;
  const command = path.join(
    root,
    'node_modules/.bin',
    process.platform === 'win32' ? 'electron.cmd' : 'electron',
  );
  if (process.env.ELECTRON_OVERRIDE_DIST_PATH) return command;
  if (!existsSync(path.join(root, 'node_modules/electron/path.txt'))) {
    spawnSync(path.join(root, 'node_modules/.bin/install-electron'), {
      stdio: 'ignore',
      timeout: 120_000,
      shell: process.platform === 'win32',
    });
  }
  return existsSync(path.join(root, 'node_modules/electron/path.txt')) ? command : undefined;
}
