/** What holds at every table, tried with the smallest game there is. */
import { expect, test } from 'vitest';
import { type Engine, move } from './engine.ts';
import type { Table } from './table.ts';
import { openTable } from './testing.ts';

interface Counting {
  number: number;
  /**
   * Indexed by seat, not by person: whoever holds seat 1 sees 'b'.
   */
  secrets: string[];
}

/** Everybody says "next" in turn; whoever says it for the fifth time wins. */
const counting: Engine<Counting> = {
  seats: 3,
  players: 2,
  leaving: 'computer',
  letsWait: true,
  create: () => ({ number: 0, secrets: ['a', 'b', 'c'] }),
  start(table) {
    // The object from create outlives a game, so a count left over from the last one has to go
    // here.
    table.game.number = 0;
    table.phase = 'playing';
    // The first hand's starter is drawn by lot, so a test can't know who begins.
    table.turnTo(table.newHand(), 20);
  },
  options: { number: ({ game }, value) => void (game.number = value.oneOf('number', [1, 2])) },
  moves: {
    next: move({
      phases: ['playing'],
      onTurn: true,
      make(table: Table<Counting>, seat) {
        // The fifth call ends here, before a new turn or pause could be set.
        if (++table.game.number === 5) return table.finish([seat]);
        table.turnTo(table.next(seat), 20);
        // #make settles after this, and only then does the limit get its end: 1 second of pause
        // and 20 of turn give 21,000 ms. Until the pause is over, moves with onTurn are refused.
        table.pause(1, () => {});
      },
    }),
  },
  // A plain op is made at once; what has a next method, like the generator further down, is taken
  // for a search.
  play: () => ({ op: 'next' }),
  view: ({ game }, { seat }) => ({
    seats: () => ({}),
    ...(seat !== null && { me: { secret: game.secrets[seat] } }),
  }),
};

const open = (...people: string[]) => {
  const all = openTable('pisti', counting);
  all.sit(...people);
  return all;
};
/**
 * An empty string means that nothing was told: the move was made, or it was refused silently as a
 * repetition.
 */
const told = (work: () => void): string => {
  try {
    work();
    return '';
  } catch (error) {
    return (error as Error).message;
  }
};

test('each refusal has its reason, and changes nothing', () => {
  const { table, act, fill, see, pass } = open('ayse', 'can');
  const seats = () => see().seats.map((seat) => seat?.user);
  // 'toString' is no move because #moveOf accepts own keys only, not inherited ones.
  const cases: [string, string, object?][] = [
    ['ayse', 'fly'],
    ['ayse', 'toString'],
    ['ayse', 'add_bot', { seat: 7, level: 'easy' }],
    ['ayse', 'add_bot', { seat: 2, level: 'hard' }],
    ['ayse', 'config', { colour: 'red' }],
    ['ayse', 'sit', { seat: 2 }],
    ['ece', 'sit', { seat: 0 }],
    ['ece', 'start'],
    ['ece', 'leave'],
    ['ayse', 'add_bot', { seat: 1, level: 'easy' }],
    ['ayse', 'remove_bot', { seat: 1 }],
    ['ayse', 'next'],
  ];
  expect(cases.map(([who, op, args]) => told(() => act(who, op, args)))).toEqual([
    'Bilinmeyen hamle.',
    // The same told again at once says nothing.
    '',
    '',
    '',
    '',
    'Zaten masadasın.',
    'Bu koltuk dolu.',
    'Önce masaya otur.',
    'Masada değilsin.',
    'Bu koltuk dolu.',
    'Bu koltukta bilgisayar yok.',
    'Sıra sende değil.',
  ]);
  // A refused move throws before #settle, so seq doesn't rise.
  expect([seats(), table.seq]).toEqual([['ayse', 'can', undefined], 2]);

  fill();
  act('ayse', 'start');
  // The same op within 250 ms would be dropped as a double click, without a refusal to compare.
  pass(3);
  expect(told(() => act('ayse', 'start'))).toBe('Oyun zaten sürüyor.');
  expect(told(() => act('ayse', 'config', { number: 1 }))).toBe('Oyun sürüyor; bitince değiştirebilirsin.');
});

test('only the person in a seat gets what belongs to it', () => {
  const { see } = open('ayse', 'can');
  expect(see('can').me).toEqual({ seat: 1, secret: 'b' });
  expect(see().me).toEqual({ seat: null });
  // The quotes belong to the search: a bare b could also be part of another word.
  expect(JSON.stringify(see('ayse'))).not.toContain('"b"');
});

