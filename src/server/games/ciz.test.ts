/*
 * Plays the drawing game at a table with a clock that the tests move on themselves, and checks
 * mostly what `see` shows to one person or to an onlooker. Most tests begin with `drawing`, which
 * seats people, starts and plants a known word, so that guesses can be right or wrong on purpose.
 * They cover the points, who may read the word and the chat, the limits of the canvas, and what
 * happens when people leave or lose their connection. Word lists and the judging of guesses are
 * tested directly, without a table.
 */
import { expect, test } from 'vitest';
import { ciz } from './ciz.ts';
import { judgeGuess } from './ciz-guesses.ts';
import { CIZ_WORDS } from './ciz-words.ts';
import { openTable } from './testing.ts';

const NAMES = ['ayse', 'can', 'ece', 'deniz'];

/** Ayşe draws, and has chosen this word. */
function drawing({ people = 4, word = 'kaplan', level = 1, seen = () => {} } = {}) {
  const all = openTable('ciz', ciz, { seen });
  all.sit(...NAMES.slice(0, people));
  all.act('ayse', 'start');
  // Overwrites one of the offered words before it is chosen, as the offer itself is not known
  // beforehand.
  all.table.game.choices[level] = { word, level };
  all.act('ayse', 'choose', { index: level });
  const lines = (user: string) => all.see(user).feed.map(({ kind, text }) => [kind, text ?? '']);
  // Empty seats drop out here, so the places in this list are seat numbers only while nobody is
  // missing between them.
  const scores = () => all.see().seats.flatMap((seat) => seat?.score ?? []);
  return { ...all, lines, scores, say: (user: string, text: string) => all.act(user, 'guess', { text }) };
}

test('there is enough to draw, nothing of it twice', () => {
  expect(CIZ_WORDS.map((words) => words.length)).toEqual([150, 150, 150]);
  expect(new Set(CIZ_WORDS.flat()).size).toBe(450);
  // The first part counts three to twelve letters and leaves the spaces out; the rest allows lower
  // case letters and single spaces between words.
  for (const word of CIZ_WORDS.flat())
    expect(word).toMatch(/^(?=(\S ?){3,12}$)[a-zçğıöşü]+( [a-zçğıöşü]+)*$/);
});

// "kapaln" is close because the rest after "kap" is "aln" against "lan", two neighbours swapped.
// "kpalna" has two such swaps and is not. "at" lacks one letter of "kat", but that word is too
// short to be close to anything except a line that contains it.
test.each([
  ['Kaplan ', 'kaplan', 'correct'],
  ['IŞIK', 'ışık', 'correct'],
  ['isik', 'ışık', 'correct'],
  ['İĞNE', 'igne', 'correct'],
  ['deniz feneri', 'deniz feneri', 'correct'],
  ['kaplann', 'kaplan', 'close'],
  ['kplan', 'kaplan', 'close'],
  ['kaptan', 'kaplan', 'close'],
  ['kapaln', 'kaplan', 'close'],
  ['kpalna', 'kaplan', 'other'],
  ['bu bir kaplan mı', 'kaplan', 'close'],
  ['at', 'kat', 'other'],
  ['toplantı', 'top', 'close'],
  ['', 'kaplan', 'other'],
] as const)('"%s" for "%s" is %s', (line, word, expected) => expect(judgeGuess(line, word)).toBe(expected));

test('a quick guess is worth more, and the drawer has a part in it', () => {
  const { pass, say, scores, see, table } = drawing();
  pass(19.7);
  say('can', 'kaplan');
  expect(scores()).toEqual([24, 95, 0, 0]);
  expect(see()).toMatchObject({ phase: 'drawing', deadline_ms: 60_000 });
  say('ece', 'kaplan');
  say('deniz', 'kaplan');
  // All have guessed, yet the turn ends only after a short pause.
  expect(see().phase).toBe('drawing');
  pass(1.5);
  expect(see()).toMatchObject({ phase: 'reveal', reason: 'all', word: 'kaplan', deadline_ms: 7000 });
  pass(7);
  expect([see().phase, table.game.drawer, see().seats[1]!.turn_points]).toEqual(['choosing', 1, 0]);
});

