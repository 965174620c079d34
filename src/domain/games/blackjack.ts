/** Blackjack: what people see of the table. */
import type { Id } from '../records.ts';
import type { Card, CardCode } from './cards.ts';
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const BLACKJACK_TURN_MS = 20_000;

export type BlackjackMode = 'match' | 'free';
export type BlackjackOutcome = 'blackjack' | 'win' | 'push' | 'lose' | 'bust' | 'surrender';

export interface BlackjackHand {
  cards: CardCode[];
  /** The best one; `soft` while an ace counts eleven in it. */
  total: number;
  soft: boolean;
  bet: number;
  doubled: boolean;
  /** Nothing more can be done with it. */
  done: boolean;
  /** Made by a split. */
  split: boolean;
  /** Once the round is settled. */
  outcome?: BlackjackOutcome;
  /** What came back, the stake included. */
  payout?: number;
}

export interface BlackjackSeat extends GameSeat {
  /** Staked on the round, all hands together; 0 for none. */
  bet: number;
  insurance: number;
  balance: number;
  /** The bet is confirmed. */
  ready: boolean;
  in_round: boolean;
  /** The hand in play. */
  active?: number;
  hands?: BlackjackHand[];
  /** A single hand may also stand on the seat itself. */
  cards?: CardCode[];
  total?: number;
  soft?: boolean;
  doubled?: boolean;
  done?: boolean;
  outcome?: BlackjackOutcome;
  payout?: number;
}

interface BlackjackMe extends GameMe {
  /** A bet is still part of it until the cards are dealt. */
  balance?: number;
  bonus_ready?: boolean;
  /** A decision about insurance is open; with a blackjack it is about even money. */
  can_insure?: boolean;
  even_money?: boolean;
  insurance_cost?: number;
  can_double?: boolean;
  can_split?: boolean;
  can_surrender?: boolean;
  last_bet?: number;
  /** While the last result stands: already put down for the next round. */
  next_bet?: number;
}

export interface BlackjackState extends GameStateBase<BlackjackSeat, BlackjackMe> {
  phase: 'waiting' | 'betting' | 'dealing' | 'insurance' | 'playing' | 'dealer' | 'settled';
  mode?: BlackjackMode;
  /** With so many chips a match is won. */
  target?: number;
  targets?: number[];
  champion?: Id | null;
  /** What can be put down at once. */
  chips: number[];
  min_bet: number;
  max_bet: number;
  start_chips?: number;
  daily_bonus?: number;
  shoe_total?: number;
  /** Cards left; with `cut` of them all are shuffled. */
  shoe?: number;
  cut?: number;
  discards?: number;
  /** Rises with each shuffle. */
  shuffles?: number;
  /** `total` counts only what lies open. */
  dealer: { cards: CardCode[]; total: number; open: boolean };
}

/** The best total of some cards; closed ones count nothing. */
export function countCards(cards: readonly CardCode[]): { total: number; soft: boolean } {
  const open = cards.filter((card): card is Card => card !== '?');
  const low = open.reduce((sum, card) => sum + cardValue(card), 0);
  const soft = low <= 11 && open.some((card) => card[0] === 'A');
  return { total: low + (soft ? 10 : 0), soft };
}

/** An ace is one. */
export const cardValue = (card: Card): number => ('TJQK'.includes(card[0]!) ? 10 : Number(card[0]) || 1);
