/** What the tiles of a hand can do at a table of 101 okey: the most valuable melds, and whether a tile is of use. */
import {
  countTiles,
  type GroupPattern,
  takeTiles,
  tileCounterIndex,
  type TileCounters,
} from '../../domain/games/okey-groups.ts';
import {
  canExtendMeld,
  canSwapJoker,
  isPair,
  type Meld,
  meldValue,
  runEitherWay,
  type Tile,
} from '../../domain/games/okey-tiles.ts';
import { without } from './okey-tiles.ts';

const COLORS = 4;
const HIGHEST = 13;

interface Candidate {
  pattern: GroupPattern;
  value: number;
}

/** The runs and sets with this tile. An okey stands only where no tile is at hand: elsewhere it is worth the same. */
function candidates(counters: TileCounters, wilds: number, c: number, n: number): Candidate[] {
  const has = (colour: number, number: number) => counters[tileCounterIndex(colour, number)]! > 0;
  const found: Candidate[] = [];

  const partners = [0, 1, 2, 3].filter((colour) => colour !== c && has(colour, n));
  for (let mask = 0; mask < 1 << partners.length; mask++) {
    const real = [
      { c, n },
      ...partners.filter((_, bit) => mask & (1 << bit)).map((colour) => ({ c: colour, n })),
    ];
    for (let size = Math.max(3, real.length); size <= COLORS && size - real.length <= wilds; size++) {
      const pattern: GroupPattern = [...real];
      // Between two okeys a single tile counts the same as run and as set.
      while (pattern.length < size) {
        if (pattern.length % 2) pattern.push('wild');
        else pattern.unshift('wild');
      }
      found.push({ pattern, value: n * size });
    }
  }

  const at = (number: number) => (number === n || has(c, number) ? { c, n: number } : 'wild');
  const below: GroupPattern = [];
  let left = wilds;
  for (let from = n; from >= 1; from--) {
    if (from < n) below.unshift(at(from));
    if (below[0] === 'wild' && --left < 0) break;
    const pattern: GroupPattern = [...below, { c, n }];
    let right = left;
    for (let to = n; to <= HIGHEST; to++) {
      if (to > n) pattern.push(at(to));
      if (pattern.at(-1) === 'wild' && --right < 0) break;
      if (to - from >= 2) {
        found.push({ pattern: [...pattern], value: ((from + to) * (to - from + 1)) / 2 });
      }
    }
  }
  return found;
}

/** The groups that this tile of a hand can lie in; an okey has no place of its own, but with any other tile. */
function groupsWith(tile: Tile, { counters, wilds }: ReturnType<typeof countTiles>): Candidate[] {
  if (!tile.j) return candidates(counters, wilds, tile.c, tile.n);
  return counters
    .flatMap((count, at) =>
      count ? candidates(counters, wilds, Math.floor(at / HIGHEST), (at % HIGHEST) + 1) : [],
    )
    .filter(({ pattern }) => pattern.includes('wild'));
}

interface Best {
  value: number;
  patterns: GroupPattern[];
}

type Memo = Map<string, Best>;

const NOTHING: Best = { value: 0, patterns: [] };

const wildsIn = (pattern: GroupPattern): number => pattern.filter((entry) => entry === 'wild').length;

function withGroup(counters: TileCounters, wilds: number, { pattern, value }: Candidate, memo: Memo): Best {
  const count = (by: number) => {
    for (const entry of pattern) if (entry !== 'wild') counters[tileCounterIndex(entry.c, entry.n)]! += by;
  };
  count(-1);
  const rest = search(counters, wilds - wildsIn(pattern), memo);
  count(1);
  return { value: value + rest.value, patterns: [...rest.patterns, pattern] };
}

function search(counters: TileCounters, wilds: number, memo: Memo): Best {
  const lowest = counters.findIndex((count) => count > 0);
  if (lowest < 0) return NOTHING;
  const key = counters.join('') + wilds;
  const known = memo.get(key);
  if (known) return known;
  counters[lowest]!--;
  let best = search(counters, wilds, memo);
  counters[lowest]!++;
  for (const group of candidates(counters, wilds, Math.floor(lowest / HIGHEST), (lowest % HIGHEST) + 1)) {
    const found = withGroup(counters, wilds, group, memo);
    if (found.value > best.value) best = found;
  }
  memo.set(key, best);
  return best;
}

/**
 * The runs and sets that are worth most, `must` among their tiles, or none. At least one tile of the hand is left: it
 * has to be thrown.
 */
export function bestMelds(hand: readonly Tile[], must?: Tile): Tile[][] {
  const memo: Memo = new Map();
  const best = mostValuable(hand, must, memo);
  if (sizeOf(best) < hand.length) return best;
  const fewer = hand
    .filter((tile) => tile !== must)
    .map((tile) => mostValuable(without(hand, tile), must, memo));
  return fewer.reduce((a, b) => (valueOf(b) > valueOf(a) ? b : a), []);
}

function mostValuable(hand: readonly Tile[], must: Tile | undefined, memo: Memo): Tile[][] {
  const counts = countTiles(hand);
  const { counters, wilds } = counts;
  if (!must) return takeTiles(hand, search(counters, wilds, memo).patterns).groups;
  let best = NOTHING;
  for (const group of groupsWith(must, counts)) {
    const found = withGroup(counters, wilds, group, memo);
    if (found.value > best.value) best = found;
  }
  // Its twin looks the same: it comes first.
  return takeTiles([must, ...without(hand, must)], best.patterns).groups;
}

