/** Satranç: what people see of the table, and how squares are named. */
import type { AnyGameState, GameMe, GameSeat } from './common.ts';

export const FIRST_MOVE_MS = 30_000;

export type ChessColor = 'w' | 'b';
export type ChessWish = 'white' | 'black' | 'random';
export type PromotionPiece = 'q' | 'r' | 'b' | 'n';

/** From the square of a piece to where it can go. */
export type ChessTargets = Record<string, string[]>;

export interface ChessSeat extends GameSeat {
  /** From the start on. */
  color?: ChessColor;
  pref: ChessWish;
}

interface ChessMe extends GameMe {
  color?: ChessColor | null;
  legal?: ChessTargets;
  can_offer?: boolean;
}

export type ChessEnd =
  | 'checkmate'
  | 'resign'
  | 'timeout'
  | 'timeout_draw'
  | 'stalemate'
  | 'repetition'
  | 'fifty'
  | 'material'
  | 'agreement'
  | 'aborted';

export interface ChessResult {
  reason: ChessEnd;
  winner: ChessColor | null;
}

export interface SatrancState extends AnyGameState<ChessSeat, ChessMe> {
  phase: 'lobby' | 'playing' | 'game_end';
  /** a1, b1 … h8: "." is empty, capitals are white. */
  board: string;
  turn: ChessColor;
  turn_seat: number | null;
  /** As they are written, one for each half-move. */
  moves: string[];
  last: { from: string; to: string } | null;
  /** Where the king in check stands. */
  check: string | null;
  /** What each side has taken. */
  captured: Record<ChessColor, string[]>;
  /** Milliseconds left, and whose clock runs; none does during the first moves. */
  clocks: Record<ChessColor, number> & { running: ChessColor | null; first_move: boolean };
  /** Minutes and the seconds that each move adds. */
  tc: string;
  controls: string[];
  draw_offer: ChessColor | null;
  draw_declined: ChessColor | null;
  result: ChessResult | null;
}

export const PIECE_VALUES: Record<string, number> = { p: 1, n: 3, b: 3, r: 5, q: 9, k: 0 };

export const chessSquareIndex = (name: string): number =>
  (name.charCodeAt(1) - 49) * 8 + (name.charCodeAt(0) - 97);

export const chessSquareName = (index: number): string => `${'abcdefgh'[index & 7]}${(index >> 3) + 1}`;
