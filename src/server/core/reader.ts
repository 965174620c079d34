import { once } from 'node:events';
import { Worker } from 'node:worker_threads';
import type { Value } from './database.ts';

interface Waiting {
  resolve: (rows: never[]) => void;
  reject: (error: unknown) => void;
}

interface Answer {
  number: number;
  rows: never[];
  error?: unknown;
}

/** Reads a database file in a thread of its own, which starts with the first question. */
export class Reader {
  readonly #file: string;
  #thread?: Worker;
  #waiting = new Map<number, Waiting>();
  #asked = 0;

  constructor(file: string) {
    this.#file = file;
  }

  all<Row>(sql: string, ...values: Value[]): Promise<Row[]> {
    this.#thread ??= this.#start();
    const number = this.#asked++;
    this.#thread.postMessage({ number, sql, values });
    return new Promise((resolve, reject) => this.#waiting.set(number, { resolve, reject }));
  }

  /** Waits for what it is at: a thread that is stopped within SQLite takes the whole process with it. */
  async close(): Promise<void> {
    if (!this.#thread) return;
    this.#thread.ref();
    this.#thread.postMessage(null);
    await once(this.#thread, 'exit');
  }

  #start(): Worker {
    const thread = new Worker(new URL('reader-thread.mjs', import.meta.url), {
      workerData: this.#file,
      execArgv: [],
    });
    thread.on('message', ({ number, rows, error }: Answer) => {
      const { resolve, reject } = this.#waiting.get(number)!;
      this.#waiting.delete(number);
      if (error) reject(error);
      else resolve(rows);
    });
    // The next question starts another one.
    const end = (error: unknown) => {
      // After an error it also exits: by then another one may be answering.
      if (this.#thread !== thread) return;
      this.#thread = undefined;
      for (const { reject } of this.#waiting.values()) reject(error);
      this.#waiting.clear();
    };
    thread.on('error', end);
    thread.on('exit', () => end(new Error('The database is closed.')));
    thread.unref();
    return thread;
  }
}
