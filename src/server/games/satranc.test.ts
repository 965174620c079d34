/*
 * Plays chess games through a table with two seats and checks what `see` then shows, either of the
 * whole table or for one player. Most tests start with `play`, which seats the players, fixes
 * colours and clock and starts the game; `go` then sends moves for whoever is on turn, and `set`
 * swaps in another position. `pass` moves the clock on, and `counted` holds what was recorded of
 * finished games. The computer is tested both alone, by running its search to the end, and at a
 * table where it plays against itself.
 */
import { Chess } from 'chess.js';
import { expect, test } from 'vitest';
import type { SatrancState } from '../../domain/games/satranc.ts';
import { chooseMove } from './satranc-computer.ts';
import { satranc } from './satranc.ts';
import { openTable } from './testing.ts';

/** Ayşe plays white against Can. */
function play(tc = '5+0', opponent = 'can') {
  const all = openTable('satranc', satranc);
  all.sit('ayse');
  if (opponent === 'can') all.sit('can');
  else all.table.seatComputer(1, 'normal');
  // Colour and clock go in two requests, because `config` ignores `tc` in a request that also has
  // a colour.
  all.act('ayse', 'config', { color: 'white' });
  all.act('ayse', 'config', { tc });
  all.act('ayse', 'start');
  /** "e2e4", or "a7a8q": by turns. */
  const go = (...moves: string[]) => {
    for (const text of moves) {
      // A text of four characters has no fifth, so `promo` is undefined and is left out of the
      // request altogether.
      const [user, promo] = [all.see().turn === 'w' ? 'ayse' : 'can', text[4]];
      all.act(user, 'move', { from: text.slice(0, 2), to: text.slice(2, 4), ...(promo && { promo }) });
    }
  };
  /** Goes on from another position. */
  const set = (fen: string, moves = 2) => {
    const { game } = all.table;
    game.chess = new Chess(fen);
    // Only the number of these entries matters: with two or more the clocks run, a resignation
    // counts as a loss and draws may be offered.
    game.moves = Array.from({ length: moves }, () => 'Kd1');
    game.legal = {};
    // `beginMove` doesn't run here, so the targets are collected by hand. A promoting pawn lists
    // its square four times, which does no harm to a lookup.
    for (const { from, to } of game.chess.moves({ verbose: true })) (game.legal[from] ??= []).push(to);
    all.table.turnTo(game.colors!.indexOf(game.chess.turn()));
  };
  return { ...all, go, set };
}

test('a short game, as both see it', () => {
  const { go, see, counted, act } = play();
  expect(see('ayse')).toMatchObject({
    turn: 'w',
    turn_seat: 0,
    clocks: { running: null, first_move: true },
    deadline_ms: 30_000,
    me: { color: 'w', legal: { e2: ['e3', 'e4'] }, can_offer: false },
  });
  expect(see('can').me).toEqual({ seat: 1, color: 'b', legal: {}, can_offer: false });
  // Being out of turn is refused before the move itself is looked at; a player on turn with an
  // impossible target gets the other message.
  expect(() => act('can', 'move', { from: 'e7', to: 'e5' })).toThrow('Sıra sende değil.');
  expect(() => go('e2e5')).toThrow('Bunu şimdi yapamazsın.');
  go('e2e4', 'e7e5', 'f1c4', 'b8c6', 'd1h5', 'g8f6', 'h5f7');
  // The board text begins at a1 and ends at h8, with white in capitals. The taken pawn is small
  // because it was black, though it is listed under white, who took it.
  expect(see()).toMatchObject({
    phase: 'game_end',
    board: 'RNB.K.NRPPPP.PPP..........B.P.......p.....n..n..pppp.Qppr.bqkb.r',
    moves: ['e4', 'e5', 'Bc4', 'Nc6', 'Qh5', 'Nf6', 'Qxf7#'],
    last: { from: 'h5', to: 'f7' },
    check: 'e8',
    captured: { w: ['p'], b: [] },
    result: { reason: 'checkmate', winner: 'w' },
  });
  expect(counted).toEqual([{ kind: 'satranc', played: ['ayse', 'can'], won: ['ayse'] }]);
});

