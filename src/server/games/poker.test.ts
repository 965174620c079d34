/*
 * Checks poker from the bottom up: first the worth of cards and the division of stakes as plain
 * functions, then single hands at a table, and last whole matches against computers. Most table
 * tests start from deal, which seats people, starts a hand and fixes stacks, cards and board. Its
 * play sends moves in the order given, pass lets seconds go by, and see reads the state as one
 * viewer gets it. Order matters: a street or a hand is settled only after a pause, so looking
 * before pass and after it gives different states.
 */
import { expect, test } from 'vitest';
import type { Card } from '../../domain/games/cards.ts';
import { POKER_HANDS, type PokerState } from '../../domain/games/poker.ts';
import { chooseMove } from './poker-computer.ts';
import { bestHand, worthOf } from './poker-hands.ts';
import { potsOf, unmatched } from './poker-pots.ts';
import { poker } from './poker.ts';
import { openTable } from './testing.ts';

const cardsOf = (text: string) => text.split(' ') as Card[];

test('hands from the highest to the lowest; equal ones share', () => {
  const hands = [
    ['royal_flush', 'Th Jh Qh Kh Ah 9h 2c'],
    ['straight_flush', '9s Ts Js Qs Ks Ah Kh'],
    ['straight_flush', 'As 2s 3s 4s 5s 6h 7h'],
    ['quads', '7s 7h 7d 7c 2s Ah Kd'],
    ['quads', '7s 7h 7d 7c 2s Kh Kd'],
    ['full_house', 'Ks Kh Kd 9s 9h 9d 2c'],
    ['full_house', 'Ks Kh Kd 8s 8h 2d 2c'],
    ['flush', 'Ad Jd 9d 4d 3d 2d As'],
    ['flush', 'Ad Jd 9d 4d 2d Js Jh'],
    ['straight', 'Ts Jh Qd Kc As Ah 2c'],
    ['straight', 'As 2h 3d 4c 5s Ah Kc'],
    ['trips', 'Qs Qh Qd Ac 9s 4h 2c'],
    ['two_pair', 'As Ah Ks Kh Qd Qc 2s'],
    ['two_pair', 'As Ah Ks Kh Jd 3c 2s'],
    ['pair', '5s 5h Ad Kc 9s 7h 2c'],
    ['pair', '5s 5h Ad Kc 8s 7h 2c'],
    ['high_card', 'As Kh Jd 9c 8s 3h 2c'],
  ] as const;
  // The list runs from best to worst. Sorting alone would let two equal neighbours through, so the
  // count of distinct worths has to match as well.
  const worths = hands.map(([, cards]) => worthOf(cardsOf(cards)));
  expect(worths).toEqual(worths.toSorted((a, b) => b - a));
  expect(new Set(worths).size).toBe(hands.length);
  expect(hands.map(([, cards]) => bestHand(cardsOf(cards)).name)).toEqual(hands.map(([name]) => name));
  // Each name that POKER_HANDS knows has to occur in the list, so a new kind of hand needs a row
  // here.
  expect(new Set(hands.map(([name]) => name)).size).toBe(POKER_HANDS.length);
  // Three pairs are there, but only two count: aces and kings, with a queen as the fifth card. The
  // third pair must not make the hand longer or push out the kicker.
  expect(bestHand(cardsOf('As Ah Ks Kh Qd Qc 2s')).best).toHaveLength(5);
  // The board plays: what is under it doesn't count.
  expect(worthOf(cardsOf('As Ks Qh Jd 9c 3h 2c'))).toBe(worthOf(cardsOf('As Ks Qh Jd 9c 4h 3d')));
});