const sizeOf = (groups: readonly Tile[][]): number => groups.reduce((sum, { length }) => sum + length, 0);
export const valueOf = (groups: readonly Tile[][]): number =>
  groups.reduce((sum, group) => sum + (meldValue(group) ?? 0), 0);

/** As it lies on the table: runs rise, and what reads both ways is a run. */
export function layMeld(id: number, tiles: readonly Tile[]): Meld | null {
  const run = runEitherWay(tiles);
  if (run) return { id, kind: 'run', tiles: run.ordered, points: meldValue(tiles)! };
  const points = meldValue(tiles);
  return points === null ? null : { id, kind: 'set', tiles: [...tiles], points };
}

export function layPair(id: number, tiles: readonly Tile[]): Meld | null {
  const { n } = tiles.find((tile) => !tile.j) ?? tiles[0] ?? { n: 0 };
  return isPair(tiles) ? { id, kind: 'pair', tiles: [...tiles], points: 2 * n } : null;
}

/** The meld with one tile more; an okey goes to the high end if there is room. */
export function extendMeld(meld: Meld, tile: Tile): Meld {
  const { start } = runEitherWay(meld.tiles) ?? { start: 1 };
  const isHigh = meld.kind === 'set' || (tile.j ? start + meld.tiles.length <= HIGHEST : tile.n > start);
  const tiles = isHigh ? [...meld.tiles, tile] : [tile, ...meld.tiles];
  return { ...meld, tiles, points: meldValue(tiles)! };
}

/** The meld with this tile in the place of its okey, and the okey. */
export function swapJoker(meld: Meld, tile: Tile): { meld: Meld; okey: Tile } {
  const { start } = runEitherWay(meld.tiles) ?? { start: 1 };
  const place = meld.kind === 'run' ? tile.n - start : meld.tiles.findIndex((own) => own.j);
  return { meld: { ...meld, tiles: meld.tiles.with(place, tile) }, okey: meld.tiles[place]! };
}

export const fitsMeld = (meld: Meld, tile: Tile): boolean =>
  canExtendMeld(meld, tile) || canSwapJoker(meld, tile);

/** A move with which a tile gets nearer to the table. */
export type Use = { op: 'meld'; tiles: Tile[] } | { op: 'add' | 'swap'; tile: Tile; meld: Meld };

interface Position {
  hand: readonly Tile[];
  melds: readonly Meld[];
  /** Opened with pairs. */
  isPairs: boolean;
}

/** The first move of a way to bring this tile to the table in one turn, with a tile left to throw. */
export function findUse({ hand, melds, isPairs }: Position, tile: Tile): Use | null {
  const others = without(hand, tile);
  for (const meld of melds) {
    if (canSwapJoker(meld, tile)) return { op: 'swap', tile, meld };
    if (canExtendMeld(meld, tile) && others.length) return { op: 'add', tile, meld };
  }
  const group = isPairs ? findTwin(others, tile) : findGroup(hand, tile);
  if (group) return { op: 'meld', tiles: group };
  for (const meld of melds) {
    const first = findBridge(meld, others, tile);
    if (first) return { op: 'add', tile: first, meld };
  }
  // Another tile may free an okey that helps.
  for (const other of others) {
    const meld = melds.find((each) => canSwapJoker(each, other));
    if (!meld) continue;
    const swapped = swapJoker(meld, other);
    const after = {
      hand: [...without(hand, other), swapped.okey],
      melds: melds.map((each) => (each === meld ? swapped.meld : each)),
      isPairs,
    };
    if (findUse(after, tile)) return { op: 'swap', tile: other, meld };
  }
  return null;
}

function findTwin(others: readonly Tile[], tile: Tile): Tile[] | null {
  const fitting = others.filter((other) => isPair([other, tile]));
  const twin = fitting.find((other) => !other.j) ?? fitting[0];
  return twin && others.length > 1 ? [tile, twin] : null;
}

function findGroup(hand: readonly Tile[], tile: Tile): Tile[] | null {
  const fitting = groupsWith(tile, countTiles(hand)).filter(({ pattern }) => pattern.length < hand.length);
  const [best] = fitting.toSorted((a, b) => wildsIn(a.pattern) - wildsIn(b.pattern) || b.value - a.value);
  return best ? takeTiles([tile, ...without(hand, tile)], [best.pattern]).groups[0]! : null;
}

/** The first of the tiles that lead from the end of a run to this tile. */
function findBridge({ kind, tiles }: Meld, others: readonly Tile[], tile: Tile): Tile | null {
  const run = kind === 'run' ? runEitherWay(tiles) : null;
  if (!run || tile.j || tile.c !== run.color) return null;
  const high = run.start + tiles.length - 1;
  const isAbove = tile.n > high;
  if (!isAbove && tile.n >= run.start) return null;
  // Below, an okey stays where it is put only when there is no room above.
  const wilds = isAbove || high === HIGHEST ? others.filter((other) => other.j) : [];
  const bridge: Tile[] = [];
  for (let n = isAbove ? high + 1 : run.start - 1; n !== tile.n; n += isAbove ? 1 : -1) {
    const next = others.find((other) => !other.j && other.c === tile.c && other.n === n) ?? wilds.pop();
    if (!next) return null;
    bridge.push(next);
  }
  return bridge.length < others.length ? bridge[0]! : null;
}
