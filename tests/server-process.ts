/** A server that tests can kill. */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import path from 'node:path';
import type { ServerOptions } from '../src/server/server.ts';
import { lastingPort } from './lasting-port.ts';

/** A process of its own, on one folder and port for all its lives. */
export async function startServer(folder: string, pageFolder: string, rooms?: ServerOptions['rooms']) {
  let child: ChildProcess;
  const port = lastingPort();
  const server = {
    url: '',
    async start() {
      const options = JSON.stringify({ folder, pageFolder, port, rooms, withTrouble: true });
      const code = `import { createServer } from './src/server/server.ts';
        console.log((await createServer({ ...${options}, log: console.error })).url);`;
      child = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '--eval', code], {
        cwd: path.join(import.meta.dirname, '..'),
        stdio: ['ignore', 'pipe', 'inherit'],
      });
      server.url = String(await once(child.stdout!, 'data')).trim();
    },
    async kill() {
      child.kill('SIGKILL');
      await once(child, 'exit');
    },
  };
  // A failed test must not leave it behind.
  process.once('exit', () => child.kill('SIGKILL'));
  await server.start();
  return server;
}
