/** What the server's tests use: people of a real server, their requests, and the events that reach them. */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { afterAll, afterEach, vi } from 'vitest';
import { WebSocket } from 'ws';
import type { ClientFrames, GatewayFrame, Ready } from '../domain/frames.ts';
import type { Session } from '../domain/records.ts';
import { steadyClock } from './core/steady-clock.ts';
import { newId } from './core/ids.ts';
import { hashing } from './core/secrets.ts';
import { createServer, type KorvaServer, type ServerOptions } from './server.ts';

export const PASSWORD = 'uzun bir şifre';
hashing.cost = 2;

interface TestServer extends KorvaServer {
  /** A new account; its display name is the user name with a capital. */
  person: (username: string) => Promise<Person>;
  /** Any request; a refusal is thrown as "403 forbidden: Bunun için iznin yok.". */
  ask: Ask;
  /** Requests under this authorization header, such as a bot's. */
  as: (authorization: string) => Ask;
  /** Ends the server and starts it on what it stored. */
  restart: () => Promise<void>;
  /**
   * Goes on as if so many seconds had passed, until the end of the test. The clock stands still there: with 0, what
   * is held back for a moment (channels gained and lost) can't come in between.
   */
  later: (seconds: number) => void;
}

export interface Person extends Session {
  id: string;
  ask: Ask;
  /** The status of the answer, for tables of who may do what. */
  status: (words: string, body?: object) => Promise<number>;
  /** Opens a connection of this page or, without one, of a new page. */
  connect: (page?: string) => Promise<Line>;
}

type Ask = <Answer = unknown>(words: string, body?: object) => Promise<Answer>;

/** An open gateway connection. */
export interface Line {
  ready: Ready;
  send: <T extends keyof ClientFrames>(type: T, data: ClientFrames[T]) => void;
  /** All that came since the last call. Nothing can still be under way: the server's answers keep their order. */
  events: () => Promise<GatewayFrame[]>;
  /** The close code, once the connection has ended. */
  ended: Promise<number>;
  close: () => void;
}

/** An empty folder, gone with the test file. To be called before the server that works in it is started. */
export function temporaryFolder(): string {
  const folder = mkdtempSync(path.join(tmpdir(), 'korva-'));
  afterAll(() => {
    try {
      rmSync(folder, { recursive: true });
    } catch (error) {
      // There the files of a closed database stay open until its statements are forgotten.
      if (process.platform !== 'win32') throw error;
    }
  });
  return folder;
}

/** Starts a server of its own, which ends with the test file. To be called outside of the tests. */
export async function startServer(options: ServerOptions = {}): Promise<TestServer> {
  const log = (line: string, error?: unknown) => console.error(line, error);
  let server = await createServer({ log, ...options });
  afterAll(() => server.close());
  const steadyNow = steadyClock.now;
  afterEach(() => {
    vi.useRealTimers();
    steadyClock.now = steadyNow;
  });

  const request = async (words: string, authorization?: string, body?: object): Promise<Response> => {
    const [method, address] = words.split(' ');
    const headers = authorization ? { authorization } : undefined;
    return fetch(server.url + address, { method, headers, body: body && JSON.stringify(body) });
  };
  const asker =
    (authorization: () => string | undefined): Ask =>
    async <Answer>(words: string, body?: object) => {
      const response = await request(words, authorization(), body);
      const text = await response.text();
      const answer = text ? (JSON.parse(text) as Answer & { error: string; message: string }) : null;
      if (!response.ok) throw new Error(`${response.status} ${answer?.error}: ${answer?.message}`);
      return answer as Answer;
    };
  const ask = asker(() => undefined);

  return {
    get url() {
      return server.url;
    },
    get securePort() {
      return server.securePort;
    },
    get trouble() {
      return server.trouble;
    },
    close: () => server.close(),
    async restart() {
      await server.close();
      server = await createServer({ log, ...options });
    },
    later(seconds) {
      // Only what the clocks show changes: answers still come when they come.
      vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + seconds * 1000 });
      const steady = steadyClock.now() + seconds * 1000;
      steadyClock.now = () => steady;
      server.trouble.tick();
    },
    ask,
    as: (authorization) => asker(() => authorization),
    async person(username) {
      const display_name = username[0]!.toLocaleUpperCase('tr') + username.slice(1);
      const session = await ask<Session>('POST /api/auth/register', {
        username,
        display_name,
        password: PASSWORD,
      });
      // A changed password brings another token: whoever changes it here writes it into the person.
      const bearer = () => `Bearer ${person.token}`;
      const person: Person = {
        ...session,
        id: session.user.id,
        ask: asker(bearer),
        status: async (words, body) => (await request(words, bearer(), body)).status,
        async connect(page = newId()) {
          const { ticket } = await person.ask<{ ticket: string }>('POST /api/gateway/ticket');
          return openLine(`${server.url}/api/gateway?ticket=${ticket}&session=${page}`);
        },
      };
      return person;
    },
  };
}

/** Opens a gateway connection and waits for its first frame. */
export async function openLine(address: string): Promise<Line> {
  const socket = new WebSocket(address.replace('http', 'ws'));
  const ended = new Promise<number>((resolve) => socket.on('close', resolve));
  let frames: GatewayFrame[] = [];
  let heard: (frame: GatewayFrame) => void = () => {};
  socket.on('message', (text: Buffer) => {
    const frame = JSON.parse(text.toString()) as GatewayFrame;
    frames.push(frame);
    heard(frame);
  });
  /** The frames up to the next one of this type. */
  const until = (type: GatewayFrame['t']) =>
    Promise.race([
      new Promise<GatewayFrame[]>((resolve) => {
        heard = (frame) => {
          if (frame.t !== type) return;
          resolve(frames);
          frames = [];
        };
      }),
      ended.then((code): never => {
        throw new Error(`The connection ended with ${code}`);
      }),
    ]);
  const send: Line['send'] = (t, d) => socket.send(JSON.stringify({ t, d }));

  const [first] = await until('ready');
  return {
    ready: first!.d as Ready,
    send,
    async events() {
      const answered = until('pong');
      send('ping', {});
      return (await answered).slice(0, -1);
    },
    ended,
    close: () => socket.close(),
  };
}

/** The beginning of a picture, which is all that the server reads of one. */
export function png(width: number, height: number, bytes = 64): Buffer {
  const data = Buffer.alloc(bytes);
  data.write('\x89PNG\r\n\x1a\n\0\0\0\rIHDR', 'latin1');
  data.writeUInt32BE(width, 16);
  data.writeUInt32BE(height, 20);
  return data;
}
