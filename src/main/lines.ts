/** Calls `take` with each whole line of a stream, trimmed; letters may be split over chunks. */
import type { Readable } from 'node:stream';

export function readLines(stream: Readable, take: (line: string) => void): void {
  let rest = '';
  stream.on('error', () => {});
  stream.setEncoding('utf8').on('data', (text: string) => {
    const lines = (rest + text).split('\n');
    rest = lines.pop()!;
    for (const line of lines) if (line.trim()) take(line.trim());
  });
}
