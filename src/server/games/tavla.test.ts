/*
 * Plays Tavla at a table from `openTable` and checks what the players get to see. Most tests start
 * with `play`, which starts a real game, waits out the opening and then writes its own dice and
 * position over the random ones, so that the expected targets are fixed. From there they act by
 * `go` and `act`, let time run with `pass` and compare the result of `see`. The last test lets
 * computers play whole matches by seed and checks the number of checkers as it goes.
 */
import { expect, test } from 'vitest';
import type { Dice } from '../../domain/games/tavla.ts';
import { tavla } from './tavla.ts';
import { type Position, wayOf } from './tavla-moves.ts';
import { openTable } from './testing.ts';

/** Checkers by point, as people see them: 24 is the bar and 25 off. */
type Checkers = Record<number, number>;

/**
 * Only the checkers that matter have to be given: the rest of the 15 are put at way 0 as being
 * off. `{ 12: 1, 5: 2 }` thus has 12 off, which also decides whether a win is a mars.
 */
function positionOf(ivory: Checkers, ebony: Checkers): Position {
  const side = (seat: number, checkers: Checkers) => {
    const all = Array.from({ length: 26 }, () => 0);
    for (const [point, count] of Object.entries(checkers)) all[wayOf(seat, Number(point))] = count;
    // The sum includes way 25, so a checker on the bar isn't counted as off as well.
    all[0] = 15 - all.slice(1).reduce((sum, count) => sum + count, 0);
    return all;
  };
  return [side(0, ivory), side(1, ebony)];
}

/** Ayşe in seat 0 has thrown these dice, in this position or at the start. */
function play(dice: Dice, ivory?: Checkers, ebony: Checkers = { 18: 2 }) {
  // The opening's 2.5 seconds have to pass before the dice are replaced, since `targetsOf` is left
  // out of the view during the opening. The real throw may have given the turn to seat 1, so it is
  // then set to seat 0 with 30 seconds.
  const all = openTable('tavla', tavla);
  all.sit('ayse', 'can');
  all.act('ayse', 'start');
  all.pass(2.5);
  const { game } = all.table;
  // A double is played four times, as in `throwDice`.
  const left = dice[0] === dice[1] ? [...dice, ...dice] : dice;
  Object.assign(game, { dice, left, stage: 'move' });
  if (ivory) game.position = positionOf(ivory, ebony);
  all.table.turnTo(0, 30);
  all.table.show();
  return { ...all, go: (from: number, to: number) => all.act('ayse', 'move', { from, to }) };
}

// The dice are random here, so they are taken out of the view and compared with each other instead
// of with fixed numbers.
test('the first throw: who has the higher die begins, and plays both after a look at them', () => {
  const { sit, act, see, pass } = openTable('tavla', tavla);
  sit('ayse', 'can');
  expect(() => act('ayse', 'config', { points: 4 })).toThrow('Geçersiz sayı.');
  act('ayse', 'config', { points: 3 });
  act('ayse', 'start');
  const { opening, turn, left, ...first } = see();
  // The pause of 2.5 seconds comes on top of the turn's 30, so the opening takes no time from the
  // one who begins.
  expect(first).toMatchObject({ stage: 'move', paused: true, target: 3, game_no: 1, deadline_ms: 32_500 });
  expect(left).toEqual(opening);
  expect(turn).toBe(opening![0] > opening![1] ? 0 : 1);
  // 2 × 24 + 5 × 13 + 3 × 8 + 5 × 6 = 167.
  expect(first.seats.map((seat) => seat!.pips)).toEqual([167, 167]);
  pass(2.5);
  const starter = turn ? 'can' : 'ayse';
  expect(see(starter)).toMatchObject({ paused: false, opening: null, me: { legal: {}, can_undo: false } });
  // The exact comparison shows that the waiting seat gets no targets and no buttons.
  expect(see(turn ? 'ayse' : 'can').me).toEqual({ seat: 1 - turn! });
});

// From 12 the 1 is blocked by ebony's five checkers on 11, so 9 is the only target for one die,
// and 8 is reached by playing the 3 first.
test('what a checker reaches with one die and with both', () => {
  expect(play([3, 1]).see('ayse').me).toMatchObject({
    legal: { 5: [2, 4], 7: [4, 6], 12: [9], 23: [20, 22] },
    reach: { 5: [2, 4, 1], 7: [4, 6, 3], 12: [9, 8], 23: [20, 22, 19] },
  });
});

// Each row has dice, ivory, ebony and the targets by starting point. In the fourth, 23 could go to
// 17 or 18, but both ways on end at the closed 12; only one die can be played, so it must be the
// 6, although the 5 would hit.
test.each<[string, Dice, Checkers, Checkers, object]>([
  ['the bar comes first', [6, 2], { 24: 1, 5: 5 }, { 18: 2 }, { 24: [22] }],
  ['and is closed by points of the other one', [6, 6], { 24: 1, 5: 5 }, { 18: 2 }, {}],
  ['both dice have to be played where they can', [6, 1], { 8: 1, 1: 2 }, { 7: 2 }, { 8: [2], 1: [0] }],
  ['of two dice the larger when only one can', [6, 5], { 23: 1 }, { 12: 2, 18: 1 }, { 23: [17] }],
  ['off from the point of the die', [4, 2], { 3: 2, 1: 2 }, { 23: 2 }, { 3: [25, 1], 1: [25] }],
  ['a high die takes the furthest', [6, 5], { 3: 2, 1: 2 }, { 23: 2 }, { 3: [25] }],
  ['nobody goes off while one is outside', [2, 1], { 8: 1, 0: 3 }, { 23: 2 }, { 8: [6, 7] }],
])('%s', (_, dice, ivory, ebony, legal) => {
  expect(play(dice, ivory, ebony).see('ayse').me.legal).toEqual(legal);
});