test('nobody who may still guess gets the word, in whatever is said', () => {
  const { act, lines, pass, say, see, table } = drawing();
  // Two who still guess and an onlooker: the whole state sent to them is searched, not only the
  // feed.
  const frames = () => ['ece', 'deniz', 'seyirci'].map((user) => JSON.stringify(see(user))).join();
  say('can', 'kaptan');
  say('can', 'kaplan');
  say('can', 'kaplan ne kolaydı');
  say('deniz', 'aslan');
  expect(frames()).not.toContain('kaplan');
  expect(frames()).not.toContain('kaptan');
  expect(see('can')).toMatchObject({ word: 'kaplan', mask: '______', me: { guessed: true } });
  expect(lines('ece')).toEqual([
    ['correct', ''],
    ['chat', 'aslan'],
  ]);
  // What somebody says after guessing goes to the drawer as 'inner', while their near miss from
  // before is shown to nobody but themselves.
  expect(lines('ayse').slice(0, 2)).toEqual([
    ['correct', ''],
    ['inner', 'kaplan ne kolaydı'],
  ]);
  expect(lines('can').slice(0, 2)).toEqual([
    ['close', 'kaptan'],
    ['correct', ''],
  ]);
  expect(() => say('ayse', 'miyav')).toThrow('Çizen tahmin edemez.');
  expect(() => say('seyirci', 'kaplan')).toThrow('Tahmin etmek için masaya otur.');

  // Getting up and sitting down again is no second guess.
  const before = see().seats[1];
  act('can', 'leave');
  // Having got up, they are an onlooker like any other, and the word disappears for them too.
  expect(JSON.stringify(see('can'))).not.toContain('"word"');
  act('can', 'sit');
  say('can', 'kaplan');
  expect(see().seats[1]).toEqual(before);
  expect(frames()).not.toContain('kaplan');

  pass(90);
  expect(see('can')).toMatchObject({ phase: 'choosing', me: { drawing: true } });
  const offered = table.game.choices[2]!.word;
  expect(JSON.stringify([see('ayse'), see()])).not.toContain('choices');
  expect(() => say('can', `sıradaki ${offered}`)).toThrow('Çizen tahmin edemez.');
});

test('letters open from half of the time on, for everybody the same', () => {
  const { pass, see } = drawing({ word: 'su aygırı' });
  // One is taken off for the space in "su aygırı", which is shown from the start.
  const open = () => see().mask!.replaceAll('_', '').length - 1;
  // The waits add up: after 39 seconds no letter is open, after 41 one, after 61 and 79 two. Two
  // seconds later the time is up.
  const counts = [39, 2, 20, 18].map((seconds) => {
    pass(seconds);
    return open();
  });
  expect(counts).toEqual([0, 1, 2, 2]);
  expect(see('can').mask).toBe(see('ece').mask);
  pass(2);
  expect(see()).toMatchObject({ phase: 'reveal', reason: 'time' });
});

