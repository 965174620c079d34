/*
 * Holds ready-made game states, one or more for each phase, which the tests show by name. Most
 * grow out of `night`, a game of nine seen by a vampire in seat 4. `asSeen` turns it into the view
 * of another role by hiding what that role can't know, and `full` supplies a table of twelve. The
 * numbers within a sample have to agree with each other, since the tests check counts, names and
 * targets drawn from them.
 */
import type { VampirRole, VampirSeat, VampirState } from '../../../../domain/games/vampir.ts';

/**
 * A living player who hasn't voted and isn't ready; `more` comes last and so wins over these
 * defaults.
 */
const seat = (user: string, more: Partial<VampirSeat> = {}): VampirSeat => ({
  user,
  alive: true,
  vote: null,
  ready: false,
  ...more,
});
const computer = { bot: 'normal' } as const;

/**
 * Nine seats are taken and three empty, which matches the nine roles in `composition`. The targets
 * leave out the vampires in 4 and 7 and the dead player in 6.
 */
const night: VampirState = {
  phase: 'night',
  phase_ms: 30_000,
  deadline_ms: 14_000,
  turn: null,
  day: 2,
  min_players: 5,
  composition: ['vampir', 'vampir', 'doktor', 'gozcu', 'avci', 'koylu', 'koylu', 'koylu', 'koylu'],
  config: { day: 120, days: [60, 90, 120, 180], reveal: true, jester: false, night_mute: true },
  pending_night: 3,
  seats: [
    seat('asya'),
    seat('kerem'),
    seat('selin'),
    seat('uzun'),
    seat('deniz', { role: 'vampir' }),
    seat('tuna'),
    seat('mira', { role: 'gozcu', alive: false }),
    seat('ece', { role: 'vampir' }),
    seat('bot:1', computer),
    null,
    null,
    null,
  ],
  me: {
    seat: 4,
    role: 'vampir',
    pick: 1,
    ready: false,
    targets: [0, 1, 2, 3, 5, 8],
    vamp_picks: [
      { from: 4, to: 1 },
      { from: 7, to: 1 },
    ],
    whispers: [
      { id: 1, seat: 7, text: 'Kerem çok soru sordu, ondan başlayalım.' },
      { id: 2, seat: 4, text: 'Olur. Yarın Tuna’yı suçlarım.' },
    ],
  },
  dawn: { deaths: [], saved: false },
  verdict: null,
  hunter: null,
  winner: null,
  log: [
    { day: 1, kind: 'bite', seat: 6, role: 'gozcu' },
    { day: 1, kind: 'nohang', seat: null },
  ],
};

/** As one of the others sees it. */
const asSeen = (role: VampirRole, fields: Partial<VampirState> = {}): VampirState => ({
  ...night,
  ...fields,
  seats: (fields.seats ?? night.seats).map(
    (held, index) => held && { ...held, role: index === 4 ? role : held.alive ? undefined : held.role },
  ) as VampirState['seats'],
  me: { seat: 4, role, pick: null, ready: false, targets: [], ...fields.me },
});

/**
 * By seat: 5 gets four votes (from 0, 1, 2 and 4), 0 gets three (from 5, 7 and 8), and seat 3
 * passes. The counts in the `verdict` sample repeat this and must change along with it.
 */
const voted = [5, 5, 5, 'skip', 5, 0, null, 0, 0] as const;
const withVotes = night.seats.map((held, index) => held && { ...held, vote: voted[index] ?? null });
/**
 * All taken seats but the dead 6; my own seat 4 is among them.
 */
const living = [0, 1, 2, 3, 4, 5, 7, 8];

/** As many as can play. */
const full = [
  'asya',
  'kerem',
  'selin',
  'uzun',
  'deniz',
  'tuna',
  'mira',
  'ece',
  'ozan',
  'zeynep',
  'emre',
  'bot:1',
].map((user) => seat(user, user.startsWith('bot') ? computer : {}));
/**
 * Used by `end` for seats 0 to 7; later seats fall back to 'koylu'. Seat 4 has to match the role
 * in that sample's `me`.
 */
const roles: VampirRole[] = ['doktor', 'koylu', 'gozcu', 'avci', 'koylu', 'vampir', 'koylu', 'vampir'];
/**
 * The eleven seats of the full table besides my own. `fullNight` also takes out 6, 7 and 9, the
 * dead one and the fellow vampires, which leaves eight.
 */
