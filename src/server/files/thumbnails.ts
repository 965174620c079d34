/** Small still pictures for the message list. Each is made when it is first looked at, and lies beside its file. */
import { existsSync } from 'node:fs';
import { MOST_SHOWN_PIXELS } from '../../domain/limits.ts';
import type { Id } from '../../domain/records.ts';
import { steadyClock } from '../core/steady-clock.ts';
import type { MediaInfo } from './media-type.ts';
import { thumbnailLine } from './picture-work.ts';

const ENDING = '.thumb';
/** The list shows pictures half as large; screens may have twice as many pixels. */
export const MOST_PIXELS = 800;

/** A small file can hold a picture that is too much for every page that shows it. */
export const isTooMuch = ({ width, height, animated }: MediaInfo): boolean =>
  (width ?? 0) * (height ?? 0) > (animated ? MOST_SHOWN_PIXELS.moving : MOST_SHOWN_PIXELS.still);

/** Other moving pictures than GIFs are always shown moving. */
export const deservesThumbnail = (info: MediaInfo): boolean =>
  info.type === 'image/gif' || (!info.animated && Math.max(info.width ?? 0, info.height ?? 0) > MOST_PIXELS);

/** The file that a thumbnail belongs to; any other file is its own. */
export const fileOfThumbnail = (file: string): string => file.split('.')[0]!;

/** Those that are being made, or wait for it: several people may look at the same picture. */
const coming = new Map<string, Promise<string | null | undefined>>();
/** When making them failed: trying again and again would cost everybody else's pictures their time. */
const failed = new Map<string, number>();
const AGAIN_MS = 3_600_000;

/** Where the thumbnail lies; null for a picture of which none can be made, nothing where that has only failed. */
export async function thumbnailOf(place: string, uploaderId: Id): Promise<string | null | undefined> {
  const target = place + ENDING;
  if (existsSync(target)) return target;
  if (steadyClock.now() - (failed.get(place) ?? -Infinity) < AGAIN_MS) return undefined;
  let made = coming.get(place);
  if (!made) {
    made = thumbnailLine
      .do(uploaderId, { kind: 'thumbnail', place, target })
      .then((isMade) => {
        if (isMade === undefined) failed.set(place, steadyClock.now());
        return isMade && target;
      })
      .finally(() => coming.delete(place));
    coming.set(place, made);
  }
  return made;
}
