/*
 * Checks the rules of renk through a real table: single moves and their refusals, penalties, the
 * call for the last card, scoring and whole games between computers. Most tests set up hands, open
 * card and deck with deal, play moves by name and compare the public view with what they expect.
 * Pauses and timers run only when pass moves the clock, so a test can look at the table before and
 * after a delayed step.
 */
import { expect, test } from 'vitest';
import type { RenkCard, RenkState } from '../../domain/games/renk.ts';
import { renk } from './renk.ts';
import { openTable } from './testing.ts';

interface Dealt {
  hands: RenkCard[][];
  top: RenkCard;
  deck?: RenkCard[];
  stacking?: boolean;
}

const NAMES = ['ayse', 'can', 'ece'];

/** Ayşe is on turn, then Can, then Ece, with these hands. The deck's last card is drawn first. */
function deal({ hands, top, deck = ['r1', 'r2', 'r3', 'r4', 'r5', 'r6'], stacking = false }: Dealt) {
  // The game starts the regular way, and then the dealt cards are overwritten. These tables
  // therefore don't hold a full set of cards, and the open card has to be a coloured one.
  const all = openTable('renk', renk);
  all.sit(...NAMES.slice(0, hands.length));
  // Options can be changed only before the start.
  if (stacking) all.act('ayse', 'config', { stacking });
  all.act('ayse', 'start');
  const { game } = all.table;
  hands.forEach((hand, seat) => (game.players[seat]!.hand = hand));
  Object.assign(game, { pile: [top], color: top[0], deck });
  // The round may have begun with somebody else, so the turn is set by hand.
  all.table.turnTo(0, 20);
  const counts = () => all.see().seats.flatMap((seat) => seat?.count ?? []);
  return { ...all, counts };
}

const REST: RenkCard[] = ['b1', 'b1', 'b1'];

test.each([
  ['the same colour', 'r7', 'r3', undefined],
  ['the same number', 'r7', 'g7', undefined],
  ['neither', 'r7', 'g3', 'Bu kart uymuyor.'],
  ['the same sign', 'rS', 'gS', undefined],
  ['a card that somebody else has', 'r7', 'y9', 'Bu kart elinde yok.'],
  ['a wild card without a colour', 'r7', 'W', 'Bir renk seç.'],
  ['a draw four with another colour', 'y7', 'W4', undefined],
  ['a draw four beside the right colour', 'b7', 'W4', "+4'ü yalnızca elinde bu renk yokken atabilirsin."],
] as [string, RenkCard, RenkCard, string | undefined][])('%s', (_, top, card, refusal) => {
  // With y7 on top the hand shrinks to W4 and the b1 added below, so it has no yellow card and the
  // draw four is allowed. On b7 the same b1 forbids it.
  const hand: RenkCard[] = ['r3', 'g7', 'g3', 'gS', 'W', 'W4', 'b1'].filter(
    (own) => top !== 'y7' || own === 'W4',
  ) as RenkCard[];
  const { act, see } = deal({
    hands: [
      [...hand, 'b1'],
      ['y9', ...REST],
    ],
    top,
  });
  // Only the draw four names a colour, so the plain wild card runs into its refusal.
  const color = card === 'W4' ? { color: 'g' } : {};
  const play = () => act('ayse', 'play', { card, ...color });
  if (refusal) expect(play).toThrow(refusal);
  else {
    play();
    expect(see()).toMatchObject({ color: card === 'W4' ? 'g' : card[0], plays: 1, last: { card } });
  }
});

// Seat 0 plays. Skip and draw two pass over seat 1, while reverse makes seat 2 the next one
// directly.
test.each([
  ['skip', 'rS', { turn: 2, direction: 1, reverses: 0 }],
  ['reverse', 'rR', { turn: 2, direction: -1, reverses: 1 }],
  ['draw two', 'rD', { turn: 2, paused: true, last: { victim: 1, n: 2 } }],
] as [string, RenkCard, Partial<RenkState>][])('%s among three', (_, card, expected) => {
  const { act, see, pass, counts } = deal({ hands: [[card, ...REST], [...REST], [...REST]], top: 'r7' });
  act('ayse', 'play', { card });
  expect(see()).toMatchObject(expected);
  // Penalty cards are drawn after a pause of 0.8 seconds; only then does Can hold 3 + 2 cards.
  pass(1);
  expect(counts()).toEqual([3, card === 'rD' ? 5 : 3, 3]);
  expect(see('ece')).toMatchObject({ paused: false, me: { can_draw: true } });
});

