/*
 * Checks the okey tile rules with tiles written as short text, so that each table row reads as a
 * hand and its expected answer. Text becomes tiles through `tiles`, goes through one rule
 * function, and comes back as text through `tileName` or `tileNames` for comparison. Racks take a
 * detour through `lay`, which also records the slot of each tile. The cases share no state.
 */
import { expect, test } from 'vitest';
import { bestGrouping } from './okey-groups.ts';
import { tileName, tileNames, tiles } from './okey-for-tests.ts';
import {
  canExtendMeld,
  canSwapJoker,
  finishKind,
  finishOptions,
  isPair,
  meldValue,
  type MeldKind,
  rackGroups,
  runEitherWay,
  runWithWrap,
  setNumber,
} from './okey-tiles.ts';

// Null means no valid meld. A 1 can't follow 13 here, unlike in the classic runs below. "w w r5"
// reads 3+4+5 = 12, but "r5 w w" reads 5+6+7 = 18. The false okey in "r4 f r6" counts as red 5,
// which gives 15.
test.each([
  ['r5 r6 r7', 18],
  ['r7 r6 r5', 18],
  ['r12 r13 r1', null],
  // The order decides what okeys stand for.
  ['w w r5', 12],
  ['r5 w w', 18],
  ['w r1 r2', null],
  ['w r1 w', 3],
  ['r7 y7 b7 w', 28],
  ['r7 y7 r7', null],
  ['r7 y7 b7 k7 w', null],
  ['w w w', null],
  ['r4 f r6', 15],
  ['r1 r2 r3 r4 r5 r6 r7 r8 r9 r10 r11 r12 r13', 91],
])('%s is worth %s in 101', (group, value) => expect(meldValue(tiles(group))).toBe(value));

test('a run that falls is read as it rises', () => {
  expect(tileNames(runEitherWay(tiles('r7 w r5'))!.ordered)).toBe('r5 w r7');
  expect(setNumber(tiles('w y9 k9'))).toBe(9);
});

// A 1 may close a run after 13, but nothing may follow it. "r13 w w" passes because it can be read
// falling, as 13, 12, 11.
test.each([
  ['r12 r13 r1', true],
  ['r1 r13 r12', true],
  ['r13 r1 r2', false],
  ['r2 r3 r4 r5 r6 r7 r8 r9 r10 r11 r12 r13 r1', true],
  ['r1 r2 r3 r4 r5 r6 r7 r8 r9 r10 r11 r12 r13 r1', false],
  ['r13 w w', true],
  ['w r1 r2', false],
  ['w w w', false],
])('%s is a classic run: %s', (group, isRun) => expect(runWithWrap(tiles(group))).toBe(isRun));

test.each([
  ['run', 'r3 r4 r5 r6 r7 r8 r9 r10 r11 r12 r13', { takes: 'r2 w', refuses: 'r1 y2' }],
  ['run', 'r1 r2 r3 r4 r5 r6 r7 r8 r9 r10 r11 r12 r13', { takes: '', refuses: 'r1 w' }],
  ['set', 'r7 y7 b7', { takes: 'k7 w', refuses: 'r7 k8' }],
  ['set', 'r7 y7 b7 k7', { takes: '', refuses: 'r7 w' }],
  ['pair', 'r7 r7', { takes: '', refuses: 'r7 w' }],
] as [MeldKind, string, { takes: string; refuses: string }][])(
  'to the %s %s can be added: $takes',
  (kind, group, { takes, refuses }) => {
    const meld = { kind, tiles: tiles(group) };
    // Ids from 50 on keep these tiles distinct from the meld's, whose ids begin at 0. The filter
    // below keeps their order, so `takes` has to come first.
    const all = tiles(`${takes} ${refuses}`, 50);
    expect(all.filter((tile) => canExtendMeld(meld, tile)).map(tileName)).toEqual(
      takes.split(' ').filter(Boolean),
    );
  },
);

test.each([
  ['run', 'r7 w r5 r4', 'r6', 'r5 y6 w'],
  ['set', 'r7 w b7', 'y7 k7', 'r7 y8'],
  ['pair', 'r7 w', 'r7', 'y7'],
  ['run', 'r5 r6 r7', '', 'r6'],
] as [MeldKind, string, string, string][])(
  'the okey of the %s %s goes to %s',
  (kind, group, takers, others) => {
    // In "r7 w r5 r4" the okey stands for red 6, so only that tile may replace it, not another
    // okey.
    const meld = { kind, tiles: tiles(group) };
    const all = tiles(`${takers} ${others}`, 50);
    expect(tileNames(all.filter((tile) => canSwapJoker(meld, tile)))).toBe(takers);
  },
);

