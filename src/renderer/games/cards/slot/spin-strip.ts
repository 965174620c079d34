import { SLOT_ROWS } from '../../../../domain/games/slot.ts';

const PER_MS = 0.028;
const LEAST = 12;

/**
 * The symbols that pass through a reel's window: the first three are those it stops at, the last three those it stood
 * at. It turns whole rounds until there are enough for its time.
 */
export function spinStrip(strip: readonly number[], before: number, stop: number, ms: number): number[] {
  const { length } = strip;
  const least = Math.max(LEAST, Math.round(ms * PER_MS));
  let count = ((((before - stop) % length) + length) % length) + SLOT_ROWS;
  while (count < least) count += length;
  return Array.from({ length: count }, (_, place) => strip[(stop + place) % length]!);
}
