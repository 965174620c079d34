/**
 * Starts Korva: builds what has changed, starts the local server, and opens the desktop window where it can. Where it
 * runs already, that window comes to the front.
 */
import path from 'node:path';
import { isatty } from 'node:tty';
import { houseAddresses } from '../src/server/core/addresses.ts';
import { isInUse } from '../src/server/core/database.ts';
import { build } from './build.ts';
import { showWindow } from './desktop-window.ts';
import { openServer } from './local-server.ts';
import { dataFolder, host, name, rooms, serverAddress } from './settings.ts';

// Before building: what runs needs the files that it has.
if (isInUse(path.join(dataFolder, 'korva.db'))) {
  console.log(`Korva runs already, with the data in ${dataFolder}: ${serverAddress}`);
  await showWindow();
  process.exit();
}

await build();
const server = await openServer({
  host,
  name,
  rooms,
  pageFolder: path.join(import.meta.dirname, '../dist/page'),
});
let ending: Promise<void> | undefined;
stopWhenTold();
console.log(`\nKorva: ${server.url}\n`);
for (const address of server.securePort ? houseAddresses(host!) : []) {
  console.log(`From other computers: https://${address}:${server.securePort}\n`);
}
// Browsers open no other connections from pages that came by https.
if (rooms && (host || name) && !/^(?:ws|http)s:\/\/(?!localhost|127\.)/.test(rooms.address)) {
  console.log(
    `The others can't enter voice channels: KORVA_ROOMS has to be an address that they reach, with wss:// before it.\n`,
  );
}

const reason = await showWindow();
if (reason) console.log(`${reason} Open the address above in a browser; Ctrl+C ends the server.`);
else if (host || name) console.log('The others stay connected; Ctrl+C ends the server.');
else stop();

function stop(): void {
  ending ??= server.close().then(() => process.exit());
}

function stopWhenTold(): void {
  process.on('SIGINT', stop);
  process.on('SIGTERM', stop);
  // `npm start` puts a shell in between, which passes no signal on: it only ends.
  const { ppid } = process;
  const watch = setInterval(() => process.ppid !== ppid && stop(), 500).unref();
  if (process.env.npm_lifecycle_event !== 'start') clearInterval(watch);
  // The terminal was closed. Whoever started the server without one (`nohup`) wants it to go on.
  const hasTerminal = [0, 1, 2].some((stream) => isatty(stream));
  process.on('SIGHUP', () => {
    clearInterval(watch);
    if (hasTerminal) stop();
  });
  // Nor does a terminal that has gone take what is written.
  for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {});
}
