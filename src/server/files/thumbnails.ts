/** Small still pictures for the message list. Each is made when it is first looked at, and lies beside its file. */
import { existsSync, renameSync } from 'node:fs';
import sharp from 'sharp';
import { inTurn } from '../core/in-turn.ts';
import type { MediaInfo } from './media-type.ts';

const ENDING = '.thumb';
/** The list shows pictures half as large; screens may have twice as many pixels. */
const MOST_PIXELS = 800;
/** A small file can unfold into very much: a photo of 60 million pixels takes so many bytes. */
const MOST_UNFOLDED = 200_000_000;
const MOST_SECONDS = 10;

/** Other moving pictures than GIFs are always shown moving. */
export const deservesThumbnail = (info: MediaInfo | undefined): boolean =>
  info?.type === 'image/gif' ||
  (info !== undefined && !info.animated && Math.max(info.width ?? 0, info.height ?? 0) > MOST_PIXELS);

/** The file that a thumbnail belongs to; any other file is its own. */
export const fileOfThumbnail = (file: string): string => file.split('.')[0]!;

/** Those that are being made, or wait for it: several people may look at the same picture. */
const coming = new Map<string, Promise<string | undefined>>();

/** Where the thumbnail lies; nothing for a picture of which none can be made. */
export async function thumbnailOf(place: string): Promise<string | undefined> {
  const target = place + ENDING;
  if (existsSync(target)) return target;
  let made = coming.get(place);
  if (!made) {
    made = inTurn('thumbnails', () => make(place, target)).finally(() => coming.delete(place));
    coming.set(place, made);
  }
  return made;
}

async function make(place: string, target: string): Promise<string | undefined> {
  try {
    const { width, height, channels, depth } = await sharp(place).metadata();
    const bytes = width * height * channels * (depth.endsWith('char') ? 1 : depth.endsWith('short') ? 2 : 4);
    if (bytes > MOST_UNFOLDED) return undefined;
    const unfinished = `${target}.part`;
    await sharp(place)
      .timeout({ seconds: MOST_SECONDS })
      .rotate()
      .resize(MOST_PIXELS, MOST_PIXELS, { fit: 'inside', withoutEnlargement: true })
      .webp()
      .toFile(unfinished);
    renameSync(unfinished, target);
    return target;
  } catch {
    return undefined;
  }
}