test('clocks run from the third half-move on, and every move adds its seconds', () => {
  const { go, see, pass } = play('3+2');
  // These ten seconds cost nothing, since the first two half-moves are neither charged nor given
  // extra time: both sides still have 180 seconds below.
  pass(10);
  go('e2e4', 'e7e5');
  expect(see().clocks).toMatchObject({ w: 180_000, b: 180_000, running: 'w', first_move: false });
  pass(10);
  expect(see().deadline_ms).toBe(see().clocks.w);
  // White had 180 seconds, thought for 10 and then 0.3, and gets 2 back: 171.7 seconds.
  go('g1f3');
  // Each move of a test takes 0.3 seconds.
  expect(see().clocks).toMatchObject({ w: 171_700, running: 'b' });
  // Black's 180 seconds end before this, but the timer waits half a second longer. The next 0.2
  // seconds pass 180.5 and end the game, with the clock held at zero.
  pass(180.4);
  expect(see().phase).toBe('playing');
  pass(0.2);
  expect(see()).toMatchObject({ result: { reason: 'timeout', winner: 'w' }, clocks: { b: 0 } });
});

test.each<[string, string, string[], SatrancState['result']]>([
  ['stalemate', '7k/8/6K1/8/8/8/8/5Q2 w - - 0 1', ['f1f7'], { reason: 'stalemate', winner: null }],
  ['too few pieces', '7k/8/8/8/8/8/1p6/K7 w - - 0 1', ['a1b2'], { reason: 'material', winner: null }],
  ['fifty moves', '7k/8/8/8/8/8/8/K6R w - - 99 90', ['h1g1'], { reason: 'fifty', winner: null }],
  [
    'the third time',
    'k6r/8/8/8/8/8/8/K6R w - - 0 1',
    ['h1g1', 'h8g8', 'g1h1', 'g8h8', 'h1g1', 'h8g8', 'g1h1', 'g8h8'],
    { reason: 'repetition', winner: null },
  ],
])('it ends by itself: %s', (_, fen, moves, result) => {
  // Each position is one step from its end: the fifty-move row starts with 99 quiet half-moves,
  // and the repetition row comes back to its start after four moves and again after eight, which
  // makes three times.
  const { go, see, set } = play();
  set(fen);
  go(...moves);
  expect(see().result).toEqual(result);
});

test.each([
  ['8/8/8/8/8/7k/q7/K6N w - - 0 1', 'timeout', 'b'],
  ['7k/7p/8/8/8/8/8/K6N b - - 0 1', 'timeout_draw', null],
])('time out in %s', (fen, reason, winner) => {
  const { see, set, pass, go, table } = play();
  // Two real half-moves make the timer run on white's full clock of 300 seconds, so that 301 are
  // enough to end it. Who has lost is then read from the position put in.
  go('e2e4', 'e7e5');
  set(fen);
  table.turnTo(0);
  pass(301);
  expect(see().result).toEqual({ reason, winner });
});

test('a pawn becomes what is asked for, and has to be told', () => {
  const { go, see, set } = play();
  set('7k/P7/8/8/8/8/8/K7 w - - 0 1');
  expect(see('ayse').me.legal!.a7).toContain('a8');
  // The target is among the legal ones, so the request gets as far as the chess package, which
  // refuses it without a piece to become.
  expect(() => go('a7a8')).toThrow('Bilinmeyen hamle.');
  go('a7a8n');
  // Square a8 is at 7 * 8 + 0 = 56 in the board text.
  expect(see().board[56]).toBe('N');
});

test('draws are offered, declined and accepted; computers decline', () => {
  const { go, see, act, counted } = play();
  expect(() => act('ayse', 'offer_draw')).toThrow('Bunu şimdi yapamazsın.');
  go('e2e4', 'e7e5');
  act('can', 'offer_draw');
  expect(see('ayse')).toMatchObject({ draw_offer: 'b', me: { can_offer: false } });
  expect(() => act('can', 'accept_draw')).toThrow('Bunu şimdi yapamazsın.');
  // Moving on instead of answering declines black's offer. Black offered at half-move 2 and so
  // can't offer again before half-move 22.
  go('g1f3');
  expect(see('can')).toMatchObject({ draw_offer: null, draw_declined: 'b', me: { can_offer: false } });
  // The note about the declined offer goes away once the side that made it has moved.
  go('g8f6');
  expect(see().draw_declined).toBeNull();
  act('ayse', 'offer_draw');
  act('can', 'accept_draw');
  expect(see().result).toEqual({ reason: 'agreement', winner: null });
  expect(counted[0]!.won).toEqual([]);

  // The computer has to answer first, as no draw can be offered before two half-moves are made.
  const alone = play('5+0', 'bot');
  alone.go('e2e4');
  alone.playUntil(() => alone.see().turn === 'w');
  alone.act('ayse', 'offer_draw');
  expect(alone.see()).toMatchObject({ draw_offer: null, draw_declined: 'w' });
});

