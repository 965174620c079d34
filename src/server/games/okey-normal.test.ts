/*
 * Plays hands of the classic okey against the real rules, mostly from positions set up by hand.
 * `deal` starts a real game, overwrites the tiles and gives seat 0 the turn, so that a test can
 * send moves with `act`, let time run with `pass` and compare what `see` shows. Ids follow the
 * place in the text, which is why the tests name tiles by number. The last test sets nothing up:
 * computers play whole games while the tiles are counted.
 */
import { expect, test } from 'vitest';
import { tiles } from '../../domain/games/okey-for-tests.ts';
import { okeyNormal } from './okey-normal.ts';
import { openTable } from './testing.ts';

/** Three people; Ayşe, in seat 0, has drawn and holds these tiles. The indicator is red 4. */
function deal(hand: string, others: { can?: string; pile?: string } = {}) {
  // The hands start at different ids (0, 100, 800 and 900), so a tile's id tells where it came
  // from and none occurs twice. Ayşe's fifteenth tile has id 14.
  const all = openTable('okey_normal', okeyNormal);
  all.sit('ayse', 'can', 'ece');
  all.act('ayse', 'start');
  const { game } = all.table;
  Object.assign(game, {
    indicator: tiles('r4', 900)[0],
    okey: { c: 0, n: 5 },
    pile: tiles(others.pile ?? 'k1 k2 k3', 800),
    hasDrawn: true,
    isFirstTurn: false,
  });
  game.players[0]!.hand = tiles(hand);
  game.players[1]!.hand = tiles(others.can ?? 'y1 y2 y3 y4 y5 y6 y7 y8 y9 y10 y11 y12 y13 y1', 100);
  all.table.turnTo(0, 30);
  return all;
}

/**
 * Fourteen tiles in four groups, cut up by `inRuns`. In the last one the okey stands for b11, and
 * b1 follows b13. The fifteenth tile, the one to throw, is added by each test.
 */
const RUNS = 'r1 r2 r3 b7 k7 y7 k1 k2 k3 k4 w b12 b13 b1';
const PAIRS = 'r1 r1 r2 r2 r3 r3 y7 y7 k8 k8 b9 b9 f f';
const span = (from: number, to: number) => Array.from({ length: to - from }, (_, place) => from + place);
const inRuns = [span(0, 3), span(3, 6), span(6, 10), span(10, 14)];
const inPairs = [0, 2, 4, 6, 8, 10, 12].map((from) => span(from, from + 2));

test.each([
  ['runs and sets', `${RUNS} y9`, inRuns, 2],
  ['an okey thrown', `${RUNS} w`, inRuns, 4],
  ['pairs', `${PAIRS} y9`, inPairs, 4],
  ['pairs, and an okey thrown', `${PAIRS} w`, inPairs, 8],
])('a finish with %s', (_, hand, groups, cost) => {
  // The costs are 2 times the multiplier: 1 for groups, 2 for pairs or for a thrown okey, 4 for
  // both, hence 2, 4, 4 and 8.
  const { act, see, pass, counted } = deal(hand);
  act('ayse', 'finish', { tile: 14, groups });
  expect(see('can')).toMatchObject({
    phase: 'playing',
    finish: { seat: 0, okey: cost > 2 && hand.endsWith('w') },
  });
  // The finish is announced while the phase is still `playing`, so the hand has to stay closed
  // until the pause is over.
  expect(see('can').seats[0]!.hand).toBeUndefined();
  pass(1);
  const { seats, winners, phase } = see();
  expect([phase, ...seats.slice(0, 3).map((seat) => seat!.total), winners]).toEqual([
    'hand_end',
    10,
    10 - cost,
    10 - cost,
    [0],
  ]);
  expect(seats[1]).toMatchObject({ delta: -cost, hand: { length: 14 } });
  expect(counted).toMatchObject([{ kind: 'okey_normal_el', won: ['ayse'] }]);
});

// Each case fails at another step: `splitHand` finds id 12 gone the second time, tile 13 is left
// over before the thrown one, fourteen tiles in one heap are no group, and `readGroups` refuses
// what is no list.
test.each([
  ['a tile named twice', [span(0, 3), span(3, 6), span(6, 10), [10, 11, 12, 12]], 'Bunu şimdi yapamazsın.'],
  ['a tile left out', [span(0, 3), span(3, 6), span(6, 10), span(10, 13)], 'Bitirmek için 14 taşı'],
  ['no groups', [span(0, 14)], 'Bitirmek için 14 taşı'],
  ['something else', 'x', 'Bilinmeyen hamle.'],
])('no finish with %s', (_, groups, refusal) => {
  const { act, see } = deal(`${RUNS} y9`);
  expect(() => act('ayse', 'finish', { tile: 14, groups })).toThrow(refusal);
  expect(see().finish).toBeNull();
});

