/**
 * How somebody picks one of the offered paths, square by square. What is chosen so far is the beginning of a path: an
 * origin, then squares to land on.
 */
import { pieceOwner } from '../../../../domain/games/dama.ts';

type Path = readonly number[];

const isPrefix = (path: Path, squares: Path): boolean =>
  squares.every((square, place) => path[place] === square);

/** What stays chosen when other paths are offered. The only piece that can move is chosen by itself. */
export function keepPrefix(legal: readonly Path[], prefix: number[]): number[] {
  if (prefix.length && legal.some((path) => isPrefix(path, prefix))) return prefix;
  const starts = startsOf(legal);
  return starts.length === 1 ? starts : [];
}

export const startsOf = (legal: readonly Path[]): number[] => [...new Set(legal.map((path) => path[0]!))];

export const candidatesFor = <Some extends Path>(legal: readonly Some[], prefix: Path): Some[] =>
  prefix.length ? legal.filter((path) => isPrefix(path, prefix)) : [];

/** A whole path to play, or what is chosen now. */
export type Choice = { send: number[] } | { prefix: number[] };

export function chooseSquare(legal: readonly number[][], prefix: number[], square: number): Choice {
  const starts = startsOf(legal);
  const candidates = candidatesFor(legal, prefix);
  const completing = candidates.filter((path) => path.length > prefix.length && path.at(-1) === square);
  const going = candidates.filter((path) => path[prefix.length] === square);
  // Another capture may go on from the square where this one ends.
  const isClear = going.every((path) => path === completing[0]);
  if (completing.length === 1 && isClear) return { send: completing[0]! };
  if (going.length) {
    const extended = [...prefix, square];
    const whole = going.length === 1 && going[0]!.length === extended.length;
    return whole ? { send: going[0]! } : { prefix: extended };
  }
  if (completing.length > 1) return { prefix };
  const isChosen = prefix.length === 1 && prefix[0] === square;
  return { prefix: starts.includes(square) && !isChosen ? [square] : [] };
}

/** The first piece that stands strictly between two squares of a row or column, walking from `a`. */
export function firstPieceBetween(board: Path, a: number, b: number): number | undefined {
  const isRow = a >> 3 === b >> 3;
  if (a === b || (!isRow && (a & 7) !== (b & 7))) return undefined;
  const step = (isRow ? 1 : 8) * Math.sign(b - a);
  for (let square = a + step; square !== b; square += step) if (board[square]) return square;
  return undefined;
}

/** The pieces that the candidates would still take after what is chosen. */
export function markedPieces(board: Path, candidates: readonly Path[], chosen: number): Set<number> {
  const marked = new Set<number>();
  for (const path of candidates) {
    const now = [...board];
    const seat = pieceOwner(now[path[0]!]!);
    now[path[0]!] = 0;
    for (let hop = 0; hop < path.length - 1; hop++) {
      const taken = firstPieceBetween(now, path[hop]!, path[hop + 1]!);
      if (taken === undefined) continue;
      if (hop >= chosen - 1 && pieceOwner(now[taken]!) !== seat) marked.add(taken);
      now[taken] = 0;
    }
  }
  return marked;
}
