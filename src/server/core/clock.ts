import { inMemory } from './in-memory.ts';
import type { Korva } from './korva.ts';
import { nextTurn } from './turns.ts';

const works = inMemory((): (() => void)[] => []);

/** Does work again and again, each time as one change; a failure is told to the log. Answers how to stop it. */
export function every(seconds: number, what: string, korva: Korva, work: () => void): () => void {
  const attempt = () => {
    try {
      korva.change(work);
    } catch (error) {
      korva.log(what, error);
    }
  };
  works(korva).push(attempt);
  const timer = setInterval(attempt, seconds * 1000);
  return () => clearInterval(timer);
}

/**
 * As `every`, and at the start too, for a lot of work: it finds what there is to do, and does each piece as a change of
 * its own, with room for everybody else in between.
 */
export function everyPiece<Piece>(
  seconds: number,
  what: string,
  korva: Korva,
  find: () => Promise<readonly Piece[]>,
  work: (piece: Piece) => void,
): () => void {
  let isOver = false;
  const run = async () => {
    try {
      for (const piece of await find()) {
        await nextTurn();
        if (isOver) return;
        korva.change(() => work(piece));
      }
    } catch (error) {
      if (!isOver) korva.log(what, error);
    }
  };
  void run();
  const stop = every(seconds, what, korva, () => void run());
  return () => {
    isOver = true;
    stop();
  };
}

/** Does at once all that waits for the clock. */
export const tick = (korva: Korva): void => works(korva).forEach((attempt) => attempt());
