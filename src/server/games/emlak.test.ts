/*
 * Plays the engine through a test table: users send moves, pass() lets time go by, and results are
 * read from the raw game state or from what see() shows a viewer. Most tests begin with playing(),
 * which gets seat 0 on turn, and then write owners, cash or a step straight into the game so that
 * a single throw leads to the case in question. roll() and draw() fix the dice or the card and
 * wait for the pawn. The last test lets computers play seeded games and adds up the money on the
 * way.
 */
import { expect, test } from 'vitest';
import type { EmlakLogEntry, EmlakState } from '../../domain/games/emlak.ts';
import { costOf, type Emlak, rentOf, worthOf } from './emlak-estate.ts';
import { emlak } from './emlak.ts';
import type { Table } from './table.ts';
import { openTable } from './testing.ts';

/** Ayşe (seat 0, on turn), Can and Ece, with what the test needs. */
function playing(prepare: (game: Emlak) => void = () => {}) {
  const all = openTable<Emlak, EmlakState>('emlak', emlak);
  const { table } = all;
  all.sit('ayse', 'can', 'ece');
  all.act('ayse', 'start');
  while (table.turn !== 0) {
    all.act(['ayse', 'can', 'ece'][table.turn!]!, 'roll');
    // Moves the pawn after the throw but before it lands: square 10 leads straight to step "act",
    // where a turn can be ended.
    table.game.players[table.turn!]!.pos = 10;
    all.pass(5);
    // A double would have set this, and "end" is refused while another throw is due.
    table.game.again = false;
    all.act(['ayse', 'can', 'ece'][table.turn!]!, 'end');
  }
  const { game } = table;
  game.first = 0;
  prepare(game);
  return {
    ...all,
    game,
    // Changes the owner and nothing else: no price is paid, and buildings or a mortgage stay on
    // the square.
    own: (seat: number, ...squares: number[]) => squares.forEach((sq) => (game.cells[sq]!.o = seat)),
    /** Throws these dice and waits for the pawn, but not for a card. */
    roll(user: string, a: number, b: number) {
      const { random } = table.house;
      const dice = [a - 1, b - 1];
      // random(below) counts from 0, so a wanted 5 is handed out as 4. Further draws within the
      // same move fall through to the table's own function, which is put back right after it.
      table.house.random = (below) => dice.shift() ?? random(below);
      all.act(user, 'roll');
      table.house.random = random;
      all.pass(0.8 + 0.17 * (a + b) + 0.3);
    },
    /** The next card, once it has been read. */
    draw(user: string, id: number) {
      game.deck = [id];
      // From 2 to 7 the pawn doesn't pass the start, so no salary mixes with the card's result.
      // The caller has to set step "travel" first.
      game.players[0]!.pos = 2;
      all.act(user, 'travel', { sq: 7 });
      all.pass(4.5);
    },
  };
}

test('what squares earn', () => {
  const { game, own } = playing();
  own(0, 39, 5, 15, 12, 37);
  expect([39, 5, 12].map((sq) => rentOf(game, sq))).toEqual([100, 50, 4]);
  game.festival = 39;
  expect(rentOf(game, 39)).toBe(200);
  game.cells[39]!.l = 2;
  game.cells[5]!.m = true;
  own(0, 28);
  // The festival still lies on 39, so its 1200 is 600 doubled. The mortgaged 5 brings nothing, yet
  // 15 keeps the 50 that 5 brought before.
  expect([39, 37, 5, 15, 28].map((sq) => rentOf(game, sq))).toEqual([1200, 70, 0, 50, 10]);
});

test('worth counts cash, prices, half of mortgaged ones, and buildings', () => {
  const { game, own } = playing();
  own(0, 37, 39, 1);
  game.players[0]!.cash = 500;
  Object.assign(game.cells[37]!, { l: 1 });
  Object.assign(game.cells[39]!, { l: 1 });
  Object.assign(game.cells[1]!, { m: true });
  // 500 in cash, 350 and 400 for the two squares, 30 for the mortgaged one, and two buildings of
  // 200 each.
  expect(worthOf(game, 0)).toBe(1680);
});

