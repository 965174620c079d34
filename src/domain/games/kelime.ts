/** Kelime Avı: what people see of the table. */
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const KELIME_LETTERS = 5;
/** Guesses for one word. */
export const KELIME_ROWS = 6;
export const KELIME_SEATS = 6;

/** The letters that words consist of; each has its capital at the same place. */
export const TR_LOWER = 'abcçdefgğhıijklmnoöprsştuüvyz';
export const TR_UPPER = 'ABCÇDEFGĞHIİJKLMNOÖPRSŞTUÜVYZ';

/** Of a letter: 2 stands in its right place, 1 belongs elsewhere, 0 isn't in the word. */
export type KelimeMark = 0 | 1 | 2;

export interface KelimeRow {
  word: string;
  marks: KelimeMark[];
}

/** The best that is known of each letter. */
export type LetterMarks = Partial<Record<string, KelimeMark>>;

/** Everybody on a board of their own, or all on one in turns. */
export type KelimeMode = 'race' | 'coop';

export interface KelimeSeat extends GameSeat {
  /** Of this round, without the letters. */
  rows: KelimeMark[][];
  tries: number;
  solved: boolean;
  solved_ms: number | null;
  /** The first to solve this round's word. */
  first: boolean;
  /** Solved, or out of guesses. */
  done: boolean;
  points: number;
  total: number;
}

interface KelimeMe extends GameMe {
  /** In a race. */
  guesses?: KelimeRow[];
  keyboard?: LetterMarks;
  /** `n` grows with each guess that is no word. */
  reject?: { n: number };
  solved?: boolean;
  done?: boolean;
}

export interface KelimeState extends GameStateBase<KelimeSeat, KelimeMe> {
  phase: 'lobby' | 'playing' | 'round_end' | 'game_end';
  mode: KelimeMode;
  round: number;
  rounds_total: number;
  rounds_options: readonly number[];
  /** Seconds of a round in a race. */
  time: number;
  time_options: readonly number[];
  /** Only words of the dictionary are taken. */
  dict: boolean;
  /** Until the round begins. */
  starting_ms: number | null;
  /** The length of a turn on the shared board. */
  turn_ms: number;
  shared: (KelimeRow & { seat: number })[];
  /** What the seat on turn is typing. */
  draft: string | null;
  /** Words found together. */
  coop_wins: number;
  /** Once the round is over. */
  answer: string | null;
  /** All of them, at the end. */
  words: string[];
  /** In a race, once the round is over: the best first. */
  standings: number[] | null;
}

export const isSolved = (marks: readonly KelimeMark[] | undefined): boolean =>
  marks !== undefined && marks.every((mark) => mark === 2);
