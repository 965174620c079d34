/*
 * Builds game states by name, for rendering the game without a server. Most spread from placing or
 * playing, so a change to one of those two reaches the states built on it. Boards follow the order
 * of the seats, and their marks are 100 characters, row by row from the top.
 */
import type { AmiralSeat, AmiralState, Ship } from '../../../../domain/games/amiral.ts';

/**
 * What is passed in more comes last and so overrides the defaults.
 */
const seat = (user: string, shots: number, hits: number, more: Partial<AmiralSeat> = {}): AmiralSeat => ({
  user,
  ready: false,
  afloat: 5,
  shots,
  hits,
  ...more,
});
/**
 * The sunk key is added only when true, so a ship afloat has no such key.
 */
const ship = (x: number, y: number, len: number, dir: 'h' | 'v', sunk?: boolean): Ship => ({
  x,
  y,
  len,
  dir,
  ...(sunk && { sunk }),
});

const EMPTY = '.'.repeat(100);
/**
 * The ship of 2 is missing here because it is afloat in one state and sunk in another; each board
 * adds its own.
 */
const fleet = [ship(1, 1, 5, 'h'), ship(8, 2, 4, 'v'), ship(1, 4, 3, 'v'), ship(4, 5, 3, 'h')];

const placing: AmiralState = {
  phase: 'placing',
  seats: [seat('deniz', 0, 0), seat('selin', 0, 0)],
  me: { seat: 0, queued: null },
  turn: null,
  deadline_ms: 48_000,
  turn_ms: 30_000,
  fleet: [5, 4, 3, 3, 2],
  boards: [
    { ships: [...fleet, ship(5, 8, 2, 'h')], marks: EMPTY },
    { ships: [], marks: EMPTY },
  ],
  last: null,
  winner: null,
};

/**
 * Seen from seat 0: of the enemy only the sunken ships are listed, while the hits at 3, 5 and 4, 5
 * belong to none of them. The seven hits and eight misses on that board add up to the 15 shots of
 * seat 0.
 */
const playing: AmiralState = {
  ...placing,
  phase: 'playing',
  seats: [seat('deniz', 15, 7, { afloat: 4 }), seat('selin', 14, 4, { afloat: 3 })],
  turn: 0,
  deadline_ms: 24_000,
  boards: [
    {
      ships: [...fleet, ship(5, 8, 2, 'h', true)],
      marks: [
        'o.........',
        '......o...',
        '..........',
        '...o....x.',
        '..........',
        '.x.....o..',
        '..........',
        '....****..',
        '..o.*xx*.o',
        '....****..',
      ].join(''),
    },
    {
      ships: [ship(2, 1, 3, 'h', true), ship(7, 6, 2, 'v', true)],
      marks: [
        '.*****....',
        '.*xxx*...o',
        '.*****.o..',
        '....o.o...',
        'o.........',
        '...xx.***.',
        '......*x*.',
        '......*x*.',
        '.o...o***.',
        '.........o',
      ].join(''),
    },
  ],
  last: { seat: 0, x: 4, y: 5, hit: true, sunk: 0 },
};

/**
 * Typed by plain string, so a misspelt name is no type error.
 */
export const samples: Record<string, AmiralState> = {
  lobby: { ...placing, phase: 'lobby', seats: [seat('deniz', 0, 0), null] },
  placing,
  ready: { ...placing, seats: [seat('deniz', 0, 0, { ready: true }), seat('uzun', 0, 0, { ready: true })] },
  playing,
  watching: {
    ...playing,
    me: { seat: null, queued: null },
    turn: 1,
    boards: [{ ...playing.boards[0]!, ships: [ship(5, 8, 2, 'h', true)] }, playing.boards[1]!],
  },
  over: {
    ...playing,
    phase: 'game_end',
    turn: null,
    winner: 0,
    last: { seat: 0, x: 4, y: 5, hit: true, sunk: 0 },
  },
};
