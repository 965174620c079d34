/*
 * Plays blackjack rounds with known cards and compares what people are shown with the chips they
 * own. The cards are put in front of the shoe, then moves are sent and time passes until the phase
 * that a test is about. Chips come from the bank in free mode and from purses of the table's own
 * in a match, which is why some tests switch the mode first. The last test plays at random in both
 * modes and checks after each state that the cards are complete, and after each move that chips
 * changed hands only by settling.
 */
import { expect, test } from 'vitest';
import type { BlackjackState } from '../../domain/games/blackjack.ts';
import { type Card, DECK } from '../../domain/games/cards.ts';
import { blackjack } from './blackjack.ts';
import { openTable } from './testing.ts';

/** A table that draws these cards in their order; Ayşe sits in the first seat. */
function open(cards: string, people = ['ayse']) {
  const all = openTable('blackjack', blackjack);
  all.sit(...people);
  Object.assign(all.table.house, { random: () => 0 });
  // The cards come on top of a full shoe and are drawn before it. The table then holds more cards
  // than its six decks, so counting them all works only where this isn't done.
  all.table.game.shoe.unshift(...(cards.split(' ') as Card[]));
  return all;
}

/** Both sorts of table settle alike; here she has her own chips. */
function playRound(cards: string, plays: string[], bet = 100) {
  const all = open(cards);
  all.act('ayse', 'config', { mode: 'free' });
  all.act('ayse', 'bet', { amount: bet });
  all.act('ayse', 'ready');
  for (const op of plays) {
    // Dealing takes time, so a play waits until the round asks for a decision. When the dealer
    // shows an ace, the question about insurance comes before the playing. Rows without plays run
    // through to the result by themselves.
    all.playUntil(() => ['insurance', 'playing'].includes(all.see().phase));
    all.act('ayse', op);
  }
  all.playUntil(() => all.see().phase === 'settled');
  return all;
}

// Hers, the dealer's, hers, the dealer's closed one, and what is drawn.
test.each([
  ['a win pays the bet', 'Th 9s Tc 9d', ['stand'], ['win'], 1100],
  ['a blackjack pays three to two', 'Ah 9s Tc 9d', [], ['blackjack'], 1150],
  ['a push gives it back', 'Th 9s 9c Td', ['stand'], ['push'], 1000],
  ['the dealer stands on a soft 17', 'Th 6s 8c Ad', ['stand'], ['win'], 1100],
  ['the dealer draws to 17, and busts', 'Th 6s 3c Td 6h', ['stand'], ['win'], 1100],
  ['too many is lost, whatever the dealer has', 'Th 6s 6c Td 6h', ['hit'], ['bust'], 900],
  ['surrender gives half back', 'Th 9s 6c Td', ['surrender'], ['surrender'], 950],
  ['double: twice the bet and one card', 'Th 9s Ac 9d', [], ['blackjack'], 1150],
  ['double wins twice', '6h 9s 5c 9d 9h', ['double'], ['win'], 1200],
  ['split tens of two kinds', 'Th 9s Kc 9d 9h 7c', ['split', 'stand', 'stand'], ['win', 'lose'], 1000],
  ['split aces get one card each; 21 is no blackjack', 'Ah 9s Ac 9d Th 5c', ['split'], ['win', 'lose'], 1000],
  ['a dealer’s blackjack ends it at once', 'Th Ks 8c Ad', [], ['lose'], 900],
  ['insurance pays two to one', 'Th As 8c Kd', ['insure'], ['lose'], 1000],
  ['insurance without a blackjack is gone', 'Th As 9c 8d', ['insure', 'stand'], ['push'], 950],
  ['even money', 'Ah As Kc 9d', ['insure'], ['blackjack'], 1100],
  ['no insurance', 'Th As 9c Kd', ['no_insurance'], ['lose'], 900],
] as [string, string, string[], string[], number][])('%s', (_, cards, plays, outcomes, balance) => {
  const { see, bank } = playRound(cards, plays);
  expect(see('ayse').seats[0]!.hands!.map(({ outcome }) => outcome)).toEqual(outcomes);
  // Shown and owned chips must agree again, as nothing is in play any more. Insurance on 100 costs
  // 50: against a blackjack it wins 100 and makes up for the lost bet, otherwise the 50 are gone,
  // which leaves 950 after a push and 1100 after her own blackjack.
  expect([see('ayse').me.balance, bank.owned('ayse')]).toEqual([balance, balance]);
});

