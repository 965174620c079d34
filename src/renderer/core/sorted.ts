import { useState } from 'react';

type Compare<Item> = (a: Item, b: Item) => number;

/** The list in order. When it changes, only what is new in it is compared. `compare` is the same function each time. */
export function useSorted<Item extends object>(
  items: readonly Item[],
  compare: Compare<Item>,
): readonly Item[] {
  const [sort] = useState(() => sorter(compare));
  return sort(items);
}

export function sorter<Item extends object>(
  compare: Compare<Item>,
): (items: readonly Item[]) => readonly Item[] {
  let before: readonly Item[] = [];
  let sorted: readonly Item[] = [];
  return (items) => {
    if (items !== before) sorted = sortAgain(before, sorted, items, compare);
    before = items;
    return sorted;
  };
}

/** Lists change in one place mostly: what stands before and behind it is the same. */
function sortAgain<Item>(
  before: readonly Item[],
  sorted: readonly Item[],
  items: readonly Item[],
  compare: Compare<Item>,
): readonly Item[] {
  const shorter = Math.min(before.length, items.length);
  let start = 0;
  while (start < shorter && before[start] === items[start]) start++;
  let end = 0;
  while (end < shorter - start && before.at(-1 - end) === items.at(-1 - end)) end++;
  const gone = before.slice(start, before.length - end);
  const come = items.slice(start, items.length - end);
  if (gone.length + come.length > MOST_MOVES) return items.toSorted(compare);
  const next = [...sorted];
  for (const item of gone) next.splice(next.indexOf(item), 1);
  for (const item of come) insertSorted(next, item, compare);
  return next;
}

/** With more, sorting everything is faster. */
const MOST_MOVES = 20;

/** Behind those that are equal. */
export function insertSorted<Item>(sorted: Item[], item: Item, compare: Compare<Item>): void {
  let from = 0;
  let to = sorted.length;
  while (from < to) {
    const middle = (from + to) >> 1;
    if (compare(sorted[middle]!, item) > 0) to = middle;
    else from = middle + 1;
  }
  sorted.splice(from, 0, item);
}
