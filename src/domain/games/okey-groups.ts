/** Finds the runs and sets of classic okey that take up as many tiles of a hand as possible. */
import { compareTiles, type Tile, wrapNumber } from './okey-tiles.ts';

/** How many real tiles there are of each colour and number. */
export type TileCounters = number[];

/** A wild place of a group, or a real tile. */
type PatternEntry = 'wild' | Pick<Tile, 'c' | 'n'>;
export type GroupPattern = PatternEntry[];

export interface GroupingSearchResult {
  /** Tiles that lie in groups. */
  v: number;
  groups: GroupPattern[];
}

interface TileGrouping {
  groups: Tile[][];
  singles: Tile[];
}

const NUMBERS = 13;
const COLORS = 4;

export const tileCounterIndex = (colour: number, number: number): number => colour * NUMBERS + number - 1;

/** Counts a hand: its real tiles by colour and number, and its okeys. */
export function countTiles(hand: readonly Tile[]): { counters: TileCounters; wilds: number } {
  const counters: TileCounters = Array.from({ length: COLORS * NUMBERS }, () => 0);
  let wilds = 0;
  for (const tile of hand) {
    if (tile.j) wilds++;
    else counters[tileCounterIndex(tile.c, tile.n)]!++;
  }
  return { counters, wilds };
}

/**
 * The groups with this tile that the others can fill. No lower tile may be left: sets look at higher colours only.
 * Their order decides between groupings that are equally good.
 */
function candidateGroups(
  counters: TileCounters,
  wilds: number,
  colour: number,
  number: number,
): GroupPattern[] {
  const has = (c: number, n: number) => counters[tileCounterIndex(c, n)]! > 0;
  const own = { c: colour, n: number };
  const groups: GroupPattern[] = [];

  const partners = [colour + 1, colour + 2, colour + 3].filter((c) => c < COLORS && has(c, number));
  for (let mask = 0; mask < 1 << partners.length; mask++) {
    const chosen = partners.filter((_, bit) => mask & (1 << bit)).map((c) => ({ c, n: number }));
    for (let w = 0; w <= wilds; w++) {
      const length = 1 + chosen.length + w;
      if (length === 3 || length === 4) groups.push([own, ...chosen, ...wildPlaces(w)]);
    }
  }

  for (const at of number === 1 ? [1, NUMBERS + 1] : [number]) {
    const canFill = (position: number) => position === at || has(colour, wrapNumber(position));
    let left = 0;
    for (let from = at; from >= 1 && at - from < NUMBERS; from--) {
      if (!canFill(from) && ++left > wilds) break;
      let gaps = left;
      for (let to = at; to <= NUMBERS + 1 && to - from < NUMBERS; to++) {
        if (!canFill(to) && ++gaps > wilds) break;
        if (to - from >= 2) fillSpan(from, to, wilds, []);
      }
    }

    /** All ways to fill the places from here on; an okey may also stand where a tile is at hand. */
    function fillSpan(position: number, to: number, budget: number, filled: GroupPattern): void {
      if (position > to) return void groups.push(filled);
      const n = wrapNumber(position);
      if (canFill(position)) fillSpan(position + 1, to, budget, [...filled, { c: colour, n }]);
      if (position !== at && budget) fillSpan(position + 1, to, budget - 1, [...filled, 'wild']);
    }
  }
  return groups;
}

const wildPlaces = (count: number): GroupPattern => Array.from({ length: count }, () => 'wild');

const takeOut = (counters: TileCounters, group: GroupPattern, by: number): void => {
  for (const entry of group) if (entry !== 'wild') counters[tileCounterIndex(entry.c, entry.n)]! -= by;
};

/** `memo` may serve several searches. The counters are the same afterwards as before. */
function searchBestGrouping(
  counters: TileCounters,
  wilds: number,
  memo: Map<string, GroupingSearchResult>,
): GroupingSearchResult {
  const lowest = counters.findIndex((count) => count > 0);
  if (lowest < 0) return { v: 0, groups: [] };
  const key = counters.join('') + wilds;
  const known = memo.get(key);
  if (known) return known;

  // The lowest tile stays alone, or lies in one of its groups.
  counters[lowest]!--;
  let best = searchBestGrouping(counters, wilds, memo);
  counters[lowest]!++;
  const [colour, number] = [Math.floor(lowest / NUMBERS), (lowest % NUMBERS) + 1];
  for (const group of candidateGroups(counters, wilds, colour, number)) {
    const wildsUsed = group.filter((entry) => entry === 'wild').length;
    takeOut(counters, group, 1);
    const rest = searchBestGrouping(counters, wilds - wildsUsed, memo);
    takeOut(counters, group, -1);
    const v = rest.v + group.length;
    if (v > best.v) best = { v, groups: [...rest.groups, group] };
  }
  memo.set(key, best);
  return best;
}

export function bestGrouping(
  hand: readonly Tile[],
  memo = new Map<string, GroupingSearchResult>(),
): TileGrouping {
  const { counters, wilds } = countTiles(hand);
  const { groups: patterns } = searchBestGrouping(counters, wilds, memo);
  const { groups, rest } = takeTiles(hand, patterns);
  return {
    groups: groups.toSorted((a, b) => groupSortKey(a) - groupSortKey(b)),
    singles: rest.toSorted((a, b) => Number(Boolean(a.j)) - Number(Boolean(b.j)) || compareTiles(a, b)),
  };
}

/** The tiles of a hand that fill these groups, and what is left of it. */
export function takeTiles(
  hand: readonly Tile[],
  patterns: readonly GroupPattern[],
): { groups: Tile[][]; rest: Tile[] } {
  const rest = [...hand];
  const groups = patterns.map((pattern) =>
    pattern.flatMap((entry) => {
      const place = rest.findIndex((tile) =>
        entry === 'wild' ? tile.j : !tile.j && tile.c === entry.c && tile.n === entry.n,
      );
      return place < 0 ? [] : rest.splice(place, 1);
    }),
  );
  return { groups, rest };
}

/** Runs by colour, then sets by number. */
function groupSortKey(group: readonly Tile[]): number {
  const real = group.filter((tile) => !tile.j);
  const first = real[0];
  if (!first) return 999;
  return real.some((tile) => tile.n !== first.n) ? first.c * 20 + first.n : 100 + first.n;
}
