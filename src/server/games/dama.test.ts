/*
 * Checks dama on two levels, with positions written as square names. The first table of cases asks
 * `legalMoves` directly for the paths of a position. The later tests go through a table with two
 * seated people: `play` starts a game, swaps in a position, and the moves then go through the
 * engine, so refusals, turns, endings and counted results are seen as well. The last test lets
 * computers play whole games.
 */
import { expect, test } from 'vitest';
import type { DamaState } from '../../domain/games/dama.ts';
import { legalMoves } from './dama-moves.ts';
import { dama } from './dama.ts';
import { openTable } from './testing.ts';

type Pieces = Record<string, number>;

/** "c4" is the third square of the fourth row from seat 0's side. */
const squareOf = (name: string): number => (Number(name[1]) - 1) * 8 + 'abcdefgh'.indexOf(name[0]!);

/**
 * Squares that aren't named stay empty. Positive pieces belong to seat 0, negative ones to seat 1;
 * 1 is a man and 2 a king.
 */
function boardOf(pieces: Pieces): number[] {
  const board = Array.from({ length: 64 }, () => 0);
  for (const [name, piece] of Object.entries(pieces)) board[squareOf(name)] = piece;
  return board;
}

/**
 * The reverse of `squareOf`: 26 is column 2 and row 3, so "c4".
 */
const nameOf = (square: number): string => `${'abcdefgh'[square & 7]}${(square >> 3) + 1}`;
/**
 * Sorted, so the order in which moves are found doesn't matter; expected paths have to be listed
 * in sorted order.
 */
const pathsOf = (pieces: Pieces, seat = 0): string[] =>
  legalMoves(boardOf(pieces), seat)
    .map(({ path }) => path.map(nameOf).join('-'))
    .toSorted();

// In the last case the king takes c4 first and later comes down the c column from c7 to c1. That
// works because c4 is already empty by then.
test.each<[string, Pieces, string[]]>([
  ['a man goes forward and sideways', { c4: 1 }, ['c4-b4', 'c4-c5', 'c4-d4']],
  ['it stays within its row', { a4: 1, h5: 1 }, ['a4-a5', 'a4-b4', 'h5-g5', 'h5-h6']],
  [
    'it takes nothing behind it, and nothing that is covered',
    { c4: 1, c3: -1, c5: -1, c6: -1 },
    ['c4-b4', 'c4-d4'],
  ],
  ['a capture is forced', { c4: 1, a2: 1, c5: -1 }, ['c4-c6']],
  ['the longest capture is, for every piece', { c4: 1, d4: -1, f4: -1, c5: -1 }, ['c4-e4-g4']],
  [
    'a king goes as far as it likes',
    { a1: 2, a4: 1, c1: 1 },
    ['a1-a2', 'a1-a3', 'a1-b1', 'a4-a5', 'a4-b4', 'c1-b1', 'c1-c2', 'c1-d1'],
  ],
  ['a king takes from afar and lands where it likes', { a1: 2, a4: -1, a7: -1, a8: -1 }, ['a1-a5', 'a1-a6']],
  ['it doesn’t turn back in one capture', { c4: 2, c6: -1, c2: -1 }, ['c4-c1', 'c4-c7', 'c4-c8']],
  [
    'what is taken leaves at once: the way over its square is free',
    { a4: 2, c4: -1, e6: -1, d7: -1, c2: -1 },
    ['a4-e4-e7-c7-c1'],
  ],
])('%s', (_, pieces, paths) => expect(pathsOf(pieces)).toEqual(paths));

function play(pieces: Pieces, turn = 0) {
  const all = openTable('dama', dama);
  all.sit('ayse', 'can');
  all.act('ayse', 'start');
  const { game } = all.table;
  game.board = boardOf(pieces);
  // Worked out anew, since the list from `start` belongs to the opening position.
  game.legal = legalMoves(game.board, turn);
  all.table.turnTo(turn, 40);
  const go = (user: string, ...names: string[]) => all.act(user, 'move', { path: names.map(squareOf) });
  return { ...all, go };
}

