/** Cuts and turns moving pictures: all of their frames alike. */
import sharp, { type Region } from 'sharp';

/** No moving avatar is shown larger. */
const MOST_PIXELS = 256;
/** Points of all frames together: a small file can unfold into very much. */
const MOST_UNFOLDED = 60_000_000;
/** As many as 300 frames of the largest size have. Longer ones are smaller. */
const MOST_WRITTEN = 20_000_000;
const MOST_FRAMES = 1000;

export interface Cut {
  /** The part to keep, in pixels of the picture as it is stored. */
  region?: Region;
  /** Degrees, clockwise, in quarter turns. */
  turn: number;
}

export interface Animation {
  moving: Buffer;
  /** The first frame, for where nothing may move. */
  still: Buffer;
}

/** The cut picture, as WebP: a tenth of a GIF. Nothing when it has too much in it. */
export async function cutAnimation(data: Buffer, { region, turn }: Cut): Promise<Animation | undefined> {
  const picture = sharp(data, { animated: true, limitInputPixels: MOST_UNFOLDED });
  const { pages = 1, width, height, pageHeight = height, delay, loop } = await picture.metadata();
  if (pages > MOST_FRAMES) return undefined;
  if (region) picture.extract(within(region, width, pageHeight));
  const most = Math.min(MOST_PIXELS, Math.floor(Math.sqrt(MOST_WRITTEN / pages)));
  picture.resize(most, most, { fit: 'inside', withoutEnlargement: true });

  // The frames come as one strip; several can't be turned at once.
  const strip = await picture.raw().toBuffer({ resolveWithObject: true });
  const { width: frameWidth, channels } = strip.info;
  const raw = { width: frameWidth, height: strip.info.height / pages, channels };
  const frames = await Promise.all(
    Array.from({ length: pages }, (_, page) => {
      const size = strip.data.length / pages;
      const frame = strip.data.subarray(page * size, (page + 1) * size);
      return sharp(frame, { raw }).rotate(turn).png({ compressionLevel: 1 }).toBuffer();
    }),
  );
  const moving = sharp(frames, { join: { animated: true } }).webp({ delay, loop, effort: 2 });
  return { moving: await moving.toBuffer(), still: await sharp(frames[0]).webp().toBuffer() };
}

/** Whole pixels that are really there. */
function within({ left, top, width, height }: Region, mostWidth: number, mostHeight: number): Region {
  const clamp = (value: number, least: number, most: number) =>
    Math.min(Math.max(Math.round(value), least), most);
  const [x, y] = [clamp(left, 0, mostWidth - 1), clamp(top, 0, mostHeight - 1)];
  return { left: x, top: y, width: clamp(width, 1, mostWidth - x), height: clamp(height, 1, mostHeight - y) };
}
