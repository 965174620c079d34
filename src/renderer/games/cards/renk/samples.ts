/*
 * Fixed game states, keyed by the situation each one shows. The base state `playing` holds a round
 * in progress, and the other entries spread it and replace what differs, so a change to the base
 * reaches each entry that doesn't override that field. The spreads are shallow: nested values such
 * as `last` and `pile` are shared by reference, and mutating them through one sample would alter
 * the others.
 */
import type { RenkCard, RenkRound, RenkSeat, RenkState } from '../../../../domain/games/renk.ts';

/**
 * `more` is spread last, so it can replace `called` as well as add fields such as `bot` or
 * `round`.
 */
const seat = (user: string, count: number, total: number, more: Partial<RenkSeat> = {}): RenkSeat => ({
  user,
  count,
  total,
  called: false,
  ...more,
});
const computer = { bot: 'normal' } as const;
const hand: RenkCard[] = ['W', 'r4', 'b7', 'y1', 'r8', 'b3', 'gS', 'bR'];

/**
 * `playable` runs parallel to `hand`. 'W' and the cards starting with 'b', the letter in `color`,
 * are true, so the eight cards give true, false, true, false, false, true, false, true.
 */
const playing: RenkState = {
  phase: 'playing',
  seats: [
    seat('deniz', 8, 95),
    seat('asya', 5, 120),
    seat('kerem', 1, 75, { called: true }),
    seat('bot:1', 7, 40, computer),
    null,
    null,
  ],
  me: {
    seat: 0,
    hand,
    playable: hand.map((card) => card === 'W' || card.startsWith('b')),
    drawn: false,
    can_draw: true,
    can_pass: false,
    can_call: false,
    called: false,
  },
  turn: 0,
  deadline_ms: 16_000,
  turn_ms: 20_000,
  round: 2,
  target: 500,
  stacking: false,
  stack: 0,
  direction: 1,
  reverses: 0,
  color: 'b',
  last: { kind: 'play', seat: 3, card: 'W4', victim: 2, n: 4 },
  pile: ['y5', 'y9', 'gR', 'b3', 'W4'],
  deck: 61,
  plays: 14,
  paused: false,
  locked: false,
  exposed: null,
  round_winner: null,
  winner: null,
};

/**
 * Only the round's winner passes `points`. In the `round` sample they are the sum of the other
 * hands: 141 + 51 + 20 = 212.
 */
const round = (cards: RenkCard[], hand_points: number, points = 0): RenkRound => ({
  hand: cards,
  hand_points,
  points,
});
/**
 * Holds repeats, 'r1' twice and 'b2' three times, so a card's code can't serve as a unique key.
 * Its ten cards match that seat's `count`.
 */
const many: RenkCard[] = ['r1', 'r1', 'y5', 'g9', 'gS', 'b2', 'b2', 'b2', 'W', 'W4'];

/**
 * In `full`, the eight base cards and nine more make 17, which must agree with the seat's `count`
 * and the length of `playable`; there the flags simply alternate by index.
 */
export const samples: Record<string, RenkState> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    seats: [seat('deniz', 0, 0), null, seat('bot:1', 0, 0, computer), null, null, seat('uzun', 0, 0)],
    turn: null,
  },
  playing,
  last: {
    ...playing,
    seats: [seat('deniz', 1, 95), seat('uzun', 1, 120), null, null, null, null],
    me: { ...playing.me, hand: ['g3'], playable: [false], can_draw: false, can_call: true },
    turn: 1,
    direction: -1,
    exposed: { seat: 1, ms: 4000 },
  },
  full: {
    ...playing,
    seats: [
      seat('deniz', 17, 95),
      seat('asya', 12, 120),
      seat('kerem', 1, 75),
      seat('uzun', 7, 40),
      seat('mira', 3, 0, { away: true }),
      seat('tuna', 0, 0, { waiting: true }),
    ],
    me: {
      ...playing.me,
      hand: [...hand, 'b5', 'b5', 'g1', 'g2', 'g9', 'y6', 'y7', 'W4', 'rD'],
      playable: Array.from({ length: 17 }, (_, place) => place % 2 === 0),
    },
    stack: 6,
    deck: 0,
  },
  watching: { ...playing, me: { seat: null }, turn: 1 },
  round: {
    ...playing,
    phase: 'round_end',
    seats: [
      seat('deniz', 0, 505, { round: round([], 0, 212) }),
      seat('uzun', 10, 120, { round: round(many, 141) }),
      seat('kerem', 2, 75, { round: round(['r1', 'W'], 51) }),
      seat('bot:1', 1, 40, { ...computer, round: round(['gS'], 20) }),
      null,
      null,
    ],
    me: { seat: 0, hand: [] },
    deadline_ms: 7000,
    round_winner: 0,
  },
  over: {
    ...playing,
    phase: 'game_end',
    seats: [seat('deniz', 0, 505), seat('asya', 2, 120), null, null, null, null],
    me: { seat: 0, hand: [] },
    turn: null,
    winner: 0,
  },
};
