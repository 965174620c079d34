/** Small still pictures for the message list. Each is made when it is first looked at, and lies beside its file. */
import { existsSync, renameSync } from 'node:fs';
import sharp from 'sharp';
import { inTurn } from './in-turn.ts';
import type { MediaInfo } from './media-type.ts';

const ENDING = '.thumb';
/** The list shows pictures half as large; screens may have twice as many pixels. */
const MOST_PIXELS = 800;
/** A small file can unfold into very much. */
const MOST_UNFOLDED = 100_000_000;

/** Other moving pictures than GIFs are always shown moving. */
export const deservesThumbnail = (info: MediaInfo | undefined): boolean =>
  info?.type === 'image/gif' ||
  (info !== undefined && !info.animated && Math.max(info.width ?? 0, info.height ?? 0) > MOST_PIXELS);

/** The file that a thumbnail belongs to; any other file is its own. */
export const fileOfThumbnail = (file: string): string => file.split('.')[0]!;

/** Where the thumbnail lies; for a picture that can't be read the picture itself. */
export async function thumbnailOf(place: string): Promise<string> {
  const target = place + ENDING;
  return existsSync(target) ? target : inTurn(() => make(place, target));
}

async function make(place: string, target: string): Promise<string> {
  // Others may have asked for it at the same time.
  if (existsSync(target)) return target;
  try {
    const unfinished = `${target}.part`;
    await sharp(place, { limitInputPixels: MOST_UNFOLDED })
      .rotate()
      .resize(MOST_PIXELS, MOST_PIXELS, { fit: 'inside', withoutEnlargement: true })
      .webp()
      .toFile(unfinished);
    renameSync(unfinished, target);
    return target;
  } catch {
    return place;
  }
}
