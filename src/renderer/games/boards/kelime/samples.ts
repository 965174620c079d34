/*
 * Provides ready states of the game, one for each situation a view may have to draw. Nearly
 * everything grows from the running race by spreading it and replacing fields, so a change there
 * reaches the other samples. Nested objects are shared between samples, so whoever needs a variant
 * must copy and not write into them.
 */
import type { KelimeMark, KelimeRow, KelimeSeat, KelimeState } from '../../../../domain/games/kelime.ts';

/**
 * Reads one digit per letter: '20220' becomes [2, 0, 2, 2, 0].
 */
const marks = (...rows: string[]): KelimeMark[][] =>
  rows.map((row) => [...row].map((mark) => Number(mark) as KelimeMark));
const row = (word: string, code: string): KelimeRow => ({ word, marks: marks(code)[0]! });

/**
 * `tries` follows from the number of rows, and `more` is spread last, so it can overrule any
 * default.
 */
const seat = (user: string, total: number, rows: KelimeMark[][] = [], more: Partial<KelimeSeat> = {}) => ({
  user,
  rows,
  tries: rows.length,
  solved: false,
  solved_ms: null,
  first: false,
  done: false,
  points: 0,
  total,
  ...more,
});
const solved = { solved: true, done: true };
const asya = seat('asya', 12, marks('10000', '20220', '22222'), {
  ...solved,
  first: true,
  solved_ms: 83_400,
  points: 6,
});
const uzun = seat('uzun', 5, marks('00100', '02010', '02000', '22020'));
const computer = seat('bot:0', 3, marks('01000', '22000'), { bot: 'normal' });

/**
 * Seat 0 is me, with three guesses made. The keyboard keeps the best mark a letter has had: A got
 * 1 in "araba" and 2 in "kiraz", so it stands at 2. Seats 4 and 5 are empty.
 */
const race: KelimeState = {
  phase: 'playing',
  mode: 'race',
  round: 2,
  rounds_total: 5,
  rounds_options: [3, 5, 7],
  time: 180,
  time_options: [120, 180, 300],
  dict: true,
  starting_ms: null,
  turn: null,
  turn_ms: 40_000,
  deadline_ms: 84_000,
  shared: [],
  draft: null,
  coop_wins: 0,
  answer: null,
  words: [],
  standings: null,
  seats: [seat('deniz', 11, marks('10000', '22000', '22020')), asya, uzun, computer, null, null],
  me: {
    seat: 0,
    guesses: [row('araba', '10000'), row('kilim', '22000'), row('kiraz', '22020')],
    keyboard: { a: 2, r: 0, b: 0, k: 2, i: 2, l: 0, m: 0, z: 0 },
    reject: { n: 0 },
    solved: false,
    done: false,
  },
};

/**
 * The same three guesses, now in `shared` with the seat that made each, so `me` has no guesses of
 * its own. It is my turn, with a draft of three letters.
 */
const together: KelimeState = {
  ...race,
  mode: 'coop',
  turn: 0,
  deadline_ms: 31_000,
  seats: [seat('deniz', 0), seat('asya', 0), seat('uzun', 0, [], { away: true }), computer, null, null],
  shared: [
    { ...row('araba', '10000'), seat: 1 },
    { ...row('kilim', '22000'), seat: 2 },
    { ...row('kiraz', '22020'), seat: 3 },
  ],
  draft: 'kit',
  coop_wins: 1,
  me: { seat: 0, keyboard: race.me.keyboard! },
};

/**
 * My seat after the fourth guess: the 11 points from the race and 3 for this round make 14, enough
 * to pass the 12 of the next player.
 */
const me = seat('deniz', 14, marks('10000', '22000', '22020', '22222'), {
  ...solved,
  points: 3,
  solved_ms: 101_000,
});
const roundEnd: KelimeState = {
  ...race,
  phase: 'round_end',
  deadline_ms: 7000,
  answer: 'kitap',
  standings: [0, 1, 2, 3],
  seats: [me, asya, uzun, computer, null, null],
  me: { ...race.me, guesses: [...race.me.guesses!, row('kitap', '22222')], solved: true, done: true },
};
/**
 * Takes the deadline out, so that the finished matches lack the field altogether; a spread could
 * only overwrite it.
 */
const { deadline_ms: _, ...ended } = roundEnd;
const words = ['deniz', 'ısrar', 'şapka', 'çiçek', 'kitap'];

/**
 * The order of spreads counts. In 'round-together' the shared game comes second and brings back
 * its playing phase, its turn and a null answer, so these three are set again after it.
 */
export const samples: Record<string, KelimeState> = {
  lobby: { ...race, phase: 'lobby', round: 0, seats: [seat('deniz', 0), null, computer, null, null, null] },
  race,
  full: { ...race, seats: [race.seats[0]!, asya, uzun, computer, seat('ece', 2), seat('selin', 4)] },
  alone: { ...race, seats: [race.seats[0]!, null, null, null, null, null] },
  countdown: { ...race, starting_ms: 3000, me: { seat: 0, guesses: [], keyboard: {} } },
  watching: { ...race, me: { seat: null, keyboard: {} } },
  together,
  others: { ...together, turn: 1 },
  round: roundEnd,
  'round-together': { ...roundEnd, ...together, phase: 'round_end', turn: null, answer: 'kitap' },
  over: { ...ended, phase: 'game_end', round: 5, words },
  'over-together': {
    ...ended,
    phase: 'game_end',
    mode: 'coop',
    round: 5,
    coop_wins: 3,
    words,
    shared: together.shared,
  },
};
