/** What both okeys have in common at the table: dealing, drawing, taking, and the corners. */
import type { OkeyLast, OkeyMeBase, OkeySeatBase, OkeyStateBase } from '../../domain/games/okey-normal.ts';
import { compareTiles, isPair, type Tile, wrapNumber } from '../../domain/games/okey-tiles.ts';
import { invalid } from '../core/errors.ts';
import { INVALID, type Fields } from '../core/input.ts';
import { anyOf, type Move, move, type Random, shuffled } from './engine.ts';
import type { Table } from './table.ts';

export const NOT_NOW = 'Bunu şimdi yapamazsın.';
export const SEATS = 4;

export interface TilePlayer {
  total: number;
  hand: Tile[];
  /** What this seat has thrown and nobody has taken. */
  corner: Tile[];
}

export interface TileGame<Kind extends string = string> {
  players: TilePlayer[];
  handNo: number;
  pile: Tile[];
  indicator: Tile | null;
  okey: Pick<Tile, 'c' | 'n'>;
  /** In the running turn. */
  hasDrawn: boolean;
  isFirstTurn: boolean;
  last: OkeyLast<Kind> | null;
}

export const newTileGame = () => ({
  handNo: 0,
  pile: [],
  indicator: null,
  okey: { c: 0, n: 1 },
  hasDrawn: false,
  isFirstTurn: false,
  last: null,
});

const COPIES = 2;
const COLORS = 4;
const NUMBERS = 13;
const ALL = COPIES * COLORS * NUMBERS + COPIES;

/** Two of each tile and two false okeys; the indicator lies apart. */
function shuffleTiles(random: Random): { pile: Tile[]; indicator: Tile; okey: Pick<Tile, 'c' | 'n'> } {
  // New ids with every deal: pages remember by them where a tile lay.
  const base = ALL * random(1_000_000);
  const real = Array.from({ length: ALL - COPIES }, (_, place) => ({
    i: base + place,
    c: Math.floor(place / NUMBERS) % COLORS,
    n: (place % NUMBERS) + 1,
  }));
  const indicator = anyOf(real, random);
  const okey = { c: indicator.c, n: wrapNumber(indicator.n + 1) };
  const pile = real
    .filter((tile) => tile !== indicator)
    .map((tile): Tile => (tile.c === okey.c && tile.n === okey.n ? { ...tile, j: true } : tile));
  for (let copy = 1; copy <= COPIES; copy++) pile.push({ i: base + ALL - copy, ...okey, f: true });
  return { pile: shuffled(pile, random), indicator, okey };
}

/** Deals a new hand. Who begins has a tile more, and doesn't draw. */
export function dealTiles<Game extends TileGame>(table: Table<Game>, inHand: number): number {
  const { game, random } = table;
  const first = table.newHand();
  Object.assign(game, shuffleTiles(random), { hasDrawn: false, isFirstTurn: true, last: null });
  game.handNo++;
  for (const player of game.players) Object.assign(player, { hand: [], corner: [] });
  for (const seat of table.players) {
    game.players[seat]!.hand = game.pile.splice(0, inHand + Number(seat === first)).toSorted(compareTiles);
  }
  table.phase = 'playing';
  return first;
}

/** Whoever waits for the next hand has the worst total at the table. */
export function placeLatecomers(
  { game, players, seats }: Pick<Table<TileGame>, 'game' | 'players' | 'seats'>,
  worst: (...totals: number[]) => number,
): void {
  const total = worst(...players.map((seat) => game.players[seat]!.total));
  for (const [place, seat] of seats.entries()) if (seat?.waiting) game.players[place]!.total = total;
}

/** The seat whose thrown tile this one may take. */
export function seatBefore({ players }: { players: number[] }, seat: number): number | null {
  const place = players.indexOf(seat);
  return place < 0 ? null : players.at(place - 1)!;
}

const needsTile = ({ hasDrawn, isFirstTurn }: TileGame): boolean => !hasDrawn && !isFirstTurn;

/** For what can only be done with a tile more in the hand. */
export function requireDrawn(game: TileGame): void {
  if (needsTile(game)) throw invalid(NOT_NOW);
}

