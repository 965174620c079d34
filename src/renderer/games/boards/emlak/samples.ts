/*
 * Builds a set of game states that agree in themselves, one for each situation worth showing or
 * testing. Everything grows from one running game: the other states spread it and replace just the
 * fields that their situation needs. The spreads are shallow, so the states share the board, the
 * log and most seats, and a change made in place to one of them would show up in others. Whoever
 * needs a variant has to copy the parts that differ.
 */
import { EMLAK_BOARD } from '../../../../domain/games/emlak-board.ts';
import type { EmlakCan, EmlakCell, EmlakSeat, EmlakState } from '../../../../domain/games/emlak.ts';

/**
 * The worth is simply the cash plus 850, so 1240 gives 2090, the figure that the final standings
 * repeat. The extra fields are spread last and can replace any of the others.
 */
const seat = (user: string, cash: number, pos: number, more: Partial<EmlakSeat> = {}): EmlakSeat => ({
  user,
  cash,
  worth: cash + 850,
  pos,
  jail: null,
  jail_cards: 0,
  bankrupt: false,
  ...more,
});

/**
 * Keyed by square; the board below gives every other square with a price an empty cell. The values
 * have to fit the log: 27 appears there as mortgaged and 19 as built up to level 5.
 */
const owned: Record<number, EmlakCell> = {
  1: { o: 1, l: 0, m: false, r: 4 },
  3: { o: 1, l: 0, m: false, r: 8 },
  6: { o: 0, l: 1, m: false, r: 30 },
  8: { o: 0, l: 1, m: false, r: 30 },
  9: { o: 0, l: 2, m: false, r: 200 },
  11: { o: 1, l: 0, m: false, r: 10 },
  12: { o: 2, l: 0, m: false, r: 4 },
  13: { o: 1, l: 0, m: false, r: 10 },
  15: { o: 0, l: 0, m: false, r: 25 },
  16: { o: 2, l: 3, m: false, r: 550 },
  18: { o: 2, l: 3, m: false, r: 550 },
  19: { o: 2, l: 5, m: false, r: 1000 },
  21: { o: 3, l: 0, m: false, r: 18 },
  23: { o: 3, l: 0, m: false, r: 18 },
  25: { o: 1, l: 0, m: false, r: 25 },
  27: { o: 0, l: 0, m: true, r: 0 },
  31: { o: 3, l: 0, m: false, r: 26 },
  35: { o: 3, l: 0, m: false, r: 25 },
  37: { o: 3, l: 0, m: false, r: 35 },
};

/**
 * The base for me(), which switches on only what a situation allows. A new permission has to be
 * added here too.
 */
const cannot: EmlakCan = {
  roll: false,
  fine: false,
  jail_card: false,
  end: false,
  buy: false,
  bid: false,
  fold: false,
  pay_debt: false,
  trade: false,
};

/**
 * One entry for each square where o is 0, the seat of the viewer: 6, 8, 9, 15 and 27. Object keys
 * are strings, hence the conversion. All actions are off, and the debt sample turns on two of
 * them.
 */
const manage = Object.entries(owned).flatMap(([sq, { o }]) =>
  o === 0 ? { sq: Number(sq), build: false, sell: false, mortgage: false, unmortgage: false } : [],
);

/**
 * Seat 3 is to play while the viewer sits in seat 0, so this is the state of somebody looking on.
 * Its parts belong together: the dice show 6 and 1, the move goes seven steps from 30 to 37, seat
 * 3 stands on 37, and the log ends with that throw and the purchase. Tests count on from the 40
 * rolls and 44 moves. The list of seats keeps six places, with null for an empty one.
 */
