/**
 * How the server is cut: an area is one subject with its tables, its operations, its gateway frames and its
 * clocks, in a file of its own. `areas.ts` lists them.
 */
import type { IncomingMessage } from 'node:http';
import type { Duplex, Readable } from 'node:stream';
import type { FastifyReply } from 'fastify';
import type { ClientFrames, Ready } from '../domain/frames.ts';
import type { Answer, Operation, Places, Query, Taken } from '../domain/operations.ts';
import type { User } from '../domain/records.ts';
import type { Written } from './core/answers.ts';
import type { Connection } from './core/hub.ts';
import type { Fields } from './core/input.ts';
import type { Korva } from './core/korva.ts';

export interface Area {
  name: string;
  /** SQL, run once and in order. What has landed is never changed: add a new entry. */
  migrations?: readonly string[];
  routes?: readonly Route[];
  frames?: FrameHandlers;
  /** This area's share of the first frame of a connection, after those of the areas before it. */
  ready?: (korva: Korva, user: User, known: Partial<Ready>, page: string) => Partial<Ready>;
  connected?: (korva: Korva, connection: Connection) => void;
  disconnected?: (korva: Korva, connection: Connection) => void;
  /** Connections of this area's own, by their path. */
  upgrades?: Record<string, (korva: Korva, request: IncomingMessage, stream: Duplex, head: Buffer) => void>;
  /** Starts what runs by the clock. Returns what stops it. */
  start?: (korva: Korva) => () => void;
}

export type FrameHandlers = {
  [T in keyof ClientFrames]?: (korva: Korva, connection: Connection, data: ClientFrames[T]) => void;
};

/** Asked by the library that joins media rooms, whose own names these are. */
type RoomOperation = 'GET /rtc/v1/validate' | 'POST /twirp/livekit.RoomService/:call';
type Words = Operation | RoomOperation;

type NamesIn<Record> = Record extends unknown ? keyof Record & string : never;

/** A request without a session. What it holds is known where its operation is named. */
export interface OpenCall<O extends Words = never> {
  korva: Korva;
  params: Record<Places<O>, string>;
  query: Fields<O extends Operation ? NamesIn<Query<O>> : string>;
  body: Fields<O extends Operation ? NamesIn<Taken<O>> : string>;
  /** Where the request comes from, for limits. */
  address: string;
  headers: IncomingMessage['headers'];
  /** For answers that aren't JSON. */
  reply: FastifyReply;
}

export interface Call<O extends Words = never> extends OpenCall<O> {
  /** Who asks. */
  user: User;
  /** The session or bot token row that the request came with. */
  sessionId: string;
}

/** With `raw` the body is left as a stream. */
export interface RawCall<O extends Operation> extends Call<O> {
  stream: Readable;
}

interface Options<O extends Words> {
  /** Largest body in bytes; 256 KB unless told otherwise. */
  limit?: number;
  /** Does beforehand, with room for others in between, what would take the operation itself too long. */
  prepare?: (call: Pick<Call<O>, 'korva' | 'user' | 'params'>) => Promise<void>;
  /** Keeps nonces with what it makes, and so for longer than answers are kept. */
  keepsNonces?: boolean;
}

export interface Route {
  method: string;
  path: string;
  limit: number;
  kind: 'open' | 'session';
  /** A change that waits for nothing runs in one transaction; the others open their own. */
  waits: boolean;
  raw: boolean;
  keepsNonces?: boolean;
  prepare?: (call: never) => Promise<void>;
  handle: (call: never) => unknown;
}

const makeRoute = <O extends Words>(
  words: O,
  rest: Omit<Route, 'method' | 'path' | 'limit'>,
  options?: Options<O>,
): Route => {
  const [method, path] = words.split(' ') as [string, string];
  return { method, path, limit: 256 * 1024, ...options, ...rest };
};

/** An operation that needs a session; it runs whole in one transaction, and its events go out after it. */
export const route = <O extends Operation>(
  words: O,
  handle: (call: Call<O>) => Answer<O> | Written,
  options?: Options<O>,
): Route => makeRoute(words, { kind: 'session', waits: false, raw: false, handle }, options);

/** As `route`, for work that has to wait; it stores its changes with `korva.change`. */
export const slowRoute = <O extends Operation>(
  words: O,
  handle: (call: Call<O>) => Promise<Answer<O>>,
  options?: Options<O>,
): Route => makeRoute(words, { kind: 'session', waits: true, raw: false, handle }, options);

/** As `slowRoute`, with the body as a stream. */
export const rawRoute = <O extends Operation>(
  words: O,
  handle: (call: RawCall<O>) => Promise<Answer<O>>,
  options?: Options<O>,
): Route => makeRoute(words, { kind: 'session', waits: true, raw: true, handle }, options);

/** An operation that anybody may call. */
export const openRoute = <O extends Words>(
  words: O,
  handle: (call: OpenCall<O>) => O extends Operation ? Answer<O> | Promise<Answer<O>> : unknown,
  options?: Options<O>,
): Route => makeRoute(words, { kind: 'open', waits: true, raw: false, handle }, options);