test('the thrown tile goes to the next one who takes it, and is gone from the corner', () => {
  const { act, see } = deal(`${RUNS} y9`);
  expect(() => act('ayse', 'draw')).toThrow('Bunu şimdi yapamazsın.');
  expect(() => act('ayse', 'discard', { tile: 10 })).toThrow('Okey ancak bitirirken atılır');
  act('ayse', 'discard', { tile: 14 });
  expect(see('can')).toMatchObject({ turn: 1, me: { drawn: false, take_from: 0 } });
  // Can has the turn but no fifteenth tile yet, so he can't throw before he draws or takes.
  expect(() => act('can', 'discard', { tile: 100 })).toThrow('Bunu şimdi yapamazsın.');
  act('can', 'take');
  expect(see('ece').seats[0]).toMatchObject({ discard: null, discards: 0, history: [] });
  expect(see('can').me.hand).toHaveLength(15);
});

test('the indicator is shown out of turn, once, and before the first throw', () => {
  const { act, see } = deal(`${RUNS} y9`, { can: 'r4 y2 y3 y4 y5 y6 y7 y8 y9 y10 y11 y12 y13 y1' });
  // Can holds the other r4, so he may show it although it is Ayşe's turn; she has none.
  expect([see('can').me.can_show, see('ayse').me.can_show]).toEqual([true, false]);
  act('can', 'show_indicator');
  expect(see('ece').seats.map((seat) => seat?.total)).toEqual([9, 10, 9, undefined]);
  expect(() => act('can', 'show_indicator')).toThrow('Bunu şimdi yapamazsın.');
});

test('an empty pile ends the hand without a finisher; a total of zero ends the game', () => {
  const { act, see, table, pass } = deal(`${RUNS} y9`, { pile: '' });
  const [ayse, can, ece] = table.game.players;
  Object.assign(ayse!, { total: 3 });
  Object.assign(can!, { total: 3 });
  Object.assign(ece!, { total: 0 });
  act('ayse', 'discard', { tile: 14 });
  // With nothing left to draw, the throw ends the hand. The turn stays with the thrower, and
  // nobody pays.
  expect(see()).toMatchObject({ turn: 0, finish: { seat: null } });
  pass(1);
  // Both lead with 3 points and share the win. Ece's zero is what makes this hand the last one.
  expect(see()).toMatchObject({ phase: 'hand_end', winners: [0, 1] });
  pass(7);
  expect(see()).toMatchObject({ phase: 'game_end', winners: [0, 1] });
});

test('who comes later has the worst total, and plays from the next hand on', () => {
  const { act, see, pass } = deal(`${RUNS} y9`);
  act('dilek', 'sit');
  expect(see('dilek')).toMatchObject({
    me: { hand: [], take_from: null },
    seats: { 3: { waiting: true, total: 10 } },
  });
  act('ayse', 'finish', { tile: 14, groups: inRuns });
  pass(1);
  // The total is set again after the others have paid: the lowest of 10, 8 and 8. Her delta stays
  // 0, as she had no part in the hand.
  expect(see().seats[3]).toMatchObject({ total: 8, delta: 0 });
  pass(9);
  expect(see('dilek').me.hand!.length).toBeGreaterThanOrEqual(14);
});

test('nobody sees a closed tile', () => {
  const { see, table } = deal(`${RUNS} y9`);
  // The comma belongs to the pattern: without it id 1 would also be found in id 10 or 100.
  const closed = [...table.game.players[0]!.hand, ...table.game.pile].map(({ i }) => `"i":${i},`);
  for (const viewer of ['can', 'seyirci']) {
    const state = JSON.stringify(see(viewer));
    expect(closed.filter((id) => state.includes(id))).toEqual([]);
  }
});

test('computers play to the end, and no tile is lost or comes twice', () => {
  for (let seed = 1; seed <= 4; seed++) {
    const all = openTable('okey_normal', okeyNormal, {
      seed,
      seen({ game: { players, pile, indicator }, phase }) {
        if (phase === 'lobby') return;
        // The indicator lies outside the pile and has to be added: 2 × 4 × 13 tiles and two false
        // okeys make 106.
        const every = [indicator!, ...pile, ...players.flatMap(({ hand, corner }) => [...hand, ...corner])];
        if (every.length !== 106 || new Set(every.map(({ i }) => i)).size !== 106) {
          throw new Error(`${every.length} tiles`);
        }
      },
    });
    all.fill(seed % 2 ? 'easy' : 'normal', 1 + seed);
    all.playGame();
    const { seats, winners } = all.see();
    const totals = seats.flatMap((seat) => seat?.total ?? []);
    expect(Math.min(...totals)).toBeLessThanOrEqual(0);
    expect(seats[winners[0]!]!.total).toBe(Math.max(...totals));
  }
});
