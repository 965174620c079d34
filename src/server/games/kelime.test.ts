/*
 * Plays the word game at a table with a clock of its own, which `pass` moves on by seconds, so
 * countdowns, turns and breaks take no real time. `begin` brings a table into its first round with
 * a known word; after that people act, and `see` gives what one of them, or a spectator, is shown.
 * The tests go through races and games together, then through leaving and joining, and end with
 * whole matches by chance.
 */
import { expect, test } from 'vitest';
import { ANSWERS, WORDS } from './kelime-words.ts';
import { kelime, marksOf } from './kelime.ts';
import { openTable } from './testing.ts';

/** The first round after its countdown; the word is "kitap". */
function begin(people: string[], ...options: object[]) {
  const all = openTable('kelime', kelime);
  all.sit(...people);
  for (const option of options) all.act(people[0]!, 'config', option);
  all.act(people[0]!, 'start');
  // The word is read from this list at each guess, so it can be swapped after the start. Later
  // rounds keep the word that was drawn.
  all.table.game.words[0] = 'kitap';
  // Guesses are refused during the three seconds of the countdown.
  all.pass(3);
  const guess = (user: string, ...words: string[]) => {
    for (const word of words) all.act(user, 'guess', { word });
  };
  return { ...all, guess };
}
const TOGETHER = { mode: 'coop' };
/**
 * Six wrong words fill the whole board.
 */
const WRONG = ['araba', 'kalem', 'kabak', 'balon', 'deniz', 'orman'];

test('there are words to look for, and more to guess with', () => {
  expect(ANSWERS.length).toBeGreaterThan(800);
  expect(['hatta', 'yoksa', 'göçme'].filter((word) => !WORDS.includes(word))).toEqual([]);
  // An answer that is no word would be turned down by the dictionary, and nobody could solve that
  // round.
  expect(ANSWERS.filter((word) => !WORDS.includes(word))).toEqual([]);
});

// Against "kitap", "kabak" has k and its second a in the right place. The word has no more of
// either, so the first a and the last k get 0.
test.each([
  ['araba', '10000'],
  ['kalem', '21000'],
  ['kabak', '20020'],
  ['patik', '11211'],
])('marks of %s', (guess, marks) => expect(marksOf(guess, 'kitap').join('')).toBe(marks));

test('a race: points by guesses, two more for the first, and the best first', () => {
  const { guess, see, pass } = begin(['ayse', 'can']);
  guess('can', 'kalem', 'araba');
  pass(10);
  guess('ayse', 'kalem', 'araba', 'kitap');
  guess('can', 'kitap');
  // Both need three guesses, which is worth 7 − 3 = 4 points; the first to solve it gets 2 more.
  expect(see('ayse').seats.slice(0, 2)).toMatchObject([
    { solved: true, first: true, tries: 3, points: 6 },
    { solved: true, first: false, tries: 3, points: 4 },
  ]);
  // Everybody is done, but the last letters are still turning over: the answer stays hidden for 3
  // seconds.
  expect([see().phase, see().answer]).toEqual(['playing', null]);
  pass(3);
  expect(see()).toMatchObject({ phase: 'round_end', answer: 'kitap', standings: [0, 1], deadline_ms: 9000 });
  pass(9);
  // The 9 seconds of the break are over and the next countdown has just begun.
  expect(see()).toMatchObject({ phase: 'playing', round: 2, answer: null, starting_ms: 3000 });
  expect(see('ayse').me.guesses).toEqual([]);
});

test('nobody finds the word, or the letters of others, before the round is over', () => {
  const { guess, see } = begin(['ayse', 'can', 'ece']);
  guess('ayse', 'kalem', 'kitap');
  // Searches the whole state as text, so a word that slips into any field is found.
  for (const user of ['can', 'seyirci']) {
    const text = JSON.stringify(see(user));
    expect(text).not.toMatch(/kitap|kalem/);
    expect(see(user).me.keyboard).toEqual({});
    expect(see(user).seats[0]!.rows).toEqual([
      [2, 1, 0, 0, 0],
      [2, 2, 2, 2, 2],
    ]);
  }
  // The a is only in the word after "kalem" and in its place after "kitap": the better mark stays.
  expect(see('ayse').me.keyboard).toEqual({ k: 2, a: 2, l: 0, e: 0, m: 0, i: 2, t: 2, p: 2 });
});

test('what is no word costs no guess', () => {
  const { guess, pass, see } = begin(['ayse']);
  guess('ayse', 'aaaaa', 'kalem');
  // "aaaaa" only raises the count of rejected words; the one try is "kalem".
  expect(see('ayse')).toMatchObject({ me: { reject: { n: 1 } }, seats: { 0: { tries: 1 } } });
  expect(() => guess('ayse', 'kalem')).toThrow('Bu sözcüğü denedin.');
  // Too short, too long, a capital letter, and a letter that Turkish doesn't have: the pattern
  // refuses them before the dictionary is asked.
  for (const word of ['kale', 'kitapa', 'kAlem', 'wwwww']) {
    // The same refusal is told once in a while.
    pass(3);
    expect(() => guess('ayse', word)).toThrow('Bilinmeyen hamle.');
  }

  const free = begin(['ayse'], { dict: false });
  free.guess('ayse', 'aaaaa');
  expect(free.see('ayse').me.guesses).toMatchObject([{ word: 'aaaaa' }]);
});