test('the drawing grows at its end, and only as far as the ink goes', () => {
  const { act, pass, playUntil, see } = drawing();
  // Gives x and y for each point, so twice as many numbers, all within 0 to 1000.
  const line = (points: number) => Array.from({ length: 2 * points }, (_, place) => place % 1001);
  act('ayse', 'stroke', { c: 5, w: 1, p: [1, 2] });
  act('ayse', 'pts', { p: [3, 4, 5, 6] });
  expect(see()).toMatchObject({ strokes: [[5, 1, 1, 2, 3, 4, 5, 6]], ink: 3, rev: 0 });
  act('ayse', 'stroke', { c: 12, w: 2, p: [9, 9] });
  act('ayse', 'undo');
  // Undoing gives the ink back and raises `rev`, while a stroke that merely grows leaves it as it
  // is.
  expect(see()).toMatchObject({ strokes: [{ length: 8 }], ink: 3, rev: 1 });
  expect(() => act('ayse', 'pts', { p: [7, 8] })).toThrow('Çizgi bulunamadı.');

  // 13 strokes of 300 points and the 3 from before make 3903. Of the next 300 only 97 fit up to
  // 4000, so the last stroke ends with 397 points, behind its colour and size.
  for (let count = 0; count < 13; count++) act('ayse', 'stroke', { c: 0, w: 0, p: line(300) });
  act('ayse', 'pts', { p: line(300) });
  expect([see().ink, see().strokes.at(-1)!.length]).toEqual([4000, 2 + 2 * 397]);
  expect(() => act('ayse', 'pts', { p: [7, 8] })).toThrow('Çizim sınırına ulaşıldı.');
  act('ayse', 'clear');
  expect(see()).toMatchObject({ strokes: [], ink: 0, rev: 2 });
  expect(() => act('ayse', 'clear')).toThrow('Tuval zaten boş.');
  expect(() => act('ayse', 'undo')).toThrow('Geri alınacak çizgi yok.');
  expect(() => act('can', 'stroke', { c: 0, w: 0, p: [1, 1] })).toThrow('Şu an sen çizmiyorsun.');

  // What is on its way when the time is up is nobody's fault.
  const stroke = { c: 0, w: 0, p: [1, 1] };
  playUntil(() => see().phase === 'reveal');
  act('ayse', 'stroke', stroke);
  expect(see().strokes).toEqual([]);
  // Late strokes are swallowed only for a moment after the end; from then on they are an error
  // again.
  pass(2);
  expect(() => act('ayse', 'stroke', stroke)).toThrow('Şu an sen çizmiyorsun.');
  pass(5);
  expect(() => act('can', 'stroke', stroke)).toThrow('Önce kelime seç.');
});

test('strokes go out together, and seldom when much lies there', () => {
  let states = 0;
  const { pass, table } = drawing({ seen: () => states++ });
  const drawQuickly = (...waits: number[]) => {
    const before = states;
    const stroke = { op: 'stroke', c: 0, w: 0, p: Array.from({ length: 600 }, () => 1) };
    for (let count = 0; count < 5; count++) table.act('ayse', stroke);
    return waits.map((seconds) => {
      pass(seconds);
      return states - before;
    });
  };
  // The numbers are states sent since the strokes began, after each wait. Five strokes go out as
  // one state, within 0.15 seconds the first time. With those already lying there, the next five
  // are still held back after 0.2.
  expect(drawQuickly(0.05, 0.1, 10)).toEqual([0, 1, 1]);
  expect(drawQuickly(0.2, 0.1, 10)).toEqual([0, 1, 1]);
});

// Each case breaks one rule alone: 602 numbers are whole points but more than 300 of them, and 13
// is one past the last colour.
test.each([
  ['no points', { c: 0, w: 0, p: [] }],
  ['half a point', { c: 0, w: 0, p: [1, 2, 3] }],
  ['too many', { c: 0, w: 0, p: Array.from({ length: 602 }, () => 1) }],
  ['outside', { c: 0, w: 0, p: [1, 1001] }],
  ['no whole number', { c: 0, w: 0, p: [1, 0.5] }],
  ['no numbers', { c: 0, w: 0, p: ['1', null] }],
  ['no list', { c: 0, w: 0, p: { length: 2, 0: 1, 1: 1 } }],
  ['no such colour', { c: 13, w: 0, p: [1, 1] }],
  ['no such size', { c: 0, w: -1, p: [1, 1] }],
])('a broken stroke is refused: %s', (_, stroke) => {
  const { act, see } = drawing();
  expect(() => act('ayse', 'stroke', stroke)).toThrow('Geçersiz çizim.');
  expect(see()).toMatchObject({ strokes: [], ink: 0 });
});

