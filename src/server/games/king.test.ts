/*
 * Drives the king engine at test tables and checks it through what a seat is shown. One test plays
 * a game to its end. The others start a table, overwrite fields of its game state to reach a
 * chosen position, then act or look. A position set up this way has to agree with whose turn it
 * is, since the table still enforces turns.
 */
import { expect, test } from 'vitest';
import type { Card } from '../../domain/games/cards.ts';
import { KING_CONTRACTS, type KingContract } from '../../domain/games/king.ts';
import { king } from './king.ts';
import { openTable } from './testing.ts';

/**
 * In order of seat: the index here is the seat number that the tests below use.
 */
const PEOPLE = ['ayse', 'can', 'ece', 'naz'];

/** Four people; Ayşe chooses this game. */
function startTable(game?: KingContract) {
  const all = openTable('king', king);
  all.sit(...PEOPLE);
  all.act('can', 'start');
  // Trump is sent with every game, but the move reads it for koz alone; a penalty gets null.
  if (game) all.act('ayse', 'choose', { game, trump: 's' });
  return all;
}

test('everybody chooses two trump games and three penalties, and the points add up to nothing', () => {
  const { sit, fill, playGame, see } = openTable('king', king, { seed: 7 });
  sit('ayse');
  fill();
  playGame();
  const { history, seats, used } = see();
  const chosen = history.map(({ chooser, game }) => `${chooser} ${game === 'koz' ? 'koz' : 'ceza'}`);
  for (const seat of [0, 1, 2, 3]) {
    expect(chosen.filter((choice) => choice === `${seat} koz`)).toHaveLength(2);
    expect(chosen.filter((choice) => choice === `${seat} ceza`)).toHaveLength(3);
  }
  // Four seats with two trump games make 8; their 12 penalties use up the six kinds at two each,
  // so no other count is possible.
  expect(used).toEqual({ koz: 8, el_almaz: 2, kupa: 2, erkek: 2, kiz: 2, rifki: 2, son_iki: 2 });
  // Eight koz hands give 8 × 650 = 5200; the six penalties are worth -2600 together, and each is
  // played twice.
  expect(seats.reduce((sum, seat) => sum + seat!.total, 0)).toBe(0);
});

test('a game that is used up can’t be chosen, nor trumps without a suit', () => {
  const { table, act, see } = startTable();
  expect(see('ayse').me.choices).toEqual([...KING_CONTRACTS]);
  expect(see('can').me.choices).toEqual([]);
  // Two is the limit for one penalty, whoever chose it, so the seat's own three penalties don't
  // help.
  table.game.used = { kupa: 2 };
  expect(() => act('ayse', 'choose', { game: 'kupa' })).toThrow('Bunu şimdi yapamazsın.');
  // This fails while the fields are read, before the choice is checked, hence the other message.
  expect(() => act('ayse', 'choose', { game: 'koz' })).toThrow('Bilinmeyen hamle.');
  act('ayse', 'choose', { game: 'koz', trump: 'h' });
  expect(see()).toMatchObject({ game: 'koz', trump: 'h', used: { kupa: 2, koz: 1 }, turn: 0 });
  expect(see().seats[0]).toMatchObject({ koz_left: 1, ceza_left: 3 });
});

test.each<[string, KingContract, { hand: string; trick?: string; broken?: boolean }, string]>([
  ['trumps may not be led before one has been played', 'koz', { hand: 'As 4h' }, '4h'],
  ['nor hearts where they count', 'kupa', { hand: 'Ah 4c' }, '4c'],
  ['nor where their king does', 'rifki', { hand: 'Ah 4c' }, '4c'],
  ['elsewhere they may', 'kiz', { hand: 'Ah 4c' }, 'Ah 4c'],
  ['and once they are broken', 'kupa', { hand: 'Ah 4c', broken: true }, 'Ah 4c'],
  ['or alone', 'kupa', { hand: 'Ah 4h' }, 'Ah 4h'],
  ['the suit is followed, not beaten', 'koz', { hand: 'Kc 2c As', trick: '9c' }, 'Kc 2c'],
  ['without it trumps are played', 'koz', { hand: 'Kd As 2s', trick: '9c Ks' }, 'As 2s'],
  ['without it the king of hearts goes', 'rifki', { hand: 'Ah Kh 3d', trick: '9c' }, 'Kh'],
  ['but stays while the suit is there', 'rifki', { hand: 'Kh 3c', trick: '9c' }, '3c'],
  ['else anything goes', 'kupa', { hand: 'Kh 3d', trick: '9c' }, 'Kh 3d'],
])('%s (%s)', (_, game, { hand, trick = '', broken = false }, legal) => {
  const { table, see } = startTable(game);
  table.game.hands[0] = hand.split(' ') as Card[];
  const cards = trick.split(' ').filter(Boolean) as Card[];
  // The trick ends at seat 3, so that seat 0 is next: two cards come from seats 2 and 3.
  const plays = cards.map((card, place) => ({ seat: 4 - cards.length + place, card }));
  Object.assign(table.game, { trick: plays, broken });
  expect(see('ayse').me.legal!.join(' ')).toBe(legal);
});

// The hand ends once the scores add up to the whole of the game: for kiz -300 - 100 = -400 does,
// -200 - 100 doesn't.
test.each<[KingContract, { trick: string; done: number; scores?: number[] }, number[] | 'goes on']>([
  ['kiz', { trick: 'Kc Qc 4c Ac', done: 6, scores: [0, -300, 0, 0] }, [0, -300, 0, -100]],
  ['kiz', { trick: 'Kc Qc 4c Ac', done: 6, scores: [0, -200, 0, 0] }, 'goes on'],
  ['rifki', { trick: '2c 3c Kh 4c', done: 3 }, [0, 0, 0, -320]],
  ['erkek', { trick: 'Kc Jc 4c Ac', done: 9, scores: [-60, -300, 0, 0] }, [-60, -300, 0, -120]],
  ['kupa', { trick: '2c 3h 4c 5c', done: 11, scores: [-90, -270, 0, 0] }, [-90, -270, 0, -30]],
  ['son_iki', { trick: '2c 3c 4c 5c', done: 12, scores: [-180, 0, 0, 0] }, [-180, 0, 0, -180]],
  ['son_iki', { trick: '2c 3c 4c 5c', done: 10 }, 'goes on'],
  ['koz', { trick: '2c 3c 4s 5c', done: 12, scores: [600, 0, 0, 0] }, [600, 0, 50, 0]],
  ['el_almaz', { trick: '2c 3c 4s 5c', done: 12, scores: [-600, 0, 0, 0] }, [-600, 0, 0, -50]],
])('%s: a hand ends with its last points: %o', (game, { trick, done, scores }, end) => {
  const { table, act, pass, see } = startTable(game);
  const cards = trick.split(' ') as Card[];
  // Before the last trick each hand keeps a spare card, so there is something left to play if the
  // hand goes on.
  const hands = cards.map((card) => [card, ...(done < 12 ? (['9d'] as Card[]) : [])]);
  Object.assign(table.game, { hands, done, ...(scores && { scores }) });
  PEOPLE.forEach((user, seat) => act(user, 'play', { card: cards[seat] }));
  // The full trick is still on the table and nobody may play; it is counted only after the wait.
  expect(see().turn).toBeNull();
  pass(1.1);
  if (end === 'goes on') expect(see()).toMatchObject({ phase: 'playing', history: [] });
  else expect(see()).toMatchObject({ phase: 'hand_end', history: [{ game, scores: end }] });
});
