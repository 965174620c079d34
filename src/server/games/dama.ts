/** Dama: the rules. */
import { type DamaEnd, type DamaMove, type DamaState, DAMA_TURN_MS } from '../../domain/games/dama.ts';
import { invalid } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import {
  afterMove,
  type Board,
  capturesOf,
  isAdvance,
  legalMoves,
  plainMoves,
  squaresOf,
} from './dama-moves.ts';
import { anyOf, type Engine, move, type Random } from './engine.ts';
import type { Table } from './table.ts';

const TURN_SECONDS = DAMA_TURN_MS / 1000;
const QUIET_LIMIT = 40;

interface Dama {
  board: number[];
  /** What the seat on turn may play. */
  legal: DamaMove[];
  plies: number;
  last: DamaMove | null;
  quiet: number;
  taken: [number, number];
  winner: number | null;
  end?: DamaEnd;
}

type DamaTable = Table<Dama>;

/**
 * Pieces are signed numbers: above zero is seat 0, below zero seat 1, and an absolute value of 2
 * is a king. Eight squares make a row, so each side starts with 16 men on two rows and its back
 * row empty.
 */
const row = (piece: number): number[] => Array.from({ length: 8 }, () => piece);
const START = [row(0), row(1), row(1), row(0), row(0), row(-1), row(-1), row(0)].flat();

/**
 * `end` is listed although it is undefined: `start` copies this object over the old game, and a
 * missing key would leave the last game's ending in place.
 */
const newGame = (): Dama => ({
  board: START,
  legal: legalMoves(START, 0),
  plies: 0,
  last: null,
  quiet: 0,
  taken: [0, 0],
  winner: null,
  end: undefined,
});

export const dama: Engine<Dama, DamaState> = {
  seats: 2,
  players: 2,
  leaving: 'computer',

  create: newGame,

  start(table) {
    Object.assign(table.game, newGame());
    table.phase = 'playing';
    table.turnTo(0, TURN_SECONDS);
  },

  moves: {
    move: move({
      read: readPath,
      phases: ['playing'],
      onTurn: true,
      make(table: DamaTable, seat, path) {
        // Only the path comes from the player. The move that is played, with its captures, is the
        // entry from `legal`.
        const chosen = table.game.legal.find((legal) => isSame(legal.path, path));
        if (!chosen) throw invalid(refusalOf(table.game, seat, path));
        play(table, seat, chosen);
      },
    }),
  },

  view: ({ game, phase, turn }, { seat }) => ({
    board: game.board,
    plies: game.plies,
    last: game.last,
    quiet: game.quiet,
    quiet_limit: QUIET_LIMIT,
    winner: game.winner,
    ...(game.end && { end: game.end }),
    // `legal[0]` in `me` below is there while the game is on, since `endOf` ends it as soon as the
    // seat on turn has no move.
    seats(index) {
      const pieces = squaresOf(game.board, index).map((square) => Math.abs(game.board[square]!));
      const kings = pieces.filter((piece) => piece === 2).length;
      return { men: pieces.length - kings, kings, taken: game.taken[index]! };
    },
    ...(phase === 'playing' &&
      seat === turn && {
        me: { legal: game.legal.map(({ path }) => path), must_capture: game.legal[0]!.caps.length > 0 },
      }),
  }),

  *play({ game, random }, seat, level) {
    const chosen = yield* chooseMove(game, seat, level === 'normal' ? 3 : 1, random);
    return { op: 'move', path: chosen.path };
  },
};

function readPath(fields: Fields): number[] {
  // Two squares are the shortest move. Seventeen are a start and sixteen jumps, one for each piece
  // the other side begins with.
  const path = fields.raw('path');
  const isPath =
    Array.isArray(path) &&
    path.length >= 2 &&
    path.length <= 17 &&
    path.every((square) => Number.isInteger(square) && square >= 0 && square < 64);
  if (!isPath) throw invalid('Bilinmeyen hamle.');
  return path;
}

const isSame = (a: readonly number[], b: readonly number[]): boolean => a.join() === b.join();

