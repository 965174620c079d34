/** The tiles of both okeys, and what they form. Page and server judge groups by the same rules. */

export interface Tile {
  /** Unique at a table. */
  i: number;
  /** Red, yellow, blue, black. */
  c: number;
  /** 1 to 13. A false okey carries colour and number of the tile that it stands for. */
  n: number;
  /** The okey: stands for any tile. */
  j?: boolean;
  /** A false okey. */
  f?: boolean;
}

export type MeldKind = 'pair' | 'set' | 'run';

/** A group on the table. */
export interface Meld {
  id: number;
  kind: MeldKind;
  tiles: Tile[];
  points: number;
}

export const RACK_ROWS = 2;
export const RACK_COLUMNS = 15;
export const RACK_SLOTS = RACK_ROWS * RACK_COLUMNS;

/** Tile id to slot; the slots are counted row by row. */
export type RackLayout = ReadonlyMap<number, number>;

/** One way to finish a hand of classic okey. */
export interface FinishOption {
  /** Thrown as the fifteenth. */
  tile: Tile;
  kind: FinishKind;
  groups: Tile[][];
  /** How often the points count. */
  mult: number;
}

type FinishKind = 'pairs' | 'groups';

const HIGHEST = 13;

const isReal = (tile: Tile): boolean => !tile.j;
const areSame = (a: Tile, b: Tile): boolean => a.c === b.c && a.n === b.n;

export interface Run {
  color: number;
  start: number;
}

/** A run from left to right. Nothing follows a 13. */
function runOf101(tiles: readonly Tile[]): Run | null {
  if (tiles.length < 3 || tiles.length > HIGHEST) return null;
  const first = tiles.findIndex(isReal);
  if (first < 0) return null;
  const { c: color, n } = tiles[first]!;
  const start = n - first;
  if (start < 1 || start + tiles.length - 1 > HIGHEST) return null;
  const fits = tiles.every((tile, place) => tile.j || (tile.c === color && tile.n === start + place));
  return fits ? { color, start } : null;
}

/** A run in either direction, with its tiles as they rise. */
export function runEitherWay(tiles: readonly Tile[]): (Run & { ordered: Tile[] }) | null {
  for (const ordered of [[...tiles], tiles.toReversed()]) {
    const run = runOf101(ordered);
    if (run) return { ...run, ordered };
  }
  return null;
}

/** The number of a set: the same in three or four colours. */
export function setNumber(tiles: readonly Tile[]): number | null {
  if (tiles.length < 3 || tiles.length > 4) return null;
  const real = tiles.filter(isReal);
  const number = real[0]?.n;
  if (number === undefined || real.some((tile) => tile.n !== number)) return null;
  return new Set(real.map((tile) => tile.c)).size === real.length ? number : null;
}

export function isPair(tiles: readonly Tile[]): boolean {
  const [a, b] = tiles;
  return tiles.length === 2 && Boolean(a!.j || b!.j || areSame(a!, b!));
}

/** What a group counts towards an opening. What reads both ways is a run. */
export function meldValue(tiles: readonly Tile[]): number | null {
  const run = runEitherWay(tiles);
  if (run) return (tiles.length * (2 * run.start + tiles.length - 1)) / 2;
  const number = setNumber(tiles);
  return number === null ? null : number * tiles.length;
}

type Lying = Pick<Meld, 'kind' | 'tiles'>;

export function canExtendMeld({ kind, tiles }: Lying, tile: Tile): boolean {
  if (kind === 'pair') return false;
  if (kind === 'set') return tiles.length < 4 && (Boolean(tile.j) || isMissingInSet(tiles, tile));
  const run = runEitherWay(tiles);
  if (!run) return false;
  const low = run.start;
  const high = low + tiles.length - 1;
  if (tile.j) return high < HIGHEST || low > 1;
  return tile.c === run.color && ((tile.n === high + 1 && high < HIGHEST) || tile.n === low - 1);
}

/** Whether the tile may take the place of an okey that lies there. */
export function canSwapJoker({ kind, tiles }: Lying, tile: Tile): boolean {
  if (tile.j || tiles.every(isReal)) return false;
  if (kind === 'pair') return tiles.some((own) => isReal(own) && areSame(own, tile));
  if (kind === 'set') return isMissingInSet(tiles, tile);
  const run = runEitherWay(tiles);
  return run !== null && tile.c === run.color && Boolean(run.ordered[tile.n - run.start]?.j);
}

function isMissingInSet(tiles: readonly Tile[], tile: Tile): boolean {
  const real = tiles.filter(isReal);
  return real[0]?.n === tile.n && real.every((own) => own.c !== tile.c);
}

/** In classic okey a 1 may follow the 13. */
export const wrapNumber = (k: number): number => (k === HIGHEST + 1 ? 1 : k);

export const runWithWrap = (tiles: readonly Tile[]): boolean =>
  risesWithWrap(tiles) || risesWithWrap(tiles.toReversed());

function risesWithWrap(tiles: readonly Tile[]): boolean {
  if (tiles.length < 3 || tiles.length > HIGHEST) return false;
  const first = tiles.findIndex(isReal);
  if (first < 0) return false;
  const { c: color, n } = tiles[first]!;
  const starts = n === 1 ? [1 - first, HIGHEST + 1 - first] : [n - first];
  return starts.some(
    (start) =>
      start >= 1 &&
      start + tiles.length - 1 <= HIGHEST + 1 &&
      tiles.every((tile, place) => tile.j || (tile.c === color && tile.n === wrapNumber(start + place))),
  );
}

const isGroup = (tiles: readonly Tile[]): boolean => runWithWrap(tiles) || setNumber(tiles) !== null;

export const compareTiles = (a: Tile, b: Tile): number => a.c - b.c || a.n - b.n || a.i - b.i;

/** Tiles that lie side by side on the rack. */
export function rackGroups(tiles: readonly Tile[], layout: RackLayout): Tile[][] {
  const slots: (Tile | undefined)[] = Array.from({ length: RACK_SLOTS });
  for (const tile of tiles) {
    const slot = layout.get(tile.i);
    if (slot !== undefined) slots[slot] = tile;
  }
  const groups: Tile[][] = [];
  for (const [slot, tile] of slots.entries()) {
    if (!tile) continue;
    if (slot % RACK_COLUMNS && slots[slot - 1]) groups.at(-1)!.push(tile);
    else groups.push([tile]);
  }
  return groups;
}

/** How fourteen tiles in these groups finish a hand of classic okey. */
export function finishKind(groups: readonly (readonly Tile[])[]): FinishKind | null {
  if (groups.reduce((sum, group) => sum + group.length, 0) !== 14) return null;
  if (groups.length === 7 && groups.every(isPair)) return 'pairs';
  return groups.every(isGroup) ? 'groups' : null;
}

/** How often the points of a finish count. */
export const finishMult = (kind: FinishKind, thrown: Tile): number =>
  (kind === 'pairs' ? 2 : 1) * (thrown.j ? 2 : 1);

/** What could be thrown to finish as the tiles lie now, the most valuable first. */
export function finishOptions(hand: readonly Tile[], layout: RackLayout): FinishOption[] {
  if (hand.length !== 15) return [];
  const options = hand.flatMap((tile): FinishOption[] => {
    const groups = rackGroups(
      hand.filter((other) => other !== tile),
      layout,
    );
    const kind = finishKind(groups);
    return kind ? [{ tile, kind, groups, mult: finishMult(kind, tile) }] : [];
  });
  return options.toSorted((a, b) => b.mult - a.mult);
}
