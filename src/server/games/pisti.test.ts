import { expect, test } from 'vitest';
import { type Card, DECK } from '../../domain/games/cards.ts';
import { pisti } from './pisti.ts';
import { openTable } from './testing.ts';

/** Ayşe in seat 0 and Can in seat 1, with these hands, and this pile before her. */
function deal({ hers, his, pile }: Record<'hers' | 'his' | 'pile', Card[]>) {
  const all = openTable('pisti', pisti);
  all.sit('ayse', 'can');
  all.act('ayse', 'start');
  const { game } = all.table;
  game.players[0]!.hand = hers;
  game.players[1]!.hand = his;
  Object.assign(game, { hidden: [], open: pile, deck: [] });
  all.table.turnTo(0, 20);
  return all;
}

test.each([
  ['the same rank takes the pile', ['7s', '9h', '7d'], '7c', { captured: 4, pisti: 0 }],
  ['a jack takes it too', ['7s', '9h'], 'Jc', { captured: 3, pisti: 0 }],
  ['another rank lies down', ['7s', '9h'], '7c', { captured: 0, pisti: 0 }],
  ['a single card by its own rank is a pişti', ['9h'], '9c', { captured: 2, pisti: 10 }],
  ['a single card by a jack is none', ['9h'], 'Jc', { captured: 2, pisti: 0 }],
  ['a jack by a jack counts double', ['Jh'], 'Jc', { captured: 2, pisti: 20 }],
  ['an empty table takes any card', [], 'Jc', { captured: 0, pisti: 0 }],
] as [string, Card[], Card, object][])('%s', (_, pile, card, taken) => {
  const { act, see } = deal({ hers: [card, '2h'], his: ['3h', '3s'], pile });
  act('ayse', 'play', { card });
  expect(see().last).toEqual({ seat: 0, card, ...taken });
});

test('a pişti is shown once: the next state no longer tells of it', () => {
  const { act, see, pass } = deal({ hers: ['9c', '2h'], his: ['3h', '3s'], pile: ['9h'] });
  act('ayse', 'play', { card: '9c' });
  expect(see()).toMatchObject({ paused: true, turn: 1 });
  expect(() => act('can', 'play', { card: '3h' })).toThrow('Bir saniye…');
  pass(1.5);
  expect(see()).toMatchObject({ paused: false, last: null });
  expect(() => act('can', 'play', { card: '2h' })).toThrow('Bu kart elinde yok.');
});

test('a round is counted: cards, majority, aces, jacks, the two of clubs, the ten of diamonds', () => {
  const { act, see, table, pass, counted } = deal({ hers: ['9c'], his: ['Td'], pile: ['9h'] });
  const [ayse, can] = table.game.players as [(typeof table.game.players)[0], (typeof table.game.players)[0]];
  ayse.taken = DECK.filter((card) => !['9c', '9h', 'Td', 'Ah', 'As', 'Ad', 'Js', 'Jh'].includes(card)).slice(
    0,
    25,
  );
  ayse.taken.splice(0, 3, 'Ac', 'Jc', '2c');
  can.taken = ['Ah', 'Js'];
  act('ayse', 'play', { card: '9c' });
  pass(1.5);
  act('can', 'play', { card: 'Td' });
  expect(see().phase).toBe('playing');
  pass(1);
  const { phase, seats, deadline_ms } = see();
  expect([phase, deadline_ms]).toEqual(['round_end', 9000]);
  // What is left belongs to who took last.
  expect(seats[0]).toMatchObject({ round: { cards: 28, majority: true, ten_diamonds: 3, pisti: 1 } });
  expect(seats[1]).toMatchObject({
    total: 2,
    round: { cards: 2, majority: false, aces: 1, jacks: 1, sum: 2 },
  });
  expect(counted).toEqual([{ kind: 'pisti_el', played: ['ayse', 'can'], won: ['ayse'] }]);
});

test('equal leaders play on; somebody who comes in between has no more than the last one', () => {
  const { act, see, table, pass } = deal({ hers: ['9c'], his: ['Td'], pile: [] });
  table.game.players[0]!.total = 120;
  table.game.players[1]!.total = 120;
  act('ece', 'sit');
  expect(see('ece')).toMatchObject({ seats: { 2: { waiting: true, total: 120, hand: 0 } } });
  act('ayse', 'play', { card: '9c' });
  act('can', 'play', { card: 'Td' });
  pass(10);
  expect(see('ece')).toMatchObject({ phase: 'playing', round: 2, me: { hand: { length: 4 } } });
});

test('computers play to the end, and no card is lost or comes twice', () => {
  for (let seed = 1; seed <= 5; seed++) {
    const all = openTable('pisti', pisti, {
      seed,
      seen({ game, phase }) {
        if (phase === 'lobby' || phase === 'game_end') return;
        const cards = [
          ...game.deck,
          ...game.hidden,
          ...game.open,
          ...game.players.flatMap(({ hand, taken }) => [...hand, ...taken]),
        ];
        if (new Set(cards).size !== 52 || cards.length !== 52)
          throw new Error(`${cards.length} cards: ${cards}`);
      },
    });
    all.fill(seed % 2 ? 'easy' : 'normal', 2 + (seed % 3));
    for (let game = 0; game < 4; game++) all.playGame();
    const { seats, winner } = all.see();
    const totals = seats.map((seat) => seat?.total ?? 0);
    expect(Math.max(...totals)).toBeGreaterThanOrEqual(101);
    expect(winner).toBe(totals.indexOf(Math.max(...totals)));
  }
});
