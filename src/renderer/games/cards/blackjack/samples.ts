/*
 * Provides fixed blackjack states under names such as `betting` or `insurance`, each a full
 * BlackjackState. Two small builders turn short card strings into hands and hands into seats.
 * `playing` is written out in full; the other states spread it, or one derived from it, and
 * replace what differs. These spreads are shallow, so nested arrays such as `targets` are shared
 * between samples and must not be changed in place.
 */
import type { BlackjackHand, BlackjackSeat, BlackjackState } from '../../../../domain/games/blackjack.ts';
import { countCards } from '../../../../domain/games/blackjack.ts';
import type { Card } from '../../../../domain/games/cards.ts';

/**
 * Cards are written as codes with single spaces between them, as in 'Kh Qs'. The total and
 * softness come from countCards, and `more` is spread last so that it can override anything before
 * it.
 */
const hand = (cards: string, bet: number, more: Partial<BlackjackHand> = {}): BlackjackHand => {
  // The cast skips the compiler's check, so a mistyped code in a sample goes unnoticed here.
  const codes = cards.split(' ') as Card[];
  return {
    cards: codes,
    ...countCards(codes),
    bet,
    doubled: false,
    done: false,
    split: false,
    ...more,
  };
};

/**
 * The seat's bet is the sum over its hands: two split hands of 200 give 400. Without hands the bet
 * is 0, `in_round` is false and `hands` is an empty list, which seatHands returns as it is.
 */
const seat = (user: string, balance: number, ...hands: BlackjackHand[]): BlackjackSeat => ({
  user,
  balance,
  bet: hands.reduce((sum, { bet }) => sum + bet, 0),
  insurance: 0,
  ready: false,
  in_round: hands.length > 0,
  active: 0,
  hands,
});

/**
 * It is the turn of the viewer in seat 1, who holds a split pair: the first hand is active and the
 * second is done. The dealer's total of 9 counts just the open card, as '?' stands for the one
 * face down.
 */
const playing: BlackjackState = {
  phase: 'playing',
  mode: 'match',
  target: 10_000,
  targets: [2500, 5000, 10_000],
  champion: null,
  chips: [10, 25, 100, 500, 1000],
  min_bet: 10,
  max_bet: 1000,
  start_chips: 1000,
  daily_bonus: 500,
  shoe_total: 312,
  shoe: 212,
  cut: 78,
  discards: 64,
  shuffles: 0,
  dealer: { cards: ['9d', '?'], total: 9, open: false },
  seats: [
    seat('asya', 6200, hand('Kh Qs', 500, { done: true })),
    seat('deniz', 4350, hand('8h 3c', 200, { split: true }), hand('8s Th', 200, { split: true, done: true })),
    seat('kerem', 2800, hand('As 6d', 125)),
    seat('uzun', 900, hand('Tc 5h 9s', 100, { done: true })),
    null,
  ],
  me: { seat: 1, balance: 4350, can_double: true, last_bet: 200 },
  turn: 1,
  deadline_ms: 14_000,
};

/**
 * Bets are set after the spread because seat() without hands gives 0. `me` is replaced as a whole,
 * so `can_double` from `playing` does not carry over.
 */
const betting: BlackjackState = {
  ...playing,
  phase: 'betting',
  dealer: { cards: [], total: 0, open: false },
  seats: [
    { ...seat('asya', 6200), bet: 500, ready: true },
    { ...seat('deniz', 3950), bet: 410 },
    seat('kerem', 2800),
    null,
    null,
  ],
  me: { seat: 1, balance: 3950, last_bet: 200 },
  turn: null,
  deadline_ms: 9000,
};

/**
 * Payouts include the stake: a win on 500 pays 1000, a blackjack on 200 pays 500, a push returns
 * its 125 and a surrender gives back 50 of 100.
 */
const settled: BlackjackState = {
  ...playing,
  phase: 'settled',
  dealer: { cards: ['9d', '6h', '4s'], total: 19, open: true },
  seats: [
    seat('asya', 6200, hand('Kh Qs', 500, { outcome: 'win', payout: 1000 })),
    seat('deniz', 4350, hand('Ah Kc', 200, { outcome: 'blackjack', payout: 500 })),
    seat('kerem', 2800, hand('As 8d', 125, { outcome: 'push', payout: 125 })),
    seat('uzun', 900, hand('Tc 5h 9s', 100, { outcome: 'bust', payout: 0 })),
    seat('mira', 900, hand('Tc 6h', 100, { outcome: 'surrender', payout: 50 })),
  ],
  turn: null,
  deadline_ms: 6000,
};

/**
 * The derived samples leave their bases unchanged, since map and with return new arrays. `split`
 * lists the two hands of seat 1 twice to get four. In `parted` one hand wins 440 and the other
 * gets nothing on stakes of 220 each, so the round nets 0.
 */
export const samples: Record<string, BlackjackState> = {
  playing,
  betting,
  settled,
  waiting: { ...betting, phase: 'waiting', seats: [null, seat('deniz', 1000), null, null, null] },
  free: {
    ...betting,
    phase: 'waiting',
    mode: 'free',
    chips: [10, 25, 100, 500, 1000, 5000],
    max_bet: 5000,
    seats: [seat('asya', 6200), seat('deniz', 3950), seat('uzun', 2800), null, null],
    me: { seat: 1, balance: 3950, bonus_ready: true, last_bet: 0 },
  },
  insurance: {
    ...playing,
    phase: 'insurance',
    dealer: { cards: ['Ad', '?'], total: 11, open: false },
    me: { seat: 1, balance: 4350, can_insure: true, even_money: false, insurance_cost: 100 },
  },
  split: {
    ...playing,
    seats: playing.seats.map(
      (held, place) =>
        held && (place === 1 ? { ...held, active: 1, hands: [...held.hands!, ...held.hands!] } : held),
    ),
    me: { ...playing.me, can_split: true, can_surrender: true },
  },
  parted: {
    ...settled,
    seats: settled.seats.with(
      1,
      seat(
        'deniz',
        4350,
        hand('4h 9c 2s', 220, { split: true, outcome: 'win', payout: 440 }),
        hand('4d 5c 3s 7h', 220, { split: true, outcome: 'bust', payout: 0 }),
      ),
    ),
  },
  over: { ...settled, champion: 'uzun' },
  watching: { ...playing, me: { seat: null }, turn: 2 },
};
