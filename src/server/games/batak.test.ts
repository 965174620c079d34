/*
 * Sends moves to a batak table and compares what the players are shown afterwards. The auction
 * tests play on from a fresh start, while those about legal cards and scoring write hands, trumps
 * and counts straight into the game, so that a single position or the last trick is enough. In the
 * scored hands that last trick goes to Ayşe's ace of trumps, and the expected points follow from
 * it.
 */
import { describe, expect, test } from 'vitest';
import type { Card, Suit } from '../../domain/games/cards.ts';
import { batak } from './batak.ts';
import { openTable } from './testing.ts';

const PEOPLE = ['ayse', 'can', 'ece', 'naz'];

/** Four people in the first hand; Ayşe bids first. */
function startTable(options: object = {}) {
  const all = openTable('batak', batak);
  all.sit(...PEOPLE);
  for (const option of Object.entries(options)) all.act('ayse', 'config', Object.fromEntries([option]));
  all.act('can', 'start');
  return all;
}

/** Each plays the only card that they hold, from Ayşe on. */
function playLastTrick(all: ReturnType<typeof startTable>, cards: Card[]) {
  const { table, act, pass } = all;
  table.phase = 'playing';
  table.turnTo(0, 25);
  // Twelve tricks count as done and each hand holds one card, so the four plays below complete the
  // thirteenth and the hand is scored.
  Object.assign(table.game, { hands: cards.map((card) => [card]), done: 12 });
  PEOPLE.forEach((user, seat) => act(user, 'play', { card: cards[seat] }));
  pass(1.1);
}

describe('the auction', () => {
  test('goes round until one is left, who chooses trumps and leads', () => {
    const { act, see } = startTable();
    act('ayse', 'bid', { n: 5 });
    act('can', 'pass');
    // Ayşe's 5 stands, so the least that Ece may bid is 6.
    expect(() => act('ece', 'bid', { n: 5 })).toThrow('Bunu şimdi yapamazsın.');
    act('ece', 'bid', { n: 7 });
    act('naz', 'pass');
    // Can has passed and is skipped from then on: after Naz the turn is Ayşe's, so the refusal is
    // about the turn and not about the height of the bid.
    expect(() => act('can', 'bid', { n: 8 })).toThrow('Sıra sende değil.');
    act('ayse', 'pass');
    expect(see()).toMatchObject({ phase: 'trump', turn: 2, high: { seat: 2, n: 7 } });
    act('ece', 'trump', { suit: 'd' });
    expect(see()).toMatchObject({ phase: 'playing', turn: 2, trump: 'd', broken: false });
  });

  test('leaves the contract to the last one when nobody wants it', () => {
    const { act, see } = startTable({ teams: true });
    for (const user of ['ayse', 'can', 'ece']) act(user, 'pass');
    // Three passes without a bid leave only Naz, who has to take the contract. With partners the
    // lowest one is 7 instead of 5.
    expect(see('naz')).toMatchObject({ turn: 3, min_bid: 7, me: { must_bid: true } });
    expect(() => act('naz', 'pass')).toThrow('Bunu şimdi yapamazsın.');
    act('naz', 'bid', { n: 7 });
    expect(see()).toMatchObject({ phase: 'trump', turn: 3 });
  });

  test('ends with the highest bid there is', () => {
    const { act, see } = startTable();
    act('ayse', 'bid', { n: 13 });
    expect(see()).toMatchObject({ phase: 'trump', turn: 0 });
  });
});