// From 12 to 8 there are two ways: over 9 with the 3 first, or over 11 with the 1 first.
// `legalSteps` lists the larger die first, so 11 is taken only because ebony's single checker
// stands there.
test('a move over both dice goes where it hits; it is taken back die by die', () => {
  const { go, see, act } = play([3, 1], { 12: 1, 5: 2 }, { 9: 0, 11: 1, 20: 2 });
  go(12, 8);
  const steps = [
    { from: 12, to: 11, hit: true },
    { from: 11, to: 8, hit: false },
  ];
  expect(see('ayse')).toMatchObject({ played: steps, bar: [0, 1], stage: 'done', me: { can_confirm: true } });
  expect(() => go(5, 4)).toThrow('Oynanacak zar kalmadı.');
  act('ayse', 'undo');
  // One `go` stored two steps, so the first undo brings back just the 3.
  expect(see('ayse')).toMatchObject({ played: [steps[0]], left: [3], stage: 'move' });
  expect(() => act('ayse', 'confirm')).toThrow('Hamlelerin bitmedi.');
  act('ayse', 'undo');
  expect(see('ayse')).toMatchObject({ bar: [0, 0], me: { can_undo: false } });
  expect(() => act('ayse', 'undo')).toThrow('Geri alınacak hamle yok.');
  expect(() => go(12, 2)).toThrow('Bunu şimdi yapamazsın.');
  go(12, 8);
  act('ayse', 'confirm');
  expect(see()).toMatchObject({ turn: 1, stage: 'roll', dice: null, last: { seat: 0, steps } });
  expect(() => act('can', 'move', { from: 24, to: 3 })).toThrow('Önce zar at.');
});

// Twelve to 9 uses both dice, over 10, as 11 is closed. That starts the 8 seconds, and the two
// waits of 7.9 and 0.2 lie on either side of their end.
test('a turn ends by itself: after 8 seconds, and with nothing to play', () => {
  const { go, see, pass, act, table } = play([2, 1]);
  go(12, 9);
  pass(7.9);
  expect(see().turn).toBe(0);
  pass(0.2);
  expect(see()).toMatchObject({ turn: 1, stage: 'roll' });
  // Ebony stands on the bar before six closed points.
  const closed = { 0: 2, 1: 2, 2: 2, 3: 2, 4: 2, 5: 2 };
  // Ebony comes in from the bar on points 0 to 5, so no throw can help and the random dice don't
  // matter.
  table.game.position = positionOf(closed, { 24: 1, 20: 3 });
  act('can', 'roll');
  expect(see('can')).toMatchObject({ no_move: true, stage: 'done', turn: 1, me: { can_confirm: false } });
  pass(1.8);
  expect(see()).toMatchObject({ no_move: false, turn: 0, stage: 'roll' });
});

// Ebony's 14 checkers leave one off, so the win counts one; with 15 none is off and it counts two.
test.each([
  ['a game counts one', { 18: 14 }, 1, false],
  ['two when the other one has none off', { 18: 15 }, 2, true],
])('%s, the last one ends the match', (_, ebony, points, mars) => {
  const { go, see, pass, counted, table } = play([6, 1], { 0: 1 }, ebony);
  // The target is 5 unless it is changed, so from 4 either win ends the match.
  table.game.scores = [4, 3];
  go(0, 25);
  expect(see()).toMatchObject({
    phase: 'hand_end',
    result: { winner: 0, points, mars },
    seats: { 0: { score: 4 + points, off: 15 } },
    last: { seat: 0, steps: [{ from: 0, to: 25 }] },
  });
  expect(see().deadline_ms).toBeUndefined();
  pass(7);
  expect(see()).toMatchObject({ phase: 'match_end', winner: 0 });
  expect(counted.map(({ kind, won }) => [kind, won])).toEqual([
    ['tavla_el', ['ayse']],
    ['tavla', ['ayse']],
  ]);
});

// Odd seeds play the easy level and even ones the normal level, so both choices in `chooseTurn`
// are used.
test('computers play matches to the end, and no checker is lost', () => {
  for (let seed = 1; seed <= 6; seed++) {
    const all = openTable('tavla', tavla, {
      seed,
      seen({ game: { position } }) {
        for (const side of position) {
          const count = side.reduce((sum, checkers) => sum + checkers, 0);
          // The sum alone would miss a negative count that is made up for elsewhere, such as -1
          // and 16.
          if (count !== 15 || Math.min(...side) < 0) throw new Error(`${count} checkers: ${side}`);
        }
      },
    });
    all.fill(seed % 2 ? 'easy' : 'normal');
    all.playGame();
    const { winner, seats, target } = all.see();
    // A mars may go past the target: from 4 of 5 it leads to 6.
    expect(seats[winner!]!.score).toBeGreaterThanOrEqual(target);
  }
});
