/** Serves the built page to the program's own windows at `app://korva/`. */
import { readFile } from 'node:fs/promises';
import path from 'node:path';
import { protocol } from 'electron';
import { machine } from './machine.ts';

const MIME: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.json': 'application/json',
};

/** Before the program is ready. */
export const registerPageScheme = (): void =>
  protocol.registerSchemesAsPrivileged([
    {
      scheme: 'app',
      privileges: { standard: true, secure: true, supportFetchAPI: true, corsEnabled: true, stream: true },
    },
  ]);

export const serveRenderer = (): void =>
  protocol.handle('app', async ({ url }) => {
    const file = pageFile(url, machine.pageFolder);
    // Read whole: the framework can't stream out of the program's archive without a copy on the disk.
    const content = file && (await readFile(file).catch(() => undefined));
    if (!content) return new Response('Bulunamadı', { status: 404 });
    const type = MIME[path.extname(file).toLowerCase()];
    return new Response(content, { headers: type ? { 'content-type': type } : {} });
  });

/** The file behind an address; nothing when it leads out of the folder. */
export function pageFile(url: string, folder: string): string | undefined {
  const { pathname } = new URL(url);
  try {
    const file = path.normalize(
      path.join(folder, decodeURIComponent(pathname === '/' ? '/index.html' : pathname)),
    );
    return file.startsWith(folder + path.sep) ? file : undefined;
  } catch {
    return undefined;
  }
}
