/*
 * Made-up states of the drawing game, one for each situation worth showing or testing. They grow
 * from one full state, `drawing`, in which the viewer draws; `guessing` derives from it for
 * somebody who may not know the word, and the others spread one of these two and change what
 * differs. The spread is shallow, so strokes, seats and settings that aren't replaced are shared
 * objects and must not be changed in place.
 */
import type { CizSeat, CizState, Stroke } from '../../../../domain/games/ciz.ts';

/**
 * A present player without points this turn, unless the last argument says otherwise.
 */
const seat = (user: string, score: number, more: Partial<CizSeat> = {}): CizSeat => ({
  user,
  score,
  turn_points: 0,
  drawing: false,
  guessed: false,
  ...more,
});

/** A lighthouse over the waves. */
const strokes: Stroke[] = [
  [0, 1, 430, 640, 445, 420, 455, 260, 545, 260, 555, 420, 575, 640],
  [0, 1, 440, 260, 440, 180, 500, 110, 560, 180, 560, 260, 440, 260],
  [3, 2, 452, 350, 500, 362, 550, 350],
  [3, 2, 446, 450, 500, 464, 556, 450],
  [3, 2, 440, 550, 500, 566, 564, 550],
  [5, 2, 500, 205],
  [5, 1, 420, 190, 300, 160, 150, 120],
  [5, 1, 420, 230, 300, 250, 150, 290],
  [5, 1, 580, 190, 700, 160, 850, 120],
  [5, 1, 580, 230, 700, 250, 850, 290],
  [11, 2, 330, 800, 380, 690, 450, 650, 560, 650, 640, 700, 680, 800],
  [8, 2, 60, 830, 140, 800, 220, 830, 300, 800, 400, 830, 500, 800, 600, 830, 700, 800, 800, 830, 940, 800],
  [7, 1, 100, 910, 200, 885, 300, 910, 400, 885, 500, 910, 600, 885, 700, 910, 860, 890],
];

/**
 * The order is the seat number, to which `drawer`, `me.seat` and `winners` refer: deniz on seat 0
 * draws, and asya on seat 1 has the highest score and wins in `over`.
 */
const artists = [
  seat('deniz', 214, { drawing: true, turn_points: 40 }),
  seat('asya', 260, { guessed: true, turn_points: 95 }),
  seat('kerem', 188, { guessed: true, turn_points: 88 }),
  seat('selin', 95),
  seat('uzun', 120, { away: true }),
];
/**
 * Empty seats are null and keep their place, so the lists are filled up to ten: five artists and
 * five free, or four places and six in the lobby.
 */
const free = (count: number): null[] => Array.from({ length: count }, () => null);

/**
 * The mask fits the word letter by letter: '__n__ ____r_' opens the n of deniz and the r of
 * feneri. Change one and the other must follow.
 */
const drawing: CizState = {
  phase: 'drawing',
  seats: [...artists, ...free(5)],
  me: { seat: 0, drawing: true, guessed: false },
  deadline_ms: 47_000,
  drawer: 0,
  turn_id: 1,
  word: 'deniz feneri',
  mask: '__n__ ____r_',
  strokes,
  rev: 0,
  ink: 1440,
  ink_max: 4000,
  draw_secs: 80,
  time_options: [60, 80, 100, 120],
  round: 1,
  rounds_total: 2,
  rounds_options: [1, 2, 3, 5],
  feed: [
    { id: 1, kind: 'chat', user: 'selin', text: 'kale' },
    { id: 2, kind: 'correct', user: 'kerem' },
    { id: 3, kind: 'chat', user: 'uzun', text: 'deniz kulesi' },
    { id: 4, kind: 'correct', user: 'asya' },
    { id: 5, kind: 'inner', user: 'asya', text: 'çok güzel olmuş' },
    { id: 6, kind: 'chat', user: 'selin', text: 'minare' },
  ],
  winners: [],
};

/** The table `drawing` as somebody sees it who may not know the word. */
const guessing: CizState = {
  ...drawing,
  word: undefined,
  me: { seat: 3, drawing: false, guessed: false },
  feed: [
    ...drawing.feed.filter(({ kind }) => kind !== 'inner'),
    { id: 7, kind: 'close', user: 'selin', text: 'deniz fenari' },
  ],
};

/**
 * The seats are copied before their flags are cleared, so the artists in `drawing` keep theirs.
 * The word stays, and the header can still show it.
 */
const over: CizState = {
  ...drawing,
  phase: 'game_end',
  seats: [...artists.map((artist) => ({ ...artist, drawing: false, guessed: false })), ...free(5)],
  me: { seat: 1, drawing: false, guessed: false },
  deadline_ms: undefined,
  drawer: null,
  round: 2,
  winners: [1],
};

/**
 * Ten names for ten seats, so the table is full. Scores rise by 20 a seat, from 0 to 180.
 */
const crowd = ['deniz', 'asya', 'kerem', 'ece', 'selin', 'tuna', 'mira', 'uzun', 'ozan', 'zeynep'];

/**
 * Keyed by plain text, so the compiler doesn't catch a misspelt name. What the viewer may know
 * decides the base: `waiting` and `crowd` start from `guessing`, which has no word.
 */
export const samples: Record<string, CizState> = {
  lobby: {
    ...drawing,
    phase: 'lobby',
    seats: [seat('deniz', 0), seat('uzun', 0), null, seat('ece', 0), ...free(6)],
    me: { seat: 0, drawing: false, guessed: false },
    deadline_ms: undefined,
    drawer: null,
    word: undefined,
    mask: undefined,
    strokes: [],
    round: 0,
    feed: [],
  },
  choosing: {
    ...drawing,
    phase: 'choosing',
    word: undefined,
    mask: undefined,
    deadline_ms: 12_000,
    choices: [
      { word: 'kelebek', level: 0 },
      { word: 'deniz feneri', level: 1 },
      { word: 'yastık savaşı', level: 2 },
    ],
    strokes: [],
    ink: 0,
  },
  waiting: {
    ...guessing,
    phase: 'choosing',
    mask: undefined,
    deadline_ms: 12_000,
    strokes: [],
    feed: [],
  },
  drawing,
  guessing,
  guessed: { ...drawing, me: { seat: 1, drawing: false, guessed: true } },
  crowd: {
    ...guessing,
    seats: crowd.map((user, place) => seat(user, 20 * place, { drawing: place === 4 })),
    me: { seat: null },
    drawer: 4,
    deadline_ms: 4000,
  },
  reveal: { ...drawing, phase: 'reveal', reason: 'all', deadline_ms: 6000, mask: undefined },
  over,
};
