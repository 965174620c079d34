/** Batak and king: what people see of a table where tricks are taken. */
import type { Card, Suit } from './cards.ts';
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const TRICK_CARD_MS = 25_000;

/** One card on a trick. */
export interface TrickPlay {
  seat: number;
  card: Card;
}

export interface TakenTrick {
  /** In play order. */
  cards: TrickPlay[];
  winner: number;
}

export interface TrickSeat extends GameSeat {
  /** Cards in hand; tricks taken in this hand; points of the game. */
  count: number;
  tricks: number;
  total: number;
}

export interface TrickMe extends GameMe {
  /** In the order in which they are held. */
  hand?: Card[];
  /** What may be played now; empty when it is somebody else's turn. */
  legal?: Card[];
}

export interface TrickState<
  Seat extends TrickSeat = TrickSeat,
  Me extends TrickMe = TrickMe,
> extends GameStateBase<Seat, Me> {
  /** In play order. A full one stays for a moment; nobody is on turn then. */
  trick: TrickPlay[];
  /** Who takes the full trick on the table. */
  won_by: number | null;
  last_trick: TakenTrick | null;
  tricks_done: number;
  /** From 1; 0 in the lobby. */
  hand_no: number;
  trump: Suit | null;
  /** The suit that may not be led before has been played. */
  broken: boolean;
}
