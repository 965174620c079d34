/** Calls `take` with each whole line of a stream, trimmed; letters may be split over chunks. */
import type { Readable } from 'node:stream';

export function readLines(stream: Readable, take: (line: string) => void): void {
  const lines = collectLines(take);
  stream.on('error', () => {});
  stream.setEncoding('utf8').on('data', lines.add).on('end', lines.end);
}

/** Calls `take` with each whole line of text that comes in pieces; the last line may lack its end. */
export function collectLines(take: (line: string) => void): { add: (text: string) => void; end: () => void } {
  let rest = '';
  const add = (text: string) => {
    const lines = (rest + text).split('\n');
    rest = lines.pop()!;
    for (const line of lines) if (line.trim()) take(line.trim());
  };
  return { add, end: () => add('\n') };
}
