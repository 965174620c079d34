/** Dama: what people see of the table. Squares count from 0, eight to a row, beginning at the left of seat 0. */
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const DAMA_TURN_MS = 40_000;

export interface DamaSeat extends GameSeat {
  men: number;
  kings: number;
  /** Pieces taken from the other one. */
  taken: number;
}

export interface DamaMove {
  /** Where it came from, and every square it landed on. */
  path: number[];
  /** The squares of the pieces it took, in their order. */
  caps: number[];
  promote: boolean;
}

export type DamaEnd = 'pieces' | 'blocked' | 'kings' | 'quiet';

interface DamaMe extends GameMe {
  /** To who is on turn: every path that may be played. */
  legal?: number[][];
  must_capture?: boolean;
}

export interface DamaState extends GameStateBase<DamaSeat, DamaMe> {
  phase: 'lobby' | 'playing' | 'game_end';
  /** 1 is a man and 2 a king of seat 0, negative ones are seat 1's. */
  board: number[];
  plies: number;
  last: DamaMove | null;
  /** Moves without a capture and without a man going forward; at the limit nobody has won. */
  quiet: number;
  quiet_limit: number;
  winner: number | null;
  end?: DamaEnd;
}

/** Whose piece stands there. */
export const pieceOwner = (piece: number): 0 | 1 | null => (piece > 0 ? 0 : piece < 0 ? 1 : null);
