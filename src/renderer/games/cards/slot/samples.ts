/*
 * Provides ready-made slot states for distinct situations, from an empty hall to a jackpot. The
 * seat helper fills in an idle machine, and hall puts eight places around mine at index 2, changed
 * by the fields it is given. The samples then differ mainly in that one seat, and the tests build
 * their own variations on won and ready.
 */
import type { SlotSeat, SlotSpin, SlotState } from '../../../../domain/games/slot.ts';

/**
 * Turns '314' into [3, 1, 4], so it suits symbols and rows of one digit.
 */
const digits = (text: string) => [...text].map(Number);

const spin: SlotSpin = {
  id: 7,
  stops: [6, 5, 1, 0, 0],
  reel_ms: [800, 1050, 1300, 1550, 1800],
  grid: ['314', '047', '134', '540', '450'].map(digits),
  lines: [{ line: 12, count: 4, sym: 4, amount: 250 }],
  win: 250,
  jackpot: 0,
  scatters: 0,
  scatter_win: 0,
  award: 0,
  credited: 0,
  free: false,
  bet: 100,
};

/**
 * The given fields replace the defaults whole, not deeply: a changed free or gamble has to bring
 * all its own fields.
 */
const seat = (user: string, balance: number, more: Partial<SlotSeat> = {}): SlotSeat => ({
  user,
  balance,
  bet: 100,
  stage: 'ready',
  last: null,
  free: { won: 0, total: 0, left: 0 },
  pending: 0,
  auto: 0,
  turbo: false,
  gamble: { draws: 0, steps: 0, can: false, can_suit: false, history: [] },
  ...more,
});

/** The hall with this machine of mine. */
const hall = (more: Partial<SlotSeat>): SlotState => ({
  phase: 'playing',
  turn: null,
  strips: [
    '24524631470940256031052301261371',
    '76835047146032104532951842012310',
    '71342150340937025841046083162152',
    '54021943253103146801325078026417',
    '45062504125312730291201437064316',
  ].map(digits),
  lines: (
    '11111 00000 22222 01210 21012 00100 22122 10001 12221 10101 ' +
    '12121 01010 21212 01110 21112 11011 11211 00122 22100 02020'
  )
    .split(' ')
    .map(digits),
  pay: [
    [8, 20, 60],
    [8, 25, 75],
    [10, 30, 80],
    [15, 40, 100],
    [15, 50, 125],
    [25, 100, 300],
    [40, 150, 500],
    [75, 300, 1000],
  ],
  scatter_pay: [0, 0, 0, 2, 10, 50],
  free_spins: [0, 0, 0, 10, 15, 20],
  free_mult: 3,
  bets: [20, 40, 100, 200, 400, 1000],
  auto_counts: [10, 25, 50, 100, 0],
  jackpot: 12_480,
  jackpot_full_bet: 400,
  gamble_steps: 5,
  daily_bonus: 500,
  start_chips: 1000,
  feed: [
    { id: 5, user: 'uzun', kind: 'big', amount: 1120, bet: 40 },
    { id: 4, user: 'selin', kind: 'free', amount: 10, bet: 100 },
    { id: 3, user: 'asya', kind: 'gamble', amount: 3200, bet: 100 },
    { id: 2, user: 'kerem', kind: 'jackpot', amount: 24_610, bet: 400 },
    { id: 1, user: 'mira', kind: 'free_total', amount: 2940, bet: 100 },
  ],
  seats: [
    seat('asya', 8120, { auto: 12 }),
    seat('kerem', 2460),
    seat('deniz', 3940, more),
    seat('selin', 5275, { stage: 'free', free: { won: 1860, total: 10, left: 4 }, last: spin }),
    seat('uzun', 640),
    seat('mira', 1815),
    null,
    null,
  ],
  me: { seat: 2, balance: 3940, bonus_ready: true },
  deadline_ms: 14_000,
});

/**
 * What is pending equals the win of the spin, as before a first successful guess. The newest card
 * comes first in history.
 */
const gamble: Partial<SlotSeat> = {
  stage: 'gamble',
  last: spin,
  pending: 250,
  gamble: {
    draws: 3,
    steps: 0,
    can: true,
    can_suit: true,
    history: [
      { card: 'Ah', won: true },
      { card: '3s', won: false },
      { card: 'Kd', won: true },
    ],
  },
};

/**
 * A finished series: ten free spins with none left.
 */
const series = { won: 4260, total: 10, left: 0 };

/**
 * For the awkward balances, short has 640 against a bet of 1000, and broke has 4, below the lowest
 * bet of 20. A changed balance applies to the seat alone; me.balance stays 3940.
 */
export const samples: Record<string, SlotState> = {
  won: hall(gamble),
  ready: hall({}),
  big: hall({ last: { ...spin, win: 6330, bet: 200 }, bet: 200, auto: 24, turbo: true }),
  jackpot: hall({ last: { ...spin, jackpot: 44_360, bet: 400 }, bet: 400 }),
  intro: hall({
    stage: 'fs_intro',
    last: { ...spin, award: 10, scatters: 3 },
    free: { won: 0, total: 10, left: 10 },
  }),
  outro: hall({ stage: 'fs_outro', last: { ...spin, free: true }, free: series }),
  short: hall({ bet: 1000, balance: 640 }),
  broke: hall({ balance: 4 }),
  empty: { ...hall({}), seats: Array.from({ length: 8 }, () => null), me: { seat: null, balance: 3940 } },
};
