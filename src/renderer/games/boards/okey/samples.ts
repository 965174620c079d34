/*
 * Holds ready-made states of a 101 table, one for each situation worth looking at. Two small
 * builders make seats and melds, and one full state, a hand in play, serves as the base. The other
 * states spread that base and replace what differs, so a change to the base reaches every field
 * they do not set themselves. The numbers agree with each other across seats, teams and results,
 * and should be changed together.
 */
import type { Okey101Seat, Okey101State } from '../../../../domain/games/okey.ts';
import { tiles } from '../../../../domain/games/okey-for-tests.ts';
import type { Meld, MeldKind } from '../../../../domain/games/okey-tiles.ts';

const OKEY = { c: 2, n: 13 };

/**
 * The pile in the corner ends with top, which makes it the discard: 'b2' gives k1 y2 b3 r4 b2,
 * five tiles with b2 last. The fields in more are spread last and win over the defaults, as count:
 * 9 does over 21.
 */
const seat = (user: string, total: number, top: string, more: Partial<Okey101Seat> = {}): Okey101Seat => {
  const history = tiles(`k1 y2 b3 r4 ${top}`, 1000 + 20 * total, OKEY);
  return {
    user,
    total,
    count: 21,
    opened: false,
    discard: history.at(-1)!,
    discards: history.length,
    history,
    ...more,
  };
};

/**
 * The points are written by hand and must fit the text. In r4 r5 w r7 the w counts as 6, which
 * gives 4 + 5 + 6 + 7 = 22.
 */
const meld = (id: number, kind: MeldKind, text: string, points: number): Meld => ({
  id,
  kind,
  tiles: tiles(text, 100 * id, OKEY),
  points,
});

/**
 * Seats 0 and 2 play against 1 and 3: 91 + 64 = 155 and 118 + 202 = 320. The nine tiles in me.hand
 * match the count of seat 0.
 */
const playing: Okey101State = {
  phase: 'playing',
  hand_no: 3,
  hands_total: 5,
  hands_options: [1, 3, 5, 7, 11],
  teams: true,
  team_totals: [155, 320],
  team_winner: null,
  seats: [
    seat('deniz', 91, 'b2', { opened: true, count: 9 }),
    seat('uzun', 118, 'k8', { opened: true, count: 8 }),
    seat('asya', 64, 'y3', { opened: true, count: 11 }),
    seat('bot:1', 202, 'r12', { bot: 'normal' }),
  ],
  me: {
    seat: 0,
    hand: tiles('y10 y11 y12 r6 b4 k4 k2 y7 f', 0, OKEY),
    drawn: true,
    first_turn: false,
    take_from: 3,
    opened: true,
    taken: null,
  },
  turn: 0,
  deadline_ms: 18_000,
  pile: 14,
  indicator: { i: 99, c: 2, n: 12 },
  okey: OKEY,
  melds: [
    meld(1, 'run', 'r4 r5 w r7', 22),
    meld(2, 'run', 'k10 k11 k12 k13', 46),
    meld(3, 'set', 'r9 y9 b9', 27),
    meld(4, 'run', 'r3 r4 r5', 12),
    meld(5, 'set', 'y1 k1 r1', 3),
    meld(6, 'run', 'b6 b7 b8', 21),
  ],
  rules: { open_min: 101, pairs_min: 5, penalty: 101 },
  last: { seat: 0, kind: 'draw' },
  finish: null,
  winner: null,
};

/**
 * Each total is the one in playing plus the score: 91 - 404 = -313 and 118 + 229 = 347. The team
 * totals used with these seats follow from them: -313 + 72 = -241 and 347 + 1010 = 1357.
 */
const over = [
  seat('deniz', -313, 'b2', { count: 0, hand: [], result: { left: 0, penalty: 0, score: -404 } }),
  seat('uzun', 347, 'k8', {
    hand: tiles('b4 k4 y9 r13 b2', 700, OKEY),
    result: { left: 128, penalty: 101, score: 229 },
  }),
  seat('asya', 72, 'y3', { hand: tiles('r1 k1', 720, OKEY), result: { left: 8, penalty: 0, score: 8 } }),
  seat('bot:1', 1010, 'r12', {
    bot: 'normal',
    hand: tiles('r2 r8 r10 y1 y2 y5 y8 y13 b1 b3 b5 b9 b10 k3 k5 k6 k7 k9 f k13 r13', 740, OKEY),
    result: { left: 808, penalty: 0, score: 808 },
  }),
];

/**
 * The spread is shallow, so a state that changes part of me has to spread playing.me as well;
 * watching replaces me whole and so has no hand.
 */
export const samples: Record<string, Okey101State> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    seats: [seat('deniz', 0, ''), null, seat('bot:1', 0, '', { bot: 'normal' }), null],
    turn: null,
  },
  playing,
  opening: {
    ...playing,
    teams: false,
    me: {
      ...playing.me,
      hand: tiles('r1 r2 r3 r4 y10 y11 y12 k9 k10 k11 k12 r7 b7 k7 w f k1 k1 b2 y2 y2 b9', 0, OKEY),
      opened: false,
      taken: 5,
    },
    seats: [seat('deniz', 91, 'b2'), seat('uzun', 118, 'k8'), null, seat('bot:1', 202, 'r12')],
    melds: [],
  },
  /** As many melds as a long hand ends with. */
  late: {
    ...playing,
    melds: [
      ...playing.melds,
      meld(7, 'run', 'r1 r2 r3', 6),
      meld(8, 'set', 'r13 y13 b13 k13', 52),
      meld(9, 'run', 'k3 k4 k5 k6', 18),
      meld(10, 'set', 'r8 y8 k8', 24),
      meld(11, 'run', 'y4 y5 y6 y7 y8', 30),
      meld(12, 'set', 'r11 y11 b11', 33),
      meld(13, 'run', 'b9 b10 b11', 30),
      meld(14, 'set', 'r2 y2 b2', 6),
    ],
  },
  watching: { ...playing, me: { seat: null }, turn: 1 },
  handEnd: {
    ...playing,
    phase: 'hand_end',
    seats: over,
    me: { ...playing.me, hand: [], drawn: false },
    team_totals: [-241, 1357],
    deadline_ms: 8000,
    finish: { seat: 0, okey: true, pairs: false, kafa: true },
  },
  gameEnd: {
    ...playing,
    phase: 'game_end',
    seats: over,
    me: { ...playing.me, hand: [], drawn: false },
    team_totals: [-241, 1357],
    team_winner: 0,
    turn: null,
    winner: 0,
  },
};
