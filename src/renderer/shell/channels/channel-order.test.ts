/*
 * Checks how moves and drops in the channel list turn into the changes sent to the server. All
 * cases but one share a small fixed order, and each result is written as a short string, so a test
 * shows at once which records change and which are left out. Nothing here changes that order, so
 * the cases don't depend on each other.
 */
import { expect, test } from 'vitest';
import type { Category, Channel } from '../../../domain/records.ts';
import { channelOrder, resolveChannelDrop, moveCategory, moveChannel } from './channel-order.ts';

/**
 * Just the fields that ordering reads; the cast covers the rest.
 */
const channel = (id: string, position: number, category_id: string | null) =>
  ({ id, position, category_id }) as Channel;
const category = (id: string, position: number) => ({ id, position }) as Category;

/** No category: x (which still names a deleted one), y. In A: a b c. In B: d. C is empty. */
const order = channelOrder(
  [
    channel('y', 1, null),
    channel('x', 0, 'gone'),
    channel('c', 2, 'A'),
    channel('a', 0, 'A'),
    channel('b', 1, 'A'),
    channel('d', 0, 'B'),
  ],
  [category('B', 1), category('A', 0), category('C', 2)],
);
/**
 * "A/b0" is channel b in category A at place 0, "-" stands for no category, and "C0" is a category
 * at place 0. An empty string means that nothing changes.
 */
const sent = ({ categories, channels }: ReturnType<typeof moveChannel>) =>
  [
    ...categories.map(({ id, position }) => `${id}${position}`),
    ...channels.map(({ id, category_id, position }) => `${category_id ?? '-'}/${id}${position}`),
  ].join(' ');

// Moving b to the end of B shows the rule: A is left with a and c, so c goes from 2 to 1, and b
// comes after d at 1. Both a and d keep their places and aren't sent.
test.each([
  ['within its list: only what changed', 'a', 'A', 1, 'A/b0 A/a1'],
  ['to the end of another list', 'b', 'B', Infinity, 'A/c1 B/b1'],
  ['out of all categories, in front; the deleted category goes too', 'd', null, 0, '-/d0 -/x1 -/y2'],
  ['to where it stands', 'a', 'A', 0, ''],
  ['into a category that is gone', 'a', 'gone', 0, ''],
])('a channel moves %s', (_, id, categoryId, index, expected) => {
  expect(sent(moveChannel(order, id, categoryId, index))).toBe(expected);
});

// Equal positions are settled by id: a and b are both at 1, so a comes first.
test('channels in the same place stand as the server lists them', () => {
  const { lists } = channelOrder([channel('b', 1, null), channel('a', 1, null), channel('c', 0, null)], []);
  expect(lists.get(null)!.map(({ id }) => id)).toEqual(['c', 'a', 'b']);
});

test('categories move past each other', () => {
  expect(sent(moveCategory(order, 'C', 0))).toBe('C0 A1 B2');
});

// Places are counted without the dragged thing. With a taken out, b is at 0, so "after b" is 1. In
// the zone case x is sent although its place stays 0, because it still names the deleted category.
test.each([
  ['before a row of another list', 'channel', 'd', 'channel', 'b', 'before', 'A/d1 A/b2 A/c3'],
  ['after the next row', 'channel', 'a', 'channel', 'b', 'after', 'A/b0 A/a1'],
  ['on a header', 'channel', 'a', 'category', 'C', 'into', 'A/b0 A/c1 C/a0'],
  ['on the place without a category', 'channel', 'd', 'zone', null, 'into', '-/x0 -/d2'],
  ['a category after another', 'category', 'A', 'category', 'B', 'after', 'B0 A1'],
  ['a category on a channel', 'category', 'A', 'channel', 'd', 'after', ''],
] as const)('dropped %s', (_, kind, id, type, targetId, where, expected) => {
  expect(sent(resolveChannelDrop(order, { type: kind, id }, { type, id: targetId, where }))).toBe(expected);
});