const playing: EmlakState = {
  phase: 'playing',
  step: 'act',
  map: 'tr',
  limit: 20,
  start_cash: 1500,
  auction_on: true,
  pot_on: true,
  turn: 3,
  turn_ms: 45_000,
  deadline_ms: 31_000,
  ends_ms: 760_000,
  final_round: false,
  seats: [
    seat('deniz', 1240, 20, { jail_cards: 1 }),
    seat('asya', 640, 10, { jail: 1 }),
    seat('kerem', 385, 9),
    seat('bot:0', 910, 37, { bot: 'normal' }),
    null,
    null,
  ],
  me: { seat: 0, can: cannot, manage, festival_options: [], bid_min: 10 },
  board: EMLAK_BOARD.map(({ price }, sq) =>
    price ? (owned[sq] ?? { o: null, l: 0, m: false, r: 0 }) : null,
  ),
  festival: 9,
  pot: 450,
  dice: [6, 1],
  rolls: 40,
  move: { seat: 3, kind: 'roll', from: 30, to: 37, steps: 7 },
  moves: 44,
  again: false,
  buy: null,
  auction: null,
  trade: null,
  debt: null,
  card: null,
  log: [
    { n: 101, k: 'roll', seat: 0, a: 3, b: 6 },
    { n: 102, k: 'trade', seat: 0, to: 1 },
    { n: 103, k: 'salary', seat: 3, amount: 200 },
    { n: 104, k: 'mortgage', seat: 0, sq: 27 },
    { n: 105, k: 'card', seat: 1, card: 4 },
    { n: 106, k: 'jail', seat: 1, why: 'sent' },
    { n: 107, k: 'festival', seat: 0, sq: 9 },
    { n: 108, k: 'roll', seat: 2, a: 5, b: 2 },
    { n: 109, k: 'rent', seat: 2, to: 0, sq: 9, amount: 200 },
    { n: 110, k: 'build', seat: 2, sq: 19, level: 5 },
    { n: 111, k: 'roll', seat: 3, a: 6, b: 1 },
    { n: 112, k: 'buy', seat: 3, sq: 37, amount: 350 },
  ],
  standings: [],
};

/**
 * The same game with the turn passed to the viewer, as the base for the states in which they have
 * to act.
 */
const mine: EmlakState = { ...playing, turn: 0 };
/**
 * Permissions are laid over the ones that are all off. The seat, the owned squares and the least
 * bid of 10 come from the running game.
 */
const me = (can: Partial<EmlakCan>): EmlakState['me'] => ({ ...playing.me, can: { ...cannot, ...can } });

/**
 * Each state keeps its own figures in step. The buyer stands on 34, the square for sale. In the
 * auction the least bid of 160 lies above the 150 offered, and the empty seats count as folded.
 * The offer names only squares that its two sides own. The debt of 1400 is more than the 1240 in
 * cash, so something must be sold or mortgaged first, and squares 9 and 15 allow it.
 */
export const samples: Record<string, EmlakState> = {
  lobby: {
    ...playing,
    phase: 'lobby',
    turn: null,
    seats: [seat('deniz', 1500, 0), null, seat('bot:0', 1500, 0, { bot: 'normal' }), null, null, null],
  },
  playing,
  roll: { ...mine, step: 'roll', me: me({ roll: true, trade: true }) },
  buy: {
    ...mine,
    step: 'buy',
    buy: 34,
    seats: [seat('deniz', 1240, 34), ...playing.seats.slice(1)],
    me: me({ buy: true }),
  },
  jail: {
    ...mine,
    step: 'roll',
    seats: [seat('deniz', 1240, 10, { jail: 0, jail_cards: 1 }), ...playing.seats.slice(1)],
    me: me({ roll: true, fine: true, jail_card: true }),
  },
  auction: {
    ...playing,
    step: 'auction',
    turn_ms: 10_000,
    deadline_ms: 7000,
    auction: { sq: 34, bid: 150, bidder: 2, folded: [false, true, false, false, true, true] },
    me: { ...me({ bid: true, fold: true }), bid_min: 160 },
  },
  offer: {
    ...playing,
    turn: 1,
    trade: {
      id: 3,
      from: 1,
      to: 0,
      give: [11, 13],
      get: [15],
      give_cash: 0,
      get_cash: 120,
      ms: 24_000,
      counters: 1,
      max_counters: 3,
    },
  },
  debt: {
    ...mine,
    step: 'debt',
    debt: { amount: 1400, kind: 'player', to: 2 },
    me: {
      ...me({}),
      manage: manage.map((entry) => ({ ...entry, sell: entry.sq === 9, mortgage: entry.sq === 15 })),
    },
  },
  travel: { ...mine, step: 'travel', me: me({}) },
  six: {
    ...playing,
    map: 'world',
    final_round: true,
    ends_ms: 0,
    seats: [
      ...playing.seats.slice(0, 4),
      seat('selin', 0, 20, { bankrupt: true }),
      seat('uzun', 2150, 20, { away: true }),
    ],
  },
  over: {
    ...playing,
    phase: 'game_end',
    turn: null,
    standings: [
      { seat: 0, user: 'deniz', worth: 2090, bankrupt: false },
      { seat: 3, user: 'bot:0', worth: 1760, bankrupt: false },
      { seat: 1, user: 'asya', worth: 1490, bankrupt: false },
      { seat: 2, user: 'kerem', worth: 0, bankrupt: true },
    ],
  },
};
