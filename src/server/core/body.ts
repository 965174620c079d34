import type { Readable } from 'node:stream';
import { invalid, tooLarge } from './errors.ts';

const TOO_LARGE = 'Gönderilen veri çok büyük.';
/** What is large is one long text: a picture, or a sound. Millions of small parts take far longer to read. */
const MOST_PARTS = 100_000;
const [COMMA, BRACKET, BRACE] = Buffer.from(',[{');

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
