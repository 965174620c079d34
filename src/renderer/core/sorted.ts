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
  let last: { items: readonly Item[]; sorted: Item[] } = { items: [], sorted: [] };
  return (items) => {
    if (items !== last.items) last = { items, sorted: sortAgain(last.sorted, items, compare) };
    return last.sorted;
  };
}

function sortAgain<Item>(before: readonly Item[], items: readonly Item[], compare: Compare<Item>): Item[] {
  const news = new Set(items);
  const sorted = before.filter((item) => news.delete(item));
  if (news.size > sorted.length / 8) return items.toSorted(compare);
  for (const item of news) insertSorted(sorted, item, compare);
  return sorted;
}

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
