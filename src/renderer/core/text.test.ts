import { foldForSearch } from '../../domain/fold.ts';
import { expect, test, vi } from 'vitest';
import { createTicker } from './now.ts';
import { clampGraphemes, graphemeCount, splitLeadingEmoji, initials } from './text.ts';

test.each([
  ['İSTANBUL', 'istanbul'],
  ['Çay Ocağı', 'cay ocagi'],
  ['IĞDIR', 'ığdır'],
])('"%s" and "%s" are found by each other', (a, b) => {
  expect(foldForSearch(a)).toBe(foldForSearch(b));
});

test.each([
  ['genel', '', 'genel'],
  ['🎬 Film gecesi', '🎬', 'Film gecesi'],
  ['🇹🇷1️⃣ sohbet', '🇹🇷1️⃣', 'sohbet'],
  ['🎲🎲🎲🎲 oyun', '🎲🎲🎲', '🎲 oyun'],
  ['🎲🎲', '', '🎲🎲'],
  ['★ vitrin', '', '★ vitrin'],
])('"%s" begins with "%s"', (name, emoji, rest) => {
  expect(splitLeadingEmoji(name)).toEqual({ emoji, rest });
});

test('a family and a flag are one character each', () => {
  expect(graphemeCount('👨‍👩‍👧‍👦🇹🇷a')).toBe(3);
  expect(clampGraphemes('👨‍👩‍👧‍👦🇹🇷a', 2)).toBe('👨‍👩‍👧‍👦🇹🇷');
});

test('everybody reads one clock, which runs only while somebody listens', () => {
  let time = 0;
  let tick = () => {};
  const stop = vi.fn();
  const clock = createTicker(30_000, {
    now: () => time,
    every(callback) {
      tick = callback;
      return stop;
    },
  });

  const first = vi.fn();
  const leaveFirst = clock.subscribe(first);
  time = 900;
  expect(clock.now()).toBe(0);
  time = 30_000;
  tick();
  expect([clock.now(), first.mock.calls.length]).toEqual([30_000, 1]);

  // Whoever comes later brings a stale clock up to date, for all.
  time = 40_000;
  const leaveSecond = clock.subscribe(vi.fn());
  expect([clock.now(), first.mock.calls.length]).toEqual([40_000, 2]);

  leaveFirst();
  expect(stop).not.toHaveBeenCalled();
  leaveSecond();
  expect(stop).toHaveBeenCalledOnce();
  time = 50_000;
  expect(clock.now()).toBe(50_000);
});

test.each([
  ['', 'tr', '?'],
  ['   ', 'tr', '?'],
  ['ilk', 'tr', 'İL'],
  ['ilk', 'en', 'IL'],
  ['mavi gök ada', 'tr', 'MG'],
  ['🎲 oyun', 'tr', '🎲O'],
  ['🇹🇷 Masa', 'tr', '🇹🇷M'],
])('initials of "%s" in %s', (name, locale, expected) => {
  expect(initials(name, locale)).toBe(expected);
});
