/*
 * Provides ready game states, one for each stage the view can show, and the tests render them too.
 * They build on the playing state and override what differs, so a change there reaches the others.
 * Boards are written as rows of text and turned into 64 numbers with square 0 at the bottom left.
 */
import type { DamaSeat, DamaState } from '../../../../domain/games/dama.ts';

const seat = (
  user: string,
  men: number,
  kings: number,
  taken: number,
  more: Partial<DamaSeat> = {},
): DamaSeat => ({
  user,
  men,
  kings,
  taken,
  ...more,
});

/** From the top row down, as seat 0 sees it: o and x are men, O and X kings. */
const boardOf = (...rows: string[]): number[] =>
  rows.toReversed().flatMap((row) => Array.from(row, (piece) => ({ o: 1, O: 2, x: -1, X: -2 })[piece] ?? 0));

const full = boardOf(
  '........',
  'xxxxxxxx',
  'xxxxxxxx',
  '........',
  '........',
  'oooooooo',
  'oooooooo',
  '........',
);

/**
 * Counts and board agree: seat 0 has 8 men and a king left of 16, so seat 1 has taken 7. The one
 * legal path jumps over 34 to 42, then over 43 to 44.
 */
const playing: DamaState = {
  phase: 'playing',
  seats: [seat('deniz', 8, 1, 6), seat('asya', 9, 1, 7)],
  me: { seat: 0, legal: [[26, 42, 44]], must_capture: true },
  turn: 0,
  deadline_ms: 19_000,
  board: boardOf(
    '........',
    'x.x..xxx',
    'x..x....',
    '..x...x.',
    '..o....X',
    'o....o..',
    'oo.o.oo.',
    '.......O',
  ),
  plies: 40,
  last: { path: [51, 43], caps: [], promote: false },
  quiet: 0,
  quiet_limit: 40,
  winner: null,
};

/**
 * In start, each man in the front row of seat 1 may step forward: 40 to 32, up to 47 to 39.
 */
export const samples: Record<string, DamaState> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    seats: [seat('deniz', 16, 0, 0), null],
    me: { seat: 0 },
    turn: null,
    board: full,
    plies: 0,
    last: null,
  },
  start: {
    ...playing,
    seats: [seat('asya', 16, 0, 0), seat('deniz', 16, 0, 0)],
    me: { seat: 1, legal: [...'01234567'].map((column) => [40 + Number(column), 32 + Number(column)]) },
    turn: 1,
    board: full,
    plies: 1,
    last: { path: [18, 26], caps: [], promote: false },
  },
  playing,
  watching: {
    ...playing,
    seats: [seat('uzun', 8, 1, 6, { away: true }), seat('bot:1', 9, 1, 7, { bot: 'normal' })],
    me: { seat: null },
    turn: 1,
    quiet: 33,
  },
  over: { ...playing, phase: 'game_end', me: { seat: 0 }, turn: null, winner: 1, end: 'blocked' },
};
