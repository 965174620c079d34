import type { Value } from './database.ts';
import { inMemory } from './in-memory.ts';
import type { Korva } from './korva.ts';
import { nextTurn } from './turns.ts';

const works = inMemory((): (() => void)[] => []);

/** Does work again and again, each time as one change; a failure is told to the log. Returns what stops it. */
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

/** Does a lot of work piece by piece, each as a change of its own, with room for everybody else in between. */
export async function inPieces<Piece>(
  what: string,
  korva: Korva,
  pieces: Iterable<Piece>,
  work: (piece: Piece) => void,
): Promise<void> {
  for (const piece of pieces) {
    await nextTurn(what);
    // The server may have ended meanwhile.
    if (!korva.db.isOpen) return;
    try {
      korva.change(() => work(piece));
    } catch (error) {
      korva.log(what, error);
    }
  }
}

/**
 * Does the first pieces as part of the present change and the others, once that is stored, as changes of their own:
 * mostly there are few.
 */
export function someAtOnce<Piece>(
  what: string,
  korva: Korva,
  pieces: readonly Piece[],
  work: (piece: Piece) => void,
  most = 1,
): void {
  pieces.slice(0, most).forEach((piece) => work(piece));
  const others = pieces.slice(most);
  if (others.length) korva.db.afterCommit(() => void inPieces(what, korva, others, work));
}

const MOST_DELETED = 500;

/** Deletes what a person can have made thousands of: some rows now, the others with room for everybody else in between. */
export function deleteOld(korva: Korva, table: string, where: string, value: Value): void {
  const some = `SELECT rowid FROM ${table} WHERE ${where} LIMIT ${MOST_DELETED}`;
  const deleted = korva.db.run(`DELETE FROM ${table} WHERE rowid IN (${some})`, value);
  if (deleted < MOST_DELETED) return;
  const goOn = () => inPieces(`old ${table}`, korva, [where], () => deleteOld(korva, table, where, value));
  korva.db.afterCommit(() => void goOn());
}

export const portionsOf = <Item>(items: readonly Item[], size: number): Item[][] =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, index) =>
    items.slice(index * size, (index + 1) * size),
  );

/** As `every`, and at the start too, for a lot of work: first finds what there is to do, then does it in pieces. */
export function everyPiece<Piece>(
  seconds: number,
  what: string,
  korva: Korva,
  find: () => Promise<readonly Piece[]>,
  work: (piece: Piece) => void,
): () => void {
  const run = () =>
    find().then(
      (pieces) => inPieces(what, korva, pieces, work),
      (error) => korva.db.isOpen && korva.log(what, error),
    );
  void run();
  return every(seconds, what, korva, () => void run());
}

/** Does at once all that waits for the clock. */
export const tick = (korva: Korva): void => works(korva).forEach((attempt) => attempt());
