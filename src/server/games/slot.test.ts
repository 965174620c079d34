/*
 * Checks the slot machine on three levels: the plain payout and timing functions, whole rounds at
 * a table with fixed reels, and a long run of chance play. The fixed rounds read from a queue of
 * random numbers: a spin takes five, one stop per reel, and a gamble takes one, so pushes have to
 * follow the order of the moves. The rounds compare the balance on show with what the bank says is
 * owned, because the two differ while a win is on offer or not yet seen.
 */
import { expect, test } from 'vitest';
import { reelTimes, resultOf } from './slot-machine.ts';
import { slot } from './slot.ts';
import { openTable } from './testing.ts';

const NOTHING = [0, 0, 0, 0, 0];
/**
 * Four of symbol 5 pay 100 times the line's bet. With 100 chips on 20 lines that is 100 * 100 / 20
 * = 500.
 */
const FOUR_BELLS = [21, 4, 6, 0, 0];
const THREE_DIAMONDS = [11, 19, 9, 0, 0];
const BIG = [20, 17, 5, 0, 0];
const FIVE_SEVENS = [8, 1, 0, 16, 13];

/** Ayşe's machine; the reels stop where they are told. */
function open(...numbers: number[]) {
  // The table's own source is read before house.random is replaced, and takes over once the queue
  // is empty. The returned array is the queue itself, so a test can push more numbers between two
  // moves.
  const all = openTable('slot', slot);
  all.sit('ayse');
  const { random } = all.table;
  Object.assign(all.table.house, { random: (below: number) => numbers.shift() ?? random(below) });
  return { ...all, numbers, mine: () => all.see('ayse').seats[0]! };
}

test.each([
  ['nothing', NOTHING, false, { win: 0, lines: [], award: 0 }],
  ['a line pays by its length', FOUR_BELLS, false, { win: 500, lines: [{ count: 4, sym: 5, amount: 500 }] }],
  ['diamonds pay anywhere', THREE_DIAMONDS, false, { win: 200, scatter_win: 200, scatters: 3, award: 10 }],
  ['free spins pay three times', THREE_DIAMONDS, true, { win: 600, scatter_win: 600, award: 10 }],
  ['five sevens win the jackpot too', FIVE_SEVENS, false, { isJackpot: true }],
])('%s', (_, stops, free, result) => expect(resultOf(stops, 100, free)).toMatchObject(result));

test('two diamonds keep the further reels waiting', () => {
  const times = (scatters: string, turbo = false) =>
    reelTimes(
      [...scatters].map((sym) => [Number(sym), 0, 0]),
      turbo,
    );
  // From the third reel on, each reel adds another 900 ms to the delay: 1300 + 900, 1550 + 1800,
  // 1800 + 2700. In the next case the second diamond lies on the third reel, so only the last two
  // reels are late.
  expect(times('99000')).toEqual([800, 1050, 2200, 3350, 4500]);
  expect(times('90900')).toEqual([800, 1050, 1300, 2450, 3600]);
  expect(times('90900', true)).toEqual([300, 360, 420, 880, 1340]);
});

test('a win by hand waits to be collected or risked, and is owned all the time', () => {
  const { act, mine, bank, pass, numbers } = open(...FOUR_BELLS, ...FOUR_BELLS);
  act('ayse', 'bet', { amount: 100 });
  act('ayse', 'spin');
  expect(mine()).toMatchObject({
    stage: 'gamble',
    pending: 500,
    balance: 900,
    last: { credited: 0, win: 500 },
  });
  // 1000 - 100 + 500: the win is in the purse already, but the balance leaves it out while it is
  // on offer.
  expect(bank.owned('ayse')).toBe(1400);
  // The next spin collects it.
  act('ayse', 'spin');
  // 900 + 500 collected - 100 for the new bet.
  expect(mine()).toMatchObject({ balance: 1300, pending: 500 });
  // The first card is the ace of spades, the 14th that of hearts.
  numbers.push(0, 13, 13);
  act('ayse', 'gamble', { pick: 'black' });
  expect(mine()).toMatchObject({ pending: 1000, balance: 1300, gamble: { draws: 1, steps: 1, can: true } });
  act('ayse', 'gamble', { pick: 'h' });
  // The right suit pays four times, 1000 to 4000, and 1300 + 4000 are owned.
  expect([mine().pending, bank.owned('ayse')]).toEqual([4000, 5300]);
  act('ayse', 'gamble', { pick: 'black' });
  expect(mine()).toMatchObject({ stage: 'ready', pending: 0, paid: 0, balance: 1300 });
  // The newest card comes first.
  expect(mine().gamble.history).toEqual([
    { card: 'Ah', won: false },
    { card: 'Ah', won: true },
    { card: 'As', won: true },
  ]);
  numbers.push(...FOUR_BELLS);
  act('ayse', 'spin');
  // The reels take 1.8 seconds, then come 20 to choose and 0.5 of grace: the win is collected by
  // itself after 22.3 seconds, between the two passes.
  pass(20);
  expect(mine().stage).toBe('gamble');
  pass(3);
  expect(mine()).toMatchObject({ stage: 'ready', paid: 500, balance: 1700 });
});

