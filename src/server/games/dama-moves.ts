/** Dama: where pieces can go. Plain functions over the 64 squares; see `DamaState`. */
import type { DamaMove } from '../../domain/games/dama.ts';

export type Board = readonly number[];

/** A step to the next row, the row before, the right and the left, as the number of squares. */
const STEPS = [8, -8, 1, -1] as const;

const TO_EDGE = Array.from({ length: 64 }, (_, square) => {
  const [row, column] = [square >> 3, square & 7];
  return new Map<number, number>([
    [8, 7 - row],
    [-8, row],
    [1, 7 - column],
    [-1, column],
  ]);
});

const isKing = (piece: number): boolean => Math.abs(piece) === 2;
const forwardOf = (piece: number): number => (piece > 0 ? 8 : -8);
const lastRowOf = (piece: number): number => (piece > 0 ? 7 : 0);

/** Every path that this seat may play: those that take the most pieces, or any move when nothing can be taken. */
export function legalMoves(board: Board, seat: number): DamaMove[] {
  const captures = capturesOf(board, seat);
  const most = captures.reduce((highest, { caps }) => Math.max(highest, caps.length), 0);
  return most ? captures.filter(({ caps }) => caps.length === most) : plainMoves(board, seat);
}

export function plainMoves(board: Board, seat: number): DamaMove[] {
  const moves: DamaMove[] = [];
  for (const from of squaresOf(board, seat)) {
    const piece = board[from]!;
    for (const step of STEPS) {
      if (!isKing(piece) && step === -forwardOf(piece)) continue;
      const most = isKing(piece) ? 7 : 1;
      const end = Math.min(most, TO_EDGE[from]!.get(step)!);
      for (let far = 1; far <= end && !board[from + far * step]; far++) {
        const to = from + far * step;
        moves.push({ path: [from, to], caps: [], promote: isPromoted(piece, to) });
      }
    }
  }
  return moves;
}

/** All captures, broken off nowhere but where nothing more can be taken. */
export function capturesOf(board: Board, seat: number): DamaMove[] {
  const moves: DamaMove[] = [];
  // What is taken leaves at once, and the way over its square is free.
  const now = [...board];
  const goOn = (piece: number, path: number[], caps: number[], lastStep: number) => {
    const at = path.at(-1)!;
    let isEnd = true;
    for (const step of STEPS) {
      if (step === -(isKing(piece) ? lastStep : forwardOf(piece))) continue;
      for (const [taken, to] of jumpsFrom(now, piece, at, step)) {
        isEnd = false;
        const victim = now[taken]!;
        now[taken] = 0;
        goOn(piece, [...path, to], [...caps, taken], step);
        now[taken] = victim;
      }
    }
    if (isEnd && caps.length) moves.push({ path, caps, promote: isPromoted(piece, at) });
  };
  for (const from of squaresOf(board, seat)) {
    const piece = board[from]!;
    now[from] = 0;
    goOn(piece, [from], [], 0);
    now[from] = piece;
  }
  return moves;
}

/** The piece that can be taken in this direction, with every square behind it where one may land. */
function jumpsFrom(board: Board, piece: number, from: number, step: number): [number, number][] {
  const toEdge = TO_EDGE[from]!.get(step)!;
  const reach = isKing(piece) ? toEdge : 1;
  let far = 1;
  while (far <= reach && far < toEdge && !board[from + far * step]) far++;
  const taken = from + far * step;
  if (far > reach || far >= toEdge || board[taken]! * piece >= 0) return [];
  const jumps: [number, number][] = [];
  const end = isKing(piece) ? toEdge : far + 1;
  for (let to = far + 1; to <= end && !board[from + to * step]; to++) jumps.push([taken, from + to * step]);
  return jumps;
}

/** The board after a move. */
export function afterMove(board: Board, { path, caps, promote }: DamaMove): number[] {
  const next = [...board];
  const piece = next[path[0]!]!;
  next[path[0]!] = 0;
  for (const square of caps) next[square] = 0;
  next[path.at(-1)!] = promote ? 2 * piece : piece;
  return next;
}

/** A man that only passes the last row in the middle of a capture stays one. */
const isPromoted = (piece: number, to: number): boolean => !isKing(piece) && to >> 3 === lastRowOf(piece);

export const squaresOf = (board: Board, seat: number): number[] =>
  board.flatMap((piece, square) => ((seat ? piece < 0 : piece > 0) ? square : []));

/** A man has gone to the next row. */
export const isAdvance = (board: Board, { path }: DamaMove): boolean =>
  !isKing(board[path[0]!]!) && path[0]! >> 3 !== path[1]! >> 3;
