/*
 * Checks the arrangements and the slot functions directly, without rendering a view. Racks are
 * compared as text through `drawn`, or as bare slot numbers where the names of the tiles don't
 * matter. The second argument of `tiles` is the first id, which keeps groups of equal tiles apart
 * in a layout.
 */
import { expect, test } from 'vitest';
import { tileName, tiles } from '../../../../domain/games/okey-for-tests.ts';
import type { RackLayout, Tile } from '../../../../domain/games/okey-tiles.ts';
import { arrangePairs, arrangeRuns101, autoArrangeClassic } from './arrangements.ts';
import {
  keepLayout,
  layoutRack,
  moveTileToSlot,
  type RackLayouts,
  reconcileRackLayout,
} from './rack-layout.ts';

/** The rack as text: "." is an empty slot, the rows stand apart. */
function drawn(layout: RackLayout, hand: readonly Tile[]): string {
  const slots = Array.from({ length: 30 }, () => '.');
  for (const tile of hand) slots[layout.get(tile.i)!] = tileName(tile);
  // Cuts the empty slots at the end of a row. A row without tiles becomes empty text and is left
  // out below.
  const row = (from: number) =>
    slots
      .slice(from, from + 15)
      .join(' ')
      .replace(/( ?\.)+$/, '');
  return [row(0), row(15)].filter(Boolean).join(' | ');
}

// In the third case one r3 goes into the run and the other into the set of threes. In the fourth,
// sets would be possible as well, but runs come first.
test.each([
  [
    autoArrangeClassic,
    'b9 r1 r2 r3 r12 r13 w y10 y11 y12 y7 b7 k7 b1 b5',
    'r1 r2 r3 . r12 r13 w . y10 y11 y12 . y7 b7 k7 | b1 b5 b9',
  ],
  [arrangePairs, 'r3 w r3 r3', 'r3 r3 . r3 . w'],
  [arrangeRuns101, 'r12 r13 r1 r2 r3 r3 y3 b3 w', 'r1 r2 r3 . r3 y3 b3 . r12 r13 . w'],
  [arrangeRuns101, 'r1 r2 r3 y1 y2 y3 b1 b2 b3 k1 k2 k3', 'r1 r2 r3 . y1 y2 y3 . b1 b2 b3 . k1 k2 k3'],
])('%o arranges %s', (arrange, text, rack) => {
  const hand = tiles(text);
  expect(drawn(arrange(hand), hand)).toBe(rack);
});

test('groups stay whole, and singles lie apart by colour while there is room', () => {
  const groupsOf = (count: number, size: number) =>
    Array.from({ length: count }, (_, place) => tiles(Array(size).fill('r1').join(' '), 20 * place));
  const slotsOf = (layout: RackLayout) => [...layout.values()];
  // The pair lies in 12 and 13. Three more tiles don't fit behind it, so they begin the second row
  // at 15 and slot 14 stays free.
  expect(
    slotsOf(layoutRack([...groupsOf(3, 3), tiles('r1 r1', 90), tiles('y1 y1 y1', 95)], [])).slice(-5),
  ).toEqual([12, 13, 15, 16, 17]);
  // Four groups of three with three gaps fill a row of 15 exactly, so eight end at slot 29. A
  // ninth has no room with gaps, and all 27 tiles close up.
  expect(slotsOf(layoutRack(groupsOf(8, 3), [])).at(-1)).toBe(29);
  expect(slotsOf(layoutRack(groupsOf(9, 3), []))).toEqual(Array.from({ length: 27 }, (_, slot) => slot));
  const singles = tiles('r1 r3 r5 y1 y3 y5 b1 b3 b5 k1 k3 k5 k7', 300);
  const row = groupsOf(1, 15);
  // Twelve singles and three gaps between colours fill the row. A thirteenth would need 16 slots,
  // so the gaps go and the last one lies in 27.
  expect(slotsOf(layoutRack(row, singles.slice(0, 12))).slice(15)).toEqual([
    15, 16, 17, 19, 20, 21, 23, 24, 25, 27, 28, 29,
  ]);
  expect(slotsOf(layoutRack(row, singles)).at(-1)).toBe(27);
});

test('a new tile lies right of the last one, or where there is room', () => {
  const hand = tiles('r1 r2 r3');
  // Id 9 isn't in the hand and loses its slot.
  expect([
    ...reconcileRackLayout(
      new Map([
        [0, 4],
        [9, 20],
      ]),
      hand,
    ),
  ]).toEqual([
    [0, 4],
    [1, 5],
    [2, 6],
  ]);
  // Two tiles claim slot 29: the first keeps it. Nothing is free to its right, so the others take
  // the first free slots from 0 on.
  expect([
    ...reconcileRackLayout(
      new Map([
        [0, 29],
        [1, 29],
      ]),
      hand,
    ),
  ]).toEqual([
    [0, 29],
    [1, 0],
    [2, 1],
  ]);
});

const FULL = Array.from({ length: 15 }, (_, slot) => slot);
// The place in a list is the tile's id, the number its slot. In the second case tile 3 goes from
// 16 to 1, and the tiles in 1 and 2 move to 2 and 3.
test.each([
  ['to a free slot', [0, 1], 0, 5, [5, 1]],
  ['between others, which move right', [0, 1, 2, 16], 3, 1, [0, 2, 3, 1]],
  ['to the right end, whose tiles move left', [10, 12, 13, 14], 0, 14, [14, 11, 12, 13]],
  ['along a full row, into its own old slot', FULL, 0, 2, [2, 0, 1, ...FULL.slice(3)]],
  ['into the other, full row: the two change places', [...FULL, 20], 15, 3, [...FULL.with(3, 20), 3]],
])('a tile moves %s', (_, slots, id, target, after) => {
  const layout = new Map(slots.map((slot, tile) => [tile, slot]));
  const moved = moveTileToSlot(layout, id, target);
  expect(slots.map((__, tile) => moved.get(tile))).toEqual(after);
});

test('one arrangement is kept for each channel', () => {
  const layouts: RackLayouts = new Map();
  for (const key of ['oda:1', 'salon:4', 'oda:2']) keepLayout(layouts, key, new Map());
  // `oda:2` replaces `oda:1`, as what stands before the colon is the same; `salon:4` stays.
  expect([...layouts.keys()]).toEqual(['salon:4', 'oda:2']);
});