export const drawMove = <Game extends TileGame>(): Move<Game> =>
  move({
    phases: ['playing'],
    onTurn: true,
    make({ game }: Table<Game>, seat) {
      if (!needsTile(game) || !game.pile.length) throw invalid(NOT_NOW);
      game.players[seat]!.hand.push(game.pile.shift()!);
      game.hasDrawn = true;
      game.last = { seat, kind: 'draw' };
    },
  });

/** `check` refuses a tile that may not be taken. */
export const takeMove = <Game extends TileGame>(
  check?: (table: Table<Game>, seat: number, tile: Tile) => void,
): Move<Game> =>
  move({
    phases: ['playing'],
    onTurn: true,
    make(table: Table<Game>, seat) {
      const { game } = table;
      const { corner } = game.players[seatBefore(table, seat)!]!;
      const tile = corner.at(-1);
      if (!needsTile(game) || !tile) throw invalid(NOT_NOW);
      check?.(table, seat, tile);
      corner.pop();
      game.players[seat]!.hand.push(tile);
      game.hasDrawn = true;
      game.last = { seat, kind: 'take', tile };
    },
  });

export const without = (hand: readonly Tile[], tile: Tile): Tile[] => hand.filter((own) => own !== tile);

/** The tile of a hand with this id. */
export function tileOf({ hand }: TilePlayer, id: number): Tile {
  const tile = hand.find((own) => own.i === id);
  if (!tile) throw invalid(NOT_NOW);
  return tile;
}

/** Reads a list of lists of tile ids. */
export const readGroups = (fields: Fields, name: string): number[][] => {
  const groups = fields.raw(name);
  if (!Array.isArray(groups) || groups.length > ALL) throw invalid(INVALID);
  return groups.map(toIds);
};

export const readTiles = (fields: Fields, name: string): number[] => toIds(fields.raw(name));

function toIds(ids: unknown): number[] {
  if (!Array.isArray(ids) || ids.length > ALL || !ids.every(Number.isInteger)) throw invalid(INVALID);
  return ids as number[];
}

/** These tiles of a hand in their groups, each named once, and what is left of it. */
export function splitHand(
  { hand }: TilePlayer,
  ids: readonly (readonly number[])[],
): { groups: Tile[][]; rest: Tile[] } {
  const left = new Map(hand.map((tile) => [tile.i, tile]));
  const groups = ids.map((group) =>
    group.map((id) => {
      const tile = left.get(id);
      if (!tile || !left.delete(id)) throw invalid(NOT_NOW);
      return tile;
    }),
  );
  return { groups, rest: [...left.values()] };
}

/** As many pairs as there are; okeys pair up with `first`, then with what has no twin. */
export function pairsOf(hand: readonly Tile[], first?: Tile): Tile[][] {
  const pairs: Tile[][] = [];
  const singles: Tile[] = [];
  const wilds = hand.filter((tile) => tile.j);
  for (const tile of hand.filter((own) => !own.j).toSorted(compareTiles)) {
    const twin = singles.at(-1);
    if (twin && isPair([twin, tile])) pairs.push([singles.pop()!, tile]);
    else singles.push(tile);
  }
  singles.sort((a, b) => Number(b === first) - Number(a === first));
  while (wilds.length && wilds.length + singles.length > 1) {
    pairs.push([singles.shift() ?? wilds.pop()!, wilds.pop()!]);
  }
  return pairs;
}

type Shared = 'hand_no' | 'pile' | 'indicator' | 'okey';

export const viewTable = ({ handNo, pile, indicator, okey }: TileGame): Pick<OkeyStateBase, Shared> => ({
  hand_no: handNo,
  pile: pile.length,
  indicator,
  okey,
});

/** Hands lie open once they are over. */
export const viewSeat = (
  { total, hand, corner }: TilePlayer,
  phase: string,
): Pick<OkeySeatBase, 'total' | 'count' | 'discard' | 'discards' | 'history' | 'hand'> => ({
  total,
  count: hand.length,
  discard: corner.at(-1) ?? null,
  discards: corner.length,
  history: corner,
  ...((phase === 'hand_end' || phase === 'game_end') && { hand }),
});

export const viewOwn = (
  { game, players, turn }: Pick<Table<TileGame>, 'game' | 'players' | 'turn'>,
  seat: number,
): Omit<OkeyMeBase, 'seat'> => ({
  hand: game.players[seat]!.hand,
  drawn: turn === seat && game.hasDrawn,
  first_turn: turn === seat && game.isFirstTurn,
  take_from: seatBefore({ players }, seat),
});
