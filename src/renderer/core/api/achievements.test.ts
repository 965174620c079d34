import { expect, test } from 'vitest';
import { achievementArtPath, achievementPercent, achievementProgressText } from './achievements.ts';

test.each([
  [5400, 36_000, 'hours', '1.5 / 10 saat', 15],
  [125, 600, 'seconds', '2 / 10 dk', 20.8],
  [3, 7, 'days', '3 / 7 gün', 42.9],
  [12, 10, 'count', '12 / 10', 100],
  [1, 0, 'count', '1 / 0', 0],
])('%i of %i %s is "%s"', (progress, target, unit, text, percent) => {
  expect(achievementProgressText({ progress, target, unit })).toBe(text);
  expect(achievementPercent({ progress, target, unit })).toBeCloseTo(percent, 1);
});

test.each([
  ['gamer', true, 2, 'gamer_2-small'],
  ['host', false, 2, 'host'],
  ['chatter', false, 1, 'chatter'],
  ['../gizli', false, 1, 'mystery'],
  ['Gamer2', false, 3, 'mystery'],
])('the picture of %s', (family, small, tier, name) =>
  expect(achievementArtPath(family, small, tier)).toBe(`./achievements/${name}.webp`),
);