test.each([
  ['passing the start', 34, 3, 4, 200],
  ['exactly on it', 35, 2, 3, 300],
])('the salary for %s', (_, pos, a, b, amount) => {
  // 34 + 7 = 41 is square 1 of the next round, 35 + 5 = 40 the start itself. Nothing is bought on
  // either, so the salary alone changes the cash.
  const { game, roll } = playing(({ players }) => Object.assign(players[0]!, { pos, cash: 1000 }));
  roll('ayse', a, b);
  expect(game.players[0]!.cash).toBe(1000 + amount);
  expect(game.log.at(-1)).toMatchObject({ k: 'salary', amount });
});

test('doubles throw again, the third one leads to jail and ends the turn', () => {
  const { game, roll, act, pass, table } = playing();
  roll('ayse', 5, 5);
  expect([game.players[0]!.pos, game.step, game.again]).toEqual([10, 'act', true]);
  expect(() => act('ayse', 'end')).toThrow('Bunu şimdi yapamazsın.');
  roll('ayse', 5, 5);
  if (game.step === 'festival') act('ayse', 'skip_festival');
  const { moves } = game;
  roll('ayse', 1, 1);
  pass(1);
  // One move only: the pawn goes to jail at once instead of walking two squares first. Jail 0
  // means jailed without a failed throw so far; null would mean free.
  expect(game.moves).toBe(moves + 1);
  expect([game.players[0]!.pos, game.players[0]!.jail, table.turn]).toEqual([10, 0, 1]);
});

test('a jailed throw: a double frees without another one, the third failure costs the fine and moves', () => {
  const jailed = (jail: number) =>
    playing(({ players }) => Object.assign(players[0]!, { pos: 10, jail, cash: 1000 }));
  const freed = jailed(0);
  freed.roll('ayse', 5, 5);
  expect([freed.game.players[0]!.pos, freed.game.again]).toEqual([20, false]);

  const held = jailed(0);
  held.roll('ayse', 1, 2);
  expect([held.game.players[0]!.jail, held.game.step]).toEqual([1, 'act']);

  const paying = jailed(2);
  paying.game.players[0]!.cash = 20;
  paying.own(0, 39);
  // Two failed throws came before, so 4 and 5 cost the fine of 50. With 20 in cash that becomes a
  // debt, and the pawn waits until it is paid.
  paying.roll('ayse', 4, 6 - 1);
  expect(paying.see('ayse')).toMatchObject({ step: 'debt', debt: { amount: 50, kind: 'bank' } });
  expect(() => paying.act('ayse', 'pay_debt')).toThrow('Paran yetmiyor');
  paying.act('ayse', 'mortgage', { sq: 39 });
  paying.act('ayse', 'pay_debt');
  paying.pass(3);
  // Mortgaging 39 brings 200, and 20 + 200 - 50 = 170. The throw is walked afterwards, from 10 to
  // 19.
  expect(paying.game.players[0]).toMatchObject({ pos: 19, jail: null, cash: 170 });
  expect(paying.game.step).toBe('buy');
});

test('building: the whole group, evenly, without mortgages', () => {
  const { game, own, act, see } = playing();
  own(0, 37, 39);
  const flags = () =>
    see('ayse').me.manage!.map(({ build, sell, mortgage }) => [build, sell, mortgage].map(Number).join(''));
  expect(flags()).toEqual(['101', '101']);
  act('ayse', 'build', { sq: 39 });
  // The digits stand for build, sell and mortgage. 37 has to catch up before 39 may go on, and
  // neither can be mortgaged while the group has a building.
  expect(flags()).toEqual(['100', '010']);
  expect(() => act('ayse', 'build', { sq: 39 })).toThrow('Bunu şimdi yapamazsın.');
  act('ayse', 'sell', { sq: 39 });
  act('ayse', 'mortgage', { sq: 37 });
  expect(flags()).toEqual(['000', '001']);
  expect(game.players[0]!.cash).toBe(1500 - 200 + 100 + 175);
  expect(see('can').me.manage).toEqual([]);
});

test('an auction is open to all, renews its time with each bid, and ends when nobody else is left', () => {
  const { game, roll, act, pass, see } = playing();
  roll('ayse', 1, 2);
  act('ayse', 'decline');
  expect(see('can')).toMatchObject({ step: 'auction', turn_ms: 10_000, me: { bid_min: 10 } });
  act('ayse', 'bid', { amount: 50 });
  expect(see('ayse').me.can).toMatchObject({ bid: false, fold: false });
  // Too late against a faster one: nobody has done anything wrong.
  act('can', 'bid', { amount: 50 });
  expect(see().auction).toMatchObject({ bid: 50, bidder: 0 });
  expect(() => act('can', 'bid', { amount: 5000 })).toThrow('Paran yetmiyor');
  pass(9);
  act('can', 'bid', { amount: 60 });
  pass(9);
  // 18 seconds have gone by since the first bid, more than the 10 an auction shows. It still runs
  // because the bid of 60 began the time anew.
  expect(game.step).toBe('auction');
  act('ayse', 'fold');
  act('ece', 'fold');
  expect(game.cells[3]!.o).toBe(1);
  expect(game.players[1]!.cash).toBe(1440);
  expect(see('ayse')).toMatchObject({ step: 'act', turn: 0, turn_ms: 45_000, deadline_ms: 45_000 });
});