test.each([
  ['while choosing', false],
  ['while drawing', true],
])('whoever draws leaves %s: the turn is over, and their name still stands there', (_, isChosen) => {
  const { act, pass, see } = openTable('ciz', ciz);
  ['ayse', 'can', 'ece'].forEach((user) => act(user, 'sit'));
  act('ayse', 'start');
  if (isChosen) act('ayse', 'choose', { index: 0 });
  act('ayse', 'leave');
  const seated = () => see().seats.flatMap((seat) => seat?.user ?? []);
  expect(see()).toMatchObject({ phase: 'reveal', reason: 'left', drawer: 0 });
  expect(seated()).toEqual(['ayse', 'can', 'ece']);
  // The word is revealed only if one had been chosen.
  expect('word' in see('can')).toBe(isChosen);
  pass(7);
  expect(see()).toMatchObject({ phase: 'choosing', drawer: 1 });
  expect(seated()).toEqual(['can', 'ece']);
  // One person alone cannot play on, so there is no reveal this time and the table goes back to
  // the lobby.
  act('can', 'leave');
  expect(see()).toMatchObject({ phase: 'lobby', drawer: null });
  expect(seated()).toEqual(['ece']);
});

test('without connection for ten seconds nobody draws, and nobody waits for their guess', () => {
  const { pass, say, see, table } = drawing({ people: 3 });
  table.setPresence('ece', 'lost');
  say('can', 'kaplan');
  pass(9);
  expect(see().phase).toBe('drawing');
  // Twelve seconds in all: ten until the missing person no longer counts, then the pause before
  // the reveal.
  pass(3);
  expect(see()).toMatchObject({ phase: 'reveal', reason: 'all' });
  expect(see().seats[2]).toMatchObject({ away: true });
  pass(7);
  table.setPresence('can', 'lost');
  pass(10);
  expect(see()).toMatchObject({ phase: 'reveal', reason: 'left', drawer: 1 });
});

test('whoever loads the page anew goes on drawing, and whoever comes back later has their points', () => {
  const { act, pass, say, scores, see, table } = drawing({ people: 3 });
  say('can', 'kaplan');
  const points = scores();
  for (const name of ['ayse', 'can']) table.setPresence(name, 'gone');
  // Less than ten seconds away, so the turn, the seat and the points are all still there.
  pass(9);
  for (const name of ['ayse', 'can']) table.setPresence(name, 'here');
  expect([see().phase, see('ayse').me.drawing, scores()]).toEqual(['drawing', true, points]);
  table.setPresence('can', 'gone');
  pass(11);
  expect(see().seats[1]).toBeNull();
  act('can', 'sit');
  expect(scores()).toEqual(points);
});

test('everybody draws once a round, newcomers when it comes to their seat; then the best have won', () => {
  const { act, counted, pass, playUntil, say, see, table } = drawing({ people: 2 });
  act('ece', 'sit', { seat: 5 });
  expect(() => act('deniz', 'sit', { seat: 5 })).toThrow('Bu koltuk dolu.');
  say('ece', 'kaplan');
  expect(see('ece').me).toEqual({ seat: 5, drawing: false, guessed: true });
  const drawers: string[] = ['ayse'];
  playUntil(() => {
    const { phase, drawer, seats, turn_id } = see();
    // `turn_id` grows with each turn, so a turn is noted once however often this is asked.
    if (phase === 'choosing' && turn_id > drawers.length) drawers.push(seats[drawer!]!.user);
    return table.isOver;
  });
  expect(drawers).toEqual(['ayse', 'can', 'ece', 'ayse', 'can', 'ece']);
  // Winners are seat numbers here, but users in what is counted.
  expect(see()).toMatchObject({ winners: [5], drawer: null });
  expect(counted).toEqual([{ kind: 'ciz', played: ['ayse', 'can', 'ece'], won: ['ece'] }]);

  act('can', 'start');
  expect(see()).toMatchObject({ phase: 'choosing', round: 1, winners: [], feed: [] });
  expect(see().seats.every((seat) => !seat?.score)).toBe(true);
  pass(1);
  expect(() => act('can', 'config', { rounds: 3 })).toThrow('Oyun sürüyor; bitince değiştirebilirsin.');
});
