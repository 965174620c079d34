/** The page with reloading while you write, against a local server with the same data as `npm start`. */
import path from 'node:path';
import { createServer as createVite } from 'vite';
import { openServer } from './local-server.ts';

const root = path.join(import.meta.dirname, '..');

const server = await openServer();
const vite = await createVite({
  configFile: path.join(root, 'vite.config.ts'),
  // The page talks to its own origin.
  server: { proxy: { '/api': { target: server.url, ws: true } } },
});
await vite.listen();
vite.printUrls();
console.log(`  Every control: ${new URL('gallery.html', vite.resolvedUrls?.local[0])}`);
console.log(`  Game tables:   ${new URL('tables.html', vite.resolvedUrls?.local[0])}`);
