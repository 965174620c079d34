/*
 * Tests okey with melds on the table: opening with enough points or five pairs, adding tiles,
 * taking from the side, penalties, counting and teams. `deal` starts a game for two and replaces
 * hands, melds and corner, so that each test begins in the middle of Ayşe's turn. Moves go in
 * through `act`, and `see` gives the state to compare. Ids come from the place in the text plus an
 * offset for each part, so a tile can be followed from hand to table. The last test lets computers
 * play whole games and counts the tiles.
 */
import { expect, test } from 'vitest';
import { tileNames, tiles } from '../../domain/games/okey-for-tests.ts';
import type { Meld, MeldKind } from '../../domain/games/okey-tiles.ts';
import { bestMelds, layMeld, layPair, valueOf } from './okey-melds.ts';
import { okey } from './okey.ts';
import { openTable } from './testing.ts';

interface Position {
  hand: string;
  melds?: [MeldKind, string][];
  /**
   * False before the opening, true after one with groups, `pairs` after one with pairs. It decides
   * what may be laid down later.
   */
  opened?: 'pairs' | boolean;
  /** What Can, in the seat before, has thrown. */
  thrown?: string;
}

/** Ayşe in seat 0 and Can in seat 1. She has drawn, unless something lies there to be taken. */
function deal({ hand, melds = [], opened = false, thrown }: Position) {
  // With two at the table, the seat before 0 is 1, so what Can has thrown is what Ayşe may take.
  const all = openTable('okey', okey);
  all.sit('ayse', 'can');
  all.act('ayse', 'start');
  const { game } = all.table;
  // Melds are numbered from 1, which is why the tests say `meld: 1`. Each has 20 ids to itself,
  // more than its tiles need.
  const lie = melds.map(([kind, text], place): Meld => {
    const lay = kind === 'pair' ? layPair : layMeld;
    return lay(place + 1, tiles(text, 500 + 20 * place))!;
  });
  // `lastMeld` has to match the numbers given out above. The okey is r5, so `w` is that tile and
  // `f` stands for it.
  Object.assign(game, { okey: { c: 0, n: 5 }, melds: lie, lastMeld: lie.length });
  // A thrown tile can only be taken before drawing, so its presence decides in which half of the
  // turn the test begins.
  Object.assign(game, { hasDrawn: thrown === undefined, isFirstTurn: false });
  Object.assign(game.players[0]!, { hand: tiles(hand), opened });
  // The thrown tile gets id 400, by which the tests below recognise it.
  Object.assign(game.players[1]!, { hand: tiles('r7 r3', 300), corner: tiles(thrown ?? '', 400) });
  all.table.turnTo(0, 45);
  return all;
}

const span = (from: number, to: number) => Array.from({ length: to - from }, (_, place) => from + place);
const NOT_NOW = 'Bunu şimdi yapamazsın.';

// In the first case b4 b5 are only two tiles and no group. The others have proper groups but too
// few points: 39 + 36 + 15 = 90, and 52 + 42 = 94.
test.each([
  [
    '101 points are enough',
    'r13 y13 b13 k13 k11 k12 k13 b4 b5 b4',
    [span(0, 4), span(4, 7), [7, 8]],
    NOT_NOW,
  ],
  ['exactly 101', 'r13 y13 b13 r11 r12 r13 k4 k5 k6 k11', [span(0, 3), span(3, 6), span(6, 9)], NOT_NOW],
  [
    '101 with a run of eight',
    'r13 y13 b13 k13 k3 k4 k5 k6 k7 k8 k9 k7 k1',
    [span(0, 4), span(4, 11)],
    NOT_NOW,
  ],
])('%s: groups that are none, or too few points, are refused', (_, hand, melds, refusal) => {
  const { act } = deal({ hand });
  expect(() => act('ayse', 'open', { melds })).toThrow(refusal);
});

