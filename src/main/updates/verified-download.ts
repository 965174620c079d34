/** Fetches a file whose size and digest are known beforehand; anything else leaves no file. */
import { createHash } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { rm } from 'node:fs/promises';
import { pipeline } from 'node:stream/promises';
import { net } from 'electron';

/**
 * Size and digest are checked while the data flows to the disk, so the file isn't read again.
 */
export async function downloadVerified(
  url: string,
  file: string,
  expected: { size: number; sha256: string },
  onPercent: (percent: number) => void,
): Promise<void> {
  const hash = createHash('sha256');
  let count = 0;
  let percent = 0;
  async function* verify(chunks: AsyncIterable<Uint8Array>) {
    for await (const chunk of chunks) {
      count += chunk.length;
      // Thrown before the chunk is passed on, so no more than the announced size gets written.
      if (count > expected.size) throw new Error('indirme: dosya bildirilenden büyük');
      hash.update(chunk);
      // Rounded down, so 999 of 1000 bytes is 99 and 100 means complete. The size must not be 0.
      const now = Math.floor((count * 100) / expected.size);
      if (now !== percent) onPercent((percent = now));
      yield chunk;
    }
  }
  try {
    const { ok, body, status } = await net.fetch(url, { headers: { 'cache-control': 'no-cache' } });
    if (!ok || !body) throw new Error(`indirme: HTTP ${status}`);
    await pipeline(body as AsyncIterable<Uint8Array>, verify, createWriteStream(file));
    // Catches a file that ended early; one that is too long has already failed in verify.
    if (count !== expected.size) throw new Error(`indirme: boyut tutmuyor (${count} / ${expected.size})`);
    if (hash.digest('hex') !== expected.sha256) throw new Error('indirme: sha256 tutmuyor');
  } catch (error) {
    // The request may have failed before the file was created, hence force.
    await rm(file, { force: true });
    throw error;
  }
}