test('free spins are owned as soon as they are won, and shown one by one', () => {
  // All ten free spins are decided within the one spin that wins them, so their 50 numbers must be
  // queued beforehand.
  const series = [...BIG, ...Array.from({ length: 9 }, () => NOTHING).flat()];
  const { act, mine, bank, pass, playUntil, see } = open(...THREE_DIAMONDS, ...series);
  act('ayse', 'spin');
  // The bet of 20 goes, the three diamonds pay 2 * 20, and the first free spin brings 900, which
  // stays unseen until it is shown.
  expect([bank.owned('ayse'), bank.unseen('ayse')]).toEqual([1000 - 20 + 40 + 900, 900]);
  expect(mine()).toMatchObject({ stage: 'fs_intro', balance: 1020, free: { won: 0, total: 10, left: 10 } });
  expect(see().feed).toEqual([]);
  expect(() => act('ayse', 'spin')).toThrow('Bunu şimdi yapamazsın.');
  playUntil(() => mine().stage === 'free');
  expect(see().feed).toMatchObject([{ kind: 'free', amount: 10 }]);
  expect(mine()).toMatchObject({ balance: 1920, free: { won: 900, left: 9 }, last: { credited: 900 } });
  expect(bank.unseen('ayse')).toBe(0);
  playUntil(() => mine().stage === 'fs_outro');
  expect(see().feed[0]).toMatchObject({ kind: 'free_total', amount: 900 });
  pass(4);
  expect(mine()).toMatchObject({ stage: 'ready', balance: 1920 });
});

test('the jackpot: a share below the full bet, and nobody knows before the reels stop', () => {
  const { act, mine, see, pass, counted, bank } = open(...FIVE_SEVENS);
  act('ayse', 'bet', { amount: 200 });
  act('ayse', 'spin');
  const { jackpot, win, credited } = mine().last!;
  // A bet of 200 is half of the full 400. The pot holds 1,000,000 hundredths plus 200 from this
  // bet, and half of that is 5001 chips.
  expect([jackpot, credited]).toEqual([5001, win + 5001]);
  // The pot still shows the 200 hundredths that the win has taken out. Once the reels stop it is
  // back at its floor of 10,000.
  expect(see()).toMatchObject({ jackpot: 10_002, feed: [] });
  pass(2);
  expect(see()).toMatchObject({ jackpot: 10_000, feed: [{ kind: 'jackpot', amount: 5001 }] });
  act('ayse', 'leave');
  expect(counted).toEqual([{ kind: 'slot', played: ['ayse'], won: ['ayse'] }]);
  expect(bank.free('ayse')).toBe(bank.owned('ayse'));
});

test('automatic spins go on until they are stopped, used up, or too dear', () => {
  const { act, mine, pass, numbers, table } = open();
  numbers.push(...Array.from({ length: 60 }, () => NOTHING).flat());
  act('ayse', 'auto', { count: 10 });
  // The first of the ten is spun at once.
  expect(mine().auto).toBe(9);
  expect(() => act('ayse', 'bet', { amount: 40 })).toThrow('Bunu şimdi yapamazsın.');
  pass(60);
  expect(mine()).toMatchObject({ auto: 0, balance: 800 });
  act('ayse', 'auto', { count: 0 });
  expect(mine().auto).toBe(-1);
  act('ayse', 'stop_auto');
  pass(60);
  // Endless spins start at once too, so one bet of 20 is gone before the stop.
  expect(mine().balance).toBe(780);
  act('ayse', 'bet', { amount: 400 });
  act('ayse', 'auto', { count: 0 });
  pass(60);
  expect(mine()).toMatchObject({ auto: 0, balance: 380 });
  // Nobody is there to see them.
  act('ayse', 'bet', { amount: 20 });
  act('ayse', 'auto', { count: 100 });
  table.setPresence('ayse', 'lost');
  pass(60);
  // A blank spin takes 1.8 seconds plus a pause of 0.6. Five of them start within the ten seconds
  // of grace, at 0, 2.4, 4.8, 7.2 and 9.6, and cost 100.
  expect(mine()).toMatchObject({ auto: 0, balance: 280 });
});

const SPINS = Number(process.env.ROUNDS ?? 300);

test('players by chance: no offered move is refused, and every chip is accounted for', () => {
  const { sit, act, see, pass, bank, table } = openTable('slot', slot, { seed: 3 });
  const people = ['ayse', 'can', 'ece'];
  sit(...people);
  for (let spins = 0; spins < SPINS;) {
    for (const [seat, user] of people.entries()) {
      const { stage, balance, pending, bet, auto, gamble } = see(user).seats[seat]!;
      const owned = bank.owned(user);
      // Automatic and free spins go on by the clock, so these seats are left alone in this round.
      if (auto || !['ready', 'gamble'].includes(stage)) continue;
      if (gamble.can && table.random(2)) {
        act(user, 'gamble', { pick: table.random(2) ? 'red' : 's' });
        const { pending: now } = see(user).seats[seat]!;
        // A gamble moves the purse by just as much as the amount on offer: up by the gain, or down
        // by all of it.
        expect(bank.owned(user) - owned).toBe(now - pending);
      } else if (balance + pending < 20) act(user, pending ? 'collect' : 'rebuy');
      else if (balance + pending < bet) act(user, 'bet', { amount: 20 });
      else if (!table.random(20)) act(user, 'auto', { count: 10 });
      else {
        act(user, 'spin');
        spins++;
        const { last, stage: next } = see(user).seats[seat]!;
        // When free spins are won, their total is owned already but is not part of last, so this
        // sum would not hold.
        if (next !== 'fs_intro') expect(bank.owned(user)).toBe(owned - bet + last!.win + last!.jackpot);
      }
    }
    pass(1);
  }
  // Lets running automatic and free spins come to an end before everybody gets up.
  pass(600);
  for (const user of people) act(user, 'leave');
  for (const user of people) expect(bank.free(user)).toBe(bank.owned(user));
});
