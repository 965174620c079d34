/*
 * Builds ready-made okey states, keyed by the situation they show, from the lobby to the end of a
 * game. The seat helper fills in one player, and `playing` is the full base state that the other
 * entries spread and then override. What an entry doesn't override comes from `playing`, so a
 * change there reaches the others too. Objects such as the rules are shared between entries, not
 * copied, so they are to be read and not changed.
 */
import type { OkeySeat, OkeyState } from '../../../../domain/games/okey-normal.ts';
import { tiles } from '../../../../domain/games/okey-for-tests.ts';

/**
 * `more` is spread last, so it wins over the defaults: `{ count: 15 }` replaces the 14. An empty
 * history has no last tile, and its discard becomes null.
 */
const seat = (user: string, total: number, corner: string, more: Partial<OkeySeat> = {}): OkeySeat => {
  // The number grows with the total, so seats with different totals pass different ones: 9 gives
  // 280, 6 gives 220.
  const history = tiles(corner, 100 + 20 * total);
  return {
    user,
    total,
    count: 14,
    delta: 0,
    discard: history.at(-1) ?? null,
    discards: history.length,
    history,
    ...more,
  };
};

/**
 * 14 tiles. `playing` adds r9 for the 15 of a player who has drawn.
 */
const HAND = 'r1 r2 r3 y4 y5 y6 b7 b8 b9 k9 k10 k11 k12 k13';

const playing: OkeyState = {
  phase: 'playing',
  hand_no: 4,
  seats: [
    seat('deniz', 9, 'k1 y2 b11', { count: 15 }),
    seat('selin', 6, 'k1 y2 y11'),
    seat('kerem', 8, 'k1 y2 b5'),
    seat('asya', 10, 'k1 y2 k2'),
  ],
  me: { seat: 0, hand: tiles(`${HAND} r9`), drawn: true, first_turn: false, take_from: 3, can_show: false },
  turn: 0,
  deadline_ms: 17_000,
  pile: 36,
  indicator: { i: 99, c: 0, n: 4 },
  okey: { c: 0, n: 5 },
  rules: { indicator: 1 },
  start_points: 10,
  points_options: [6, 10, 20],
  shown_by: 3,
  last: { seat: 0, kind: 'draw' },
  finish: null,
  winners: [],
};

/**
 * Each hand has 14 tiles and its numbers lie 20 apart, so they don't run into each other. Both end
 * states use these seats; `gameEnd` only sets the total at index 1 to 0.
 */
const over = [
  seat('deniz', 5, 'k1 r8', { delta: -4, hand: tiles('r1 r2 y4 y5 y6 b7 b8 k9 k10 k11 r12 y12 b1 k3', 700) }),
  seat('selin', 2, 'k1 y11', { delta: -4, hand: tiles('y1 y2 k4 k4 b5 b9 r7 r7 y9 y10 k12 k13 b2 f', 720) }),
  seat('kerem', 4, 'k1 b5', { delta: -4, hand: tiles('b4 b6 k1 k2 y7 y8 r3 r4 r6 k5 k7 y13 b8 r13', 740) }),
  seat('asya', 10, 'k1 k2', { hand: tiles('r9 r10 r11 r12 y3 b3 k3 b10 b11 b12 b13 k6 k7 k8', 760) }),
];

export const samples: Record<string, OkeyState> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    seats: [seat('deniz', 10, ''), null, seat('bot:1', 10, '', { bot: 'normal' }), null],
    turn: null,
  },
  playing,
  drawing: {
    ...playing,
    seats: [seat('deniz', 9, 'k1 b11'), seat('selin', 6, 'y11'), null, seat('asya', 10, 'k1 y2 k4')],
    me: { ...playing.me, hand: tiles(HAND), drawn: false, can_show: true },
    deadline_ms: 27_000,
    shown_by: null,
  },
  /** All buttons at once. */
  starting: {
    ...playing,
    me: {
      ...playing.me,
      hand: tiles('r1 y4 b7 r2 y5 b8 r3 y6 b9 k9 r4 k10 k11 k12 k13'),
      drawn: false,
      first_turn: true,
      can_show: true,
    },
    shown_by: null,
  },
  watching: {
    ...playing,
    seats: [
      seat('selin', 2, 'k1 y2 b11'),
      seat('uzun', 6, 'k1 y2 y11', { away: true }),
      null,
      seat('bot:1', 10, '', { bot: 'normal' }),
    ],
    me: { seat: null },
    turn: 1,
    shown_by: null,
  },
  handEnd: {
    ...playing,
    phase: 'hand_end',
    seats: over,
    me: { ...playing.me, hand: over[0]!.hand!, drawn: false },
    deadline_ms: 6000,
    turn: 3,
    finish: {
      seat: 3,
      okey: true,
      pairs: false,
      groups: ['r9 r10 r11 r12', 'y3 b3 k3', 'b10 b11 b12 b13', 'k6 k7 k8'].map((group, place) =>
        tiles(group, 800 + 10 * place),
      ),
      tile: { i: 900, c: 0, n: 5, j: true },
    },
    winners: [3],
  },
  gameEnd: {
    ...playing,
    phase: 'game_end',
    seats: over.map((each, index) => ({ ...each, total: index === 1 ? 0 : each.total })),
    me: { ...playing.me, hand: over[0]!.hand!, drawn: false },
    turn: null,
    winners: [3],
  },
};