test('staked chips stay hers until the round is settled, and can’t be staked twice', () => {
  const { act, see, bank, playUntil } = open('6h 9s 5c 9d 9h');
  act('ayse', 'config', { mode: 'free' });
  act('ayse', 'bet', { amount: 500 });
  // A bet that is only laid is not staked yet; the bank hears of it with the deal.
  expect([see('ayse').me.balance, bank.free('ayse')]).toEqual([1000, 1000]);
  act('ayse', 'ready');
  playUntil(() => see().phase === 'playing');
  act('ayse', 'double');
  // The doubled bet puts 2 x 500 in play, so nothing is free, though the bank still counts all
  // 1000 as hers. That is also why the rebuy below is refused.
  expect([see('ayse').me.balance, bank.free('ayse'), bank.owned('ayse')]).toEqual([0, 0, 1000]);
  expect(() => act('ayse', 'leave')).toThrow('Bunu şimdi yapamazsın.');
  expect(() => act('ayse', 'rebuy')).toThrow('Fişin bitmedi.');
});

test('nobody sees the closed card, or what it adds, before it is turned', () => {
  const seen: string[] = [];
  const all = openTable('blackjack', blackjack, {
    seen: ({ phase }) => void seen.push(phase),
  });
  all.sit('ayse');
  Object.assign(all.table.house, { random: () => 0 });
  all.table.game.shoe.unshift('Th', 'Ks', '8c', 'Td');
  all.act('ayse', 'bet', { amount: 100 });
  all.act('ayse', 'ready');
  all.playUntil(() => all.see().phase === 'playing');
  // The total leaves the closed card out as well: a 20 here would give the ten away.
  expect(all.see('ayse').dealer).toEqual({ cards: ['Ks', '?'], total: 10, open: false });
  all.act('ayse', 'stand');
  expect(all.see().dealer).toEqual({ cards: ['Ks', 'Td'], total: 20, open: true });
  // One state for each card.
  expect(seen.filter((phase) => phase === 'dealing')).toHaveLength(5);
});

test('the deal waits for who can bet, not for who let the last one pass', () => {
  const { act, see, pass } = open('Th 9s Tc 9d', ['ayse', 'can']);
  act('ayse', 'bet', { amount: 100 });
  act('ayse', 'ready');
  // Can has laid no bet but still could, so Ayşe's being ready starts no deal before the time for
  // bets is up.
  expect(see()).toMatchObject({ phase: 'betting', deadline_ms: expect.any(Number) });
  pass(15);
  expect(see().phase).toBe('dealing');
  expect(see().seats.map((seat) => seat?.in_round)).toEqual([true, false, undefined, undefined, undefined]);
  pass(3);
  act('ayse', 'stand');
  pass(4);
  expect(see().phase).toBe('settled');
  pass(3);
  // Can sat out the last round, so now Ayşe alone is enough for the deal to begin at once.
  act('ayse', 'bet_repeat');
  act('ayse', 'ready');
  expect(see().phase).toBe('dealing');
});