function play(table: DamaTable, seat: number, chosen: DamaMove): void {
  const { game } = table;
  // This has to be asked before the board changes, as `isAdvance` looks at the piece where it
  // still stands. A capture or an advance sets the count back to 0.
  const isQuiet = !chosen.caps.length && !isAdvance(game.board, chosen);
  game.quiet = isQuiet ? game.quiet + 1 : 0;
  game.board = afterMove(game.board, chosen);
  game.taken[seat]! += chosen.caps.length;
  game.last = chosen;
  game.plies++;
  const next = 1 - seat;
  // The legal moves of the other seat come before `endOf`, which reads them to tell a blocked side
  // and a pending capture.
  game.legal = legalMoves(game.board, next);
  game.end = endOf(game, next);
  if (!game.end) return table.turnTo(next, TURN_SECONDS);
  // Without pieces or without moves the next seat has lost, so the mover wins. The other endings
  // are draws and finish with an empty list of winners.
  game.winner = game.end === 'pieces' || game.end === 'blocked' ? seat : null;
  table.finish(game.winner === null ? [] : [seat]);
}

function endOf({ board, legal, quiet }: Dama, next: number): DamaEnd | undefined {
  const theirs = squaresOf(board, next);
  if (!theirs.length) return 'pieces';
  if (!legal.length) return 'blocked';
  const left = board.filter(Boolean);
  // One king against one king is a draw, unless the seat on turn can take the other at once.
  const isKingEach = left.length === 2 && theirs.length === 1 && left.every((piece) => Math.abs(piece) === 2);
  if (isKingEach && !legal[0]!.caps.length) return 'kings';
  return quiet >= QUIET_LIMIT ? 'quiet' : undefined;
}

function refusalOf({ board, legal }: Dama, seat: number, path: number[]): string {
  // The path is known not to be legal here. If it is a plain move all the same, a capture must
  // have ruled it out.
  const isPlain = plainMoves(board, seat).some((plain) => isSame(plain.path, path));
  if (isPlain) return 'Taş almak zorunlu.';
  const routes = legal.filter((route) => route.path[0] === path[0] && route.path.at(-1) === path.at(-1));
  // Only start and end were given, and several capturing routes share them, so the player has to
  // name the squares between.
  if (path.length === 2 && routes.length > 1) return 'Hangi yoldan gideceğini seç.';
  const isShorter = capturesOf(board, seat).some((route) => isSame(route.path.slice(0, path.length), path));
  return isShorter ? 'En çok taşı alan yolu oynamalısın.' : 'Bu hamle olmaz.';
}

// The computer

const LOST = -1000;

/** Looks so many half-moves ahead; among equal moves chance decides. */
function* chooseMove(game: Dama, seat: number, depth: number, random: Random): Generator<void, DamaMove> {
  if (game.legal.length === 1) return game.legal[0]!;
  let best: DamaMove[] = [];
  let highest = -Infinity;
  for (const candidate of game.legal) {
    const board = afterMove(game.board, candidate);
    // The bound lets a weaker candidate be cut short while ties stay exact. With `highest` at 2
    // the reply search stops at -1.999, which makes the candidate at most 1.999: too low for the
    // tie band that begins at 1.9995.
    const worth = -(yield* worthFor(board, 1 - seat, depth - 1, -Infinity, -highest + 0.001));
    if (worth > highest + 0.0005) best = [];
    if (worth > highest - 0.0005) best.push(candidate);
    highest = Math.max(highest, worth);
  }
  return anyOf(best, random);
}

/** What a position is worth for the seat on turn. Nothing beyond `most` is looked at: the other one won't allow it. */
function* worthFor(
  board: Board,
  seat: number,
  depth: number,
  least: number,
  most: number,
): Generator<void, number> {
  if (!depth) return countFor(board, seat);
  yield;
  // This stays the result when there is no legal move. The depth left makes an early loss worse
  // than a late one: -1002 with two half-moves to go, -1001 with one, so the winner takes the
  // shorter way.
  let highest = LOST - depth;
  for (const candidate of legalMoves(board, seat)) {
    const next = afterMove(board, candidate);
    // Each side's worth is the negative of the other's, so the two bounds swap places and signs on
    // the way down.
    highest = Math.max(
      highest,
      -(yield* worthFor(next, 1 - seat, depth - 1, -most, -Math.max(least, highest))),
    );
    if (highest >= most) break;
  }
  return highest;
}

/** A man 1, a king 5, and a little for each row that a man has gone. */
function countFor(board: Board, seat: number): number {
  let count = 0;
  for (const [square, piece] of board.entries()) {
    if (!piece) continue;
    // A man on square 48 is in row 6. For seat 0 he has gone 6 rows and counts 1.18; for seat 1 he
    // has gone 1 and counts -1.03.
    const gone = piece > 0 ? square >> 3 : 7 - (square >> 3);
    count += Math.sign(piece) * (Math.abs(piece) === 2 ? 5 : 1 + 0.03 * gone);
  }
  // The sum is from seat 0's side, so it is turned round for seat 1.
  return seat ? -count : count;
}
