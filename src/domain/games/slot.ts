/** Slot machines: what people see of the hall. */
import type { Id } from '../records.ts';
import type { Card } from './cards.ts';
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

/** Symbols are numbers: 0 to 7 pay on lines, then come these two. */
export const SLOT_WILD = 8;
export const SLOT_SCATTER = 9;
export const SLOT_REELS = 5;
export const SLOT_ROWS = 3;

/** The symbols in the window, from top to bottom, when the strip stands at this place. */
export const reelWindow = (strip: readonly number[], stop: number): number[] =>
  Array.from({ length: SLOT_ROWS }, (_, row) => strip[(stop + row) % strip.length]!);

export interface SlotLineWin {
  line: number;
  /** In a row from the first reel on. */
  count: number;
  sym: number;
  amount: number;
}

export interface SlotSpin {
  id: number;
  /** The place on each strip that stands in the top row. */
  stops: number[];
  /** How long each reel turns. */
  reel_ms: number[];
  /** Each reel's symbols from top to bottom. */
  grid: number[][];
  lines: SlotLineWin[];
  /** Without the jackpot. */
  win: number;
  jackpot: number;
  scatters: number;
  scatter_win: number;
  /** Free spins won. */
  award: number;
  /** What the balance contains of it already. */
  credited: number;
  free: boolean;
  bet: number;
}

export type SlotStage = 'ready' | 'gamble' | 'fs_intro' | 'free' | 'fs_outro';
export type SlotPick = 'red' | 'black' | 'h' | 'd' | 's' | 'c';

export interface SlotGamble {
  /** Rises with each card. */
  draws: number;
  /** Right guesses on this win. */
  steps: number;
  can: boolean;
  can_suit: boolean;
  /** Newest first. */
  history: { card: Card; won: boolean }[];
}

export interface SlotSeat extends GameSeat {
  balance: number;
  bet: number;
  stage: SlotStage;
  last: SlotSpin | null;
  /** The series of free spins; `left` is without the one that is running. */
  free: { won: number; total: number; left: number };
  /** A win on offer. */
  pending: number;
  /** What the last win finally paid, once it is collected or gambled. */
  paid?: number;
  /** Automatic spins left; below 0 without an end. */
  auto: number;
  turbo: boolean;
  gamble: SlotGamble;
}

export interface SlotFeedEntry {
  /** Newer ones have higher ids. */
  id: number;
  user: Id;
  kind: 'jackpot' | 'free' | 'retrigger' | 'free_total' | 'gamble' | 'big';
  /** Chips, or the number of free spins. */
  amount: number;
  bet: number;
}

export interface SlotState extends GameStateBase<
  SlotSeat,
  GameMe & { balance?: number; bonus_ready?: boolean }
> {
  strips: number[][];
  /** For each reel the row that the line crosses. */
  lines: number[][];
  /** For each symbol what three, four and five pay, times the line's bet. */
  pay: number[][];
  /** By the number of diamonds, times the whole bet. */
  scatter_pay: number[];
  free_spins: number[];
  free_mult: number;
  bets: number[];
  /** 0 has no end. */
  auto_counts: number[];
  jackpot: number;
  /** From this bet on all of the jackpot is won. */
  jackpot_full_bet: number;
  gamble_steps: number;
  daily_bonus: number;
  start_chips: number;
  /** Newest first. */
  feed: SlotFeedEntry[];
}