test('an offer stops the turn until its answer, and can be countered three times', () => {
  const { game, own, act, pass, see } = playing();
  own(0, 1);
  own(1, 3, 39, 37);
  game.cells[3]!.m = true;
  pass(15);
  const deal = { give: [1], get: [3], give_cash: 0, get_cash: 100 };
  expect(() => act('ayse', 'trade', { to: 2, ...deal })).toThrow('Bunu şimdi yapamazsın.');
  expect(() => act('ayse', 'trade', { to: 0, ...deal })).toThrow('Geçersiz hedef.');
  act('ayse', 'trade', { to: 1, ...deal });
  expect(see('ece').deadline_ms).toBeUndefined();
  expect(() => act('ayse', 'roll')).toThrow('Bunu şimdi yapamazsın.');
  for (const [user, other] of [
    ['can', 0],
    ['ayse', 1],
    ['can', 0],
  ] as const) {
    // give and get are seen from whoever makes the offer, so they swap with each counter.
    const turned = { give: [user === 'can' ? 3 : 1], get: [user === 'can' ? 1 : 3] };
    act(user, 'trade_counter', { ...turned, give_cash: 0, get_cash: 0 });
    expect(game.trade!.to).toBe(other);
  }
  // The same refusal is told once in three seconds.
  pass(3);
  expect(() => act('ayse', 'trade_counter', deal)).toThrow('Bunu şimdi yapamazsın.');
  act('ayse', 'trade_accept');
  // The last counter came from Can, who gives 3 and gets 1. The mortgage goes along with the
  // square.
  expect([game.cells[1]!.o, game.cells[3]]).toEqual([1, { o: 0, l: 0, m: true }]);
  const left = see('ayse').deadline_ms!;
  // Of 45 seconds 15 went by before the offer. If the three within it counted too, 27 at most
  // would be left.
  expect(left > 28_000 && left < 30_000).toBe(true);

  game.cells[39]!.l = 1;
  // 37 itself is bare, but the building on 39 stands in the same group.
  const built = { to: 1, give: [3], get: [37], give_cash: 0, get_cash: 0 };
  expect(() => act('ayse', 'trade', built)).toThrow('Grubunda bina var');
});

test('who is not on turn pays a gift with what they own, or goes bankrupt', () => {
  const { game, own, draw, see } = playing();
  own(1, 1);
  own(2, 3);
  game.players[1]!.cash = 0;
  game.players[2]!.cash = 0;
  game.cells[3]!.m = true;
  game.step = 'travel';
  draw('ayse', 9);
  // Can raises 30 by mortgaging square 1, gives 25 and keeps 5. Ece's only square is mortgaged
  // already, so she falls and it goes to Ayşe as it is.
  expect(game.players.slice(0, 3).map(({ cash }) => cash)).toEqual([1525, 5, 0]);
  expect(see('ayse').seats.map((seat) => seat?.bankrupt)).toEqual([
    false,
    false,
    true,
    undefined,
    undefined,
    undefined,
  ]);
  expect(game.cells[3]).toEqual({ o: 0, l: 0, m: true });
});

test('the last one left wins, and nobody sits down for a bankrupt computer', () => {
  const { game, own, roll, act, pass, see, table, counted } = playing();
  own(1, 3);
  Object.assign(game.cells[3]!, { l: 5 });
  own(0, 39);
  game.players[0]!.cash = 10;
  roll('ayse', 1, 2);
  act('ayse', 'bankrupt');
  expect(game.cells[39]!.o).toBe(1);
  act('ayse', 'leave');
  expect(() => act('deniz', 'sit')).toThrow('Oyun sürüyor; bitince oturabilirsin.');
  expect(table.turn).toBe(1);
  game.players[1]!.pos = 0;
  // Only the owner changes, so the level 5 from above now works against Can.
  own(2, 3);
  game.players[1]!.cash = 0;
  roll('can', 1, 2);
  act('can', 'bankrupt');
  pass(2);
  expect(see('ece').standings.map(({ seat }) => seat)).toEqual([2, 1, 0]);
  expect(counted.at(-1)).toMatchObject({ kind: 'emlak', won: ['ece'] });
});

