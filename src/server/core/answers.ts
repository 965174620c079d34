/** What operations answer, as it is sent. */
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';

/** Shorter texts fit into a few packets anyway. */
const WORTH_ZIPPING = 4096;
const zip = promisify(gzip) as (text: string, options: { level: number }) => Promise<Buffer>;

/** JSON that is written already. Where many people get the same, it is written and packed only once. */
export class Written {
  readonly text: string;
  #zipped?: Promise<Buffer>;

  constructor(text: string) {
    this.text = text;
  }

  get isLarge(): boolean {
    return this.text.length > WORTH_ZIPPING;
  }

  zipped(): Promise<Buffer> {
    return (this.#zipped ??= zip(this.text, { level: 1 }));
  }
}

export const written = (answer: unknown): Written =>
  answer instanceof Written ? answer : new Written(JSON.stringify(answer));
