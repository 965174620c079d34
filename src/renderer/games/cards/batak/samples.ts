/*
 * Builds example states of a batak game, one for each situation worth showing. Two full states,
 * one in the middle of a trick and one in the auction, are the base, and the rest are copies with
 * a few fields replaced. The copies are shallow and share nested parts such as the history and the
 * options, so a sample should be copied and not changed in place.
 */
import type { BatakHandLog, BatakSeat, BatakState } from '../../../../domain/games/batak.ts';

/**
 * The defaults are a seat that has passed, with nine cards left and one trick taken. A bidder
 * therefore has to set passed to false along with the bid.
 */
const seat = (user: string, total: number, more: Partial<BatakSeat> = {}): BatakSeat => ({
  user,
  total,
  count: 9,
  tricks: 1,
  team: null,
  bid: null,
  passed: true,
  ...more,
});
/**
 * Spread over a seat to make it a computer player; its user replaces the one given to the seat.
 */
const computer = { user: 'bot:2', bot: 'normal' } as const;

/**
 * By default seats 0 and 2 bid 8 and take 5 + 4 = 9 tricks, so each of them scores 9. The tricks
 * of a hand add up to 13.
 */
const log = (hand: number, more: Partial<BatakHandLog>): BatakHandLog => ({
  hand,
  bidder: 0,
  bid: 8,
  trump: 's',
  made: true,
  tricks: [5, 2, 4, 2],
  scores: [9, 4, 9, 4],
  ...more,
});

/**
 * Fits the totals of the seats below: 9 + 8 + 3 is 20 for one pair, 4 - 7 + 10 is 7 for the other.
 * In the second hand the bidders took 3 + 2 = 5 of the 7 they had bid and lose 7.
 */
const history = [
  log(1, {}),
  log(2, { bidder: 1, bid: 7, trump: 'h', made: false, tricks: [4, 3, 4, 2], scores: [8, -7, 8, -7] }),
  log(3, { bidder: 3, bid: 9, trump: 'c', tricks: [1, 6, 2, 4], scores: [3, 10, 3, 10] }),
];

/**
 * Seat 0 is about to play the last card of the fourth trick, so it holds ten cards and the others
 * nine. Hearts were led, and both of its hearts beat the jack, so both are legal.
 */
const playing: BatakState = {
  phase: 'playing',
  seats: [
    seat('deniz', 20, { team: 0, bid: 8, passed: false }),
    seat('bot:2', 7, { ...computer, team: 1, tricks: 0 }),
    seat('uzun', 20, { team: 0 }),
    seat('tuna', 7, { team: 1 }),
  ],
  me: {
    seat: 0,
    hand: ['As', 'Ks', 'Ts', '8s', '4s', 'Ah', 'Qh', '9d', '6d', '3c'],
    legal: ['Ah', 'Qh'],
    must_bid: false,
  },
  turn: 0,
  deadline_ms: 11_000,
  trick: [
    { seat: 1, card: '7h' },
    { seat: 2, card: 'Jh' },
    { seat: 3, card: 'Th' },
  ],
  won_by: null,
  last_trick: null,
  tricks_done: 3,
  hand_no: 4,
  trump: 's',
  broken: false,
  teams: true,
  goal: 'hands',
  target: 10,
  options: { hands: [5, 10, 15], points: [31, 51, 101] },
  min_bid: 7,
  max_bid: 13,
  high: { seat: 0, n: 8 },
  history,
  winners: [],
};

/**
 * Clears the team of each seat together with the switch and lowers the minimum bid from 7 to 5.
 * Empty seats stay null.
 */
const alone = (state: BatakState): BatakState => ({
  ...state,
  teams: false,
  min_bid: 5,
  seats: state.seats.map((held) => held && { ...held, team: null }),
});

/**
 * The turn is still that of seat 0, taken over from the base. Seat 2 has passed by default, and
 * seat 3 leads with 7.
 */
const bidding: BatakState = {
  ...playing,
  phase: 'bidding',
  seats: [
    seat('deniz', 34, { count: 13, bid: 5, passed: false }),
    seat('kerem', 21, { count: 13, bid: 6, passed: false }),
    seat('asya', 34, { count: 13 }),
    seat('tuna', 21, { count: 13, bid: 7, passed: false }),
  ],
  me: {
    seat: 0,
    hand: ['As', 'Ks', 'Ts', '8s', '4s', 'Ah', 'Qh', '9h', 'Kd', 'Jd', '6d', 'Tc', '3c'],
    legal: [],
    must_bid: false,
  },
  deadline_ms: 18_000,
  trick: [],
  tricks_done: 0,
  trump: null,
  teams: false,
  min_bid: 5,
  high: { seat: 3, n: 7 },
};

/**
 * Where a situation depends on several fields they change together: in "must" the other seats have
 * passed and the high bid is gone, and in "hand" the hand number matches the last of the three
 * logs. "over" repeats those three logs in turn and renumbers them from 1 to 10, so that the
 * target of ten hands is reached.
 */
export const samples: Record<string, BatakState> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    seats: [seat('deniz', 0, { team: 0 }), null, seat('bot:2', 0, { ...computer, team: 0 }), null],
    turn: null,
  },
  bidding,
  waiting: { ...bidding, turn: 1 },
  must: {
    ...bidding,
    seats: bidding.seats.map((held, index) => held && { ...held, bid: null, passed: index > 0 }),
    me: { ...bidding.me, must_bid: true },
    high: null,
  },
  trump: { ...bidding, phase: 'trump', high: { seat: 0, n: 8 } },
  choosing: { ...bidding, phase: 'trump', turn: 3, high: { seat: 3, n: 8 } },
  playing,
  watching: {
    ...alone(playing),
    seats: [
      seat('selin', 12, { count: 9 }),
      seat('bot:2', -8, { ...computer, tricks: 0 }),
      seat('uzun', 20, { away: true }),
      seat('tuna', 31, { bid: 6, tricks: 6, count: 1 }),
    ],
    me: { seat: null },
    turn: null,
    trick: [...playing.trick, { seat: 0, card: 'Ah' }],
    won_by: 0,
    high: { seat: 3, n: 6 },
  },
  hand: {
    ...playing,
    phase: 'hand_end',
    seats: playing.seats.map((held) => held && { ...held, count: 0 }),
    me: { seat: 0, hand: [], legal: [] },
    turn: null,
    trick: [],
    deadline_ms: 6000,
    tricks_done: 13,
    hand_no: 3,
  },
  over: {
    ...alone(playing),
    phase: 'game_end',
    seats: playing.seats.map((held) => held && { ...held, team: null, count: 0 }),
    me: { seat: 0, hand: [], legal: [] },
    turn: null,
    trick: [],
    history: Array.from({ length: 10 }, (_, place) => ({ ...history[place % 3]!, hand: place + 1 })),
    hand_no: 10,
    winners: [2],
  },
};