test('a drawn card may be played or kept, nothing else; one that fits nowhere ends the turn', () => {
  const { act, see, table } = deal({
    hands: [['r9', 'b1', 'b1'], [...REST]],
    top: 'r7',
    deck: ['g1', 'y7', 'r5'],
  });
  // Draws r5, the last card of the deck, which fits on r7. The r9 would fit as well but may no
  // longer be played.
  act('ayse', 'draw');
  expect(see('ayse').me).toMatchObject({
    playable: [false, false, false, true],
    drawn: true,
    can_draw: false,
    can_pass: true,
  });
  expect(() => act('ayse', 'draw')).toThrow('Zaten çektin: at ya da geç.');
  expect(() => act('ayse', 'play', { card: 'r9' })).toThrow('Yalnızca çektiğin kartı atabilirsin.');
  act('ayse', 'pass');
  expect(() => act('can', 'pass')).toThrow('Önce bir kart çek.');
  // Now g1 comes first. It matches neither red nor seven, so the turn goes back without a pass.
  table.game.deck = ['y7', 'g1'];
  act('can', 'draw');
  expect(see()).toMatchObject({ turn: 0, last: { kind: 'draw', seat: 1 } });
});

test('stacked cards go on until somebody has no answer', () => {
  const { act, see, pass, counts } = deal({
    hands: [['rD', ...REST], ['gD', 'gD', 'W4', 'b1'], [...REST]],
    top: 'r7',
    stacking: true,
  });
  act('ayse', 'play', { card: 'rD' });
  expect(see('can')).toMatchObject({
    turn: 1,
    stack: 2,
    last: { victim: null },
    me: { playable: [true, true, true, false], can_draw: true },
  });
  expect(() => act('can', 'play', { card: 'b1' })).toThrow(
    'Üstüne yalnızca +2 ya da +4 koyabilirsin; koyamıyorsan çek.',
  );
  // Two and four make six. Ece holds no card that could answer, so she draws all six, ending with
  // nine, and the turn skips her.
  act('can', 'play', { card: 'W4', color: 'b' });
  expect(see()).toMatchObject({ turn: 0, stack: 0, color: 'b', last: { victim: 2, n: 6 } });
  pass(1);
  expect(counts()).toEqual([3, 3, 9]);
});

test('who takes what is stacked misses the turn', () => {
  const { act, see } = deal({ hands: [['rD', ...REST], ['gD', 'b1'], [...REST]], top: 'r7', stacking: true });
  act('ayse', 'play', { card: 'rD' });
  // Can could have answered with gD but takes the two cards: 2 + 2 = 4, and Ece is next.
  act('can', 'draw');
  expect(see()).toMatchObject({ turn: 2, stack: 0, seats: { 1: { count: 4 } } });
});

test('the last card: called in time, called late, caught', () => {
  // A function, because playing removes cards from the very arrays that were dealt; each table
  // needs its own.
  const hands = (): RenkCard[][] => [['r9', 'r8'], ['r5', ...REST], [...REST]];
  const called = deal({ hands: hands(), top: 'r7' });
  expect(() => called.act('can', 'call_last')).toThrow('Son kart demek için bir kartın kalmalı.');
  called.act('ayse', 'call_last');
  expect(() => called.act('ayse', 'call_last')).toThrow('Zaten söyledin.');
  called.act('ayse', 'play', { card: 'r9' });
  expect(called.see()).toMatchObject({ exposed: null, seats: { 0: { called: true } } });
  expect(() => called.act('can', 'catch', { seat: 0 })).toThrow('Yakalanacak kimse yok.');

  const late = deal({ hands: hands(), top: 'r7' });
  late.act('ayse', 'play', { card: 'r9' });
  expect(late.see('ayse')).toMatchObject({ exposed: { seat: 0, ms: 4000 }, me: { can_call: true } });
  late.act('ayse', 'call_last');
  expect(late.see().exposed).toBeNull();

  const caught = deal({ hands: hands(), top: 'r7' });
  caught.act('ayse', 'play', { card: 'r9' });
  expect(() => caught.act('ayse', 'catch', { seat: 0 })).toThrow('Geçersiz hedef.');
  caught.act('ece', 'catch', { seat: 0 });
  expect(caught.see()).toMatchObject({ exposed: null, last: { kind: 'caught', seat: 2, victim: 0, n: 2 } });
  expect(caught.counts()).toEqual([3, 4, 3]);

  const lucky = deal({ hands: hands(), top: 'r7' });
  lucky.act('ayse', 'play', { card: 'r9' });
  // The four seconds for catching run out, and the chance to call goes with them.
  lucky.pass(4);
  expect(lucky.see('ayse')).toMatchObject({ exposed: null, me: { can_call: false } });
});

