/** Texas Hold’em: what people see of the table. */
import type { Card, CardCode } from './cards.ts';
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

/** From the lowest to the highest. */
export const POKER_HANDS = [
  'high_card',
  'pair',
  'two_pair',
  'trips',
  'straight',
  'flush',
  'full_house',
  'quads',
  'straight_flush',
  'royal_flush',
] as const;

export type PokerHand = (typeof POKER_HANDS)[number];
export type PokerMode = 'match' | 'free';
export type PokerMove = 'fold' | 'check' | 'call' | 'bet' | 'raise' | 'all_in';
export type PokerStreet = 'preflop' | 'flop' | 'turn' | 'river';

export interface PokerSeat extends GameSeat {
  /** Chips in front, and bet in this round. */
  stack: number;
  bet: number;
  last: PokerMove | null;
  cards: CardCode[];
  /** The cards lie open for all. */
  shown: boolean;
  folded: boolean;
  in_hand: boolean;
  all_in: boolean;
  /** Won or lost in the hand that is over. */
  net: number;
  /** From the flop on, where the cards are known. */
  hand: { name: PokerHand; best: Card[] } | null;
}

interface PokerMe extends GameMe {
  to_call?: number;
  /** What a bet or raise may go to; the most is all in. */
  min_to?: number;
  max_to?: number;
  can_check?: boolean;
  can_raise?: boolean;
  can_rebuy?: boolean;
  /** All chips that one owns; null in a match. */
  wallet?: number | null;
}

/** One payment at the end of a hand. */
export interface PokerResult {
  winners: number[];
  amount: number;
  /** Chips that nobody has matched go back. */
  refund: boolean;
  /** Where hands were compared. */
  hand?: PokerHand;
}

export interface PokerState extends GameStateBase<PokerSeat, PokerMe> {
  /** "runout": the rest of the board is dealt, and nobody can bet any more. */
  phase: 'lobby' | 'betting' | 'runout' | 'showdown' | 'game_end';
  mode: PokerMode;
  blinds: { small: number; big: number };
  blind_options: readonly (readonly [small: number, big: number])[];
  /** For matches. */
  rebuy: boolean;
  max_rebuys: number;
  start_chips: number;
  /** 0 before the first. */
  hand_no: number;
  street: PokerStreet;
  board: Card[];
  /** All chips bet in the hand. */
  pot: number;
  /** Without the running round; the main pot first. */
  pots: { amount: number }[];
  current_bet: number;
  button: number | null;
  turn_ms: number;
  paused: boolean;
  uncontested: boolean;
  results: PokerResult[];
  winner: number | null;
}
