/** Puts the server together: `createServer` is what the start command, the tests and the desktop program use. */
import { rmSync } from 'node:fs';
import { createServer as createHttpServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { Readable } from 'node:stream';
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';
import { MOMENT_HEADER, SERVER_MARK } from '../domain/frames.ts';
import { findSession } from './accounts/sessions.ts';
import type { Area, Call, OpenCall, Route } from './area.ts';
import { areas } from './areas.ts';
import { homeOf, houseAddresses } from './core/addresses.ts';
import { written } from './core/answers.ts';
import { readBody } from './core/body.ts';
import { Database } from './core/database.ts';
import { Refusal, forbidden, invalid, notFound, unauthorized } from './core/errors.ts';
import { openGateway } from './core/gateway.ts';
import { Hub } from './core/hub.ts';
import { answerAlso, openHttps } from './core/https.ts';
import { followId } from './core/ids.ts';
import { Fields } from './core/input.ts';
import type { Korva, RoomsAccess } from './core/korva.ts';
import { Limits } from './core/limits.ts';
import type { Mail } from './core/mail.ts';
import { momentOf } from './core/moment.ts';
import { once, readNonce } from './core/once.ts';
import { acceptsZip, servePage } from './core/page.ts';
import { Rights } from './core/rights.ts';
import { deriveKey, makeFolder, newToken, readKey } from './core/secrets.ts';
import { nextTurn } from './core/turns.ts';
import { makeTrouble, type Trouble } from './trouble.ts';

const DESKTOP_ORIGIN = 'app://korva';
/** Nothing came or went on a connection for so long: nobody is there any more. */
const SILENT_MS = 120_000;

export interface ServerOptions {
  /** Where the database and the files live; without one everything is gone with the server. */
  folder?: string;
  /** 0 or nothing: any free port. */
  port?: number;
  /** The address to listen on: this computer only, unless told otherwise. */
  host?: string;
  /** The name by which a proxy, or a name server, leads here; with its port where that isn't 443. */
  name?: string;
  /** The built page, served at / and under /app/. */
  pageFolder?: string;
  /** A LiveKit server for voice channels and calls; without one this server has rooms of its own. */
  rooms?: Omit<RoomsAccess, 'isOwn'>;
  log?: Korva['log'];
  /** For tests: turns e-mail on and takes the mails. */
  outbox?: Mail[];
  /** For tests, whose pages come from elsewhere: pages of any origin may register and sign in. */
  anyOrigin?: boolean;
  /** For tests: lets them hold answers, drop connections and make requests fail. */
  withTrouble?: boolean;
}

export interface KorvaServer {
  url: string;
  /** The port for other computers, with a `host` only: it answers https. */
  securePort: number | undefined;
  trouble: Trouble;
  close: () => Promise<void>;
}

export async function createServer(options: ServerOptions = {}): Promise<KorvaServer> {
  const korva = makeKorva(options);

  const app = Fastify({
    bodyLimit: 1 << 30,
    forceCloseConnections: true,
    connectionTimeout: SILENT_MS,
    // A proxy tells where requests come from. It may run in a container, which has an address of its own.
    trustProxy: korva.name ? ['loopback', 'uniquelocal'] : false,
    // Names of files are part of their addresses.
    routerOptions: { maxParamLength: 4000 },
    frameworkErrors: (_error, _request, reply) =>
      void sendRefusal(reply, invalid('İstek eksik ya da hatalı.')),
  });
  allowOtherOrigins(app);
  const trouble = makeTrouble(app, korva, options.withTrouble === true);
  if (!options.anyOrigin) keepForeignPagesOut(app, korva.name);
  readBodies(app);
  for (const route of areas.flatMap((area) => area.routes ?? [])) addRoute(app, korva, route);
  if (options.pageFolder) servePage(app, options.pageFolder);
  answerFailures(app, korva);

  // Before anybody is answered.
  app.server.once('listening', () => {
    const { port, address } = app.server.address() as AddressInfo;
    korva.rooms.address ||= ownAddress(address, port);
  });
  await app.listen({ port: options.port ?? 0, host: options.host ?? 'localhost' });
  const { port, address } = app.server.address() as AddressInfo;
  const others = options.host
    ? await openHttps(app.server, options.port ? options.port + 1 : 0, options.host, options.folder)
    : undefined;
  // This computer's own pages and desktop program come this way, whatever the address for the others is.
  const own = REACHED_AS_LOCALHOST.includes(address)
    ? undefined
    : await answerAlso(app.server, createHttpServer(), port, 'localhost');
  korva.address = () => {
    if (korva.name) return `https://${korva.name}`;
    const [house] = others ? houseAddresses(options.host!) : [];
    return house && `https://${house}:${others!.port}`;
  };
  const closeGateway = openGateway(korva, areas, app.server);
  const stops = areas.flatMap((area: Area) => area.start?.(korva) ?? []);

  return {
    url: `http://localhost:${port}`,
    securePort: others?.port,
    trouble,
    async close() {
      for (const stop of stops) stop();
      others?.close();
      own?.close();
      trouble.end();
      closeGateway();
      await app.close();
      await korva.db.close();
      if (!options.folder) rmSync(korva.filesFolder, { recursive: true, force: true });
    },
  };
}

const ANYWHERE = ['0.0.0.0', '::'];
const REACHED_AS_LOCALHOST = [...ANYWHERE, '127.0.0.1', '::1'];

/** Where this server reaches itself. */
function ownAddress(address: string, port: number): string {
  const host = ANYWHERE.includes(address) ? 'localhost' : address.includes(':') ? `[${address}]` : address;
  return `http://${host}:${port}`;
}

/** What the areas work with, its tables ready; nothing listens yet. */
export function makeKorva({ folder, name, outbox, rooms, log = () => {} }: ServerOptions = {}): Korva {
  if (folder) makeFolder(folder);
  const db = new Database(folder ? path.join(folder, 'korva.db') : ':memory:');
  for (const area of areas) db.migrate(area.name, area.migrations ?? []);
  // Pages tell by the ids of messages which is newer.
  const { newest } = db.get<{ newest: string | null }>('SELECT max(id) AS newest FROM messages')!;
  if (newest) followId(newest);
  const hub = new Hub(db);
  const key = readKey(folder && path.join(folder, 'korva.key'));
  return {
    db,
    hub,
    rights: new Rights(db, hub),
    limits: new Limits(),
    filesFolder: folder ? path.resolve(folder, 'files') : path.join(tmpdir(), `korva-${newToken()}`),
    key,
    name: name?.toLowerCase(),
    address: () => undefined,
    rooms: rooms
      ? { ...rooms, isOwn: false }
      : { address: '', key: 'korva', secret: deriveKey(key, 'rooms'), isOwn: true },
    outbox,
    change: (work) => db.transaction(work),
    log,
  };
}

/** The desktop page and pages in development come from other origins; no cookies are used anywhere. */
function allowOtherOrigins(app: FastifyInstance): void {
  app.addHook('onRequest', async (request, reply) => {
    reply.headers({
      [SERVER_MARK]: '1',
      'access-control-allow-origin': '*',
      'access-control-allow-methods': 'GET, POST, PUT, PATCH, DELETE',
      'access-control-allow-headers': 'Authorization, Content-Type, X-Korva-Caps',
      'access-control-max-age': '86400',
      'access-control-expose-headers': `${MOMENT_HEADER}, ${SERVER_MARK}`,
      'x-content-type-options': 'nosniff',
    });
    if (request.method === 'OPTIONS') await reply.status(204).send();
  });
}

/** Addresses, and names that mean something in a house only: all others can be made to mean this computer. */
const OWN_NAMES = /^(?:[\d.]+|\[[\da-f:.]+\]|[\w-]+(?:\.(?:local|lan|internal|home\.arpa))?)$/;

const withoutPort = (host: string): string => host.replace(/:\d+$/, '').toLowerCase();

/**
 * Any page on the web may send requests to a server on the computer that it is looked at on. Without an account it
 * learns nothing, so it can't get one.
 */
function keepForeignPagesOut(app: FastifyInstance, name: string | undefined): void {
  const publicName = name && withoutPort(name);
  app.addHook('onRequest', async ({ headers, routeOptions }) => {
    const { origin, host = '' } = headers;
    const called = withoutPort(host);
    const isName = OWN_NAMES.test(called) || called === publicName;
    const isSame = isName && origin?.replace(/^https?:\/\//, '') === host;
    const isOurs = !origin || origin === DESKTOP_ORIGIN || isSame;
    if (!isOurs && routeOptions.url?.startsWith('/api/auth/')) {
      throw forbidden('Bu sayfadan giriş yapılamaz. Korva’yı kendi adresinden aç.');
    }
  });
}

/** Bodies stay streams: an uploaded file may be JSON too, so each route reads its own. */
function readBodies(app: FastifyInstance): void {
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('*', (_request, payload, done) => done(null, payload));
}

function addRoute(app: FastifyInstance, korva: Korva, route: Route): void {
  const handle = route.handle as (call: OpenCall & { stream?: Readable }) => unknown;
  const prepare = route.prepare as
    | ((call: Pick<Call, 'korva' | 'user' | 'params'>) => Promise<void>)
    | undefined;
  app.route({
    method: route.method,
    url: route.path,
    handler: async (request, reply) => {
      const whoAsks = () => (route.kind === 'session' ? sessionOf(korva, request) : undefined);
      const asking = whoAsks();
      const who = asking?.user.id ?? homeOf(request.ip);
      const body = await (route.raw ? nextTurn(who) : readBody(request, route.limit, who));
      const params = readPlaces(request.params as Record<string, string>);
      if (asking) await prepare?.({ korva, user: asking.user, params });
      // Whoever took their time with the body, or had to wait, may be signed out by now.
      const session = whoAsks();
      const call = {
        korva,
        params,
        query: new Fields(request.query),
        body: new Fields(body),
        address: homeOf(request.ip),
        headers: request.headers,
        reply,
        ...(session && { user: session.user, sessionId: session.id }),
        // An empty file of no known type comes without a body.
        ...(route.raw && { stream: (request.body as Readable | undefined) ?? Readable.from([]) }),
      };
      if (session) reply.header(MOMENT_HEADER, momentOf(korva));
      const work = () => handle(call);
      const nonce = route.waits || route.keepsNonces ? null : readNonce(call.body);
      const words = `${route.method} ${request.url} ${nonce}`;
      const change = () => (nonce ? once(korva, session!.user.id, words, work) : work());
      const answer = await (route.waits ? work() : korva.change(change));
      return reply.sent ? reply : sendAnswer(request, reply, answer);
    },
  });
}

/** Parts of a path that people name as they like. All others are ids and codes. */
const FREE_PARTS = ['emoji', 'name'];

/**
 * What can't be an id names nothing. SQLite's texts end at a NUL: an id with one behind it would be found in a table,
 * and still be another than the owner's.
 */
function readPlaces(params: Record<string, string>): Record<string, string> {
  for (const [part, value] of Object.entries(params)) {
    const isSound = FREE_PARTS.includes(part) ? !value.includes('\0') : /^@?[\w-]{1,100}$/.test(value);
    if (!isSound) throw notFound();
  }
  return params;
}

async function sendAnswer(
  { headers }: FastifyRequest,
  reply: FastifyReply,
  answer: unknown,
): Promise<FastifyReply> {
  if (answer === undefined || answer === null) return reply.status(204).send();
  if (answer === reply) return reply;
  const json = written(answer);
  reply.headers({ 'content-type': 'application/json; charset=utf-8', vary: 'Accept-Encoding' });
  if (!json.isLarge || !acceptsZip(headers)) return reply.send(json.text);
  return reply.header('content-encoding', 'gzip').send(await json.zipped());
}

function sessionOf(korva: Korva, request: FastifyRequest) {
  const session = findSession(korva, request.headers.authorization);
  if (!session) throw unauthorized();
  return session;
}

function answerFailures(app: FastifyInstance, korva: Korva): void {
  app.setNotFoundHandler((_request, reply) =>
    reply.status(404).send({ error: 'unknown_route', message: 'Bu sunucu bu özelliği sunmuyor.' }),
  );
  app.setErrorHandler((error: Error & { statusCode?: number }, request, reply) => {
    // The answer may have begun as a file's, which pages keep for a year.
    reply.removeHeader('cache-control').type('application/json; charset=utf-8');
    if (error instanceof Refusal) return sendRefusal(reply, error);
    const status = error.statusCode ?? 500;
    if (status < 500) return sendRefusal(reply, new Refusal(status, 'invalid', 'İstek eksik ya da hatalı.'));
    // The path only: queries may hold secrets.
    const what = `${request.method} ${request.routeOptions.url ?? '?'}`;
    if (isDiskFull(error)) {
      korva.log(`${what}: the disk is full. Nothing new can be stored until there is room on it.`);
      return sendRefusal(
        reply,
        new Refusal(507, 'disk_full', 'Sunucunun diski dolu. Yer açılınca tekrar dene.'),
      );
    }
    korva.log(what, error);
    return reply.status(500).send({ error: 'internal', message: 'Beklenmeyen bir hata oluştu.' });
  });
}

/** As the disk tells it, or SQLite. */
const isDiskFull = ({ code, errcode }: NodeJS.ErrnoException & { errcode?: number }): boolean =>
  code === 'ENOSPC' || errcode === 13;

const sendRefusal = (reply: FastifyReply, { status, code, message }: Refusal): FastifyReply =>
  reply.status(status).send({ error: code, message });
