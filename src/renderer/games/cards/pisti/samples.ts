/*
 * Provides fixed pişti states for the tests. The samples spread `playing` and replace what
 * differs, so a field they don't name, such as the target of 101, comes from there.
 */
import type { PistiRound, PistiSeat, PistiState } from '../../../../domain/games/pisti.ts';

/**
 * Defaults to a player with three cards who has taken nothing; `more` comes last and overrides
 * them.
 */
const seat = (user: string, total: number, more: Partial<PistiSeat> = {}): PistiSeat => ({
  user,
  total,
  hand: 3,
  captured: 0,
  pisti: 0,
  ...more,
});
const computer = { user: 'bot:1', bot: 'normal' } as const;

/**
 * The cards add up to one pack of 52: 13 in the hands, 20 captured, 3 on the pile and 16 in the
 * deck. The viewer has the turn and holds four cards while the others have three. `last` names the
 * card that lies on top.
 */
const playing: PistiState = {
  phase: 'playing',
  seats: [
    seat('deniz', 52, { hand: 4, captured: 6 }),
    seat('asya', 38, { captured: 6 }),
    seat('kerem', 61, { captured: 8, pisti: 10 }),
    seat('bot:1', 27, computer),
  ],
  me: { seat: 0, hand: ['7s', 'Kh', 'Jc', '4c'] },
  turn: 0,
  deadline_ms: 12_000,
  deck: 16,
  pile: { hidden: 0, open: ['Qc', '9h', '7d'], count: 3 },
  last: { seat: 3, card: '7d', captured: 0, pisti: 0 },
  paused: false,
  round: 3,
  target: 101,
  winner: null,
};

/**
 * `sum` is a plain value that isn't worked out from the rest, so a sample that changes the points
 * must set it too.
 */
const round = (cards: number, more: Partial<PistiRound> = {}): PistiRound => ({
  cards,
  majority: false,
  aces: 1,
  jacks: 1,
  two_clubs: 0,
  ten_diamonds: 0,
  pisti: 0,
  sum: 2,
  ...more,
});

/**
 * In `round` the card counts 27, 9, 12 and 4 make a full pack again, and 104 is past the target.
 * `watching` has no own seat and no hand, with an empty pile just after a pişti of 10 points.
 * `over` has two free seats, which the view must cope with.
 */
export const samples: Record<string, PistiState> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    seats: [seat('deniz', 0), null, seat('bot:1', 0, computer), null],
    turn: null,
  },
  playing,
  watching: {
    ...playing,
    seats: [
      seat('selin', 70, { hand: 1, captured: 7 }),
      seat('uzun', 44, { captured: 9 }),
      seat('mira', 31, { away: true }),
      seat('bot:1', 22, { ...computer, captured: 8, pisti: 10 }),
    ],
    me: { seat: null },
    turn: 1,
    deadline_ms: 4000,
    pile: { hidden: 0, open: [], count: 0 },
    last: { seat: 0, card: '7d', captured: 2, pisti: 10 },
  },
  round: {
    ...playing,
    phase: 'round_end',
    seats: [
      seat('deniz', 104, {
        hand: 0,
        round: round(27, { majority: true, jacks: 2, two_clubs: 2, pisti: 1, sum: 18 }),
      }),
      seat('uzun', 38, { hand: 0, round: round(9) }),
      seat('kerem', 61, { hand: 0, round: round(12) }),
      seat('bot:1', 27, { ...computer, hand: 0, round: round(4) }),
    ],
    me: { seat: 0, hand: [] },
    deck: 0,
    pile: { hidden: 0, open: [], count: 0 },
    last: null,
  },
  over: {
    ...playing,
    phase: 'game_end',
    seats: [seat('deniz', 104, { hand: 0 }), seat('asya', 38, { hand: 0 }), null, null],
    me: { seat: 0, hand: [] },
    turn: null,
    deck: 0,
    pile: { hidden: 0, open: [], count: 0 },
    last: null,
    winner: 0,
  },
};
