/*
 * Pins the rounding of the poll countdown text, with the clock at 0 so that the end alone decides.
 */
import { expect, test } from 'vitest';
import { pollTimeLeftText } from './poll-time-left.ts';

const MINUTE = 60_000;

test.each([
  [-5, 'birazdan bitiyor'],
  [1, 'birazdan bitiyor'],
  [1.5, '2 dk kaldı'],
  [59.6, '1 sa kaldı'],
  [47 * 60 + 40, '2 gün kaldı'],
])('a poll that ends in %s minutes: %s', (minutes, text) => {
  expect(pollTimeLeftText(new Date(minutes * MINUTE).toISOString(), 0)).toBe(text);
});