// Each row holds the stakes by seat, the seats that folded, the pots as amount and number of
// possible winners, and the refund. With 100, 250 and 400, 150 goes back first; then 3 × 100 makes
// the main pot and 2 × 150 the side pot. When the highest stake belongs to somebody who folded,
// nothing goes back: 200 + 100 + 100 is one pot of 400.
test.each([
  [
    'all in with 100, 250 and 400',
    [100, 250, 400],
    [],
    [
      [300, 3],
      [300, 2],
    ],
    150,
  ],
  ['folded chips stay in', [100, 100, 60], [2], [[260, 2]], 0],
  [
    'a raise that only somebody who folded has seen',
    [100, 400, 250],
    [2],
    [
      [300, 2],
      [300, 1],
    ],
    150,
  ],
  ['everybody folds to a raise', [10, 20, 60], [0, 1], [[50, 1]], 40],
  ['the highest one has left', [200, 100, 100], [0], [[400, 2]], 0],
] as [string, number[], number[], number[][], number][])('pots: %s', (_, amounts, folded, pots, refund) => {
  const stakes = amounts.map((amount, seat) => ({ seat, amount, isIn: !folded.includes(seat) }));
  expect(potsOf(stakes).map(({ amount, seats }) => [amount, seats.length])).toEqual(pots);
  expect(unmatched(stakes)?.amount ?? 0).toBe(refund);
});

const PEOPLE = ['ayse', 'can', 'ece', 'ali'];

/** A hand in which Ayşe has the button; these are the stacks before the blinds. */
function deal(stacks: number[], { mode = 'match', hands, board }: Partial<Record<string, unknown>> = {}) {
  const all = openTable('poker', poker);
  const people = PEOPLE.slice(0, stacks.length);
  all.sit(...people);
  all.act('ayse', 'config', { mode });
  // Starting a hand moves the button on, so with three or more it is put on the last seat to reach
  // Ayşe at seat 0. Tests with two players read from the table who has it.
  all.table.game.button = stacks.length > 2 ? stacks.length - 1 : 0;
  // In a free game the chips belong to the bank, where everybody begins with 1000. A wanted stack
  // of 300 is therefore a change of -700, made before the start.
  if (mode === 'free') people.forEach((user, seat) => all.bank.change(user, stacks[seat]! - 1000));
  all.act('ayse', 'start');
  const { game } = all.table;
  for (const [seat, player] of game.players.entries()) {
    // The blinds are already posted here. Taking off what is staked keeps the total as asked: of
    // 1000, the big blind has 980 left and 20 in the pot.
    if (mode === 'match') player.stack = (stacks[seat] ?? 0) - player.staked;
    // Empty cards mean that a seat is not in the hand, so seats beyond the given stacks get none.
    if (hands) player.cards = seat < stacks.length ? cardsOf((hands as string[])[seat]!) : [];
  }
  // Replaced after the deal, so the given cards come up as the board whatever was shuffled.
  if (board) game.deck = cardsOf(board as string);
  all.playUntil(() => all.table.turn !== null);
  /** Each in turn: "can raise 60". */
  const play = (...moves: string[]) => {
    for (const text of moves) {
      const [user, op, to] = text.split(' ');
      // The table pauses between streets, and a move sent during a pause would come too early.
      all.playUntil(() => !all.table.isPaused);
      all.act(user!, op!, to ? { to: Number(to) } : {});
    }
  };
  return { ...all, play };
}

test('blinds, the big one’s choice, and the first word after the flop', () => {
  const { see, play, pass } = deal([1000, 1000, 1000]);
  expect(see()).toMatchObject({ button: 0, turn: 0, pot: 30, current_bet: 20, pots: [] });
  // Seats without a player are null and give undefined; only the first three of the eight are
  // taken.
  expect(see().seats.map((seat) => seat?.bet)).toEqual([0, 10, 20, ...Array(5).fill(undefined)]);
  play('ayse call', 'can call');
  // Posting a blind is not acting. Ece has nothing to pay but may still raise, to at least 20 + 20
  // = 40.
  expect(see('ece')).toMatchObject({
    turn: 2,
    me: { to_call: 0, can_check: true, can_raise: true, min_to: 40 },
  });
  play('ece check');
  // The last check ends the round, yet the bets stay in front of the seats until the pause is
  // over. Only then do the flop and the pot of 60 appear, and a second pause comes before the next
  // turn.
  expect(see()).toMatchObject({ paused: true, turn: null, street: 'preflop', seats: { 0: { bet: 20 } } });
  pass(0.7);
  expect(see()).toMatchObject({
    street: 'flop',
    board: { length: 3 },
    seats: { 0: { bet: 0 } },
    pots: [{ amount: 60 }],
  });
  pass(0.7);
  expect(see()).toMatchObject({ turn: 1, deadline_ms: 25_000 });
});

