/** Batak: what people see of the table. */
import type { Suit } from './cards.ts';
import type { TrickMe, TrickSeat, TrickState } from './tricks.ts';

export const BATAK_TRUMP_MS = 20_000;

export type BatakGoal = 'hands' | 'points';

export interface BatakBid {
  seat: number;
  n: number;
}

export interface BatakHandLog {
  hand: number;
  bidder: number;
  bid: number;
  trump: Suit;
  /** The bidder's side has taken as many tricks as they bid. */
  made: boolean;
  /** By seat; partners have the same scores. */
  tricks: number[];
  scores: number[];
}

export interface BatakSeat extends TrickSeat {
  /** Without pairs null. */
  team: 0 | 1 | null;
  /** The last one of this auction. */
  bid: number | null;
  passed: boolean;
}

export interface BatakState extends TrickState<BatakSeat, TrickMe & { must_bid?: boolean }> {
  phase: 'lobby' | 'bidding' | 'trump' | 'playing' | 'hand_end' | 'game_end';
  /** Seats 0 and 2 play against 1 and 3. */
  teams: boolean;
  /** The game ends after `target` hands, or when somebody has so many points. */
  goal: BatakGoal;
  target: number;
  options: Record<BatakGoal, readonly number[]>;
  min_bid: number;
  max_bid: number;
  /** The highest bid, then the contract. */
  high: BatakBid | null;
  /** Oldest first. */
  history: BatakHandLog[];
  winners: number[];
}
