import type { Readable } from 'node:stream';
import type { FastifyRequest } from 'fastify';
import { invalid, tooLarge } from './errors.ts';
import { oneAtATime } from './one-at-a-time.ts';
import { nextTurn } from './turns.ts';

/** Somebody's larger bodies are read one after another: many at once would fill the memory. */
const SMALL_BODY = 64 * 1024;
/** Nothing came of such a body for so long: its sender may have changed networks, and tries again behind it. */
const STALLED_MS = 20_000;

const TOO_LARGE = 'Gönderilen veri çok büyük.';
/** What is large is one long text: a picture, or a sound. Millions of small parts take far longer to read. */
const MOST_PARTS = 100_000;
const [COMMA, BRACKET, BRACE] = Buffer.from(',[{');

/** What somebody sends as JSON, read when it is their turn. */
export async function readBody(
  { raw, headers, body }: FastifyRequest,
  limit: number,
  who: string,
): Promise<unknown> {
  const stream = body as Readable | undefined;
  const read = () => readJson(stream, limit, () => nextTurn(who));
  if (!stream || Number(headers['content-length']) <= SMALL_BODY) return read();
  return oneAtATime(`body ${who}`, () => {
    const { timeout = 0 } = raw.socket;
    raw.setTimeout(STALLED_MS);
    return read().finally(() => raw.setTimeout(timeout));
  });
}

/** The JSON of a request's body; nothing for an empty one. Reading a large one is work: it waits for its `turn`. */
export async function readJson(
  stream: Readable | undefined,
  limit: number,
  turn?: () => Promise<void>,
): Promise<unknown> {
  const body = stream && (await readBytes(stream, limit, TOO_LARGE));
  await turn?.();
  if (!body?.length) return undefined;
  if (hasManyParts(body)) throw tooLarge(TOO_LARGE);
  try {
    return JSON.parse(body.toString()) as unknown;
  } catch {
    throw invalid('İstek eksik ya da hatalı.');
  }
}

function hasManyParts(body: Buffer): boolean {
  let left = MOST_PARTS;
  for (let at = 0; at < body.length && left; at++) {
    const sign = body[at];
    if (sign === COMMA || sign === BRACKET || sign === BRACE) left--;
  }
  return !left;
}

/** A whole body; the message is the sentence for one that is larger than the limit. */
export async function readBytes(stream: Readable, limit: number, message: string): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  try {
    for await (const chunk of stream.iterator({ destroyOnReturn: false }) as AsyncIterable<Buffer>) {
      size += chunk.length;
      if (size > limit) break;
      chunks.push(chunk);
    }
  } catch {
    // The sender is gone: that is no fault of ours.
    throw invalid('Yükleme yarıda kaldı.');
  }
  if (size > limit) {
    // The rest still arrives, and must be out of the way before the connection's next request.
    stream.resume();
    throw tooLarge(message);
  }
  return Buffer.concat(chunks);
}