test('without first moves nothing is counted; without wishes the colours change', () => {
  const { see, pass, counted, act } = play();
  // The first move has 30 seconds and half a second of grace. An aborted game is finished without
  // a list of winners, so nothing is recorded.
  pass(31);
  expect(see()).toMatchObject({ phase: 'game_end', result: { reason: 'aborted', winner: null } });
  expect(counted).toEqual([]);
  pass(301);
  act('ayse', 'config', { color: 'random' });
  const colors = () => see().seats.map((seat) => seat!.color);
  act('ayse', 'start');
  // Ayşe had white before and nobody wishes for a colour now, so the same two swap; a game given
  // up before its second half-move still counts for the next swap.
  expect(colors()).toEqual(['b', 'w']);
  act('can', 'resign');
  act('ayse', 'start');
  expect(colors()).toEqual(['w', 'b']);
});

test('a computer begins in the middle', () => {
  for (let seed = 1; seed < 6; seed++) {
    const all = openTable('satranc', satranc, { seed });
    all.fill();
    all.act('bot:0', 'start');
    all.playUntil(() => all.table.game.moves.length === 1);
    // Both pawn moves score 0.29, 0.21 for the centre and 0.08 for going on, against 0.165 for a
    // knight to f3 or c3. The seed decides only between equals.
    expect(all.table.game.moves[0]).toMatch(/^[de]4$/);
  }
});

test.each([
  ['a pawn that two rooks in a line win', '3r2k1/5ppp/8/3p4/8/8/3R1PPP/3R2K1 w - - 0 1', true],
  ['not with one rook', '3r2k1/5ppp/8/3p4/8/8/3R1PPP/6K1 w - - 0 1', false],
  ['not when a pawn takes back', '3r2k1/5ppp/4p3/3p4/8/8/3R1PPP/3R2K1 w - - 0 1', false],
])('a computer follows an exchange to its end: %s', (_, fen, takes) => {
  // The search is a generator: its pauses are skipped here, and the move is the value it returns
  // at the end. The fixed random number makes the choice repeatable.
  const search = chooseMove(new Chess(fen), 'normal', () => 0);
  let found = search.next();
  while (!found.done) found = search.next();
  expect(found.value.san === 'Rxd5').toBe(takes);
});

test('computers play to the end, and mate a bare king with a queen', () => {
  const all = openTable('satranc', satranc, {
    seed: 2,
    // The targets are read from written moves, so they are compared with the package's own long
    // form. The set merges the four promotions that share a start and an end.
    seen({ phase, game: { chess, legal } }) {
      if (phase !== 'playing') return;
      const ways = new Set(chess.moves({ verbose: true }).map(({ from, to }) => from + to));
      const offered = Object.entries(legal).flatMap(([from, ends]) => ends.map((to) => from + to));
      expect(offered.toSorted()).toEqual([...ways].toSorted());
    },
  });
  all.fill('easy');
  all.playGame();
  expect(all.see().result).not.toBeNull();

  const { set, playUntil, see, table } = play();
  set('8/8/8/3k4/8/8/8/QK6 w - - 0 1');
  // The two people's seats are handed to the computer in the middle of the game, so both sides
  // play on by themselves.
  for (const seat of table.seats) Object.assign(seat!, { bot: 'normal' });
  table.rethink();
  table.act('ayse', { op: 'move', from: 'a1', to: 'a2' } as never);
  playUntil(() => table.isOver);
  expect(see().result).toEqual({ reason: 'checkmate', winner: 'w' });
});
