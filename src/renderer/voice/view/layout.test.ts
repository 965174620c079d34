/*
 * Hands layoutOf a table of view sizes and states and checks the layout name that comes back. Each
 * row names only what differs from one shared state. That state is spread in first, so a row's own
 * values win over it.
 */
import { expect, test } from 'vitest';
import { layoutOf } from './layout.ts';

/**
 * A running game with neither stream nor chat: a row with {} is tested with exactly this.
 */
const people = { hasGames: true, isRunning: true, isWatching: false, hasChat: false };

// The small phone is 360 wide, under 900, and its 640 of height is under 812, so only
// 'buttons-above' fits. The phone with 844 passes that limit and keeps 'row-above'.
test.each([
  ['a laptop: most for the table', 1040, 600, {}, 'table-broad'],
  ['beside a stream the table is slim', 1040, 600, { isWatching: true }, 'beside'],
  ['without a table only the chat stands there', 900, 600, { hasGames: false, hasChat: true }, 'beside'],
  ['there is no room for three', 1040, 600, { hasChat: true }, 'chat-for-people'],
  [
    'a stream stays, and the chat covers a lobby',
    1040,
    600,
    { hasChat: true, isRunning: false, isWatching: true },
    'chat-over-table',
  ],
  ['a phone', 390, 844, {}, 'row-above'],
  ['a phone in its lobby', 390, 844, { isRunning: false }, 'below'],
  ['a small phone', 360, 640, {}, 'buttons-above'],
  ['a phone held sideways', 844, 390, {}, 'table-only'],
  ['its lobby', 844, 390, { isRunning: false }, 'table-only'],
])('%s', (_, width, height, more, layout) => {
  expect(layoutOf({ width, height, ...people, ...more })).toBe(layout);
});