test('of two players the button posts the small blind and speaks first, later last', () => {
  const { see, play, pass } = deal([1000, 1000]);
  const { button, turn } = see();
  expect(turn).toBe(button);
  expect(see().seats[button!]).toMatchObject({ bet: 10 });
  const [first, second] = button ? ['can', 'ayse'] : ['ayse', 'can'];
  play(`${first} call`, `${second} check`);
  // Two pauses of 0.7 seconds: one before the flop, one before the first turn on it.
  pass(1.4);
  expect(see().turn).toBe(1 - button!);
});

test('when the third one is out, nobody posts the big blind twice', () => {
  const { table, see, play, playUntil } = deal([1000, 20, 1000], {
    hands: ['2c 7d', '3c 8d', 'As Ah'],
    board: 'Ad Kc 9s 9h 4c',
  });
  // Ece has the big blind; Can goes out.
  play('ayse call', 'can all_in', 'ece check');
  // Can is all in, but the other two still have chips and have to check through every street. The
  // wait can also end because betting is over, hence the second look at the turn.
  while (see().phase === 'betting') {
    playUntil(() => table.turn !== null || table.phase !== 'betting');
    if (table.turn !== null) play(`${PEOPLE[table.turn]} check`);
  }
  playUntil(() => see().hand_no === 2);
  // The button passes over Can's empty stack to Ece, who posts the small blind as button of two,
  // and Ayşe posts the big one. With the button at Ayşe, Ece would have posted the big blind
  // again.
  expect(see()).toMatchObject({
    button: 2,
    seats: { 0: { bet: 20 }, 1: { in_hand: false, stack: 0 }, 2: { bet: 10 } },
  });
});

test('refused bets', () => {
  const { act } = deal([1000, 1000, 1000]);
  // It is Ayşe's turn with a bet of 20 and a last raise of 20, so 40 is the least raise and 1000
  // the most. All cases share one table and rely on a refused move changing nothing.
  const cases: [string, string, object, string][] = [
    ['can', 'call', {}, 'Sıra sende değil.'],
    ['ayse', 'check', {}, 'Bahis var: gör ya da çekil.'],
    ['ayse', 'raise', { to: 40.5 }, 'Tutar seç.'],
    ['ayse', 'raise', { to: 20 }, 'Artırma masadaki bahisten yüksek olmalı.'],
    ['ayse', 'raise', { to: 39 }, 'Artırma en az bir önceki artırma kadar olmalı.'],
    ['ayse', 'raise', { to: 1001 }, 'Yeterli fişin yok.'],
    ['ayse', 'show', {}, 'Kartlar el bitince gösterilir.'],
    ['ayse', 'rebuy', {}, 'El bitince yenileyebilirsin.'],
    ['ayse', 'config', { blinds: 50 }, 'Ayarlar oyun başlamadan değişir.'],
  ];
  for (const [user, op, args, refusal] of cases) expect(() => act(user, op, args)).toThrow(refusal);
});

test('an all-in below a full raise doesn’t open the betting again; two that make one together do', () => {
  const once = deal([1000, 1000, 150, 1000]);
  // Ali speaks first: 100 is a raise by 80, Ece’s 150 one by 50.
  once.play('ali raise 100', 'ayse call', 'can call', 'ece all_in');
  // Ali has acted with 100 and now faces 150. The 50 more is less than the last full raise of 80,
  // so he may only call or fold.
  expect(once.see('ali').me).toMatchObject({ to_call: 50, can_raise: false });
  expect(() => once.act('ali', 'raise', { to: 400 })).toThrow('Artırma hakkın yok: gör ya da çekil.');
  once.pass(3);
  // Going all in would be a raise by another name, so it is refused too.
  expect(() => once.act('ali', 'all_in')).toThrow('Artırma hakkın yok: gör ya da çekil.');

  const twice = deal([1000, 150, 200, 1000]);
  twice.play('ali raise 100', 'ayse call', 'can all_in', 'ece all_in');
  // Can goes to 150 and Ece to 200. Neither step is a full raise, but together Ali faces 100 more,
  // which is at least 80. The size of the last full raise stays 80, so the least is 200 + 80 =
  // 280.
  expect(twice.see('ali').me).toMatchObject({ to_call: 100, can_raise: true, min_to: 280 });
});

