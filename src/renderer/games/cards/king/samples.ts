/*
 * Provides fixed king states for the tests, built from one coherent game after six hands.
 * `choosing` is the base, `playing` spreads it, and `done` clears the table of a played state for
 * the end phases. Since the spreads copy nested objects by reference, a change to a base sample
 * reaches the ones derived from it.
 */
import type { KingContract, KingHandLog, KingSeat, KingState } from '../../../../domain/games/king.ts';

/**
 * Defaults describe a player at the start of a hand, with 13 cards and no tricks; `more` comes
 * last and so wins.
 */
const seat = (user: string, total: number, more: Partial<KingSeat> = {}): KingSeat => ({
  user,
  total,
  count: 13,
  tricks: 0,
  koz_left: 1,
  ceza_left: 2,
  score: 0,
  ...more,
});
const computer = { user: 'bot:2', bot: 'normal' } as const;

/**
 * The chooser goes round the four seats from seat 0: hand 7 gives (7 - 1) % 4 = 2, the chooser of
 * `choosing`.
 */
const log = (hand: number, game: KingContract, scores: number[], trump: KingHandLog['trump'] = null) => ({
  hand,
  game,
  trump,
  chooser: (hand - 1) % 4,
  scores,
});

/**
 * The columns add up to the totals in `choosing`: seat 0 has 300 - 150 + 0 + 100 + 0 - 200 = 50.
 * Change a score here and the total there must follow.
 */
const history: KingHandLog[] = [
  log(1, 'koz', [300, 100, 200, 50], 's'),
  log(2, 'el_almaz', [-150, -100, -200, -200]),
  log(3, 'son_iki', [0, -180, 0, -180]),
  log(4, 'koz', [100, 150, 150, 250], 'd'),
  log(5, 'rifki', [0, -320, 0, 0]),
  log(6, 'el_almaz', [-200, -150, -50, -250]),
];

/**
 * `used` counts the games in the history, and `koz_left` and `ceza_left` drop by one for each
 * choice a seat has made. Seat 1 chose `el_almaz` twice, so it has 2 and 1 left. `el_almaz` is
 * missing from `choices` because it has reached `per_game`.
 */
const choosing: KingState = {
  phase: 'choosing',
  seats: [
    seat('asya', 50),
    seat('kerem', -500, { koz_left: 2, ceza_left: 1 }),
    seat('deniz', 100, { koz_left: 2 }),
    seat('uzun', -330, { ceza_left: 3 }),
  ],
  me: {
    seat: 2,
    hand: ['Ts', '8s', '2s', '9h', '8h', '6h', 'Jc', 'Tc', '6c', '4c', 'Ad', 'Kd', '5d'],
    legal: [],
    choices: ['koz', 'kupa', 'erkek', 'kiz', 'rifki', 'son_iki'],
  },
  turn: 2,
  deadline_ms: 21_000,
  trick: [],
  won_by: null,
  last_trick: null,
  tricks_done: 0,
  hand_no: 7,
  trump: null,
  broken: false,
  hands_total: 20,
  chooser: 2,
  game: null,
  limits: { per_game: 2 },
  used: { koz: 2, el_almaz: 2, rifki: 1, son_iki: 1 },
  history,
  winners: [],
};

/**
 * Six tricks are done, so seat 2 still holds 7 of 13 cards, while the three who have played to
 * this trick hold 6. Spades were led, which leaves the two spades as the legal cards. The tricks
 * of the seats add up to `tricks_done`.
 */
const playing: KingState = {
  ...choosing,
  phase: 'playing',
  seats: [
    seat('asya', 50, { count: 6, tricks: 2 }),
    seat('kerem', -500, { count: 6, tricks: 1, score: -100 }),
    seat('deniz', 100, { count: 7, tricks: 1 }),
    seat('uzun', -330, { count: 6, tricks: 2, score: -100 }),
  ],
  me: {
    seat: 2,
    hand: ['Ts', '8s', '9h', 'Tc', '6c', 'Kd', '5d'],
    legal: ['Ts', '8s'],
    choices: [],
  },
  deadline_ms: 14_000,
  trick: [
    { seat: 3, card: '5s' },
    { seat: 0, card: 'Qs' },
    { seat: 1, card: 'Js' },
  ],
  tricks_done: 6,
  game: 'kiz',
  used: { ...choosing.used, kiz: 1 },
};

/**
 * The four scores add up to -400; the viewer at index 2 has 0.
 */
const played = log(7, 'kiz', [-200, -100, 0, -100]);
/**
 * Empties hands and trick and ends the turn, but keeps totals, history and `tricks_done` from the
 * given state. Free seats stay null.
 */
const done = (state: KingState): KingState => ({
  ...state,
  seats: state.seats.map((held) => held && { ...held, count: 0 }),
  me: { seat: 2, hand: [], legal: [], choices: [] },
  turn: null,
  trick: [],
});

/**
 * `hand` and `rifki` add the log of hand 7 that just ended. `over` fills 20 hands by repeating the
 * six logs and changing just their hand number, so hand 20 is a copy of log 2. `watching` has no
 * own seat, and its counts fit four finished tricks: 9 cards, or 8 for the two who have already
 * played.
 */
export const samples: Record<string, KingState> = {
  lobby: {
    ...choosing,
    phase: 'lobby',
    seats: [seat('asya', 0), seat('bot:2', 0, computer), seat('deniz', 0), null],
    turn: null,
  },
  choosing,
  waiting: { ...choosing, turn: 0, chooser: 0, hand_no: 9 },
  playing,
  watching: {
    ...playing,
    seats: [
      seat('selin', 120, { count: 9, tricks: 1 }),
      seat('mira', -60, { count: 8, tricks: 2, away: true }),
      seat('bot:2', -240, { ...computer, count: 8, tricks: 1 }),
      seat('tuna', 180, { count: 9 }),
    ],
    me: { seat: null },
    turn: 3,
    trick: [
      { seat: 1, card: '4d' },
      { seat: 2, card: 'Td' },
    ],
    chooser: 3,
    hand_no: 8,
    game: 'koz',
    trump: 'c',
  },
  hand: { ...done(playing), phase: 'hand_end', deadline_ms: 6000, history: [...history, played] },
  rifki: {
    ...done(playing),
    phase: 'hand_end',
    game: 'rifki',
    history: [...history, log(7, 'rifki', [0, 0, -320, 0])],
  },
  over: {
    ...done(playing),
    phase: 'game_end',
    hand_no: 20,
    history: Array.from({ length: 20 }, (_, place) => ({ ...history[place % 6]!, hand: place + 1 })),
    winners: [2],
  },
};
