/** Emlak Kralı: the board that server and page read, and the amounts and times that both keep to. */

type EmlakSquareKind =
  | 'start'
  | 'city'
  | 'transport'
  | 'company'
  | 'chance'
  | 'tax'
  | 'jail'
  | 'festival'
  | 'travel';

interface EmlakSquare {
  kind: EmlakSquareKind;
  /** 0 to 7 for cities, 8 for transport, 9 for companies. */
  group?: number;
  price?: number;
  /** What one house costs. */
  house?: number;
  /** Without a house, with one to four, with a hotel. */
  rent?: readonly number[];
  tax?: number;
}

export const EMLAK_MAX_SEATS = 6;
export const EMLAK_SALARY = 200;
/** Instead of the salary, for whom the dice lead exactly to the start. */
export const EXACT_START_BONUS = 300;
export const JAIL_FINE = 50;
export const JAIL_SQUARE = 10;
const FESTIVAL_SQUARE = 20;
export const TRAVEL_SQUARE = 30;
export const TRANSPORT_GROUP = 8;
export const COMPANY_GROUP = 9;
/** A hotel; below it stands the number of houses. */
export const HOTEL = 5;

/** How long everybody sees it; the server waits as long. */
export const DICE_ROLL_MS = 800;
export const TOKEN_HOP_MS = 170;
export const JAIL_MOVE_MS = 700;
export const TRAVEL_MOVE_MS = 900;
export const CHANCE_CARD_MS = 2400;

/** By how many of them one player holds. */
export const TRANSPORT_RENT = [25, 50, 100, 200] as const;
export const COMPANY_FACTOR = [4, 10] as const;

const citySquare = (group: number, price: number, house: number, rent: readonly number[]): EmlakSquare => ({
  kind: 'city',
  group,
  price,
  house,
  rent,
});
const CHANCE: EmlakSquare = { kind: 'chance' };
const TRANSPORT: EmlakSquare = { kind: 'transport', group: TRANSPORT_GROUP, price: 200 };
const COMPANY: EmlakSquare = { kind: 'company', group: COMPANY_GROUP, price: 150 };

/** In walking order. */
export const EMLAK_BOARD: readonly EmlakSquare[] = [
  { kind: 'start' },
  citySquare(0, 60, 50, [2, 10, 30, 90, 160, 250]),
  CHANCE,
  citySquare(0, 60, 50, [4, 20, 60, 180, 320, 450]),
  { kind: 'tax', tax: 200 },
  TRANSPORT,
  citySquare(1, 100, 50, [6, 30, 90, 270, 400, 550]),
  CHANCE,
  citySquare(1, 100, 50, [6, 30, 90, 270, 400, 550]),
  citySquare(1, 120, 50, [8, 40, 100, 300, 450, 600]),
  { kind: 'jail' },
  citySquare(2, 140, 100, [10, 50, 150, 450, 625, 750]),
  COMPANY,
  citySquare(2, 140, 100, [10, 50, 150, 450, 625, 750]),
  citySquare(2, 160, 100, [12, 60, 180, 500, 700, 900]),
  TRANSPORT,
  citySquare(3, 180, 100, [14, 70, 200, 550, 750, 950]),
  CHANCE,
  citySquare(3, 180, 100, [14, 70, 200, 550, 750, 950]),
  citySquare(3, 200, 100, [16, 80, 220, 600, 800, 1000]),
  { kind: 'festival' },
  citySquare(4, 220, 150, [18, 90, 250, 700, 875, 1050]),
  CHANCE,
  citySquare(4, 220, 150, [18, 90, 250, 700, 875, 1050]),
  citySquare(4, 240, 150, [20, 100, 300, 750, 925, 1100]),
  TRANSPORT,
  citySquare(5, 260, 150, [22, 110, 330, 800, 975, 1150]),
  citySquare(5, 260, 150, [22, 110, 330, 800, 975, 1150]),
  COMPANY,
  citySquare(5, 280, 150, [24, 120, 360, 850, 1025, 1200]),
  { kind: 'travel' },
  citySquare(6, 300, 200, [26, 130, 390, 900, 1100, 1275]),
  citySquare(6, 300, 200, [26, 130, 390, 900, 1100, 1275]),
  CHANCE,
  citySquare(6, 320, 200, [28, 150, 450, 1000, 1200, 1400]),
  TRANSPORT,
  CHANCE,
  citySquare(7, 350, 200, [35, 175, 500, 1100, 1300, 1500]),
  { kind: 'tax', tax: 100 },
  citySquare(7, 400, 200, [50, 200, 600, 1400, 1700, 2000]),
];

type ChanceCard =
  | { does: 'walk'; to: number }
  | { does: 'back'; steps: number }
  | { does: 'gain' | 'pay' | 'collect' | 'treat'; amount: number }
  | { does: 'repair'; house: number; hotel: number }
  | { does: 'transport' | 'jail' | 'keep' };

/** By number. "collect" takes from everybody, "treat" gives to everybody, "keep" leads out of jail later. */
export const CHANCE_CARDS: readonly ChanceCard[] = [
  { does: 'walk', to: 0 },
  { does: 'walk', to: 39 },
  { does: 'transport' },
  { does: 'back', steps: 3 },
  { does: 'jail' },
  { does: 'keep' },
  { does: 'gain', amount: 200 },
  { does: 'gain', amount: 150 },
  { does: 'pay', amount: 50 },
  { does: 'collect', amount: 25 },
  { does: 'treat', amount: 50 },
  { does: 'repair', house: 25, hotel: 100 },
  { does: 'repair', house: 40, hotel: 115 },
  { does: 'walk', to: FESTIVAL_SQUARE },
  { does: 'walk', to: TRAVEL_SQUARE },
  { does: 'pay', amount: 100 },
  { does: 'gain', amount: 100 },
  { does: 'gain', amount: 60 },
  { does: 'pay', amount: 80 },
  { does: 'gain', amount: 40 },
];

const GROUPS: readonly (readonly number[])[] = Array.from({ length: 10 }, (_, group) =>
  EMLAK_BOARD.flatMap((square, sq) => (square.group === group ? sq : [])),
);

/** The squares of a group in board order. */
export const groupSquares = (group: number): readonly number[] => GROUPS[group] ?? [];

/** 0 for what nobody can buy. */
export const squarePrice = (sq: number): number => EMLAK_BOARD[sq]?.price ?? 0;

export const mortgageValue = (sq: number): number => Math.floor(squarePrice(sq) / 2);

/** The mortgage and a tenth of it, rounded up to tens. In whole numbers: 110 must not become 120. */
export const unmortgageCost = (sq: number): number => Math.ceil((mortgageValue(sq) * 11) / 100) * 10;

/** How long a pawn's move is to be seen, its dice included. */
export function moveMs({ kind, steps }: { kind: string; steps: number }): number {
  if (kind === 'jail') return JAIL_MOVE_MS;
  if (kind === 'travel') return TRAVEL_MOVE_MS;
  return (kind === 'roll' ? DICE_ROLL_MS : 0) + Math.abs(steps) * TOKEN_HOP_MS;
}