test('side pots, refund and net: three all-ins', () => {
  const { play, see, pass } = deal([400, 100, 250], {
    hands: ['Qs Qh', 'As Ah', 'Ks Kh'],
    board: '2c 3d 7h 8s Jc',
  });
  play('ayse all_in', 'can all_in', 'ece all_in');
  pass(0.7);
  expect(see()).toMatchObject({
    phase: 'runout',
    board: [],
    seats: { 1: { cards: ['As', 'Ah'], shown: true } },
  });
  // Four steps of 1.2 seconds lead from the empty board to the showdown. Can's aces take 3 × 100,
  // Ece's kings the side pot of 2 × 150, and Ayşe gets back the 150 that nobody matched.
  pass(4 * 1.2);
  expect(see()).toMatchObject({
    phase: 'showdown',
    results: [
      { winners: [1], amount: 300, refund: false, hand: 'pair' },
      { winners: [2], amount: 300, refund: false, hand: 'pair' },
      { winners: [0], amount: 150, refund: true },
    ],
    seats: { 0: { net: -250, stack: 150 }, 1: { net: 200 }, 2: { net: 50, hand: { name: 'pair' } } },
  });
});

test('a chip that can’t be shared goes to the first winner after the button', () => {
  const { play, see, pass, table } = deal([25, 1000, 25], {
    hands: ['As Kh', '2c 3d', 'Ad Kc'],
    board: 'Qs Jd Th 4c 5c',
  });
  // With the small blind of 10 the pot would be 60 and split evenly. One chip moved from stack to
  // stake makes it 61 without changing the sum at the table.
  table.game.players[1]!.staked++;
  table.game.players[1]!.stack--;
  play('ayse all_in', 'can fold', 'ece all_in');
  pass(0.7 + 4 * 1.2);
  // 25 + 11 + 25: Ece sits before Ayşe, who has the button.
  expect(see()).toMatchObject({
    results: [{ winners: [2, 0], amount: 61 }],
    seats: { 0: { stack: 30 }, 2: { stack: 31 } },
  });
});

test('nobody sees a closed card, and a won hand stays closed unless its owner shows it', () => {
  const { play, see, pass, act } = deal([1000, 1000, 1000]);
  const closed = ['?', '?'];
  expect(see('ayse').seats.map((seat) => seat?.cards.includes('?'))).toEqual([
    false,
    true,
    true,
    ...Array(5).fill(undefined),
  ]);
  play('ayse fold');
  // Whoever folded still sees their own cards, while to others the seat looks empty-handed.
  expect(see('ayse').seats[0]!.cards).not.toContain('?');
  expect(see('can').seats).toMatchObject({ 0: { cards: [] }, 2: { cards: closed, hand: null } });
  play('can raise 60', 'ece fold');
  pass(0.7);
  // Ece folded with 20 in, so only 20 of Can's 60 is matched: the pot is 40, another 40 goes back,
  // and the net is 20.
  expect(see()).toMatchObject({
    phase: 'showdown',
    uncontested: true,
    deadline_ms: 4000,
    results: [
      { winners: [1], amount: 40 },
      { winners: [1], amount: 40, refund: true },
    ],
    seats: { 1: { cards: closed, net: 20 } },
  });
  act('can', 'show');
  expect(see().seats[1]).toMatchObject({ shown: true, cards: expect.not.arrayContaining(['?']) });
});