test('when the time is up the lap goes on to its end', () => {
  // With first at 0 the lap ends after seat 2, so the phase may change only once all three turns
  // are over.
  const { act, roll, table, game } = playing((all) => (all.isLastLap = true));
  for (const user of ['ayse', 'can', 'ece']) {
    expect(table.phase).toBe('playing');
    game.players[table.turn!]!.pos = 5;
    roll(user, 2, 3);
    act(user, 'end');
  }
  expect(table.phase).toBe('game_end');
});

test('a computer plays a turn to its end whose time has run out, and offers nothing', () => {
  const { game, own, pass, table } = playing();
  own(0, 1);
  own(1, 3);
  pass(45);
  expect(game.step).toBe('roll');
  pass(20);
  expect(table.turn).toBe(1);
  // The seat has no bot of its own, so play() passes canTrade as false.
  expect(game.traded).toBe(0);
});

test('a computer finds a way on from whatever a person has left behind', () => {
  const { game, own, roll, act, pass, table } = playing(({ players }) => (players[0]!.pos = 15));
  own(0, 39);
  roll('ayse', 2, 3);
  expect(game.step).toBe('festival');
  // 15 + 5 = 20 asks for a festival, and the only square owned gets mortgaged meanwhile. The
  // computer has to leave the step without choosing one.
  act('ayse', 'mortgage', { sq: 39 });
  pass(60);
  expect([game.festival, table.turn]).toEqual([null, 1]);
});

/** What an event brings to the players and the pot together. With a pot all payments stay among them. */
function broughtIn({ k, sq, amount = 0 }: EmlakLogEntry, { card }: Emlak): number {
  if (k === 'salary') return amount;
  // A birthday's gifts come from the others.
  if (k === 'gain') return card!.id === 9 ? 0 : amount;
  if (k === 'buy' || k === 'auction') return -amount;
  // costOf is negative for what brings money: mortgaging 37 costs -175 and so counts as +175.
  if (k === 'build' || k === 'sell' || k === 'mortgage' || k === 'unmortgage') return -costOf(k, sq!);
  return 0;
}

/** Fails when money comes from nowhere or gets lost, and when somebody has less than none. */
function moneyCheck() {
  let before: { sum: number; logged: number } | undefined;
  return ({ game, phase, players }: Table<Emlak>) => {
    const sum = players.reduce((all, seat) => all + game.players[seat]!.cash, game.pot);
    const news = game.log.filter(({ n }) => n > (before?.logged ?? 0));
    // A bankruptcy isn't added up; the next comparison starts from the sum it left behind.
    if (before && phase === 'playing' && !news.some(({ k }) => k === 'bankrupt')) {
      expect(sum).toBe(news.reduce((all, entry) => all + broughtIn(entry, game), before.sum));
    }
    expect(players.every((seat) => game.players[seat]!.cash >= 0)).toBe(true);
    // Forgotten outside of play, so that a new game's starting cash isn't held against the old
    // sum.
    before = phase === 'playing' ? { sum, logged: game.logged } : undefined;
  };
}

// Refused moves of computers and tables where nothing happens any more are errors by themselves.
test('computers play to the end, trade on the way, and no money is lost', () => {
  const events = new Set<string>();
  for (let seed = 1; seed <= 15; seed++) {
    const check = moneyCheck();
    const all = openTable<Emlak, EmlakState>('emlak', emlak, {
      seed,
      seen(table) {
        check(table);
        for (const { k } of table.game.log) events.add(k);
      },
    });
    all.sit('ayse');
    // Gives tables of 2 to 6 with Ayşe's seat counted in: seed 4 makes 6, seed 5 makes 2.
    all.fill(seed % 3 ? 'normal' : 'easy', 2 + (seed % 5));
    all.table.seats[0]!.bot = 'normal';
    // Seeds 1, 4, 7 and so on have no time limit and must come to an end without a last lap.
    all.table.game.limit = seed % 3 === 1 ? 0 : 20;
    all.playGame();
    expect(all.see().standings).toHaveLength(2 + (seed % 5));
  }
  expect([...events]).toContain('trade');
});
