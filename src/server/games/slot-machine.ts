/** The slot machine itself: its reels, and what they pay. */
import {
  reelWindow,
  SLOT_SCATTER,
  SLOT_WILD,
  type SlotLineWin,
  type SlotSpin,
} from '../../domain/games/slot.ts';
import type { Random } from './engine.ts';

const digits = (text: string): number[] => [...text].map(Number);

export const STRIPS = [
  '24524631470940256031052301261371',
  '76835047146032104532951842012310',
  '71342150340937025841046083162152',
  '54021943253103146801325078026417',
  '45062504125312730291201437064316',
].map(digits);

export const LINES = (
  '11111 00000 22222 01210 21012 00100 22122 10001 12221 10101 ' +
  '12121 01010 21212 01110 21112 11011 11211 00122 22100 02020'
)
  .split(' ')
  .map(digits);

/** For three, four and five in a row, times the line's bet. */
export const PAY = [
  [8, 20, 60],
  [8, 25, 75],
  [10, 30, 80],
  [15, 40, 100],
  [15, 50, 125],
  [25, 100, 300],
  [40, 150, 500],
  [75, 300, 1000],
];
/** By the number of diamonds, times the whole bet. */
export const SCATTER_PAY = [0, 0, 0, 2, 10, 50];
export const FREE_SPINS = [0, 0, 0, 10, 15, 20];
export const FREE_MULT = 3;

const SEVEN = 7;
const FREE_FROM = 3;

export type Result = Pick<
  SlotSpin,
  'stops' | 'grid' | 'lines' | 'win' | 'scatters' | 'scatter_win' | 'award' | 'free' | 'bet'
> & { isJackpot: boolean };

export const spinReels = (random: Random): number[] => STRIPS.map(({ length }) => random(length));

/** What reels that stand like this pay. */
export function resultOf(stops: number[], bet: number, free: boolean): Result {
  const grid = stops.map((stop, reel) => reelWindow(STRIPS[reel]!, stop));
  const times = free ? FREE_MULT : 1;
  const lines = LINES.flatMap((rows, line): SlotLineWin[] => {
    const row = rows.map((place, reel) => grid[reel]![place]!);
    const sym = row[0]!;
    const end = row.findIndex((other) => other !== sym && other !== SLOT_WILD);
    const count = end < 0 ? row.length : end;
    const pay = PAY[sym]?.[count - FREE_FROM];
    return pay ? [{ line, count, sym, amount: (pay * times * bet) / LINES.length }] : [];
  });
  const scatters = grid.flat().filter((sym) => sym === SLOT_SCATTER).length;
  const scatter_win = SCATTER_PAY[scatters]! * bet * times;
  return {
    stops,
    grid,
    lines,
    win: lines.reduce((sum, { amount }) => sum + amount, scatter_win),
    scatters,
    scatter_win,
    award: FREE_SPINS[scatters]!,
    free,
    bet,
    isJackpot: lines.some(({ sym, count }) => sym === SEVEN && count === grid.length),
  };
}

/** How long the reels turn. With two diamonds on the table each further reel keeps people waiting. */
export function reelTimes(grid: readonly number[][], turbo: boolean): number[] {
  const usual = turbo ? [300, 360, 420, 480, 540] : [800, 1050, 1300, 1550, 1800];
  let diamonds = 0;
  let longer = 0;
  return usual.map((ms, reel) => {
    if (diamonds >= 2) longer += turbo ? 400 : 900;
    diamonds += grid[reel]!.filter((sym) => sym === SLOT_SCATTER).length;
    return ms + longer;
  });
}