test('a free table: chips change hands at the end of a hand only, and nothing is staked twice', () => {
  const { play, see, pass, bank, act, table, counted } = deal([1000, 300], { mode: 'free' });
  const [first, second] = table.game.button ? ['can', 'ayse'] : ['ayse', 'can'];
  const owned = () => ['ayse', 'can'].map((user) => bank.owned(user));
  play(`${first} raise 100`, `${second} call`);
  pass(1.4);
  expect(owned()).toEqual([1000, 300]);
  // All of Ayşe's chips lie on the table, so none are free, though the bank still counts them as
  // hers.
  expect(bank.free('ayse')).toBe(0);
  play(`${second} raise 50`, `${first} fold`);
  // After folding, only the 100 already staked is held back until the hand is settled.
  expect(bank.free(first!)).toBe(bank.owned(first!) - 100);
  pass(0.7);
  const change = first === 'ayse' ? -100 : 100;
  // The raise of 50 was never matched, so exactly 100 changes hands, in a direction that depends
  // on the button.
  expect(owned()).toEqual([1000 + change, 300 - change]);
  expect([bank.free('ayse'), see('ayse').me.wallet]).toEqual([1000 + change, 1000 + change]);
  expect(counted).toEqual([{ kind: 'poker_el', played: ['ayse', 'can'], won: [second] }]);
  expect(() => act('ayse', 'rebuy')).toThrow('Fişin bitmedi.');
});

test('a free table waits for somebody to buy chips, and closing one plays its hand out', () => {
  const { play, see, pass, bank, act, table } = deal([500, 500], {
    mode: 'free',
    hands: ['As Ah', '2c 7d'],
    board: 'Ad Ac 9s 9h 4c',
  });
  const [first, second] = table.game.button ? ['can', 'ayse'] : ['ayse', 'can'];
  play(`${first} all_in`, `${second} call`);
  // Even a whole minute starts no new hand while only one player has chips, and no deadline runs.
  pass(60);
  expect(see('can')).toMatchObject({ phase: 'showdown', me: { can_rebuy: true, wallet: 0 } });
  expect(see('can').deadline_ms).toBeUndefined();
  act('can', 'rebuy');
  pass(1);
  expect(see()).toMatchObject({ phase: 'betting', hand_no: 2 });
  // The second hand was dealt afresh, so its cards have to be fixed again for the outcome to be
  // known.
  table.game.players[0]!.cards = cardsOf('As Ah');
  table.game.players[1]!.cards = cardsOf('2c 7d');
  table.game.deck = cardsOf('Ad Ac 9s 9h 4c');
  table.close();
  // The part of the big blind that nobody has matched is no stake.
  expect([bank.free('ayse'), bank.free('can')]).toEqual([1010, 990]);
});

test('the last one in a hand has won it, however soon they get up', () => {
  const { play, act, bank, table } = deal([1000, 1000], { mode: 'free' });
  const [first, second] = table.game.button ? ['can', 'ayse'] : ['ayse', 'can'];
  play(`${first} fold`);
  // Both leave before the pause that settles the hand, and the small blind of 10 must still reach
  // the winner.
  act(second!, 'leave');
  act(first!, 'leave');
  expect([bank.owned(first!), bank.owned(second!)]).toEqual([990, 1010]);
});

test('who gets up folds, but an all-in stays; who sits down takes the richest computer’s place', () => {
  const { play, see, act, pass, table } = deal([1000, 200, 1000], {
    hands: ['2c 7d', 'As Ah', 'Ks Kh'],
    board: '3c 4d 8h 9s Jc',
  });
  play('ayse raise 60', 'can all_in');
  act('can', 'leave');
  // Can has left the seat himself, but his all-in keeps its place and its claim to the pot.
  expect(see('can')).toMatchObject({ me: { seat: null }, seats: { 1: { user: 'can', folded: false } } });
  act('ece', 'leave');
  expect(see()).toMatchObject({ turn: 0, seats: { 2: { folded: true } } });
  expect(() => act('can', 'sit')).toThrow('Oyun sürüyor; bitince oturabilirsin.');
  act('tuna', 'sit');
  expect(see('tuna')).toMatchObject({
    me: { seat: 3 },
    seats: { 3: { waiting: true, stack: 1000, cards: [] } },
  });
  play('ayse call');
  pass(0.7 + 4 * 1.2);
  // The pot is 200 from Ayşe, 200 from Can and the 20 that Ece left behind: 420, less his own 200.
  expect(see().seats[1]).toMatchObject({ user: 'can', net: 220 });
  pass(7);
  // The stack has left the table with its owner.
  expect(see()).toMatchObject({ hand_no: 2, seats: { 1: null, 2: null, 3: { in_hand: true } } });
  expect(table.players).toEqual([0, 3]);
});

