/** Where pages and the rest of Korva reach this server's media rooms. They start with the first person who comes. */
import { lookup } from 'node:dns/promises';
import type { IncomingMessage } from 'node:http';
import { isIPv4 } from 'node:net';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { PERMISSIONS } from '../../domain/permissions.ts';
import { openRoute, type Area } from '../area.ts';
import { houseAddresses, isOwnComputer } from '../core/addresses.ts';
import { notFound, unauthorized } from '../core/errors.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import { everybodyInVoice } from '../voice/voice-states.ts';
import type { RoomServer, Standings } from './room-server.ts';

/** A hundred voices and twenty cameras take half of it; reading more would hold up everybody else. */
const MOST_BYTES = 512 * 1024;
/** Within a minute; a page on a very bad network comes back every few seconds. */
const MOST_ENTRIES = 60;
const LOOKUP_MS = 1000;

const states = inMemory(() => ({
  server: undefined as Promise<RoomServer> | undefined,
  sockets: new WebSocketServer({ noServer: true, maxPayload: MOST_BYTES }),
}));

export const rooms: Area = {
  name: 'rooms',
  routes: [
    // After a failed connection the page asks here whether its token was the reason.
    openRoute('GET /rtc/v1/validate', async ({ korva, query }) => {
      if (!(await checkToken(korva, String(query.raw('access_token'))))) throw unauthorized();
    }),
    openRoute('POST /twirp/livekit.RoomService/:call', async ({ korva, params, headers, body }) => {
      const token = headers.authorization?.replace('Bearer ', '') ?? '';
      const answer = korva.rooms.isOwn && (await (await running(korva)).serve(params.call, token, body));
      if (!answer) throw notFound();
      return answer;
    }),
  ],
  upgrades: { '/rtc/v1': connect },
  start: (korva) => () => {
    const { server, sockets } = states(korva);
    for (const socket of sockets.clients) socket.terminate();
    void server?.then((running) => running.close());
  },
};

/** Whether anybody can be in a room. */
export const areRoomsOpen = (korva: Korva): boolean =>
  !korva.rooms.isOwn || states(korva).server !== undefined;

/** For tests: cuts pages off from their rooms, as a bad network does. */
export const cutRooms = (korva: Korva, userId?: string): void =>
  void states(korva).server?.then((server) => server.cut(userId));

/** To be called when people have come, gone or been deafened: the rooms hold what everybody sees in the channels. */
export const reviewRooms = (korva: Korva): void =>
  void states(korva).server?.then((server) => server.review());

function running(korva: Korva): Promise<RoomServer> {
  const state = states(korva);
  state.server ??= open(korva).catch((error: unknown) => {
    // The next who comes tries again.
    state.server = undefined;
    throw error;
  });
  return state.server;
}

async function open(korva: Korva): Promise<RoomServer> {
  const { RoomServer } = await import('./room-server.ts');
  const port = Number(new URL(korva.rooms.address).port);
  return RoomServer.start(korva.rooms, port, korva.log, () => standings(korva));
}

const standings = (korva: Korva): Standings =>
  new Map(
    everybodyInVoice(korva).map((one) => [
      `${one.channel_id} ${one.user_id}`,
      one.server_deafened ? 'deaf' : 'free',
    ]),
  );

async function checkToken(korva: Korva, token: string) {
  const claims = korva.rooms.isOwn ? await (await running(korva)).check(token) : undefined;
  // What was decided before a restart of this server is known only here.
  const rights = claims && korva.rights.inChannel(claims.video!.room!, claims.sub!);
  return (rights ?? 0) & PERMISSIONS.CONNECT ? claims : undefined;
}

async function connect(korva: Korva, request: IncomingMessage, stream: Duplex, head: Buffer): Promise<void> {
  stream.on('error', () => stream.destroy());
  try {
    const query = new URL(request.url!, 'http://localhost').searchParams;
    const claims = await checkToken(korva, query.get('access_token') ?? '');
    if (!claims) return void stream.end('HTTP/1.1 401 Unauthorized\r\ncontent-length: 0\r\n\r\n');
    korva.limits.take(`room ${claims.sub}`, MOST_ENTRIES, 60);
    const { readJoinRequest } = await import('./room-server.ts');
    const joining = readJoinRequest(query.get('join_request') ?? '');
    const server = await running(korva);
    const addresses = await addressesFor(korva, request);
    states(korva).sockets.handleUpgrade(request, stream, head, (socket) => {
      socket.on('error', () => socket.terminate());
      server.connect(socket, claims, joining, addresses);
    });
  } catch {
    stream.destroy();
  }
}

/**
 * Where a page may reach the UDP port: at best where it has reached the server. But answers can leave from another of
 * this computer's addresses, and browsers take them from none that they weren't told.
 */
async function addressesFor(korva: Korva, { socket, headers }: IncomingMessage): Promise<string[]> {
  const reached = socket.localAddress!.replace('::ffff:', '');
  const called = await addressCalled(korva, headers.host);
  const all = [isOwnComputer(reached) ? '127.0.0.1' : reached, called, ...houseAddresses('::')];
  return [...new Set(all)].filter(isIPv4);
}

/** A computer behind a router, or a rented one, doesn't know the address by which others call it. */
async function addressCalled(korva: Korva, host = ''): Promise<string> {
  const name = withoutPort(host.toLowerCase());
  if (name !== withoutPort(korva.name ?? '')) return name;
  const found = lookup(name, { family: 4 }).then(({ address }) => address);
  // Nobody's call waits for a name server that is away.
  const tooLate = new Promise<string>((resolve) => setTimeout(resolve, LOOKUP_MS, ''));
  return Promise.race([found, tooLate]).catch(() => '');
}

const withoutPort = (host: string): string => host.replace(/:\d+$/, '');
