/*
 * Checks where a dragged thing would land for a pointer at height y. Two hand-made sets of boxes,
 * one with the folder open and one with it closed, take the place of measured ones; drop runs
 * railDropTarget on them and writes target and hint as one string. The scroll step is tested by
 * itself with a plain top and bottom.
 */
import { expect, test } from 'vitest';
import type { Id, Server } from '../../../domain/records.ts';
import { type RailBox, railDropTarget, railScrollStep } from './rail-drop-target.ts';
import type { RailDragSource, RailEntry } from './rail-items.ts';

/** The rail "a, f(b c), d" in tiles of 40 with gaps of 10; the folder is open. */
const server = (id: Id) => ({ id }) as Server;
const entries: RailEntry[] = [
  { kind: 'server', server: server('a') },
  {
    kind: 'folder',
    folder: { kind: 'folder', id: 'f', name: null, color: null, servers: ['b', 'c'] },
    servers: [server('b'), server('c')],
  },
  { kind: 'server', server: server('d') },
];
const box = (kind: RailBox['kind'], id: Id, top: number, height = 40) => ({
  kind,
  id,
  top,
  bottom: top + height,
});
/**
 * In items the folder spans its button and both servers, 50 to 190; in tiles only the button, 50
 * to 90. A dragged folder is measured against items, a dragged server against tiles.
 */
const boxes = {
  items: [box('server', 'a', 0), box('folder', 'f', 50, 140), box('server', 'd', 200)],
  tiles: [
    box('server', 'a', 0),
    box('folder', 'f', 50),
    box('inner', 'b', 100),
    box('inner', 'c', 150),
    box('server', 'd', 200),
  ],
};
const closed = {
  items: [box('server', 'a', 0), box('folder', 'f', 50), box('server', 'd', 100)],
  tiles: [box('server', 'a', 0), box('folder', 'f', 50), box('server', 'd', 100)],
};

const drop = (source: RailDragSource, y: number, isOpen = true) => {
  const found = railDropTarget(isOpen ? boxes : closed, source, y, entries, isOpen ? { f: true } : {});
  if (!found) return null;
  const { target, hint } = found;
  const place =
    target.type === 'gap'
      ? `${target.folderId ?? 'rail'} < ${target.beforeId ?? 'end'}`
      : target.type === 'folder'
        ? `in ${target.folderId}`
        : `with ${target.serverId}`;
  return `${place}, ${hint.mode} ${hint.id}`;
};

// The zones are shares of a tile: 9 of 40 is 0.225, still the top quarter, and 31 of 40 is 0.775,
// the bottom one. The rows at 242 and 243 lie on both sides of the limit 2 below the last item and
// must agree, though they take different paths through the code.
test.each([
  ['top quarter of a server', 'd', 9, true, 'rail < a, before a'],
  ['its middle', 'd', 20, true, 'with a, combine a'],
  ['its bottom quarter', 'd', 31, true, 'rail < f, after a'],
  ['above the whole rail', 'd', -80, true, 'rail < a, before a'],
  ['top of an open folder', 'a', 55, true, 'rail < f, before f'],
  ['the rest of its button', 'a', 89, true, 'f < b, into f'],
  ['upper half of a server in it', 'a', 110, true, 'f < b, before b'],
  ['lower half of the last one in it', 'a', 180, true, 'f < end, after c'],
  ['middle of a closed folder', 'a', 70, false, 'in f, into f'],
  ['bottom of a closed folder', 'a', 85, false, 'rail < d, after f'],
  ['just below the last item', 'a', 242, true, 'rail < end, after d'],
  ['further below', 'a', 243, true, 'rail < end, after d'],
  ['itself', 'a', 20, true, null],
  ['below itself as the last one', 'd', 300, true, null],
])('a server over %s', (_, id, y, isOpen, expected) => {
  expect(drop({ kind: 'server', id }, y, isOpen)).toBe(expected);
});

test.each([
  ['the upper half of a server', 10, 'rail < a, before a'],
  ['the lower half of the last one', 230, 'rail < end, after d'],
  ['its own servers', 120, null],
])('a folder over %s', (_, y, expected) => {
  expect(drop({ kind: 'folder', id: 'f' }, y)).toBe(expected);
});

test('the rail scrolls faster the nearer the pointer is to its end', () => {
  const rail = { top: 100, bottom: 500 };
  // At 139 the pointer is 1 inside the upper zone of 40, and a quarter of that rounds up to 1. At
  // 50 it would be 23, which is capped at 14.
  expect([50, 100, 139, 140, 300, 461, 700].map((y) => railScrollStep(rail, y))).toEqual([
    -14, -10, -1, 0, 0, 1, 14,
  ]);
});