const side = (...groups: string[]) => groups.map((group) => tiles(group));

test('fourteen tiles finish in groups or in seven pairs', () => {
  expect(finishKind(side('r1 r1', 'r2 r2', 'y3 y3', 'y4 y4', 'b5 b5', 'k6 k6', 'w r9'))).toBe('pairs');
  expect(finishKind(side('r1 r2 r3', 'r12 r13 r1', 'y7 b7 k7 w', 'k1 k2 k3 k4'))).toBe('groups');
  // Only thirteen tiles: the same groups as above without the okey.
  expect(finishKind(side('r1 r2 r3', 'r12 r13 r1', 'y7 b7 k7', 'k1 k2 k3 k4'))).toBeNull();
  expect(isPair(tiles('r7 y7'))).toBe(false);
});

/** Tiles on the rack in this order; "." is an empty slot. */
function lay(text: string) {
  const slots = text.split(' ');
  const hand = tiles(slots.filter((name) => name !== '.').join(' '));
  const layout = new Map<number, number>();
  // The map's size before each insertion equals the id that `tiles` gave that tile. In "r1 r2 .
  // r3" the last tile has id 2 and slot 3.
  for (const [slot, name] of slots.entries()) if (name !== '.') layout.set(layout.size, slot);
  return { hand, layout };
}

test('groups end at empty slots and at the end of a row', () => {
  // y2 lies in slot 14 and y3 in slot 15, where the second row begins, so the run is cut there
  // without an empty slot.
  const { hand, layout } = lay('r1 r2 . r3 . . . . . . . . . y1 y2 y3 y4');
  expect(rackGroups(hand, layout).map(tileNames)).toEqual(['r1 r2', 'r3', 'y1 y2', 'y3 y4']);
});

// Of fifteen tiles one is thrown and fourteen must finish. Throwing the okey gives 2 with groups
// and 4 with pairs. The last rack holds only fourteen, so it has no option.
test.each([
  ['r1 r2 r3 . y7 b7 k7 . k1 k2 k3 k4 . w . b9 b10 b11 b12', ['w groups 2']],
  ['r1 r1 . r2 r2 . y3 y3 . y4 y4 . b5 b5 . k6 k6 . r9 r9 . w', ['w pairs 4']],
  // Taken from the middle of a run, a tile leaves two that are none.
  [
    'r1 r2 r3 . y7 b7 k7 . k1 k2 k3 k4 . . . b9 b10 b11 b12 b13',
    ['k1 groups 1', 'k4 groups 1', 'b9 groups 1', 'b13 groups 1'],
  ],
  ['r1 r2 r3 . y7 b7 k7 . k1 k2 k3 k4 . . . b9 b10 b11 b12', []],
])('what %s finishes with', (rack, options) => {
  const { hand, layout } = lay(rack);
  const found = finishOptions(hand, layout);
  expect(found.map(({ tile, kind, mult }) => `${tileName(tile)} ${kind} ${mult}`)).toEqual(options);
});

// With "r5 r6 r7 y7 b7" run and set both use three tiles. The search first tries leaving r5 alone,
// finds the set, and replaces it only for a higher count.
test.each([
  ['r12 r13 w', 'r12 r13 w', ''],
  ['r1 r13 w', 'w r13 r1', ''],
  ['r5 r6 r7 y7 b7', 'r7 y7 b7', 'r5 r6'],
  ['r8 r6 r7 r5', 'r5 r6 r7 r8', ''],
  ['w y1 r1', 'r1 y1 w', ''],
  ['r1 r2 w', 'r1 r2 w', ''],
  ['w w w', '', 'w w w'],
  ['r3 r3 r3', '', 'r3 r3 r3'],
  [
    'r1 r2 r3 r12 r13 w y10 y11 y12 y7 b7 k7 b1 b5 b9',
    'r1 r2 r3 / r12 r13 w / y10 y11 y12 / y7 b7 k7',
    'b1 b5 b9',
  ],
])('the best groups of %s', (hand, groups, singles) => {
  const found = bestGrouping(tiles(hand));
  expect([found.groups.map(tileNames).join(' / '), tileNames(found.singles)]).toEqual([groups, singles]);
});