test('somebody caught while they are to draw gets both', () => {
  const { act, counts, pass } = deal({
    hands: [
      ['r9', 'r8'],
      ['rD', ...REST],
    ],
    top: 'r7',
  });
  act('ayse', 'play', { card: 'r9' });
  act('can', 'play', { card: 'rD' });
  // The two cards for rD are still owed at this moment. They are paid first, then the penalty: 1 +
  // 2 + 2 = 5. The later step must not pay them again.
  act('can', 'catch', { seat: 0 });
  expect(counts()).toEqual([5, 3]);
  pass(1);
  expect(counts()).toEqual([5, 3]);
});

test('the winner gets what the others hold, the cards that they still draw included', () => {
  const { act, see, pass, counted } = deal({
    hands: [['rD'], ['r9', 'gS', 'W'], ['b0']],
    top: 'r7',
    deck: ['g1', 'b3', 'b4'],
  });
  act('ayse', 'play', { card: 'rD' });
  expect(see()).toMatchObject({ phase: 'playing', paused: true, turn: 0 });
  // Covers both pauses, 0.8 seconds before the drawing and 1 second before the scoring. Can then
  // holds r9, gS, W, b4 and b3: 9 + 20 + 50 + 4 + 3 = 86. Ece's b0 is worth nothing, yet Ayşe wins
  // with no cards at all.
  pass(2);
  expect(see()).toMatchObject({
    phase: 'round_end',
    round_winner: 0,
    deadline_ms: expect.any(Number),
    seats: {
      0: { total: 86, round: { points: 86 } },
      1: { round: { hand_points: 86 } },
      2: { round: { hand_points: 0 } },
    },
  });
  expect(counted).toEqual([{ kind: 'renk_el', played: NAMES, won: ['ayse'] }]);
  pass(9);
  expect(see()).toMatchObject({ phase: 'playing', round: 2, plays: 0, last: null });
});

test('without a card to draw people pass, until the round is locked', () => {
  const { act, see, pass } = deal({
    hands: [
      ['W', 'g2', 'g2'],
      ['r3', 'r3'],
      ['y1', 'y1'],
    ],
    top: 'r7',
    deck: [],
  });
  expect(see('ayse').me).toMatchObject({ can_draw: false, playable: [true, false, false] });
  act('ayse', 'play', { card: 'W', color: 'b' });
  // The seven below is all that can be drawn.
  act('can', 'draw');
  expect(see()).toMatchObject({ turn: 2, deck: 0, paused: true });
  pass(0.9);
  expect(see()).toMatchObject({ turn: 0, last: { kind: 'pass', seat: 2 } });
  // Ayşe and Can can't do anything either, which makes three passes in a row. Ece has the fewest
  // points with 2, against 4 and 13.
  pass(2);
  expect(see()).toMatchObject({ phase: 'round_end', locked: true, round_winner: 2 });
});

test('nobody but its owner sees a hand, and computers finish every game', () => {
  for (let seed = 1; seed <= 30; seed++) {
    const all = openTable('renk', renk, {
      seed,
      seen({ game, phase, players }) {
        if (phase === 'lobby') return;
        const cards = [...game.deck, ...game.pile, ...players.flatMap((seat) => game.players[seat]!.hand)];
        // Cards only move between deck, pile and hands, so their number must stay the same after
        // every step.
        if (cards.length !== 108) throw new Error(`${cards.length} cards: ${cards}`);
        if (phase !== 'playing') return;
        const { me, seats, ...shared } = all.see();
        if ('hand' in me || seats.some((seat) => seat && ('hand' in seat || 'round' in seat)))
          throw new Error('An open hand.');
        if ('deck' in shared && typeof shared.deck !== 'number') throw new Error('An open deck.');
      },
    });
    all.fill(seed % 2 ? 'easy' : 'normal', 2 + (seed % 5));
    // Every third game stacks, and every fourth has a target of 0, which means a single round.
    Object.assign(all.table.game, { stacking: seed % 3 === 0, target: seed % 4 ? 500 : 0 });
    all.playGame();
    const { seats, winner, target } = all.see();
    const totals = seats.map((seat) => seat?.total ?? 0);
    expect(totals[winner!]).toBe(Math.max(...totals));
    expect(totals[winner!]).toBeGreaterThanOrEqual(target);
  }
});
