/** Starts Korva: builds what has changed, starts the local server, and opens the desktop window where it can. */
import path from 'node:path';
import { houseAddresses } from '../src/server/core/addresses.ts';
import { build } from './build.ts';
import { showWindow } from './desktop-window.ts';
import { openServer } from './local-server.ts';
import { host, name, rooms } from './settings.ts';

const root = path.join(import.meta.dirname, '..');

await build();
const server = await openServer({
  host,
  name,
  rooms,
  pageFolder: path.join(root, 'dist/page'),
});
process.on('SIGINT', () => void stop());
process.on('SIGTERM', () => void stop());
console.log(`\nKorva: ${server.url}\n`);
for (const address of server.securePort ? houseAddresses(host!) : []) {
  console.log(`From other computers: https://${address}:${server.securePort}\n`);
}

const reason = await showWindow();
if (reason) console.log(`${reason} Open the address above in a browser; Ctrl+C ends the server.`);
else await stop();

async function stop(): Promise<void> {
  await server.close();
  process.exit(0);
}
