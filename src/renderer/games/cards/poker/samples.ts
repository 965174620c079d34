/*
 * Builds ready-made poker states, one for each situation the view has to show. `playing` is the
 * base: the others spread it, or spread `showdown`, which is itself made from it, and then replace
 * what differs. A change to `playing` therefore reaches all of them, and the numbers the tests
 * expect as well. The spreads are shallow, so a sample that gives its own `seats` or `me` replaces
 * the whole of it.
 */
import type { PokerSeat, PokerState } from '../../../../domain/games/poker.ts';

/**
 * By default a seat is in the hand with two hidden cards and no bet. `more` is spread last, so it
 * wins over these values.
 */
const seat = (user: string, stack: number, more: Partial<PokerSeat> = {}): PokerSeat => ({
  user,
  stack,
  bet: 0,
  last: null,
  cards: ['?', '?'],
  shown: false,
  folded: false,
  in_hand: true,
  all_in: false,
  net: 0,
  hand: null,
  ...more,
});
const computer = { user: 'bot:0', bot: 'normal' } as const;
/**
 * A folded seat has no cards left but keeps `in_hand: true` from the defaults.
 */
const FOLDED: Partial<PokerSeat> = { cards: [], folded: true, last: 'fold' };

/**
 * The amounts fit together: pots of 360 and 180 and the open bets 60 + 120 + 120 make 840. My call
 * is 120 - 60 = 60, and my highest raise is 1240 + 60 = 1300.
 */
const playing: PokerState = {
  phase: 'betting',
  mode: 'match',
  blinds: { small: 10, big: 20 },
  blind_options: [
    [5, 10],
    [10, 20],
    [25, 50],
    [50, 100],
  ],
  rebuy: false,
  max_rebuys: 2,
  start_chips: 1000,
  hand_no: 7,
  street: 'turn',
  board: ['Ah', 'Td', '7c', '2s'],
  pot: 840,
  pots: [{ amount: 360 }, { amount: 180 }],
  current_bet: 120,
  button: 4,
  turn: 0,
  turn_ms: 25_000,
  deadline_ms: 14_000,
  paused: false,
  uncontested: false,
  results: [],
  winner: null,
  seats: [
    seat('deniz', 1240, {
      bet: 60,
      cards: ['As', 'Kd'],
      hand: { name: 'pair', best: ['As', 'Ah', 'Kd', 'Td', '7c'] },
    }),
    seat('tuna', 880, FOLDED),
    null,
    seat('selin', 0, { last: 'all_in', all_in: true }),
    seat('uzun', 2015, { bet: 120, last: 'raise' }),
    seat('bot:0', 640, { ...computer, ...FOLDED }),
    seat('asya', 1105, { bet: 120, last: 'call' }),
    null,
  ],
  me: {
    seat: 0,
    to_call: 60,
    min_to: 220,
    max_to: 1300,
    can_check: false,
    can_raise: true,
    can_rebuy: false,
    wallet: null,
  },
};

/**
 * Not the next step of `playing`: my second card differs too. My net of 930 is the 840 plus half
 * of the 180, and the 120 is a refund, which doesn't count as a win. `me` still has its betting
 * values from `playing`.
 */
const showdown: PokerState = {
  ...playing,
  phase: 'showdown',
  street: 'river',
  board: ['Ah', 'Td', '7c', '2s', 'Ad'],
  turn: null,
  deadline_ms: 6000,
  results: [
    { winners: [0], amount: 840, refund: false, hand: 'full_house' },
    { winners: [0, 6], amount: 180, refund: false, hand: 'full_house' },
    { winners: [4], amount: 120, refund: true },
  ],
  seats: [
    seat('deniz', 2170, {
      cards: ['As', 'Tc'],
      shown: true,
      net: 930,
      hand: { name: 'full_house', best: ['As', 'Ah', 'Ad', 'Tc', 'Td'] },
    }),
    seat('tuna', 880, FOLDED),
    null,
    seat('selin', 0, {
      cards: ['Ks', 'Kh'],
      shown: true,
      last: 'all_in',
      all_in: true,
      net: -300,
      hand: { name: 'two_pair', best: ['Ah', 'Ad', 'Ks', 'Kh', 'Td'] },
    }),
    seat('uzun', 2015, { ...FOLDED }),
    seat('bot:0', 0, { ...computer, cards: [], in_hand: false }),
    seat('asya', 1105, {
      cards: ['Th', 'Ts'],
      shown: true,
      net: 90,
      hand: { name: 'full_house', best: ['Th', 'Ts', 'Td', 'Ah', 'Ad'] },
    }),
    seat('mira', 1000, { cards: [], in_hand: false, waiting: true }),
  ],
};

const crowd = ['deniz', 'asya', 'kerem', 'ece', 'selin', 'tuna', 'mira', 'uzun'];

/**
 * In `watching` nobody is me, so `me` has no moves at all. In `opening` the first two places have
 * bet 10 and 20, which gives the pot of 30, a call of 10 and a highest raise of 980 + 10 = 990.
 */
export const samples: Record<string, PokerState> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    turn: null,
    seats: [seat('deniz', 0), null, seat('bot:0', 0, computer), seat('uzun', 0), null, null, null, null],
  },
  free: {
    ...playing,
    phase: 'lobby',
    mode: 'free',
    turn: null,
    seats: [seat('deniz', 0), null, null, null, null, null, null, null],
    me: { seat: 0, wallet: 12_065 },
  },
  playing,
  showdown,
  watching: {
    ...playing,
    mode: 'free',
    seats: crowd.map((user, place) =>
      seat(user, 1000 * place + 500, { bet: place < 6 ? 20 : 0, away: place === 6 }),
    ),
    me: { seat: null },
    turn: 3,
    deadline_ms: 4000,
  },
  opening: {
    ...playing,
    mode: 'free',
    street: 'preflop',
    board: [],
    pot: 30,
    pots: [],
    current_bet: 20,
    seats: crowd.map((user, place) =>
      seat(user, 980, { bet: place < 2 ? 10 + 10 * place : 0, ...(place === 0 && { cards: ['9h', '9s'] }) }),
    ),
    me: { ...playing.me, to_call: 10, min_to: 40, max_to: 990, wallet: 1000 },
  },
  over: { ...showdown, phase: 'game_end', winner: 0, results: [] },
};
