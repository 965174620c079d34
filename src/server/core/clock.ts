import type { Korva } from './korva.ts';

/** Does work again and again, each time as one change; a failure is told to the log. Answers how to stop it. */
export function every(seconds: number, what: string, korva: Korva, work: () => void): () => void {
  const timer = setInterval(() => attempt(what, korva, work), seconds * 1000);
  return () => clearInterval(timer);
}

/** One change that nobody waits for. */
export function attempt(what: string, korva: Korva, work: () => void): void {
  try {
    korva.change(work);
  } catch (error) {
    korva.log(what, error);
  }
}
