import { inMemory } from './in-memory.ts';
import type { Korva } from './korva.ts';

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

/** Does at once all that waits for the clock. */
export const tick = (korva: Korva): void => works(korva).forEach((attempt) => attempt());