test('a computer’s cards leave the hand with its seat, its bet stays', () => {
  const all = openTable('poker', poker);
  all.sit('ayse');
  all.fill('normal', 3);
  all.act('ayse', 'start');
  const chips = () =>
    all.table.game.players.slice(0, 3).reduce((sum, { stack }) => sum + stack, 0) + all.see().pot;
  all.playUntil(() => all.table.turn !== null);
  // Computers with equal stacks are possible; the first of them is expected to give up its seat.
  const richest = all
    .see()
    .seats.findIndex(
      (seat) =>
        seat?.bot && seat.stack === Math.max(...all.see().seats.map((one) => (one?.bot ? one.stack : 0))),
    );
  all.act('can', 'sit');
  expect(all.see('can')).toMatchObject({
    me: { seat: richest },
    seats: { [richest]: { waiting: true, cards: [] } },
  });
  // The stacks of the three seats and the pot still make 3 × 1000, so the departed computer's bet
  // was neither lost nor counted twice.
  expect(chips()).toBe(3000);
});

test('time that runs out checks, else folds', () => {
  const { see, pass, play } = deal([1000, 1000, 1000]);
  // Half a second more than the 25 that a turn lasts. Ayşe faces a bet and folds; later Ece has
  // nothing to pay and checks.
  pass(25.5);
  expect(see()).toMatchObject({ turn: 1, seats: { 0: { last: 'fold' } } });
  play('can call');
  pass(25.5);
  expect(see().seats[2]).toMatchObject({ last: 'check' });
});

test('matches to the end: no chip is lost, nobody sees what is closed, and every offered move is taken', () => {
  for (let seed = 1; seed <= 8; seed++) {
    // The eight seeds give tables of two to eight players, and the level alternates with them.
    const players = 2 + (seed % 7);
    const level = seed % 2 ? 'normal' : 'easy';
    const all = openTable('poker', poker, {
      seed,
      seen(table) {
        // This viewer never sits down, so any card that isn't shown has to be a question mark.
        const { phase, seats, pot } = table.stateFor('seyirci').state as unknown as PokerState;
        const taken = seats.filter((seat) => seat !== null);
        // Once the hand is paid out the pot is already in the stacks; adding it again would count
        // it twice.
        const isPaid = phase === 'showdown' || phase === 'game_end';
        const sum = taken.reduce((total, { stack }) => total + stack, isPaid ? 0 : pot);
        if (phase !== 'lobby' && sum !== 1000 * players) throw new Error(`${sum} chips in "${phase}"`);
        const isLeak = taken.some(({ cards, shown }) => !shown && cards.some((card) => card !== '?'));
        if (isLeak) throw new Error('A closed card is to be seen.');
      },
    });
    const { table } = all;
    all.sit('ayse');
    all.fill(level, players);
    all.act('ayse', 'start');
    for (;;) {
      all.playUntil(() => table.isOver || (table.turn === 0 && !table.isPaused));
      if (table.isOver) break;
      // Ayşe's moves come from the same function and the table's own random source, so a seed
      // repeats its match. A refused move throws in act, which fails the test.
      const { op, ...args } = chooseMove(table.game, 0, level, table.random);
      all.act('ayse', op, args);
    }
    const { winner, seats } = all.see();
    expect(seats[winner!]!.stack).toBe(Math.max(...seats.map((seat) => seat?.stack ?? 0)));
  }
});
