/** Tavla: what people see of the table. Points count from 0; seat 0 goes down to 0, seat 1 up to 23. */
import type { GameMe, GameSeat, GameStateBase } from './common.ts';

export const TAVLA_TURN_MS = 30_000;

/** Where a step begins on the bar, and where it ends off the board. */
export const TAVLA_BAR = 24;
export const TAVLA_OFF = 25;

export type Dice = [number, number];

export interface TavlaStep {
  from: number;
  to: number;
  /** It sent a checker to the bar. */
  hit: boolean;
}

export interface TavlaSeat extends GameSeat {
  pips: number;
  off: number;
  /** Of the match. */
  score: number;
}

/** From a point or the bar to where its checkers can go. */
export type TavlaTargets = Record<string, number[]>;

interface TavlaMe extends GameMe {
  /** With one die, the larger one first. */
  legal?: TavlaTargets;
  /** With several dice too. */
  reach?: TavlaTargets;
  can_undo?: boolean;
  can_confirm?: boolean;
}

export interface TavlaState extends GameStateBase<TavlaSeat, TavlaMe> {
  phase: 'lobby' | 'playing' | 'hand_end' | 'match_end';
  stage: 'roll' | 'move' | 'done';
  /** The opening throw lies there: each seat's die. */
  paused: boolean;
  opening: Dice | null;
  dice: Dice | null;
  left: number[];
  no_move: boolean;
  rolls: number;
  /** Checkers of seat 0, negative ones are seat 1's. */
  board: number[];
  bar: [number, number];
  off: [number, number];
  /** Of the running turn. */
  played: TavlaStep[];
  last: { seat: number; steps: TavlaStep[] } | null;
  result: { winner: number; points: number; mars: boolean } | null;
  game_no: number;
  target: number;
  points_options: number[];
  winner: number | null;
}
