/** What the states of all game tables have in common. Page and server agree on them here. */
import type { Id } from '../records.ts';

/** How well a computer plays. */
export type BotLevel = 'easy' | 'normal';

/** Somebody at a table; each game adds its own fields. */
export interface GameSeat {
  /** "bot:" and a number for a computer. */
  user: Id;
  /** Only while a computer holds the seat. */
  bot?: BotLevel;
  /** A computer plays for somebody who isn't there. */
  away?: boolean;
  /** Plays from the next hand on. */
  waiting?: boolean;
}

/** What only the recipient gets to know. Games add optional fields: spectators have none. */
export interface GameMe {
  /** Null for spectators. */
  seat: number | null;
}

/** Fields whose names end in `_ms` and that count down are meant from the moment of sending. */
export interface AnyGameState<Seat extends GameSeat = GameSeat, Me extends GameMe = GameMe> {
  phase: string;
  seats: (Seat | null)[];
  me: Me;
  /** Left of the current time limit. */
  deadline_ms?: number;
}

export interface GameStateBase<
  Seat extends GameSeat = GameSeat,
  Me extends GameMe = GameMe,
> extends AnyGameState<Seat, Me> {
  /** The seat that has to move. */
  turn: number | null;
}

const END_PHASES: readonly string[] = ['game_end', 'match_end', 'end'];

/** The whole game is over, not only a hand of it. */
export const isGameOver = ({ phase }: { phase: string }): boolean => END_PHASES.includes(phase);

export const BOT_PREFIX = 'bot:';
export const isBotId = (userId: Id): boolean => userId.startsWith(BOT_PREFIX);