test('only the offered paths are played, and each refusal says why', () => {
  const { go, see } = play({ c4: 1, h1: 1, d4: -1, f4: -1, c5: -1, h8: -1 });
  // The squares are c4, e4 and g4. This path takes two pieces and c4 to c6 just one, so it is the
  // only one offered.
  expect(see('ayse').me).toMatchObject({ must_capture: true, legal: [[26, 28, 30]] });
  expect(see('can').me).toEqual({ seat: 1 });
  expect(() => go('can', 'h8', 'h7')).toThrow('Sıra sende değil.');
  expect(() => go('ayse', 'h1', 'h2')).toThrow('Taş almak zorunlu.');
  expect(() => go('ayse', 'c4', 'c6')).toThrow('En çok taşı alan yolu oynamalısın.');
  expect(() => go('ayse', 'c4', 'd5')).toThrow('Bu hamle olmaz.');
  expect(() => go('ayse', 'c4')).toThrow('Bilinmeyen hamle.');
  go('ayse', 'c4', 'e4', 'g4');
  expect(see()).toMatchObject({
    last: { path: [26, 28, 30], caps: [27, 29], promote: false },
    seats: { 0: { men: 2, taken: 2 }, 1: { men: 2 } },
    turn: 1,
  });
});

test('with several routes to one square the route has to be told', () => {
  // The king can turn right at d4 or at d5, taking f4 or f5, and then takes h7 on the way to h8.
  // Both routes take three pieces, so start and end alone don't tell them apart.
  const { go, see } = play({ d1: 2, d3: -1, f4: -1, f5: -1, h7: -1, a8: -1 });
  expect(() => go('ayse', 'd1', 'h8')).toThrow('Hangi yoldan gideceğini seç.');
  go('ayse', 'd1', 'd5', 'h5', 'h8');
  expect(see()).toMatchObject({ seats: { 1: { men: 2 } }, turn: 1 });
});

// In the blocked case the man on a8 has a7 in front and b8 beside it. It can take neither, as a6
// and c8 behind them are held. In the last case the king on h8 can take the one on d8, so two
// kings alone are no draw yet.
test.each<[string, Pieces, string[], Partial<DamaState>]>([
  ['the last piece is taken', { c4: 1, c5: -1 }, ['c4', 'c6'], { winner: 0, end: 'pieces' }],
  [
    'nothing can move any more',
    { a6: 1, b7: 1, b8: 2, c8: 2, a8: -1 },
    ['b7', 'a7'],
    { winner: 0, end: 'blocked' },
  ],
  ['a king each', { c7: 1, h1: -2 }, ['c7', 'c8'], { winner: null, end: 'kings' }],
  ['not while one of them can be taken', { d1: 2, h8: -2 }, ['d1', 'd8'], { phase: 'playing' }],
])('the end: %s', (_, pieces, path, state) => {
  const { go, see, counted } = play(pieces);
  go('ayse', ...path);
  // `state` is spread last, so a case with its own phase replaces `game_end`.
  expect(see()).toMatchObject({ phase: 'game_end', ...state });
  if (state.phase !== 'playing')
    expect(counted).toEqual([
      { kind: 'dama', played: ['ayse', 'can'], won: state.winner === 0 ? ['ayse'] : [] },
    ]);
});

test('a man becomes a king where its move ends; forty quiet moves are a draw', () => {
  const { go, see, table } = play({ a7: 1, c1: 1, h8: -2, g5: -1 });
  go('ayse', 'a7', 'a8');
  expect(see()).toMatchObject({ last: { promote: true }, seats: { 0: { men: 1, kings: 1 } }, quiet: 0 });
  // Set close to the limit to save playing the moves. Both steps that follow go sideways, so they
  // count as quiet: 39, then 40.
  table.game.quiet = 38;
  go('can', 'g5', 'f5');
  expect(see()).toMatchObject({ phase: 'playing', quiet: 39 });
  go('ayse', 'c1', 'b1');
  expect(see()).toMatchObject({ phase: 'game_end', winner: null, end: 'quiet' });
});

test('computers play to the end, and no piece is lost', () => {
  const ends = new Set<string>();
  for (let seed = 1; seed <= 4; seed++) {
    const all = openTable('dama', dama, {
      seed,
      seen({ game }) {
        const left = game.board.filter(Boolean).length;
        // Each side begins with 16 pieces, so those on the board and those taken have to add up to
        // 32.
        if (left + game.taken[0] + game.taken[1] !== 32) throw new Error(`${left} pieces`);
      },
    });
    all.fill(seed % 2 ? 'easy' : 'normal');
    all.playGame();
    ends.add(all.see().end!);
  }
  // A game that stopped without a result would have put undefined into the set.
  expect(ends).not.toContain(undefined);
});