test('101 points open, and one tile has to be left', () => {
  // 39 + 36 + 26: the okey is a 12.
  const hand = 'r13 y13 b13 k11 w k13 r5 r6 r7 r8';
  const groups = [span(0, 3), span(3, 6), span(6, 10)];
  // The groups use up all ten tiles and nothing is left to throw, so they are refused in spite of
  // their 101 points. With y1 added the same groups open.
  expect(() => deal({ hand }).act('ayse', 'open', { melds: groups })).toThrow(NOT_NOW);
  const { act, see } = deal({ hand: `${hand} y1` });
  act('ayse', 'open', { melds: groups });
  expect(see()).toMatchObject({
    melds: [{ kind: 'set', points: 39 }, { kind: 'run', points: 36 }, { points: 26 }],
    last: { kind: 'open' },
    seats: [{ opened: true, count: 1 }, {}, null, null],
  });
  // Opened and finished in one turn.
  act('ayse', 'discard', { tile: 10 });
  expect(see().finish).toEqual({ seat: 0, okey: false, pairs: false, kafa: true });
});

test('five pairs open; afterwards only pairs are laid down', () => {
  const { act, see, pass } = deal({ hand: 'r1 r1 y2 y2 b3 b3 k4 k4 f w k7 k8 k9 b9 b9 y1' });
  const pairs = [0, 2, 4, 6, 8].map((from) => [from, from + 1]);
  // Four pairs are one too few, though the hand holds more tiles that match.
  expect(() => act('ayse', 'open_pairs', { pairs: pairs.slice(1) })).toThrow(NOT_NOW);
  act('ayse', 'open_pairs', { pairs });
  pass(3);
  expect(() => act('ayse', 'meld', { tiles: [10, 11, 12] })).toThrow(NOT_NOW);
  act('ayse', 'meld', { tiles: [13, 14] });
  // A pair counts both its tiles. The false okey and the okey are worth 5 each here, which gives
  // the 10; the two b9 give 18.
  expect(see().melds.map(({ points }) => points)).toEqual([2, 4, 6, 8, 10, 18]);
});

// An okey goes to the high end if there is room, and before r11 if the run already ends with 13.
// The third run is written backwards to show that melds are put in order when laid.
test.each([
  ['to the high end', 'add', 'w k1 k2', 'r7 r8 r9', 'r7 r8 r9 w'],
  ['to the low end without room above', 'add', 'w k1 k2', 'r11 r12 r13', 'w r11 r12 r13'],
  ['below', 'add', 'r6 k1 k2', 'r9 r8 r7', 'r6 r7 r8 r9'],
  ['in place of the okey', 'swap', 'r8 k1 k2', 'r9 w r7', 'r7 r8 r9'],
])('a tile is added %s', (_, op, hand, run, after) => {
  const { act, see } = deal({ hand, opened: true, melds: [['run', run]] });
  act('ayse', op, { tile: 0, meld: 1 });
  expect(tileNames(see().melds[0]!.tiles)).toBe(after);
  // In a swap the okey comes back to the hand in exchange for r8.
  expect(tileNames(see('ayse').me.hand!)).toBe(op === 'swap' ? 'k1 k2 w' : 'k1 k2');
});