test('the next bets wait until the result has been read', () => {
  const { act, see, playUntil, pass } = open('Th Tc 9s Tc Td 9d', ['ayse', 'can']);
  for (const user of ['ayse', 'can']) act(user, 'bet', { amount: 100 });
  for (const user of ['ayse', 'can']) act(user, 'ready');
  playUntil(() => see().phase === 'playing');
  for (const user of ['ayse', 'can']) act(user, 'stand');
  playUntil(() => see().phase === 'settled');
  // While the result is on the table, chips go to the next bet: 100 + 25 make 125, and the seat
  // still shows the 100 of the round just played. When the cards are cleared away, the 125 become
  // its bet.
  act('ayse', 'bet', { amount: 100 });
  act('ayse', 'bet', { amount: 25 });
  expect([see().phase, see().dealer.cards.length]).toEqual(['settled', 2]);
  expect(see('ayse')).toMatchObject({ seats: { 0: { bet: 100 } }, me: { next_bet: 125 } });
  pass(2);
  expect(see()).toMatchObject({
    phase: 'betting',
    dealer: { cards: [] },
    discards: 6,
    seats: { 0: { bet: 125 } },
  });
});

test('a match ends with the first to reach the target, and a new one begins', () => {
  const { act, see, pass, table, counted } = open('Ah Tc 9s Tc Td 9d', ['ayse', 'can']);
  act('can', 'config', { target: 2500 });
  table.game.purses.ayse = 2400;
  expect(see().chips).toEqual([10, 25, 100]);
  // The highest bet comes to 250 here: the blackjack pays 375 on it, which takes her from 2400 to
  // 2775 and past the target of 2500.
  act('ayse', 'bet_max');
  act('can', 'bet', { amount: 10 });
  // Changing the target and setting it back before the deal touches neither purses nor bets: the
  // result below still starts from 2400.
  act('can', 'config', { target: 10_000 });
  act('can', 'config', { target: 2500 });
  for (const user of ['ayse', 'can']) act(user, 'ready');
  pass(4);
  act('can', 'stand');
  pass(1);
  expect(see()).toMatchObject({
    phase: 'settled',
    champion: 'ayse',
    seats: { 0: { balance: 2775 }, 1: { balance: 1010 } },
  });
  expect(() => act('can', 'bet', { amount: 10 })).toThrow('Bir saniye…');
  // The round and the match are counted apart. Both beat the dealer's 18 in the round, but the
  // match has one winner.
  expect(counted).toEqual([
    { kind: 'blackjack_el', played: ['ayse', 'can'], won: ['ayse', 'can'] },
    { kind: 'blackjack', played: ['ayse', 'can'], won: ['ayse'] },
  ]);
  pass(10);
  expect(see()).toMatchObject({
    phase: 'waiting',
    champion: null,
    seats: { 0: { balance: 1000 }, 1: { balance: 1000 } },
  });
});

test('whoever leaves the channel stands, and a table that ends plays on to the result', () => {
  const { act, see, table, bank, playUntil } = open('Th 2c 9s Tc 3d 9d Tc', ['ayse', 'can']);
  act('ayse', 'config', { mode: 'free' });
  for (const user of ['ayse', 'can']) act(user, 'bet', { amount: 100 });
  for (const user of ['ayse', 'can']) act(user, 'ready');
  playUntil(() => see().phase === 'playing');
  // The turn passes on to Can, but her seat and her hand stay in the round until it is settled.
  table.setPresence('ayse', 'gone');
  expect(see()).toMatchObject({ turn: 1, seats: { 0: { user: 'ayse', in_round: true } } });
  // Closing doesn't hand the stakes back but finishes the round: Ayşe's 20 beats the dealer's 18
  // and Can loses. Only then is her seat empty.
  table.close();
  expect([bank.owned('ayse'), bank.owned('can')]).toEqual([1100, 900]);
  expect(see()).toMatchObject({ phase: 'waiting', seats: { 0: null, 1: { user: 'can', bet: 0 } } });
});

/**
 * Gives a whole number from 0 up to, but not including, the one passed in.
 */
type Chance = (below: number) => number;

