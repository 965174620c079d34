/*
 * Feeds one sorter a chain of lists, so that each result is built from the one before it, and
 * compares every result with a full sort of the same list.
 */
import { expect, test } from 'vitest';
import { sorter } from './sorted.ts';

test('a list that changes is in the same order as one sorted anew', () => {
  const compare = (a: { n: number }, b: { n: number }) => a.n - b.n;
  const sort = sorter(compare);
  const [one, two, three, four] = [1, 2, 3, 4].map((n) => ({ n }));
  // 7 and 50 have no common factor, so each number from 0 to 49 comes up exactly once, out of
  // order.
  const many = Array.from({ length: 50 }, (_, place) => ({ n: (place * 7) % 50 }));
  const lists = [
    [three!, one!],
    [three!, two!, one!],
    [three!, four!, one!],
    [one!],
    [],
    many,
    many.toReversed(),
    many.with(20, { n: 60 }),
  ];
  for (const list of lists) expect(sort(list)).toEqual(list.toSorted(compare));
});
