import { expect, test } from 'vitest';
import { Pace } from './pace.ts';

test('what was read late passes whole, a flood only at its rate', () => {
  const pace = new Pace(100);
  const taken = (count: number, from: number, every: number) =>
    Array.from({ length: count }, (_, index) => pace.takes(from + index * every)).filter(Boolean).length;
  expect(taken(50, 1000, 10)).toBe(50);
  expect(taken(80, 2300, 0)).toBe(80);
  const flooded = taken(10_000, 2300, 1);
  expect(flooded).toBeGreaterThan(1000);
  expect(flooded).toBeLessThan(1050);
});