const others = [...full.keys()].filter((index) => index !== 4);

/**
 * Some details carry a test. In `day` three of the eight living are ready, for the button '3/8'.
 * In `verdict` the hanged seat 5 has no role, neither on the seat nor in the death, so it stays
 * secret. `watching` has a null seat for a viewer who doesn't play. In `fullVote` the votes go
 * round by `index % 4`, which gives seats 0 to 3 three votes each.
 */
export const samples: Record<string, VampirState> = {
  lobby: {
    ...night,
    phase: 'lobby',
    phase_ms: 0,
    deadline_ms: undefined,
    day: 0,
    log: [],
    seats: ['asya', 'kerem', 'bot:0', null, 'deniz', 'uzun', 'bot:1', null, null, null, null, null].map(
      (user) => user && seat(user, user.startsWith('bot') ? computer : {}),
    ) as VampirState['seats'],
    composition: ['vampir', 'doktor', 'gozcu', 'koylu', 'koylu', 'koylu'],
    me: { seat: 4 },
  },
  reveal: { ...night, phase: 'reveal', day: 0, deadline_ms: 9000, phase_ms: 10_000, log: [] },
  night,
  seer: asSeen('gozcu', {
    me: {
      seat: 4,
      pick: 7,
      targets: [],
      seen: [
        { seat: 0, vampir: false },
        { seat: 7, vampir: true },
      ],
    },
  }),
  doctor: asSeen('doktor', { me: { seat: 4, pick: null, targets: [1, 2, 3, 4, 5, 7, 8], last_protect: 0 } }),
  dawn: asSeen('koylu', {
    phase: 'dawn',
    dawn: {
      deaths: [
        { seat: 3, cause: 'bite', role: 'avci' },
        { seat: 7, cause: 'shot', role: 'vampir' },
      ],
      saved: false,
    },
  }),
  saved: asSeen('koylu', { phase: 'dawn', dawn: { deaths: [], saved: true } }),
  day: asSeen('koylu', {
    phase: 'day',
    phase_ms: 120_000,
    deadline_ms: 84_000,
    seats: night.seats.map((held, index) => held && { ...held, ready: index < 3, away: index === 5 }),
  }),
  vote: asSeen('koylu', {
    phase: 'vote',
    phase_ms: 25_000,
    seats: withVotes,
    me: { seat: 4, targets: living },
  }),
  verdict: asSeen('koylu', {
    phase: 'verdict',
    seats: withVotes.map((held, index) => held && { ...held, alive: index !== 5 && held.alive }),
    dawn: { deaths: [{ seat: 5, cause: 'hanged' }], saved: false },
    verdict: {
      hanged: 5,
      counts: [
        { seat: 5, n: 4 },
        { seat: 0, n: 3 },
        { seat: null, n: 1 },
      ],
    },
  }),
  hunter: asSeen('avci', {
    phase: 'hunter',
    phase_ms: 15_000,
    hunter: 4,
    me: { seat: 4, targets: [0, 1, 2, 3, 5, 7, 8] },
  }),
  watching: {
    ...asSeen('koylu', { phase: 'night' }),
    seats: full.with(2, seat('selin', { alive: false, role: 'gozcu' })),
    me: { seat: null },
  },
  fullLobby: { ...night, phase: 'lobby', phase_ms: 0, deadline_ms: undefined, day: 0, log: [], seats: full },
  fullNight: {
    ...night,
    seats: full.map((held, index) => ({
      ...held,
      ...([4, 7, 9].includes(index) && { role: 'vampir' as const }),
      ...(index === 6 && { alive: false, role: 'gozcu' as const }),
    })),
    me: { ...night.me, targets: others.filter((index) => ![6, 7, 9].includes(index)) },
  },
  fullVote: asSeen('koylu', {
    phase: 'vote',
    phase_ms: 25_000,
    seats: full.map((held, index) => ({ ...held, vote: index % 4, away: index === 10 })),
    me: { seat: 4, targets: others },
  }),
  end: {
    ...night,
    phase: 'end',
    phase_ms: 0,
    deadline_ms: undefined,
    seats: full.map((held, index) => ({ ...held, alive: index % 3 > 0, role: roles[index] ?? 'koylu' })),
    me: { seat: 4, role: 'koylu', targets: [] },
    winner: 'koy',
  },
};