/** By chance one of the moves that the state offers; none while there is nothing to do. */
function choose(state: BlackjackState, random: Chance): [op: string, args?: object] | undefined {
  const { me, phase, seats, turn, chips, min_bet, max_bet, champion } = state;
  const own = seats[me.seat!]!;
  const pick = <Item>(...items: Item[]) => items[random(items.length)]!;
  if (me.can_insure)
    return pick(['no_insurance'], [me.insurance_cost! <= me.balance! ? 'insure' : 'no_insurance']);
  if (phase === 'playing' && turn === me.seat) {
    // A move that isn't offered leaves false or undefined here and is filtered out before the
    // draw.
    const more = [me.can_double && 'double', me.can_split && 'split', me.can_surrender && 'surrender'];
    return [pick('hit', 'stand', ...more.filter((op) => typeof op === 'string'))];
  }
  // Being ready keeps somebody from betting only until the round is settled; after that, bets are
  // for the next one.
  const isSettled = phase === 'settled';
  if (!['waiting', 'betting', 'settled'].includes(phase) || champion || (own.ready && !isSettled))
    return undefined;
  const bet = isSettled ? me.next_bet! : own.bet;
  if (me.balance! < min_bet && !bet) return ['rebuy'];
  if (bet >= min_bet && !isSettled && random(2)) return ['ready'];
  if (!random(40)) return ['bet_max'];
  // A laid bet is still part of the balance, so bet and new chip have to fit into it together:
  // with 100 laid out of 120, a 10 fits and a 25 doesn't.
  const fitting = chips.filter((chip) => bet + chip <= Math.min(me.balance!, max_bet));
  return fitting.length ? ['bet', { amount: pick(...fitting) }] : undefined;
}

/**
 * How many results each mode plays for. In a match, the end of the match adds a result of its own
 * to those of the rounds.
 */
const ROUNDS = Number(process.env.ROUNDS ?? 60);

test.each(['match', 'free'])(
  'by chance (%s): no offered move is refused, no card and no chip is lost',
  (mode) => {
    const { sit, act, see, pass, bank, counted, table } = openTable('blackjack', blackjack, {
      seed: 7,
      seen({ game, phase }) {
        const hands = game.players.flatMap((player) => player.hands.flatMap(({ cards }) => cards));
        // A card is in the shoe, among the discards, with the dealer or in somebody's hand. One
        // that is dropped or doubled on the way between them changes the sum.
        const count = game.shoe.length + game.discards.length + game.dealer.length + hands.length;
        if (count !== 6 * DECK.length) throw new Error(`${count} cards in "${phase}"`);
      },
    });
    const people = ['ayse', 'can', 'ece'];
    const sum = () => people.reduce((total, user) => total + bank.owned(user), 0);
    sit(...people);
    if (mode === 'free') act('ayse', 'config', { mode });
    while (counted.length < ROUNDS) {
      const [before, rounds] = [sum(), counted.length];
      for (const user of people) {
        const op = choose(see(user), table.random);
        const owned = sum();
        if (op) act(user, ...op);
        // Chips change hands only when a round is settled.
        if (op?.[0] !== 'rebuy') expect(sum()).toBe(owned);
      }
      pass(0.5);
      // No round was settled in this half second, so there is nothing to compare yet.
      if (rounds === counted.length) continue;
      const settled = see().seats.flatMap((seat) => (seat?.in_round ? seat : []));
      // A payout includes the bet itself: 100 won pays 200 and adds 100, a lost bet pays 0 and
      // takes 100 away.
      const won = settled
        .flatMap((seat) => seat.hands!)
        .reduce((total, { bet, payout }) => total + payout! - bet, 0);
      // What insurance costs or wins is not in the payouts of the hands, so such rounds are left
      // out of the comparison. A match must leave the bank as it was.
      const isInsured = settled.some(({ insurance }) => insurance);
      if (mode === 'match') expect(sum()).toBe(before);
      else if (!isInsured) expect(sum() - before).toBe(won);
    }
  },
);
