/** What `picture-work.ts` starts: works on one picture after the other. */
import { renameSync } from 'node:fs';
import sharp from 'sharp';
import { MOST_SHOWN_PIXELS } from '../../domain/limits.ts';
import { cutAnimation } from './animation.ts';
import type { PictureTask } from './picture-work.ts';
import { MOST_PIXELS } from './thumbnails.ts';

const MOST_SECONDS = 10;

process.on('message', (task: PictureTask) => {
  const work =
    task.kind === 'thumbnail' ? makeThumbnail(task.place, task.target) : cutAnimation(task.data, task.how);
  // What can't be read is no picture.
  void work.catch(() => undefined).then((answer) => process.send!(answer ?? null));
});

// The server has ended: nobody waits for the answer.
process.on('disconnect', () => process.exit());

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
