/*
 * Writes layouts as short strings, runs the functions of rail-items.ts on them and compares the
 * outcome as a string again. The tables cover the entries that are built, moves that change the
 * order and moves that must not. The last test compares objects instead, because a new folder gets
 * a random id.
 */
import { expect, test } from 'vitest';
import type { RailLayoutItem, Server } from '../../../domain/records.ts';
import { buildRailEntries, moveRailItem, railEntriesToItems, type RailMoveTarget } from './rail-items.ts';

/** "a b f(c d)": servers, and the folder f with two of them. */
const items = (text: string): RailLayoutItem[] =>
  Array.from(text.matchAll(/(\w)(?:\(([^)]*)\))?/g), ([, id, inside]) =>
    inside === undefined
      ? { kind: 'server', id: id! }
      : { kind: 'folder', id: id!, name: null, color: null, servers: inside.split(' ').filter(Boolean) },
  );
const text = (list: readonly RailLayoutItem[]): string =>
  list.map((item) => (item.kind === 'server' ? item.id : `${item.id}(${item.servers.join(' ')})`)).join(' ');

// In the first row f takes a, x is nobody present, the second a is already used up, g ends up
// empty and is left out, and b, which has no place, goes last.
test.each([
  ['a server named twice, one that was left and an empty folder', 'f(a x) a g(y)', 'a b', 'f(a) b'],
  ['servers without a place come last', 'c', 'a b c', 'c a b'],
])('entries: %s', (_, layout, servers, expected) => {
  const present = servers.split(' ').map((id) => ({ id }) as Server);
  expect(text(railEntriesToItems(buildRailEntries(items(layout), present)))).toBe(expected);
});

const before = (beforeId: string | null, folderId: string | null = null): RailMoveTarget => ({
  type: 'gap',
  folderId,
  beforeId,
});
const server = (id: string) => ({ kind: 'server', id }) as const;
const folder = (id: string) => ({ kind: 'folder', id }) as const;

// When c leaves its own folder f for the gap before it, the emptied f must stay until c is put in,
// as it marks the place: "a c f() b", and only then "a c b".
test.each([
  ['to the front', 'a b f(c d)', server('b'), before('a'), 'b a f(c d)'],
  ['out of a folder to the end', 'f(c d) a', server('c'), before(null), 'f(d) a c'],
  ['into an open folder', 'a f(c d)', server('a'), before('d', 'f'), 'f(c a d)'],
  ['into a closed folder', 'a f(c d)', server('a'), { type: 'folder', folderId: 'f' }, 'f(c d a)'],
  ['the last one beside its own folder takes its place', 'a f(c) b', server('c'), before('f'), 'a c b'],
  ['a whole folder', 'a f(c d) b', folder('f'), before(null), 'a b f(c d)'],
] as const)('moves %s', (_, layout, dragged, target, expected) => {
  expect(text(moveRailItem(items(layout), dragged, target))).toBe(expected);
});

test.each([
  ['before itself', 'a b c', server('b'), before('b')],
  ['after its neighbour', 'a b c', server('b'), before('c')],
  ['before itself in a folder', 'f(a b)', server('a'), before('a', 'f')],
  ['a folder into a folder', 'f(a) g(b)', folder('f'), { type: 'folder', folderId: 'g' }],
  ['a folder onto a server', 'f(a) b', folder('f'), { type: 'combine', serverId: 'b' }],
  ['a server onto itself', 'a b', server('a'), { type: 'combine', serverId: 'a' }],
  ['into a folder that is gone', 'a b', server('a'), { type: 'folder', folderId: 'x' }],
] as const)('changes nothing: %s', (_, layout, dragged, target) => {
  const list = items(layout);
  // It has to be the same list, not an equal one: callers tell by the reference that nothing
  // changed. With a folder that is gone, a has already been taken out when the move fails, but
  // only from a copy.
  expect(moveRailItem(list, dragged, target)).toBe(list);
});

test('a server dropped onto another makes a folder of the two in its place', () => {
  const moved = moveRailItem(items('a b c'), server('c'), { type: 'combine', serverId: 'a' });
  // The new folder stands where a stood, with the server that was dropped onto first and the
  // dragged one second. The id is f and up to 15 more characters, 16 at most.
  expect(moved).toEqual([
    {
      kind: 'folder',
      id: expect.stringMatching(/^f[0-9a-z]{1,15}$/),
      name: null,
      color: null,
      servers: ['a', 'c'],
    },
    { kind: 'server', id: 'b' },
  ]);
});
