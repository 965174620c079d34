/** Serves the built page at / and under /app/. */
import { readdirSync, readFileSync } from 'node:fs';
import type { IncomingHttpHeaders } from 'node:http';
import path from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.webmanifest': 'application/manifest+json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
};

interface File {
  type: string;
  content: Buffer;
  zipped?: Promise<Buffer>;
}

const zip = promisify(gzip) as (content: Buffer) => Promise<Buffer>;

export function servePage(app: FastifyInstance, folder: string): void {
  const files = readFiles(folder);
  // Addresses such as /davet/CODE show the page too: there its files must be named from the root.
  const index = files.get('index.html');
  if (index) {
    index.content = Buffer.from(index.content.toString().replaceAll('="./', '="/app/'));
  }

  const send = async (reply: FastifyReply, name: string, acceptsZip: boolean): Promise<FastifyReply> => {
    const file = files.get(name) ?? index;
    if (!file) return reply.status(404).send();
    const isLasting = name.startsWith('assets/');
    reply
      .header('cache-control', isLasting ? 'public, max-age=31536000, immutable' : 'no-cache')
      // Another program's page could show this one, and lay its own buttons over it.
      .header('content-security-policy', "frame-ancestors 'self'")
      .type(file.type);
    if (!acceptsZip || !/text|json|svg|wasm/.test(file.type)) return reply.send(file.content);
    file.zipped ??= zip(file.content);
    return reply.headers({ 'content-encoding': 'gzip', vary: 'Accept-Encoding' }).send(await file.zipped);
  };

  for (const address of ['/', '/davet/*', '/mesaj/*', '/sifre/*']) {
    app.get(address, (request, reply) => send(reply, 'index.html', acceptsZip(request.headers)));
  }
  app.get('/app', (_request, reply) => reply.redirect('/app/'));
  const sendFile = async (
    request: FastifyRequest,
    reply: FastifyReply,
    name: string,
  ): Promise<FastifyReply> => {
    // A missing file is no page: a script that isn't there must fail, not arrive as HTML.
    if (!files.has(name) && path.extname(name)) return reply.status(404).send();
    return send(reply, name, acceptsZip(request.headers));
  };
  app.get<{ Params: Rest }>('/app/*', (request, reply) =>
    sendFile(request, reply, request.params['*'] || 'index.html'),
  );
  // Pictures that the page asks for beside itself, which may be at /.
  app.get<{ Params: Rest }>('/achievements/*', (request, reply) =>
    sendFile(request, reply, `achievements/${request.params['*']}`),
  );
}

interface Rest {
  '*': string;
}

export const acceptsZip = (headers: IncomingHttpHeaders): boolean =>
  String(headers['accept-encoding']).includes('gzip');

/** All files by name: what isn't in the folder can't be asked for. */
function readFiles(folder: string): Map<string, File> {
  const entries = readdirSync(folder, { recursive: true, withFileTypes: true });
  return new Map(
    entries
      .filter((entry) => entry.isFile())
      .map((entry) => {
        const file = path.join(entry.parentPath, entry.name);
        const name = path.relative(folder, file).replaceAll('\\', '/');
        const type = TYPES[path.extname(name)] ?? 'application/octet-stream';
        return [name, { type, content: readFileSync(file) }];
      }),
  );
}
