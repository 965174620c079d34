/** Starts Korva: builds what has changed, starts the local server, and opens the desktop window where it can. */
import path from 'node:path';
import { houseAddresses } from '../src/server/core/https.ts';
import type { ServerOptions } from '../src/server/server.ts';
import { build } from './build.ts';
import { showWindow } from './desktop-window.ts';
import { openServer, port } from './local-server.ts';

const root = path.join(import.meta.dirname, '..');

// The desktop page comes from no server: the build tells it which is its own.
process.env.KORVA_SERVER ??= `http://localhost:${port}`;
await build();
const server = await openServer({
  host: process.env.KORVA_HOST,
  name: process.env.KORVA_NAME,
  rooms: readRooms(),
  pageFolder: path.join(root, 'dist/page'),
});
process.on('SIGINT', () => void stop());
process.on('SIGTERM', () => void stop());
console.log(`\nKorva: ${server.url}\n`);
for (const address of server.securePort ? houseAddresses(process.env.KORVA_HOST!) : []) {
  console.log(`From other computers: https://${address}:${server.securePort}\n`);
}

const reason = await showWindow();
if (reason) console.log(`${reason} Open the address above in a browser; Ctrl+C ends the server.`);
else await stop();

/** The LiveKit server of those who have one. */
function readRooms(): ServerOptions['rooms'] {
  const { KORVA_ROOMS: address, KORVA_ROOMS_KEY: key, KORVA_ROOMS_SECRET: secret } = process.env;
  if (!address) return undefined;
  if (!key || !secret) throw new Error('KORVA_ROOMS needs KORVA_ROOMS_KEY and KORVA_ROOMS_SECRET beside it.');
  return { address, key, secret };
}

async function stop(): Promise<void> {
  await server.close();
  process.exit(0);
}
