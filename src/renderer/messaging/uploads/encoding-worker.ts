/** One worker encodes the pictures of the whole page. Without it the page does that itself. */
import { type EncodedPicture, type EncodeJob, shrinkPicture } from './shrink-picture.ts';

/** What the worker answers: the picture or the error. */
export interface EncodeAnswer extends Partial<EncodedPicture> {
  id: number;
  error?: string;
}

/** Undefined: not tried yet. Null: there is none. */
let worker: Worker | null | undefined;
let lastId = 0;
const waiting = new Map<number, (answer: EncodeAnswer) => void>();

/** Ends with the last job, and never fails. */
let jobs: Promise<EncodedPicture | undefined> = Promise.resolve(undefined);

/**
 * Nothing when the picture can't be encoded. One at a time: a large photo takes 200 MB while it is open, and ten at
 * once are too much for a phone.
 */
export function compressViaWorker(job: EncodeJob): Promise<EncodedPicture | undefined> {
  jobs = jobs.then(() => encode(job));
  return jobs;
}

async function encode(job: EncodeJob): Promise<EncodedPicture | undefined> {
  const encoder = compressWorker();
  if (!encoder) return shrinkPicture(job).catch(() => undefined);
  const id = ++lastId;
  const { blob, width, height } = await new Promise<EncodeAnswer>((resolve) => {
    waiting.set(id, resolve);
    encoder.postMessage({ id, ...job });
  });
  return blob && width && height ? { blob, width, height } : undefined;
}

function compressWorker(): Worker | null {
  if (worker === undefined) worker = startWorker();
  return worker;
}

function startWorker(): Worker | null {
  try {
    const started = new Worker(new URL('./compress-image.worker.ts', import.meta.url), { type: 'module' });
    started.onmessage = ({ data }: MessageEvent<EncodeAnswer>) => {
      waiting.get(data.id)?.(data);
      waiting.delete(data.id);
    };
    started.onerror = () => {
      // Whoever waits sends the file as it is; later pictures are encoded on the page.
      for (const give of waiting.values()) give({ id: -1, error: 'worker' });
      waiting.clear();
      started.terminate();
      worker = null;
    };
    return started;
  } catch {
    return null;
  }
}
