/** Çiz ve Tahmin Et: what people see of the table. */
import type { Id } from '../records.ts';
import type { AnyGameState, GameMe, GameSeat } from './common.ts';

export const CIZ_CHOOSE_MS = 15_000;
export const CIZ_GUESS_MAX = 60;

/**
 * One line of a drawing: the colour's number, the size's number, then x and y of each point, in thousandths of the
 * board's width and height. A single point is a dot.
 */
export type Stroke = number[];

export const strokePointCount = (stroke: Stroke): number => Math.max(0, (stroke.length - 2) / 2);

/** The colour number that takes colour away. */
export const CIZ_ERASER = 12;

/** So many points come in one move at most. */
export const CIZ_CHUNK_POINTS = 300;

export interface CizSeat extends GameSeat {
  score: number;
  /** Won in this turn. */
  turn_points: number;
  drawing: boolean;
  guessed: boolean;
}

interface CizMe extends GameMe {
  drawing?: boolean;
  guessed?: boolean;
}

export interface CizChoice {
  word: string;
  /** 0 is easy, 2 hard. */
  level: number;
}

export interface CizFeedEntry {
  id: number;
  /** "close" only its writer gets, "inner" only those who know the word. */
  kind: 'correct' | 'close' | 'inner' | 'chat';
  user: Id;
  text?: string;
}

export interface CizState extends AnyGameState<CizSeat, CizMe> {
  phase: 'lobby' | 'choosing' | 'drawing' | 'reveal' | 'game_end';
  drawer: number | null;
  turn_id: number;
  /** Only for those who may know it. */
  word?: string;
  /** For everybody while it is drawn: "_" for a hidden letter. */
  mask?: string;
  /** For the drawer. */
  choices?: CizChoice[];
  /** While `turn_id` and `rev` stay the same this only grows at its end. */
  strokes: Stroke[];
  rev: number;
  /** Points that lie there, and how many can. */
  ink: number;
  ink_max: number;
  draw_secs: number;
  time_options: readonly number[];
  round: number;
  rounds_total: number;
  rounds_options: readonly number[];
  /** Why the turn is over. */
  reason?: 'all' | 'left' | 'time';
  /** Oldest first. */
  feed: CizFeedEntry[];
  winners: number[];
}