const SIX_TO_EIGHT: [MeldKind, string][] = [['run', 'r6 r7 r8']];
const A_PAIR: [MeldKind, string][] = [['pair', 'y9 y9']];
// A tile may be taken only if it can be used in this turn and one is left to throw. So k10 k11 k12
// fails when it is the whole hand, and also before an opening, being worth just 33. In the longest
// case r7 frees the okey, which serves as k10, and k11 then fits behind it.
test.each([
  ['without an opening', { hand: 'k10 k12 y1 y3' }, false],
  ['for an opening', { hand: 'r13 y13 b13 k10 k12 k13 r5 r6 r7 r8 y1' }, true],
  ['for the fifth pair', { hand: 'r1 r1 y2 y2 b3 b3 k4 k4 k11 k1' }, true],
  ['for a run', { hand: 'k10 k12 y1 y3', opened: true }, true],
  ['with no tile left to throw', { hand: 'k10 k12', opened: true }, false],
  ['for a pair when only groups count', { hand: 'k11 y1 y3', opened: true }, false],
  ['to be added', { hand: 'y1 y3', opened: true, melds: [['run', 'k8 k9 k10']] }, true],
  ['to be added after another', { hand: 'k10 y3', opened: true, melds: [['run', 'k7 k8 k9']] }, true],
  [
    'with an okey that another tile frees',
    {
      hand: 'r7 y3',
      opened: true,
      melds: [
        ['run', 'r6 w r8'],
        ['run', 'k7 k8 k9'],
      ],
    },
    true,
  ],
  ['with nothing that leads there', { hand: 'y1 y3', opened: true, melds: SIX_TO_EIGHT }, false],
  ['as an okey, for a run', { thrown: 'w', hand: 'k10 k12 y1 y3', opened: true, melds: A_PAIR }, true],
  ['as an okey without a group', { thrown: 'w', hand: 'k9 y1 b6', opened: true, melds: A_PAIR }, false],
  ['as an okey, for an opening', { thrown: 'w', hand: 'r13 y13 b13 k10 k12 k13 r5 r6 r7 r8 y1' }, true],
] as [string, Position, boolean][])('black 11 is taken from the side %s: %#', (_, position, isUseful) => {
  // The position comes last, so a case can replace k11 with another thrown tile, such as the okey.
  const { act, see, playUntil } = deal({ thrown: 'k11', ...position });
  if (!isUseful) return expect(() => act('ayse', 'take')).toThrow('Bu taşı bu turda kullanamazsın.');
  act('ayse', 'take');
  expect(see('ayse').me.taken).toBe(400);
  // Once taken, the tile binds the turn: no throw is accepted until it lies on the table.
  expect(() => act('ayse', 'discard', { tile: 0 })).toThrow('Yandan aldığın taşı bu turda kullan');
  // Nobody moves: it is used, and the turn ends.
  playUntil(() => see().last?.kind === 'discard');
  // Looks for id 400 in the melds, since the other k11 would look the same.
  expect(see().melds.some((meld) => meld.tiles.some(({ i }) => i === 400))).toBe(true);
});

test('a move that would strand the taken tile is refused', () => {
  // Here k10 goes to the run first and makes room for k11. The order counts: k11 doesn't fit
  // behind k9.
  const { act } = deal({ hand: 'k10 k12 r9 y3', opened: true, thrown: 'k11', melds: [['run', 'k7 k8 k9']] });
  act('ayse', 'take');
  act('ayse', 'add', { tile: 0, meld: 1 });
  act('ayse', 'add', { tile: 400, meld: 1 });
  // The three tens are a proper set, but they would use up the only k10, and k11 could no longer
  // be laid. The move is refused for that reason alone.
  const other = deal({ hand: 'k10 r10 y10 b1', opened: true, thrown: 'k11', melds: [['run', 'k7 k8 k9']] });
  other.act('ayse', 'take');
  expect(() => other.act('ayse', 'meld', { tiles: [0, 1, 2] })).toThrow(
    'Yandan aldığın taşı bu turda kullan',
  );
});

test('a fitting tile costs a penalty, and the okey is thrown last', () => {
  // Red 9 fits the run r6 r7 r8 on the table, so throwing it is penalised. The okey can't go while
  // other tiles are in the hand.
  const { act, see } = deal({ hand: 'r9 w y1', melds: SIX_TO_EIGHT });
  expect(() => act('ayse', 'discard', { tile: 1 })).toThrow('Okey ancak son taş olarak atılır');
  act('ayse', 'discard', { tile: 0 });
  expect(see().last).toMatchObject({ kind: 'discard', penalty: true });
});

