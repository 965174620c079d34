/** What poker hands are worth. */
import { type Card, rankOf, SUITS, suitOf } from '../../domain/games/cards.ts';
import { POKER_HANDS, type PokerHand } from '../../domain/games/poker.ts';

const ORDER = '23456789TJQKA';
const ACE = 12;
const FIVE = 0b11111;
const WHEEL = 0b1000000001111;

/** The place of the highest rank in a set of ranks, which is kept as bits. */
const highest = (ranks: number): number => 31 - Math.clz32(ranks);

/** The so many highest ranks, four bits for each. */
function leading(ranks: number, count: number): number {
  let found = 0;
  for (let left = ranks, rest = count; rest > 0; rest--) {
    const rank = highest(left);
    found = (found << 4) | rank;
    left &= ~(1 << rank);
  }
  return found;
}

/** The highest rank of a straight; 0 without one. The ace is also below the two. */
function straightIn(ranks: number): number {
  for (let top = ACE; top > 3; top--) {
    const run = FIVE << (top - 4);
    if ((ranks & run) === run) return top;
  }
  return (ranks & WHEEL) === WHEEL ? 3 : 0;
}

/** The best five of five to seven cards as a number: the higher one wins, equal ones share. */
export function worthOf(cards: readonly Card[]): number {
  const suits = [0, 0, 0, 0];
  const sizes = [0, 0, 0, 0];
  // Ranks that are there at least once, twice, and so on.
  let [one, two, three, four] = [0, 0, 0, 0];
  for (const card of cards) {
    const rank = 1 << ORDER.indexOf(rankOf(card));
    const suit = SUITS.indexOf(suitOf(card));
    suits[suit]! |= rank;
    sizes[suit]!++;
    four |= three & rank;
    three |= two & rank;
    two |= one & rank;
    one |= rank;
  }
  const worth = (hand: PokerHand, ranks: number) => (POKER_HANDS.indexOf(hand) << 20) | ranks;
  /** A group, the rest after it. */
  const group = (ranks: number, rest: number, count: number) => {
    const rank = highest(ranks);
    return (rank << (4 * count)) | leading(rest & ~(1 << rank), count);
  };

  const flush = suits[sizes.findIndex((size) => size >= 5)] ?? 0;
  const straightFlush = straightIn(flush);
  if (straightFlush === ACE) return worth('royal_flush', ACE);
  if (straightFlush) return worth('straight_flush', straightFlush);
  if (four) return worth('quads', group(four, one, 1));
  const isFull = three && two & ~(1 << highest(three));
  if (isFull) return worth('full_house', group(three, two, 1));
  if (flush) return worth('flush', leading(flush, 5));
  const straight = straightIn(one);
  if (straight) return worth('straight', straight);
  if (three) return worth('trips', group(three, one, 2));
  if (!two) return worth('high_card', leading(one, 5));
  const lower = two & ~(1 << highest(two));
  if (!lower) return worth('pair', group(two, one, 3));
  return worth('two_pair', (highest(two) << 8) | group(lower, one & ~(1 << highest(two)), 1));
}

export const handNameOf = (worth: number): PokerHand => POKER_HANDS[worth >> 20]!;

/** The name of a hand, and the five cards that make it. */
export function bestHand(cards: readonly Card[]): { name: PokerHand; best: Card[] } {
  const worth = worthOf(cards);
  return { name: handNameOf(worth), best: fivesOf(cards).find((five) => worthOf(five) === worth)! };
}

const fivesOf = (cards: readonly Card[]): Card[][] =>
  cards.length === 5 ? [[...cards]] : cards.flatMap((_, out) => fivesOf(cards.toSpliced(out, 1)));
