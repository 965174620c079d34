/** The realtime gateway: tickets, connections, and the frames that come in. */
import { randomBytes } from 'node:crypto';
import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer, type WebSocket } from 'ws';
import {
  CLOSE_TOO_MANY_CONNECTIONS,
  CLOSE_TOO_MANY_FRAMES,
  CLOSE_TRY_LATER,
  CLOSE_UNAUTHORIZED,
  type ClientFrames,
  type Ready,
} from '../../domain/frames.ts';
import { getUser } from '../accounts/people.ts';
import { findSession } from '../accounts/sessions.ts';
import { route, type Area, type FrameHandlers } from '../area.ts';
import { steadyClock } from './steady-clock.ts';
import { Refusal } from './errors.ts';
import type { Connection } from './hub.ts';
import { inMemory } from './in-memory.ts';
import { now } from './times.ts';
import { oneAtATime } from './one-at-a-time.ts';
import type { Korva } from './korva.ts';
import { momentOf } from './moment.ts';
import { nextTurn, takingTurns } from './turns.ts';

const TICKET_MS = 30_000;
const SILENT_MS = 90_000;
const MOST_CONNECTIONS = 30;
/** Drawing sends a frame every 120 ms; this leaves room for everything else beside it. Longer ones count as several. */
const MOST_FRAMES = { count: 300, withinMs: 10_000, bytes: 4096 };

const tickets = inMemory(() => new Map<string, { sessionId: string; userId: string; until: number }>());

export const gateway: Area = {
  name: 'gateway',
  routes: [
    route('POST /api/gateway/ticket', ({ korva, user, sessionId }) => {
      const own = tickets(korva);
      for (const [ticket, { until }] of own) if (until < steadyClock.now()) own.delete(ticket);
      const ticket = randomBytes(24).toString('base64url');
      own.set(ticket, { sessionId, userId: user.id, until: steadyClock.now() + TICKET_MS });
      return { ticket };
    }),
  ],
  frames: { ping: (korva, connection) => korva.hub.answer(connection, 'pong', {}) },
  start(korva) {
    const timer = setInterval(() => {
      for (const { lastHeard, socket } of korva.hub.all()) {
        if (steadyClock.now() - lastHeard > SILENT_MS) socket.terminate();
      }
    }, SILENT_MS / 3);
    return () => clearInterval(timer);
  },
};