test('a race ends with its time; the last guess may come a moment late', () => {
  const { guess, see, pass } = begin(['ayse'], { time: 120 });
  // The time that is shown leaves out the half second of grace.
  expect(see().deadline_ms).toBe(120_000);
  // 0.1 seconds late is within the grace of 0.5; the 0.6 seconds below are not, and the round has
  // ended by itself.
  pass(120.1);
  guess('ayse', 'kitap');
  expect(see('ayse').me.solved).toBe(true);

  const late = begin(['ayse'], { time: 120 });
  late.pass(120.6);
  expect(late.see()).toMatchObject({ phase: 'round_end', seats: { 0: { solved: false, total: 0 } } });
});

test('together: a guess each, and everybody sees what is typed', () => {
  const { act, guess, see, pass, table } = begin(['ayse', 'can'], TOGETHER);
  const names = ['ayse', 'can'];
  // Who begins is up to the table, so the names are taken from its turn.
  const [first, second] = table.turn === 0 ? names : names.toReversed();
  act(first!, 'draft', { word: 'kal' });
  // A draft from somebody who isn't on turn is ignored without a refusal; a guess is refused.
  act(second!, 'draft', { word: 'ara' });
  expect(see().draft).toBe('kal');
  expect(() => guess(second!, 'araba')).toThrow('Sıra sende değil.');
  guess(first!, 'kalem');
  expect(see()).toMatchObject({ draft: null, deadline_ms: 40_000, shared: [{ word: 'kalem' }] });
  // Time out passes the turn and costs no guess.
  pass(40.5);
  // The second player's 40 seconds have run out: the turn is back with the first, and the board
  // still has one row.
  expect(see()).toMatchObject({ turn: names.indexOf(first!), shared: [{}] });
  guess(first!, 'kitap');
  expect(see()).toMatchObject({ phase: 'playing', turn: null, coop_wins: 1, answer: null });
  pass(3);
  expect(see()).toMatchObject({ phase: 'round_end', answer: 'kitap', standings: null });
});

test('together: the sixth wrong guess ends the round', () => {
  const { guess, see, pass } = begin(['ayse'], TOGETHER);
  // Alone, the turn comes back to the same seat after each guess, so one person can make all six.
  guess('ayse', ...WRONG);
  pass(3);
  expect(see()).toMatchObject({ phase: 'round_end', coop_wins: 0, shared: { length: 6 } });
});

test('who gets up in a race keeps the seat until the round ends, and nobody waits for them', () => {
  const { act, guess, see, pass } = begin(['ayse', 'can']);
  guess('can', 'kalem');
  act('can', 'leave');
  expect(see('can')).toMatchObject({ me: { seat: null }, seats: { 1: { away: true, tries: 1 } } });
  // The wish for seat 4 is passed over: the old seat is still theirs, with its guesses.
  act('can', 'sit', { seat: 4 });
  expect(see('can').me).toMatchObject({ seat: 1, guesses: [{ word: 'kalem' }] });
  act('can', 'leave');
  guess('ayse', 'kitap');
  pass(3);
  // The seat is freed before the standings are made, so only the one who stayed is in them.
  expect(see()).toMatchObject({ phase: 'round_end', standings: [0], seats: { 1: null } });
});

test('together, a computer types for who has got up; without people the table is in its lobby', () => {
  const { act, see, playUntil, table } = begin(['ayse', 'can'], TOGETHER);
  const leaver = ['ayse', 'can'][table.turn!]!;
  act(leaver, 'leave');
  playUntil(() => table.game.shared.length === 1);
  act('ece', 'sit');
  // The newcomer only waits for the next round, but is a person who stays, and that keeps the game
  // going.
  act(leaver === 'ayse' ? 'can' : 'ayse', 'leave');
  expect(see().phase).toBe('playing');
  act('ece', 'leave');
  expect(see()).toMatchObject({ phase: 'lobby', seats: [null, null, null, null, null, null] });
});

test('who comes during a round plays from the next one on, behind everybody else', () => {
  const { act, guess, see, pass } = begin(['ayse', 'can']);
  guess('ayse', 'kitap');
  act('ece', 'sit');
  expect(() => guess('ece', 'kalem')).toThrow('Bunu şimdi yapamazsın.');
  guess('can', 'kalem', 'kitap');
  pass(3);
  // Who is waiting has no place in the standings of this round.
  expect(see().standings).toEqual([0, 1]);
  // 9 seconds of break and 3 of countdown.
  pass(12);
  guess('ece', 'kalem');
  // The total is the lowest among the others at the moment of sitting down. One of them hadn't
  // solved anything yet, so it is 0, although they have points by now.
  expect(see('ece').seats[2]).toMatchObject({ tries: 1, total: 0 });
});

test('matches by chance end, with every word once, and are counted', () => {
  for (let seed = 1; seed <= 8; seed++) {
    const all = openTable('kelime', kelime, { seed });
    // Seeds 3 and 6 play together, the others race.
    const isTogether = seed % 3 === 0;
    all.sit('ayse');
    if (isTogether) all.act('ayse', 'config', TOGETHER);
    all.fill(seed % 2 ? 'easy' : 'normal', 1 + (seed % 6));
    for (let match = 0; match < 2; match++) all.playGame();
    const { words, phase, seats, coop_wins } = all.see();
    // Two matches of five rounds at one table draw ten different words.
    expect([phase, words.length, new Set(all.table.game.used).size]).toEqual(['game_end', 5, 10]);
    expect(all.counted.map(({ kind, played }) => [kind, ...played])).toEqual([
      ['kelime', 'ayse'],
      ['kelime', 'ayse'],
    ]);
    const hasWon = all.counted[1]!.won.length === 1;
    // Together, three of five words are a win. In a race only computers move by themselves, so the
    // person's board stays empty and any opponent comes out ahead.
    if (isTogether) expect(hasWon).toBe(coop_wins >= 3);
    else if (seats[1]) expect(hasWon).toBe(false);
  }
});