test('a hand is counted: a finish with the okey doubles for all', () => {
  // The okey is her only tile, so throwing it finishes the hand.
  const { act, see, pass, table } = deal({ hand: 'w', opened: true });
  table.seatComputer(2, 'easy');
  table.seatComputer(3, 'easy');
  const [, can, third, fourth] = table.game.players;
  Object.assign(can!, { opened: true });
  Object.assign(third!, { hand: tiles('k1', 600), penalty: 101 });
  Object.assign(fourth!, { hand: tiles('w k7', 700), opened: 'pairs' });
  act('ayse', 'discard', { tile: 0 });
  pass(1);
  // The winner gets -101 twice. Can's 7 + 3 become 20. The third never opened and pays 202 twice,
  // whatever is in the hand; the penalty of 101 is added without doubling. The fourth has 5 for
  // the okey and 7, doubled for the finish and again for having opened with pairs: 48.
  expect(see().seats.map((seat) => seat!.result)).toEqual([
    { left: 0, penalty: 0, score: -202 },
    { left: 20, penalty: 0, score: 20 },
    { left: 404, penalty: 101, score: 505 },
    { left: 48, penalty: 0, score: 48 },
  ]);
});

test('in teams four play, and both partners win', () => {
  const { act, see, fill, table, playUntil, counted } = openTable('okey', okey);
  const all = { act, see };
  all.act('ayse', 'sit', { seat: 2 });
  all.act('ayse', 'config', { teams: true });
  all.act('ayse', 'config', { hands: 1 });
  fill('normal', 3);
  expect(() => act('ayse', 'start')).toThrow('Eşli oyun için dört oyuncu gerekiyor.');
  fill();
  act('ayse', 'start');
  playUntil(() => table.isOver);
  const { seats, team_totals, team_winner, winner } = see();
  const totals = seats.map((seat) => seat!.total);
  // Partners sit opposite each other: seats 0 and 2 are team 0, seats 1 and 3 team 1. That is why
  // the winner's seat modulo 2 gives the team.
  expect(team_totals).toEqual([totals[0]! + totals[2]!, totals[1]! + totals[3]!]);
  expect(winner! % 2).toBe(team_winner);
  // Ayşe sits in seat 2 and wins with team 0, even if her partner has the better total. Only she
  // is listed, as the rest are computers.
  expect(counted.at(-1)!.won).toEqual(team_winner === 0 ? ['ayse'] : []);
});

// A tile can lie in one meld only, so r7 goes to the set worth 21 and not to the run worth 18. One
// tile always has to be left: r1 to r4 would make 10 but empty the hand, so r2 r3 r4 with 9 is the
// best.
test.each([
  ['r13 w w k1', 'w r13 w', 39],
  ['r5 r6 r7 y7 b7 k1', 'r7 y7 b7', 21],
  ['r10 r11 r12 y12 b12 k1', 'r12 y12 b12', 36],
  ['r1 r2 r3 r4', 'r2 r3 r4', 9],
])('the most valuable melds of %s', (hand, melds, value) => {
  const found = bestMelds(tiles(hand));
  expect([found.map(tileNames).join(' / '), valueOf(found)]).toEqual([melds, value]);
});

test('computers play to the end, and no tile is lost or comes twice', () => {
  for (let seed = 1; seed <= 8; seed++) {
    const all = openTable('okey', okey, {
      seed,
      seen({ game: { players, pile, indicator, melds }, phase }) {
        if (phase === 'lobby') return;
        const held = players.flatMap(({ hand, corner }) => [...hand, ...corner]);
        // Tiles laid down leave the hands for good, so the melds have to be counted as well to
        // reach 106.
        const every = [indicator!, ...pile, ...held, ...melds.flatMap((meld) => meld.tiles)];
        if (every.length !== 106 || new Set(every.map(({ i }) => i)).size !== 106) {
          throw new Error(`${every.length} tiles`);
        }
      },
    });
    all.fill(seed % 3 ? 'normal' : 'easy', 2 + (seed % 3));
    all.playGame();
    const { seats, winner, hand_no } = all.see();
    // Nobody has set the number of hands, so this is the length a game has by itself.
    expect(hand_no).toBe(3);
    const totals = seats.flatMap((seat) => seat?.total ?? []);
    // Points are bad here: the lowest total wins.
    expect(seats[winner!]!.total).toBe(Math.min(...totals));
  }
});
