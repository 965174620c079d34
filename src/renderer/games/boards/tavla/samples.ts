/*
 * Builds ready-made states, one for each situation worth seeing, from the lobby to the end of a
 * match. The constant playing is a complete state, and the entries of samples spread it and
 * replace what differs. A field that an entry doesn't name keeps its value from playing, so a
 * change there reaches those entries too.
 */
import type { TavlaSeat, TavlaState } from '../../../../domain/games/tavla.ts';

/**
 * The extras are spread last, so they can override the default of no checkers borne off.
 */
const seat = (user: string, pips: number, score: number, more: Partial<TavlaSeat> = {}): TavlaSeat => ({
  user,
  pips,
  score,
  off: 0,
  ...more,
});

/** Checkers by point, the others' with a minus. */
const boardOf = (checkers: Record<number, number>): number[] =>
  Array.from({ length: 24 }, (_, point) => checkers[point] ?? 0);

/**
 * The starting position, fifteen checkers each. Points count from 0, so seat 0 needs 2 × 24 + 5 ×
 * 13 + 3 × 8 + 5 × 6 = 167 pips, the number the samples give at the start.
 */
const first = boardOf({ 23: 2, 12: 5, 7: 3, 5: 5, 0: -2, 11: -5, 16: -3, 18: -5 });

/**
 * In the middle of a double: one three is played, from 12 to 9, and three are left. Here legal
 * holds the places one die away, while reach adds those over several dice, as 20, 17 and 14 from
 * 23.
 */
const playing: TavlaState = {
  phase: 'playing',
  stage: 'move',
  seats: [seat('deniz', 162, 1), seat('kerem', 167, 2)],
  me: {
    seat: 0,
    legal: { 23: [20], 12: [9], 9: [6], 7: [4], 5: [2], 4: [1] },
    reach: { 23: [20, 17, 14], 12: [9, 6, 3], 9: [6, 3], 7: [4, 1], 5: [2], 4: [1] },
    can_undo: true,
    can_confirm: false,
  },
  turn: 0,
  deadline_ms: 20_000,
  paused: false,
  opening: null,
  dice: [3, 3],
  left: [3, 3, 3],
  no_move: false,
  rolls: 12,
  board: boardOf({ 23: 2, 12: 3, 9: 1, 7: 6, 5: 2, 4: 1, 0: -2, 11: -5, 17: -4, 18: -3, 20: -1 }),
  bar: [0, 0],
  off: [0, 0],
  played: [{ from: 12, to: 9, hit: false }],
  last: { seat: 1, steps: [{ from: 18, to: 20, hit: false }] },
  result: null,
  game_no: 4,
  target: 5,
  points_options: [3, 5, 7],
  winner: null,
};

/**
 * All fifteen of seat 1 and none of seat 0, which fits a game where seat 0 has borne off
 * everything.
 */
const home = boardOf({ 18: -3, 19: -4, 20: -2, 21: -3, 22: -3 });

/**
 * The spread is shallow, so an entry that gives me replaces it whole: { seat: 0 } drops legal,
 * reach and both flags, and done has to name its flags again.
 */
export const samples: Record<string, TavlaState> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    stage: 'roll',
    seats: [seat('deniz', 167, 0), seat('bot:0', 167, 0, { bot: 'normal' })],
    me: { seat: 0 },
    turn: null,
    dice: null,
    left: [],
    board: first,
    played: [],
    last: null,
  },
  opening: {
    ...playing,
    me: { seat: 1 },
    seats: [seat('kerem', 167, 0), seat('deniz', 167, 0)],
    paused: true,
    opening: [6, 2],
    dice: [6, 2],
    left: [6, 2],
    board: first,
    played: [],
    last: null,
    game_no: 1,
  },
  playing,
  roll: { ...playing, stage: 'roll', dice: null, left: [], played: [], me: { seat: 0 } },
  bar: {
    ...playing,
    seats: [seat('uzun', 90, 3, { off: 3, away: true }), seat('deniz', 120, 2)],
    me: { seat: 1, legal: { 24: [2] }, reach: { 24: [2, 5] }, can_undo: false, can_confirm: false },
    turn: 1,
    dice: [3, 6],
    left: [3, 6],
    board: boardOf({ 0: 3, 1: 2, 3: 2, 4: 2, 5: 3, 11: -5, 16: -3, 18: -5 }),
    bar: [0, 2],
    off: [3, 0],
    played: [],
  },
  stuck: {
    ...playing,
    stage: 'done',
    turn: 1,
    dice: [6, 6],
    left: [6, 6, 6, 6],
    no_move: true,
    played: [],
    me: { seat: 0 },
  },
  done: { ...playing, stage: 'done', left: [], me: { seat: 0, can_undo: true, can_confirm: true } },
  hand: {
    ...playing,
    phase: 'hand_end',
    stage: 'move',
    seats: [seat('deniz', 0, 3, { off: 15 }), seat('kerem', 90, 2)],
    me: { seat: 0 },
    deadline_ms: 6000,
    board: home,
    off: [15, 0],
    result: { winner: 0, points: 2, mars: true },
    game_no: 3,
  },
  over: {
    ...playing,
    phase: 'match_end',
    seats: [seat('deniz', 30, 4, { off: 6 }), seat('kerem', 0, 5, { off: 15 })],
    me: { seat: 0 },
    turn: null,
    deadline_ms: undefined,
    board: boardOf({ 0: 4, 3: 5 }),
    off: [6, 15],
    result: { winner: 1, points: 1, mars: false },
    winner: 1,
  },
};
