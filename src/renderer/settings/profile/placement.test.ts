/*
 * Checks by exact numbers where a profile card stands and how large a zoomed picture gets. Both
 * functions take the window's size as an argument, so nothing is rendered and the real window
 * doesn't matter.
 */
import { expect, test } from 'vitest';
import { avatarZoomSize } from './AvatarZoom.tsx';
import { placeCard } from './card-placement.ts';

const room = { width: 1000, height: 800 };
const row = (left: number, top = 100) => new DOMRect(left, top, 200, 40);

// Low down, top is 800 - 400 - 8 = 392. The origin would lie 20 px into the row, at 800 - 392 =
// 408, and is held to the card's height of 400.
test.each([
  ['beside its row', row(100), 'right', { left: 310, top: 100, origin: 'left 20px' }],
  ['on the left when that is asked for', row(700), 'left', { left: 370, top: 100, origin: 'right 20px' }],
  ['on the other side at the right edge', row(700), 'right', { left: 370, top: 100, origin: 'right 20px' }],
  ['on the other side at the left edge', row(100), 'left', { left: 310, top: 100, origin: 'left 20px' }],
  ['in the window, low down', row(100, 780), 'right', { left: 310, top: 392, origin: 'left 400px' }],
  ['at a point', { x: 300, y: 500 }, 'left', { left: 304, top: 392, origin: 'left 108px' }],
  ['before a point at the edge', { x: 900, y: 100 }, 'right', { left: 576, top: 100, origin: 'right 0px' }],
] as const)('a card stands %s', (_, anchor, side, place) =>
  expect(placeCard(anchor, 400, room, side)).toEqual(place),
);

// The upper limit for left is 330 - 320 - 8 = 2, so the lower one, 8, wins.
test('a card never leaves a window that is hardly wider', () =>
  expect(placeCard(row(20), 900, { width: 330, height: 600 })).toMatchObject({ left: 8, top: 8 }));

test.each([
  [2000, 3000, 2000, 560],
  [100, 3000, 2000, 320],
  [2000, 1440, 500, 300],
  [2000, 360, 740, 264],
  [2000, 200, 300, 160],
])('a picture %d px wide, alone in a window of %d by %d', (width, across, high, size) =>
  expect(avatarZoomSize(width, across, high)).toBe(size),
);
