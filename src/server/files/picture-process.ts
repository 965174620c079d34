/** What `picture-work.ts` starts: works on one picture after the other. */
import { renameSync } from 'node:fs';
import sharp from 'sharp';
import { MOST_SHOWN_PIXELS } from '../../domain/limits.ts';
import { cutAnimation } from './animation.ts';
import type { PictureTask } from './picture-work.ts';
import { MOST_PIXELS } from './thumbnails.ts';

const MOST_SECONDS = 30;
/** Too busy or full: the same picture may do later. */
const OF_THE_COMPUTER = /^timeout|: write error/;

process.on('message', (task: PictureTask) => {
  void answerTo(task)
    // What can't be read is no picture.
    .catch((error: Error) => (OF_THE_COMPUTER.test(error.message) ? process.exit(1) : null))
    .then((answer) => process.send!(answer ?? null));
});

function answerTo(task: PictureTask): Promise<unknown> {
  switch (task.kind) {
    case 'size':
      return sizeOf(task.place);
    case 'thumbnail':
      return makeThumbnail(task.place, task.target);
    case 'card':
      return makeCardPicture(task.data);
    case 'avatar':
      return cutAnimation(task.data, task.how);
  }
}

// The server has ended: nobody waits for the answer.
process.on('disconnect', () => process.exit());

async function sizeOf(place: string): Promise<{ width: number; height: number }> {
  const { width, height } = await sharp(place).metadata();
  return { width, height };
}

async function makeThumbnail(place: string, target: string): Promise<true | undefined> {
  const unfinished = `${target}.part`;
  await sharp(place, { limitInputPixels: MOST_SHOWN_PIXELS.still })
    .timeout({ seconds: MOST_SECONDS })
    .rotate()
    .resize(MOST_PIXELS, MOST_PIXELS, { fit: 'inside', withoutEnlargement: true })
    .webp()
    .toFile(unfinished);
  renameSync(unfinished, target);
  return true;
}

/** A moving picture goes on moving unless it has too much in it. */
async function makeCardPicture(data: Buffer): Promise<Buffer> {
  const { pages = 1, width, pageHeight = 0 } = await sharp(data, { animated: true }).metadata();
  const animated = pages > 1 && pages * width * pageHeight < MOST_SHOWN_PIXELS.still;
  const most = animated ? MOST_PIXELS / 2 : MOST_PIXELS;
  return sharp(data, { animated, limitInputPixels: MOST_SHOWN_PIXELS.still })
    .timeout({ seconds: MOST_SECONDS })
    .autoOrient()
    .resize(most, most, { fit: 'inside', withoutEnlargement: true })
    .webp({ effort: animated ? 1 : 4 })
    .toBuffer();
}