// A row gives a hand, the cards already on the table and those that may be played, in the order of
// the hand. Spades are trumps throughout, and without a trick the hand leads.
test.each<[string, { hand: string; trick?: string; trump?: Suit; broken?: boolean }, string]>([
  ['trumps may not be led before one has been played', { hand: 'As 7s 4h' }, '4h'],
  ['unless nothing else is left', { hand: 'As 7s' }, 'As 7s'],
  ['afterwards everything may be led', { hand: 'As 4h', broken: true }, 'As 4h'],
  ['who can go higher in the suit must', { hand: 'Kh 9h 3h As', trick: '7h Th' }, 'Kh'],
  ['who can’t plays any of it', { hand: '9h 3h As', trick: '7h Th' }, '9h 3h'],
  ['a trumped trick needs no high card of the suit', { hand: 'Ah 3h As', trick: '7h 2s' }, 'Ah 3h'],
  ['without the suit a trump is played', { hand: 'Kd 3s 2s', trick: '7h' }, '3s 2s'],
  ['a higher one than what lies there', { hand: 'Kd 9s 3s', trick: '7h 5s' }, '9s'],
  ['or a lower one', { hand: 'Kd 3s 2s', trick: '7h 5s' }, '3s 2s'],
  ['led trumps are beaten too', { hand: 'Ks 3s Ah', trick: '9s' }, 'Ks'],
  ['without both everything goes', { hand: 'Kd 3c', trick: '7h 5s' }, 'Kd 3c'],
])('%s', (_, { hand, trick = '', trump = 's', broken = false }, legal) => {
  const { table, see } = startTable();
  const played = trick.split(' ').filter(Boolean) as Card[];
  table.phase = 'playing';
  table.turnTo(0, 25);
  table.game.hands[0] = hand.split(' ') as Card[];
  // The cards are given to the seats just before Ayşe's, so that she plays next: two cards come
  // from seats 2 and 3, a single one from seat 3.
  const plays = played.map((card, place) => ({ seat: 4 - played.length + place, card }));
  Object.assign(table.game, { trump, shut: trump, broken, trick: plays });
  expect(see('ayse').me.legal!.join(' ')).toBe(legal);
  expect(see('can').me.legal).toEqual([]);
});

test.each<[string, { bid: number; taken: number[]; teams?: boolean }, number[]]>([
  ['a made contract', { bid: 6, taken: [6, 2, 1, 3] }, [7, 2, 1, 3]],
  ['a failed one', { bid: 6, taken: [4, 3, 3, 2] }, [-6, 3, 3, 2]],
  ['partners together', { bid: 8, taken: [4, 2, 4, 2], teams: true }, [9, 4, 9, 4]],
  ['partners failing', { bid: 10, taken: [4, 2, 4, 2], teams: true }, [-10, 4, -10, 4]],
])('scores %s', (_, { bid, taken, teams = false }, scores) => {
  const all = startTable({ teams });
  // These are the counts before the last trick, which seat 0 wins. With 6 taken she ends at 7 and
  // makes her bid of 6; with 4 she ends at 5 and loses 6 points.
  Object.assign(all.table.game, { high: { seat: 0, n: bid }, trump: 's', taken });
  playLastTrick(all, ['As', '2s', '3s', '4s']);
  const { phase, history, seats, last_trick: last } = all.see();
  expect(phase).toBe('hand_end');
  expect(history).toMatchObject([{ bidder: 0, bid, made: scores[0]! > 0, scores }]);
  expect(seats.map((seat) => seat!.total)).toEqual(scores);
  expect(last).toMatchObject({ winner: 0 });
});

test('ends with who has most of those that reach the target, equal ones all', () => {
  const all = startTable({ goal: 'points' });
  const { table, see, pass, counted } = all;
  expect(see()).toMatchObject({ goal: 'points', target: 51 });
  const hand = { high: { seat: 0, n: 5 }, trump: 's', taken: [6, 3, 2, 1] };
  // The last trick makes it 7, 3, 2 and 1, so the totals become 53, 53, 22 and 53: three people
  // are past 51 with the same score, and all three win.
  Object.assign(table.game, { ...hand, totals: [46, 50, 20, 52] });
  playLastTrick(all, ['As', '2s', '3s', '4s']);
  expect(see().deadline_ms).toBeUndefined();
  pass(7.1);
  expect(see()).toMatchObject({ phase: 'game_end', winners: [0, 1, 3] });
  expect(counted.at(-1)).toMatchObject({ kind: 'batak', won: ['ayse', 'can', 'naz'] });
});

test('refuses options that there are not', () => {
  const { sit, act, see, pass } = openTable('batak', batak);
  sit('ayse');
  // The first is no flag, and 51 is a target for points only: by hands there are 5, 10 and 15.
  for (const option of [{ teams: 'evet' }, { goal: 'hands', target: 51 }]) {
    expect(() => act('ayse', 'config', option)).toThrow('Bilinmeyen hamle.');
    // The same refusal is told once in a while.
    pass(3);
  }
  act('ayse', 'config', { goal: 'points', target: 101 });
  expect(see()).toMatchObject({ goal: 'points', target: 101 });
});
