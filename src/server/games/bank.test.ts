/*
 * Checks the chip bank against purses held in a map in memory, so a test can compare the stored
 * balance with what the bank calls free or owned. Stakes leave the map alone; a changed balance, a
 * rebuy and the bonus are written to it.
 */
import { expect, test } from 'vitest';
import { Bank, type Purse } from './bank.ts';

function open(chips?: number) {
  const purses = new Map<string, Purse>(chips === undefined ? [] : [['ayse', { chips, bonus_day: '' }]]);
  const bank = new Bank({
    read: (userId) => purses.get(userId) ?? { chips: 1000, bonus_day: '' },
    write: (userId, purse) => purses.set(userId, purse),
  });
  return { bank, stored: () => purses.get('ayse')?.chips ?? 1000 };
}

test('what is in play can’t be staked twice, and is lost only when its hand is', () => {
  const { bank, stored } = open();
  const [first, second] = [{}, {}];
  bank.stake(first, 'ayse', 300);
  bank.stake(second, 'ayse', 500);
  expect([bank.free('ayse'), bank.owned('ayse'), stored()]).toEqual([200, 1000, 1000]);
  // Settling takes the stake off the table first and then books the loss: 1000 - 300 leaves 700,
  // and once the other stake is released all of it is free.
  bank.stake(first, 'ayse', 0);
  bank.change('ayse', -300);
  bank.release(second);
  expect([bank.free('ayse'), stored()]).toEqual([700, 700]);
});

test('new chips are for who can’t pay the least bet any more, with all that is still in play', () => {
  const { bank, stored } = open(20);
  bank.stake({}, 'ayse', 20);
  expect(() => bank.rebuy('ayse', 20)).toThrow('Fişin bitmedi.');
  bank.change('ayse', -20);
  bank.rebuy('ayse', 20);
  expect(stored()).toBe(1000);
});

test('the bonus comes once a day', () => {
  const { bank, stored } = open();
  bank.takeBonus('ayse');
  expect([stored(), bank.isBonusReady('ayse'), bank.isBonusReady('can')]).toEqual([1500, false, true]);
  expect(() => bank.takeBonus('ayse')).toThrow('Bunu şimdi yapamazsın.');
});
