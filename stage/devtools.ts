/** Speaks Chromium's DevTools protocol through the two pipes of `--remote-debugging-pipe`. */
import { EventEmitter } from 'node:events';
import type { Readable, Writable } from 'node:stream';
import type { Protocol } from '../node_modules/playwright-core/types/protocol.d.ts';

type Commands = Protocol.CommandParameters;
type Answers = Protocol.CommandReturnValues;
type Events = Protocol.EventMap;

export type EventData<M extends keyof Events> = Events[M][0];

interface Message {
  id?: number;
  sessionId?: string;
  method?: string;
  params?: unknown;
  result?: unknown;
  error?: { message: string };
}

export class DevTools {
  readonly #input: Writable;
  /**
   * A limit of 0 lifts Node's warning about more than ten listeners on one event.
   */
  readonly #events = new EventEmitter().setMaxListeners(0);
  readonly #waiting = new Map<number, (message: Message) => void>();
  #lastId = 0;
  /**
   * The start of a message whose closing null byte has not arrived yet.
   */
  #rest = '';

  constructor(input: Writable, output: Readable) {
    this.#input = input;
    // The browser may be gone before the last command is written.
    input.on('error', () => {});
    // With an encoding set, the stream holds back a letter whose bytes are split between two
    // chunks.
    output.setEncoding('utf8').on('data', (text: string) => this.#read(text));
  }

  send<M extends keyof Commands>(method: M, params?: Commands[M], sessionId?: string): Promise<Answers[M]> {
    return new Promise((resolve, reject) => {
      // Counting starts at 1, because `#read` takes a message with no id, or with 0, for an event.
      const id = ++this.#lastId;
      this.#waiting.set(id, ({ error, result }) =>
        error ? reject(new Error(`${method}: ${error.message}`)) : resolve(result as Answers[M]),
      );
      // JSON leaves out undefined fields, so a command without a session carries no `sessionId`.
      this.#input.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
    });
  }

  /** Events of one page, or of the browser when no session is named. */
  on<M extends keyof Events>(method: M, listener: (params: EventData<M>) => void, sessionId = ''): void {
    // The key has a space in it even without a session, so it can't be the bare name `error`,
    // which an emitter throws when nobody listens. `#read` must build it the same way.
    this.#events.on(`${sessionId} ${method}`, listener);
  }

  #read(text: string): void {
    const messages = (this.#rest + text).split('\0');
    // What follows the last null byte is incomplete: `{"id":1}\0{"id"` gives one message and keeps
    // `{"id"`. Text that ends with a null byte leaves an empty rest.
    this.#rest = messages.pop()!;
    for (const json of messages) {
      const message = JSON.parse(json) as Message;
      if (message.id) {
        this.#waiting.get(message.id)?.(message);
        this.#waiting.delete(message.id);
      } else {
        this.#events.emit(`${message.sessionId ?? ''} ${message.method}`, message.params);
      }
    }
  }
}
