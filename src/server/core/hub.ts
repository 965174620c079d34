import { randomUUID } from 'node:crypto';
import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import type { ServerFrames } from '../../domain/frames.ts';
import type { Id } from '../../domain/records.ts';
import type { Database } from './database.ts';

/** One open gateway connection. */
export interface Connection {
  socket: WebSocket;
  /** What the socket writes to. */
  stream: Duplex;
  userId: Id;
  /** The session (or bot token) that it was opened with. */
  sessionId: Id;
  /** Made once per page load: a new connection with the same one replaces the old one. */
  page: string;
  bot: boolean;
  lastHeard: number;
}

interface Queue {
  texts: Buffer[];
  bytes: number;
}

/** So long frames are written before others have their turn. */
const MOST_WRITING_MS = 10;
/** Bytes for a page that doesn't read them. It comes back, and gets everything anew. */
const MOST_UNREAD = 16 * 1024 * 1024;

type FrameData<T extends keyof ServerFrames> = ServerFrames[T] | ((userId: Id) => ServerFrames[T]);

/** Stands in an event for a large part that everybody gets the same; see `send`. */
export const SHARED: string = randomUUID();

/** Knows who is connected and brings events to them, in the order of the changes and only once they are stored. */
export class Hub {
  readonly #database: Database;
  readonly #byUser = new Map<Id, Set<Connection>>();
  /** What is still to be written, in the order in which each connection gets it. */
  readonly #waiting = new Map<Connection, Queue>();
  /** What comes after that for those who haven't read it yet. Inside of the connection its end would cost time for each frame. */
  readonly #unread = new Map<Connection, Queue>();
  /** Rises with every event, whether anybody is there to hear it or not. */
  events = 0;

  constructor(database: Database) {
    this.#database = database;
  }

  add(connection: Connection): void {
    const own = this.#byUser.get(connection.userId) ?? new Set();
    own.add(connection);
    this.#byUser.set(connection.userId, own);
  }

  remove(connection: Connection): void {
    const own = this.#byUser.get(connection.userId);
    own?.delete(connection);
    this.#waiting.delete(connection);
    this.#unread.delete(connection);
    if (!own?.size) this.#byUser.delete(connection.userId);
  }

  /** The ids of everybody with an open connection. */
  connectedUsers(): Iterable<Id> {
    return this.#byUser.keys();
  }

  isConnected(userId: Id): boolean {
    return this.#byUser.has(userId);
  }

  of(userId: Id): readonly Connection[] {
    return [...(this.#byUser.get(userId) ?? [])];
  }

  all(): Connection[] {
    return [...this.#byUser.values()].flatMap((own) => [...own]);
  }

  /**
   * Sends an event to all connections of these people; a function makes it for each of them, and where it gives the
   * same object again, that is written once. It is made now, so that it tells of this very moment, and a fault in
   * making it undoes the change. `part` is what `SHARED` stands for: it is turned into text once for all of them.
   */
  send<T extends keyof ServerFrames>(
    userIds: Iterable<Id>,
    type: T,
    data: FrameData<T>,
    part?: object,
  ): void {
    this.events += 1;
    const readers = new Map<ServerFrames[T], Id[]>();
    for (const userId of new Set(userIds)) {
      if (!this.isConnected(userId)) continue;
      const own = typeof data === 'function' ? data(userId) : data;
      const same = readers.get(own);
      if (same) same.push(userId);
      else readers.set(own, [userId]);
    }
    const partText = part && Buffer.from(JSON.stringify(part));
    const texts = [...readers].map(([own, ids]) => [frameText(type, own, partText), ids] as const);
    if (!texts.length) return;
    this.#database.afterCommit(() => {
      for (const [text, ids] of texts) {
        for (const id of ids)
          for (const connection of this.#byUser.get(id) ?? []) this.#write(connection, text);
      }
    });
  }

  /** Sends an event to one connection only. */
  answer<T extends keyof ServerFrames>(connection: Connection, type: T, data: ServerFrames[T]): void {
    const text = frameText(type, data);
    this.#database.afterCommit(() => this.#write(connection, text));
  }

  /** Ends connections; with `CLOSE_UNAUTHORIZED` their pages sign out. */
  close(which: (connection: Connection) => boolean, code: number): void {
    this.#database.afterCommit(() => {
      for (const connection of this.all().filter(which)) {
        this.#writeWaiting(connection);
        connection.socket.close(code);
      }
    });
  }

  #write(connection: Connection, text: Buffer): void {
    const unread = this.#unread.get(connection);
    const queue = unread ?? this.#waiting.get(connection) ?? this.#plan(connection, { texts: [], bytes: 0 });
    queue.texts.push(text);
    queue.bytes += text.length;
    if (unread && unread.bytes > MOST_UNREAD) connection.socket.terminate();
  }

  #plan(connection: Connection, queue: Queue): Queue {
    if (!this.#waiting.size) process.nextTick(() => this.#writeSome());
    this.#waiting.set(connection, queue);
    return queue;
  }

  /** With a thousand people, writing costs more than all else: it leaves room for others now and then. */
  #writeSome(): void {
    const end = performance.now() + MOST_WRITING_MS;
    for (const connection of this.#waiting.keys()) {
      if (performance.now() > end) return void setImmediate(() => this.#writeSome());
      this.#writeWaiting(connection);
    }
  }

  /** The frames of one moment leave together, as far as the page reads them. */
  #writeWaiting(connection: Connection): void {
    const { socket, stream } = connection;
    const queue = this.#waiting.get(connection);
    if (!queue) return;
    this.#waiting.delete(connection);
    stream.cork();
    let count = 0;
    for (const text of queue.texts) {
      if (stream.writableNeedDrain) break;
      socket.send(text, { binary: false });
      queue.bytes -= text.length;
      count++;
    }
    stream.uncork();
    queue.texts.splice(0, count);
    if (!queue.texts.length) return;
    this.#unread.set(connection, queue);
    const goOn = () => this.#unread.delete(connection) && this.#plan(connection, queue);
    stream.once('drain', () => setImmediate(goOn));
  }
}

function frameText(t: string, d: unknown, part?: Buffer): Buffer {
  const text = JSON.stringify({ t, d });
  if (!part) return Buffer.from(text);
  const [before, after] = text.split(`"${SHARED}"`) as [string, string];
  return Buffer.concat([Buffer.from(before), part, Buffer.from(after)]);
}