/** Takes the gateway's connections from the web server. Returns what ends them all. */
export function openGateway(korva: Korva, areas: readonly Area[], server: Server): () => void {
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 256 * 1024 });
  let isClosing = false;
  const frames: FrameHandlers = Object.assign({}, ...areas.map((area) => area.frames));

  const upgrades = new Map(areas.flatMap((area) => Object.entries(area.upgrades ?? {})));

  server.on('upgrade', (request: IncomingMessage, stream: Duplex, head: Buffer) => {
    const [path, query] = (request.url ?? '').split('?');
    const upgrade = upgrades.get(path ?? '');
    if (upgrade) return upgrade(korva, request, stream, head);
    if (path !== '/api/gateway') return stream.destroy();
    stream.on('error', () => stream.destroy());
    const asked = new URLSearchParams(query);
    const who = tickets(korva).get(asked.get('ticket') ?? '')?.userId ?? request.socket.remoteAddress;
    // After a restart everybody comes at once. Who opens many connections waits for themselves.
    void oneAtATime(`connections ${who}`, async () => {
      await nextTurn('connections');
      if (isClosing) return void stream.destroy();
      sockets.handleUpgrade(request, stream, head, (socket) => connect(socket, stream, asked));
    });
  });

  function connect(socket: WebSocket, stream: Duplex, query: URLSearchParams): void {
    socket.on('error', () => socket.terminate());
    const opener = openerOf(korva, query);
    if (!opener) return socket.close(CLOSE_UNAUTHORIZED);
    const page = query.get('session') ?? '';
    const others = korva.hub.of(opener.userId);
    if (others.length >= MOST_CONNECTIONS) return socket.close(CLOSE_TOO_MANY_CONNECTIONS);
    // A page that comes back has given up its old connection, whose end may not have been noticed.
    for (const other of others) if (page && other.page === page) other.socket.terminate();
    const user = getUser(korva.db, opener.userId);
    const connection: Connection = {
      socket,
      stream,
      ...opener,
      page,
      bot: user.bot,
      lastHeard: steadyClock.now(),
    };
    const inOrder = takingTurns(opener.userId);
    socket.on('message', frameReader(connection, inOrder));
    socket.on('close', () => {
      korva.hub.remove(connection);
      inOrder(() => {
        guarded('disconnected', () => areas.forEach((area) => area.disconnected?.(korva, connection)));
      });
    });
    // The picture of everything and the start of the events are one step: nothing falls between them.
    const isReady = guarded('ready', () => {
      korva.hub.add(connection);
      const ready: Partial<Ready> = {};
      for (const area of areas) Object.assign(ready, area.ready?.(korva, user, ready, page));
      korva.hub.answer(connection, 'ready', {
        ...(ready as Ready),
        user,
        moment: momentOf(korva),
        now: now(),
      });
      areas.forEach((area) => area.connected?.(korva, connection));
    });
    if (!isReady) socket.close(CLOSE_TRY_LATER);
  }

  function frameReader(
    connection: Connection,
    inOrder: ReturnType<typeof takingTurns>,
  ): (text: Buffer) => void {
    let count = 0;
    let since = steadyClock.now();
    return (text) => {
      // Whoever was signed out may go on talking until the connection has ended.
      if (connection.socket.readyState !== connection.socket.OPEN) return;
      connection.lastHeard = steadyClock.now();
      if (connection.lastHeard - since > MOST_FRAMES.withinMs) [count, since] = [0, connection.lastHeard];
      count += 1 + Math.floor(text.length / MOST_FRAMES.bytes);
      if (count > MOST_FRAMES.count) return connection.socket.close(CLOSE_TOO_MANY_FRAMES);
      inOrder(() => {
        const frame = parseFrame(text);
        if (frame) guarded(frame.t, () => handle(connection, frame.t, frame.d));
      });
    };
  }

  function handle<T extends keyof ClientFrames>(
    connection: Connection,
    type: T,
    data: ClientFrames[T],
  ): void {
    if (Object.hasOwn(frames, type)) frames[type]?.(korva, connection, data);
  }

  /** A refused frame has no answer; a fault is told to the log and harms nobody else. */
  function guarded(what: string, work: () => void): boolean {
    if (isClosing) return false;
    try {
      korva.change(work);
      return true;
    } catch (error) {
      if (!(error instanceof Refusal)) korva.log(`gateway ${what}`, error);
      return false;
    }
  }

  return () => {
    isClosing = true;
    for (const socket of sockets.clients) socket.terminate();
    sockets.close();
  };
}

/** Who opens a connection: a ticket is good once. Only bots may have their token in the address. */
function openerOf(korva: Korva, query: URLSearchParams): { userId: string; sessionId: string } | undefined {
  const bot = findSession(korva, query.get('token') ?? '');
  if (bot?.user.bot) return { userId: bot.user.id, sessionId: bot.id };
  const own = tickets(korva);
  const key = query.get('ticket') ?? '';
  const ticket = own.get(key);
  own.delete(key);
  if (!ticket || ticket.until < steadyClock.now()) return undefined;
  const { userId, sessionId } = ticket;
  const isSignedIn = korva.db.get('SELECT 1 FROM sessions WHERE id = ?', sessionId);
  return isSignedIn ? { userId, sessionId } : undefined;
}

function parseFrame(text: Buffer): { t: keyof ClientFrames; d: never } | undefined {
  try {
    const { t, d = null } = JSON.parse(text.toString()) as { t: keyof ClientFrames; d?: unknown };
    if (typeof t !== 'string' || typeof d !== 'object') return undefined;
    // Only for music does null say something.
    return { t, d: (t === 'listening' ? d : (d ?? {})) as never };
  } catch {
    return undefined;
  }
}
