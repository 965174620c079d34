/**
 * Pictures are worked on in processes of their own: all that they unfold into is gone with those, and a picture that
 * breaks one breaks nothing else.
 */
import { fork, type ChildProcess } from 'node:child_process';
import { once } from 'node:events';
import { constants, setPriority } from 'node:os';
import path from 'node:path';
import { oneAtATime } from '../core/one-at-a-time.ts';
import type { Animation, Cut } from './animation.ts';

export type PictureTask =
  | { kind: 'size'; place: string }
  | { kind: 'thumbnail'; place: string; target: string }
  | { kind: 'card'; data: Buffer }
  | { kind: 'avatar'; data: Buffer; how: Cut };

const IDLE_MS = 10_000;
/** A picture takes a second or two, but a busy computer may take long to begin. */
const MOST_MS = 60_000;

/** A process that does one task after the other, and ends when there is none for a while. */
class PictureLine<Answer> {
  #worker: ChildProcess | undefined;
  #rest: NodeJS.Timeout | undefined;

  /** Null for what can't be read, nothing where only this attempt has failed. Who brings many pictures waits for themselves. */
  do(who: string, task: PictureTask): Promise<Answer | null | undefined> {
    return oneAtATime(`${task.kind} ${who}`, () => oneAtATime(task.kind, () => this.#do(task)));
  }

  async #do(task: PictureTask): Promise<Answer | null | undefined> {
    clearTimeout(this.#rest);
    const worker = (this.#worker ??= this.#start());
    const tooLong = setTimeout(() => worker.kill('SIGKILL'), MOST_MS);
    const end = new AbortController();
    const answered = once(worker, 'message', end);
    const failed = once(worker, 'exit', end).then(() => []);
    worker.send(task);
    const [answer] = (await Promise.race([answered, failed])) as [(Answer | null)?];
    end.abort();
    clearTimeout(tooLong);
    this.#rest = setTimeout(() => this.#forget(worker), IDLE_MS).unref();
    return answer;
  }

  #start(): ChildProcess {
    const { dirname } = import.meta;
    const worker = fork(path.join(dirname, 'picture-process.ts'), {
      cwd: dirname,
      execArgv: ['--import', 'tsx'],
      serialization: 'advanced',
    });
    worker.on('exit', () => this.#forget(worker));
    worker.on('error', () => this.#forget(worker));
    // Whoever talks or writes comes first.
    setPriority(worker.pid!, constants.priority.PRIORITY_BELOW_NORMAL);
    worker.unref();
    worker.channel!.unref();
    return worker;
  }

  #forget(worker: ChildProcess): void {
    if (this.#worker === worker) this.#worker = undefined;
    worker.kill();
  }
}

export const sizeLine = new PictureLine<{ width: number; height: number }>();
export const cardLine = new PictureLine<Buffer>();
export const thumbnailLine = new PictureLine<true>();
export const avatarLine = new PictureLine<Animation>();
