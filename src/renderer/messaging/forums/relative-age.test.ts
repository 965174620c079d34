import { expect, test } from 'vitest';
import { relativeAge } from './relative-age.ts';

const NOW = new Date(2025, 5, 30, 12).getTime();
test.each([
  [-5, 'şimdi'],
  [59, 'şimdi'],
  [60, '1 dk önce'],
  [3599, '59 dk önce'],
  [86_399, '23 sa önce'],
  [86_400, '1 gün önce'],
  [30 * 86_400, '31 May 2025'],
])('%i seconds ago is “%s”', (seconds, text) => {
  expect(relativeAge(new Date(NOW - 1000 * seconds).toISOString(), NOW)).toBe(text);
});
