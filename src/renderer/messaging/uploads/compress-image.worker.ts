/** Answers every job with the picture, or with why there is none. */
import { type EncodeJob, shrinkPicture } from './shrink-picture.ts';
import type { EncodeAnswer } from './encoding-worker.ts';

addEventListener('message', ({ data: { id, ...job } }: MessageEvent<EncodeJob & { id: number }>) => {
  const answer = (fields: Omit<EncodeAnswer, 'id'>) => postMessage({ id, ...fields });
  shrinkPicture(job).then(answer, (error: unknown) => answer({ error: String(error) }));
});
