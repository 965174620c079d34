/** Emlak Kralı: who owns what, what it earns and what can be done with it. Plain rules over the game's memory. */
import {
  COMPANY_FACTOR,
  EMLAK_BOARD,
  groupSquares,
  HOTEL,
  mortgageValue,
  squarePrice,
  TRANSPORT_RENT,
  unmortgageCost,
} from '../../domain/games/emlak-board.ts';
import type {
  EmlakAuction,
  EmlakCardDraw,
  EmlakCell,
  EmlakDebt,
  EmlakLogEntry,
  EmlakManageEntry,
  EmlakMove,
  EmlakOptions,
  EmlakStanding,
  EmlakStep,
  EmlakTrade,
} from '../../domain/games/emlak.ts';

export interface Player {
  cash: number;
  pos: number;
  /** Failed tries; null when free. */
  jail: number | null;
  jailCards: number;
  isBankrupt: boolean;
}

type Cell = Omit<EmlakCell, 'r'>;

export interface Emlak extends EmlakOptions {
  step: EmlakStep;
  players: Player[];
  /** Null for squares that nobody can own. */
  cells: (Cell | null)[];
  festival: number | null;
  pot: number;
  dice: [number, number] | null;
  rolls: number;
  move: EmlakMove | null;
  moves: number;
  /** Doubles in a row. */
  doubles: number;
  again: boolean;
  auction: EmlakAuction | null;
  trade: Omit<EmlakTrade, 'ms'> | null;
  /** Seconds that were left of the turn when the offer came. */
  turnLeft: number;
  /** Offers made in this turn; all with their counter-offers, as long as the table lives. */
  offers: number;
  traded: number;
  /** `sq`: a rent. `isFine`: leads out of jail, and on by the dice. */
  debt: (EmlakDebt & { sq?: number; isFine?: boolean }) | null;
  card: EmlakCardDraw | null;
  deck: number[];
  /** The card that led here doubles the rent. */
  isRentDoubled: boolean;
  log: EmlakLogEntry[];
  /** These count as long as the table lives: entries of the log, cards. */
  logged: number;
  drawn: number;
  /** The turn's time has run out: a computer plays it to its end. */
  isLate: boolean;
  /** Who had the first turn; rounds of turns since then. */
  first: number;
  lap: number;
  isLastLap: boolean;
  /** The lap of the last offer for a square, by who made it, to whom, and for what. */
  asked: Record<string, number>;
  /** Bankrupt seats in their order. */
  fallen: number[];
  standings: EmlakStanding[];
}

export const newCells = (): Emlak['cells'] =>
  EMLAK_BOARD.map(({ price }) => (price ? { o: null, l: 0, m: false } : null));

export const newPlayer = (cash: number): Player => ({
  cash,
  pos: 0,
  jail: null,
  jailCards: 0,
  isBankrupt: false,
});

export const squaresOf = ({ cells }: Pick<Emlak, 'cells'>, seat: number): number[] =>
  cells.flatMap((cell, sq) => (cell?.o === seat ? sq : []));

export const holdsGroup = ({ cells }: Pick<Emlak, 'cells'>, seat: number, group: number): boolean =>
  groupSquares(group).every((sq) => cells[sq]!.o === seat);

/** Somebody has built in the square's group. */
export const isGroupBuilt = ({ cells }: Pick<Emlak, 'cells'>, sq: number): boolean =>
  groupSquares(EMLAK_BOARD[sq]!.group!).some((other) => cells[other]!.l > 0);

/** What a square earns now; for a company what the dice are multiplied by. */
export function rentOf({ cells, festival }: Pick<Emlak, 'cells' | 'festival'>, sq: number): number {
  const cell = cells[sq];
  if (!cell || cell.o === null || cell.m) return 0;
  const { kind, group, rent } = EMLAK_BOARD[sq]!;
  const squares = groupSquares(group!);
  const held = squares.filter((other) => cells[other]!.o === cell.o).length;
  if (kind === 'transport') return TRANSPORT_RENT[held - 1]!;
  if (kind === 'company') return COMPANY_FACTOR[held - 1]!;
  const isWhole = held === squares.length;
  return rent![cell.l]! * (isWhole && cell.l === 0 ? 2 : 1) * (festival === sq ? 2 : 1);
}

/** What the rules allow an owner here, whatever it costs. */
export function optionsAt({ cells }: Pick<Emlak, 'cells'>, sq: number): Omit<EmlakManageEntry, 'sq'> {
  const cell = cells[sq]!;
  const { group, house } = EMLAK_BOARD[sq]!;
  const all = groupSquares(group!).map((other) => cells[other]!);
  const levels = all.map(({ l }) => l);
  const isWhole = house !== undefined && all.every(({ o, m }) => o === cell.o && !m);
  const isBuilt = levels.some((level) => level > 0);
  return {
    build: isWhole && cell.l < HOTEL && cell.l === Math.min(...levels),
    sell: cell.l > 0 && cell.l === Math.max(...levels),
    mortgage: !cell.m && !isBuilt,
    unmortgage: cell.m,
  };
}

export const housePrice = (sq: number): number => EMLAK_BOARD[sq]!.house ?? 0;

/** Cash, prices (half while mortgaged) and what the buildings have cost. */
export const worthOf = (game: Pick<Emlak, 'cells' | 'players'>, seat: number): number =>
  squaresOf(game, seat).reduce((sum, sq) => {
    const { l, m } = game.cells[sq]!;
    return sum + (m ? mortgageValue(sq) : squarePrice(sq)) + l * housePrice(sq);
  }, game.players[seat]!.cash);

export type Deed = 'build' | 'sell' | 'mortgage' | 'unmortgage';

/** Negative when it brings money in. */
export const costOf = (deed: Deed, sq: number): number =>
  ({
    build: housePrice(sq),
    sell: -housePrice(sq) / 2,
    mortgage: -mortgageValue(sq),
    unmortgage: unmortgageCost(sq),
  })[deed];

export function doDeed({ cells, players }: Pick<Emlak, 'cells' | 'players'>, deed: Deed, sq: number): void {
  const cell = cells[sq]!;
  players[cell.o!]!.cash -= costOf(deed, sq);
  if (deed === 'build') cell.l++;
  else if (deed === 'sell') cell.l--;
  else cell.m = deed === 'mortgage';
}

/** The next thing to sell or mortgage for money: what earns least. */
export function leastNeeded(game: Emlak, seat: number): { deed: Deed; sq: number } | undefined {
  const choices = squaresOf(game, seat).flatMap((sq) => {
    const { sell, mortgage } = optionsAt(game, sq);
    return sell || mortgage ? { sq, deed: sell ? ('sell' as const) : ('mortgage' as const) } : [];
  });
  // A company's factor is worth about seven times as much.
  const earns = (sq: number) => rentOf(game, sq) * (EMLAK_BOARD[sq]!.kind === 'company' ? 7 : 1);
  return choices.toSorted((a, b) => earns(a.sq) - earns(b.sq))[0];
}
