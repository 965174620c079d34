/** Pişti: what people see of the table. */
import type { Card } from './cards.ts';
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const PISTI_TURN_MS = 20_000;

export interface PistiSeat extends GameSeat {
  total: number;
  /** Cards in hand; cards and pişti points taken in this round. */
  hand: number;
  captured: number;
  pisti: number;
  /** Once the round is over. */
  round?: PistiRound;
}

export interface PistiRound {
  /** Cards taken, and whether they are the most. */
  cards: number;
  majority: boolean;
  aces: number;
  jacks: number;
  /** These two in points. */
  two_clubs: number;
  ten_diamonds: number;
  /** One with jacks counts twice. */
  pisti: number;
  sum: number;
}

export interface PistiPlay {
  seat: number;
  card: Card;
  /** Cards taken, the played one included. */
  captured: number;
  /** 10 or 20 points. */
  pisti: number;
}

export interface PistiState extends GameStateBase<PistiSeat, GameMe & { hand?: Card[] }> {
  phase: 'lobby' | 'playing' | 'round_end' | 'game_end';
  /** Cards left. */
  deck: number;
  /** The top card is the last open one. */
  pile: { hidden: number; open: Card[]; count: number };
  last: PistiPlay | null;
  paused: boolean;
  round: number;
  target: number;
  winner: number | null;
}
