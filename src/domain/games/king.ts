/** King: what people see of the table. */
import type { Suit } from './cards.ts';
import type { TrickMe, TrickSeat, TrickState } from './tricks.ts';

export const KING_CHOICE_MS = 30_000;

/** The game with trumps, then those with penalties. */
export const KING_CONTRACTS = ['koz', 'el_almaz', 'kupa', 'erkek', 'kiz', 'rifki', 'son_iki'] as const;
export type KingContract = (typeof KING_CONTRACTS)[number];
export const KING_PENALTIES = KING_CONTRACTS.slice(1);

export interface KingHandLog {
  hand: number;
  game: KingContract;
  trump: Suit | null;
  chooser: number;
  /** By seat. */
  scores: number[];
}

export interface KingSeat extends TrickSeat {
  /** So many games of each sort they may still choose. */
  koz_left: number;
  ceza_left: number;
  /** Points of this hand so far. */
  score: number;
}

export interface KingState extends TrickState<KingSeat, TrickMe & { choices?: KingContract[] }> {
  phase: 'lobby' | 'choosing' | 'playing' | 'hand_end' | 'game_end';
  hands_total: number;
  chooser: number;
  /** Null until it is chosen. */
  game: KingContract | null;
  /** How often each penalty may be played. */
  limits: { per_game: number };
  /** How often each has been played, the present hand included. */
  used: Partial<Record<KingContract, number>>;
  /** Oldest first. */
  history: KingHandLog[];
  winners: number[];
}