test('a time limit begins after the pause, and a computer moves for who lets it run out', () => {
  const { table, act, see, pass, playUntil } = open('ayse', 'can');
  act('ayse', 'start');
  expect(see().deadline_ms).toBe(20_000);
  const [first, second] = table.turn === 0 ? ['ayse', 'can'] : ['can', 'ayse'];
  act(first!, 'next');
  expect(see().deadline_ms).toBe(21_000);
  expect(told(() => act(second!, 'next'))).toBe('Bir saniye…');
  // The time is up only at 21,500 ms, GRACE after the deadline shown, so nobody has moved for them
  // yet.
  pass(21);
  expect(table.game.number).toBe(1);
  pass(0.3);
  expect(table.game.number).toBe(2);

  // The second time in a row means that nobody is looking: from then on it goes faster, until they come back.
  pass(1);
  act(first!, 'next');
  pass(21.6);
  const seat = table.seatOf(second!);
  expect(see().seats[seat]).toMatchObject({ user: second, away: true });
  // Whatever they do, even if it comes too late for their turn, gives them all of the next one.
  table.game.number = 0;
  playUntil(() => table.turn === seat && !table.isPaused);
  // An idle seat gets 5 seconds instead of 20, and no GRACE. The computer has therefore just
  // moved, and its pause of 1 second is running.
  pass(5.2);
  expect(told(() => act(second!, 'next'))).toBe('Bir saniye…');
  expect(see().seats[seat]).toEqual({ user: second });
  pass(1);
  act(first!, 'next');
  expect(see().deadline_ms).toBe(21_000);
  // Nothing has to be possible for it.
  table.game.number = 0;
  playUntil(() => see().seats[seat]!.away === true);
  // 'back' is enough for an idle seat; a seat that was left needs another op than 'leave' or
  // 'back'.
  act(second!, 'back');
  expect(see().seats[seat]).toEqual({ user: second });
});

test('a computer plays for who isn’t there, takes over for good, and gives the seat back', () => {
  const { table, act, see, pass, fill } = open('ayse', 'can');
  fill('easy');
  act('ayse', 'start');
  table.setPresence('can', 'lost');
  pass(9);
  // A lost connection is borne for 10 seconds: 9 are too few, 10.1 are enough.
  expect(see().seats[1]).not.toHaveProperty('away');
  pass(1.1);
  expect(see().seats[1]).toEqual({ user: 'can', away: true });
  table.setPresence('can', 'here');
  expect(see().seats[1]).toEqual({ user: 'can' });

  act('can', 'leave');
  expect(see().seats[1]).toEqual({ user: 'bot:1', bot: 'normal', away: true });
  // Others' cards stay closed, also those of computers.
  act('can', 'sit', { seat: 2 });
  // They asked for seat 2, but #played still holds seat 1 for them until the game ends.
  expect(see('can').me).toEqual({ seat: 1, secret: 'b' });
});

test('without anybody there time stands still; in the end the table is empty', () => {
  const { table, act, see, pass } = open('ayse', 'can');
  act('ayse', 'start');
  table.setPresence('ayse', 'gone');
  table.setPresence('can', 'gone');
  const { number } = table.game;
  pass(100);
  // With every person absent nothing falls due, and the table's time leaves out these 100 seconds.
  expect([table.game.number, see().deadline_ms]).toEqual([number, 20_000]);
  table.setPresence('can', 'here');
  expect(see().deadline_ms).toBe(20_000);
  table.setPresence('can', 'gone');
  // Absence is measured by the house's clock, which runs on while the table's stands still. Can's
  // 180 seconds began anew with the second 'gone'; once no person is left, free empties the
  // computers' seats too.
  pass(181);
  expect(see()).toMatchObject({ phase: 'lobby', seats: [null, null, null] });
});

test('a game counts for who sits at its end, and as lost for who has left', () => {
  const { table, act, counted, fill, playUntil, pass, see } = open('ayse', 'can');
  fill();
  act('ayse', 'start');
  act('can', 'leave');
  playUntil(() => table.isOver);
  const [{ played, won }] = counted as [(typeof counted)[0]];
  // The winner depends on the lot. If a computer wins, even the one in can's seat, won is empty,
  // because only people are counted.
  expect([played.toSorted(), won.filter((user) => user !== 'ayse')]).toEqual([['ayse', 'can'], []]);
  // Its result stands for a while.
  pass(299);
  // Computers count as taken: 3 seats are not below the 2 players needed, so the result stands for
  // 300 seconds and not for 10.
  expect(see().phase).toBe('game_end');
  pass(2);
  expect(see().phase).toBe('lobby');
});

test('whoever closes a running game has lost it; for the others it doesn’t count', () => {
  const { table, act, counted } = open('ayse', 'can');
  table.close('ayse');
  // In the lobby there is no running game to lose.
  expect(counted).toEqual([]);
  act('ayse', 'start');
  table.close('ayse');
  expect(counted).toEqual([{ kind: 'pisti', played: ['ayse'], won: [] }]);
});

test('a long search gives way to others, and begins anew when they change something', () => {
  const searched: number[] = [];
  let hasFound = false;
  const slow: Engine<Counting> = {
    ...counting,
    *play({ game }) {
      // The body starts with the first step, so each search notes once the number it began with.
      searched.push(game.number);
      while (!hasFound) yield;
      return { op: 'next' };
    },
  };
  const { table, sit, fill, act, playUntil } = openTable('pisti', slow);
  sit('ayse');
  fill('normal', 2);
  act('ayse', 'start');
  // Ayse must not be on turn, or no computer would start searching.
  if (table.turn === 0) act('ayse', 'next');
  const before = table.game.number;
  playUntil(() => searched.length === 1);
  expect(table.game.number).toBe(before);
  // #settle drops the running search, and the computer, waiting at Infinity in #thinking, gets a
  // new time to move.
  act('ece', 'sit');
  hasFound = true;
  playUntil(() => table.game.number > before);
  // Two searches from the same number: the first was dropped without making a move.
  expect(searched).toEqual([before, before]);
});
