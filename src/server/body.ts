/*
 * Gathers a request's stream in memory up to a limit and parses it, with errors of its own for too
 * much data and for broken JSON.
 */
import type { Readable } from 'node:stream';
import { invalid, tooLarge } from './errors.ts';

/** The JSON of a request's body; nothing for an empty one. */
export async function readJson(stream: Readable | undefined, limit: number): Promise<unknown> {
  if (!stream) return undefined;
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of stream as AsyncIterable<Buffer>) {
    size += chunk.length;
    // With a limit of 10, chunks of 6 and 5 bytes stop here at 11.
    if (size > limit) throw tooLarge('Gönderilen veri çok büyük.');
    chunks.push(chunk);
  }
  if (!size) return undefined;
  try {
    return JSON.parse(Buffer.concat(chunks).toString()) as unknown;
  } catch {
    throw invalid('İstek eksik ya da hatalı.');
  }
}
