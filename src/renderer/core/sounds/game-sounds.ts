/** The sounds of the game tables. Each entry plays at once. */
import {
  type Burst,
  NOTE_A4,
  NOTE_A5,
  NOTE_C5,
  NOTE_C6,
  NOTE_E4,
  NOTE_E5,
  NOTE_E6,
  NOTE_G4,
  NOTE_G5,
  playNoise,
  playTones,
  tune,
} from './synthesizer.ts';

/**
 * Builds a player and sounds nothing yet: the bursts are put together once, and each later call
 * hands the same array to `playNoise`. The gain stands first because a rest parameter has to be
 * last; `playNoise` takes the two the other way round.
 */
const noise =
  (gain: number, ...bursts: Burst[]) =>
  () =>
    playNoise(bursts, gain);

/**
 * Joins two players into one entry. Nothing is awaited between the calls, so the second is started
 * right after the first and does not follow its end. If the first throws, the second is not
 * called.
 */
const both = (first: () => void, second: () => void) => () => {
  first();
  second();
};

/** A row of bursts, each made from its place. */
const row = (count: number, burst: (place: number) => Burst): Burst[] =>
  Array.from({ length: count }, (_, place) => burst(place));

/**
 * From low to high, with the pitch for a single scatter first. The length belongs to the limit of
 * 5 in `slotScatter`: with fewer entries, a high count would find nothing and fall back to the
 * lowest pitch.
 */
const SCATTER_PITCHES = [NOTE_E5, NOTE_G5, NOTE_A5, NOTE_C6, NOTE_E6];

/**
 * Most entries are finished players without arguments, put together when the module loads, rows
 * included. `slotSpin` and `slotScatter` are methods because their sound depends on an argument,
 * so they build it at each call. In the rows, the remainder makes a short pattern that repeats:
 * `shuffle` goes through 2400, 2900 and 3400 and begins again, while its first number climbs from
 * 0 to 0.975. A note without a constant is made from one an octave away, by doubling or halving
 * it.
 */
export const gameSoundRecipes = {
  card: noise(0.09, [0, 0.05, 2600, 0.9, 1], [0.012, 0.07, 900, 0.7, 0.45]),
  tile: noise(0.085, [0, 0.022, 2100, 3.5, 1], [0.016, 0.045, 820, 2, 0.55]),
  shuffle: noise(0.06, ...row(14, (i) => [0.075 * i, 0.035, 2400 + 500 * (i % 3), 1.4, 0.55])),
  flip: noise(0.07, [0, 0.04, 3400, 1.2, 0.8], [0.03, 0.05, 1800, 1, 0.6]),
  chip: noise(0.06, [0, 0.03, 5200, 7, 1], [0.038, 0.035, 4300, 7, 0.75]),
  chips: noise(
    0.06,
    [0, 0.03, 5200, 7, 1],
    [0.03, 0.03, 4700, 7, 0.8],
    [0.06, 0.03, 5600, 7, 0.7],
    [0.095, 0.04, 4300, 7, 0.6],
  ),
  turn: tune(0.03, 0.8, [NOTE_A5, 0, 0.25], [NOTE_E6, 0.07, 0.35]),
  win: tune(0.045, 1.2, [NOTE_C5, 0, 0.3], [NOTE_E5, 0.06, 0.3], [NOTE_G5, 0.12, 0.35], [NOTE_C6, 0.2, 0.7]),
  lose: tune(0.03, 0.6, [NOTE_E5, 0, 0.3, 0.7], [NOTE_C5, 0.09, 0.5, 0.7]),
  pisti: tune(
    0.05,
    1.6,
    [NOTE_G5, 0, 0.25],
    [NOTE_C6, 0.05, 0.25],
    [NOTE_E6, 0.1, 0.3],
    [NOTE_G5 * 2, 0.16, 0.7],
  ),
  dice: noise(
    0.075,
    [0, 0.025, 3300, 2.5, 0.55],
    [0.045, 0.025, 2800, 2.5, 0.5],
    [0.09, 0.03, 3600, 2.5, 0.45],
    [0.19, 0.035, 2100, 2, 1],
    [0.25, 0.03, 2600, 2, 0.6],
    [0.3, 0.025, 1900, 2, 0.35],
  ),
  checker: noise(0.09, [0, 0.018, 1700, 3, 1], [0.01, 0.05, 620, 2, 0.6]),
  hit: noise(0.11, [0, 0.02, 1300, 2.5, 1], [0.012, 0.06, 430, 1.6, 0.85], [0.07, 0.03, 1900, 3, 0.4]),
  key: noise(0.04, [0, 0.016, 3600, 5, 0.6]),
  reveal: noise(0.045, [0, 0.028, 3000, 2.2, 0.7], [0.016, 0.036, 1600, 1.6, 0.4]),
  invalid: tune(0.03, 0.4, [NOTE_G4, 0, 0.12, 0.8], [NOTE_E4, 0.08, 0.18, 0.7]),
  solve: tune(
    0.045,
    1.3,
    [NOTE_C5, 0, 0.22],
    [NOTE_E5, 0.05, 0.22],
    [NOTE_G5, 0.1, 0.25],
    [NOTE_C6, 0.16, 0.3],
    [NOTE_E6, 0.22, 0.6],
  ),
  knock: noise(0.09, [0, 0.035, 700, 2.2, 1], [0.12, 0.035, 650, 2.2, 0.85]),
  lastCard: tune(0.045, 1.3, [NOTE_E5, 0, 0.22], [NOTE_A5, 0.07, 0.4]),
  caught: tune(0.04, 0.7, [NOTE_A4, 0, 0.22, 0.8], [NOTE_E4, 0.09, 0.45, 0.8]),
  swish: noise(0.05, [0, 0.14, 1500, 0.7, 0.8], [0.05, 0.12, 2600, 0.9, 0.5]),
  sweep: noise(0.06, [0, 0.11, 1300, 0.6, 0.7], [0.05, 0.14, 820, 0.5, 0.45]),
  move: noise(0.11, [0, 0.03, 1250, 2.2, 1], [0.008, 0.06, 420, 1.6, 0.6]),
  capture: noise(0.11, [0, 0.025, 2600, 3, 0.9], [0.03, 0.035, 1100, 2.2, 1], [0.04, 0.07, 380, 1.5, 0.6]),
  check: tune(0.035, 0.9, [NOTE_E5, 0, 0.22], [NOTE_A5, 0.06, 0.3]),
  splash: noise(0.08, [0, 0.12, 1800, 0.6, 0.7], [0.05, 0.32, 700, 0.5, 0.8]),
  boom: noise(0.16, [0, 0.05, 900, 1, 1], [0.01, 0.4, 160, 0.9, 1], [0.05, 0.3, 90, 0.8, 0.8]),
  sink: tune(0.04, 0.7, [NOTE_G4, 0, 0.35, 0.8], [NOTE_E4, 0.12, 0.45, 0.8], [NOTE_C5 / 2, 0.26, 0.8, 0.9]),

  /** The reels run, shorter in turbo. */
  slotSpin(turbo: boolean): void {
    // In turbo five ticks at 0.06, 0.12 and so on up to 0.3; otherwise ten, from 0.06 to 0.735.
    // The third number drops by 90 with each tick in both cases, so the short run ends at 2640 and
    // the long one at 2190.
    const ticks = row(turbo ? 5 : 10, (i) => [
      0.06 + i * (turbo ? 0.06 : 0.075),
      0.02,
      3000 - 90 * i,
      4,
      0.35,
    ]);
    // The opening burst is the same in both modes and stands at 0, ahead of the first tick at
    // 0.06.
    playNoise([[0, 0.12, 1400, 0.7, 0.7], ...ticks], 0.05);
  },
  slotStop: noise(0.12, [0, 0.03, 560, 1.8, 1], [0.01, 0.08, 180, 1.1, 0.8]),
  /** Higher with each scatter symbol on the reels. */
  slotScatter(count: number): void {
    // The count is held between 1 and 5 before it becomes an index: 0 gives the first pitch, 3
    // gives NOTE_A5, and 7 gives NOTE_E6 just as 5 does. Whole numbers always find an entry; the
    // fallback is for a fraction or NaN, which would find none.
    const pitch = SCATTER_PITCHES[Math.min(5, Math.max(1, count)) - 1] ?? NOTE_E5;
    // Only the first tone follows the count. The second is NOTE_E6 each time, so from five
    // scatters on both have the same pitch.
    playTones(
      [
        [pitch, 0, 0.5],
        [NOTE_E6, 0.05, 0.4, 0.5],
      ],
      0.04,
      1.5,
    );
  },
  slotTease: tune(
    0.03,
    1.1,
    [NOTE_C5, 0, 0.3, 0.6],
    [NOTE_E5, 0.18, 0.3, 0.7],
    [NOTE_G5, 0.36, 0.3, 0.8],
    [NOTE_C6, 0.54, 0.4, 0.9],
  ),
  slotWin: both(
    noise(0.05, [0, 0.03, 5200, 7, 1], [0.05, 0.03, 4700, 7, 0.8], [0.1, 0.04, 5600, 7, 0.6]),
    tune(0.035, 1.3, [NOTE_G5, 0, 0.2], [NOTE_C6, 0.06, 0.35]),
  ),
  slotBigWin: both(
    tune(
      0.05,
      1.4,
      [NOTE_C5, 0, 0.25],
      [NOTE_E5, 0.1, 0.25],
      [NOTE_G5, 0.2, 0.25],
      [NOTE_C6, 0.3, 0.35],
      [NOTE_G5, 0.45, 0.2],
      [NOTE_C6, 0.55, 0.3],
      [NOTE_E6, 0.65, 0.9],
    ),
    noise(0.05, ...row(12, (i) => [0.1 + 0.07 * i, 0.03, 4600 + 500 * (i % 3), 7, 0.7])),
  ),
  slotFree: tune(
    0.045,
    1.7,
    [NOTE_E5, 0, 0.25],
    [NOTE_A5, 0.07, 0.25],
    [NOTE_C6, 0.14, 0.25],
    [NOTE_E6, 0.21, 0.3],
    [NOTE_A5 * 2, 0.3, 0.8],
  ),
  slotJackpot: both(
    tune(
      0.055,
      1.5,
      [NOTE_C5, 0, 0.3],
      [NOTE_E5, 0.12, 0.3],
      [NOTE_G5, 0.24, 0.3],
      [NOTE_C6, 0.36, 0.4],
      [NOTE_E6, 0.5, 0.3],
      [NOTE_C6, 0.62, 0.3],
      [NOTE_E6, 0.74, 0.3],
      [NOTE_G5 * 2, 0.86, 1.2],
    ),
    noise(0.05, ...row(20, (i) => [0.2 + 0.065 * i, 0.03, 4400 + 400 * (i % 4), 7, 0.7])),
  ),
  vampirNight: both(
    tune(0.04, 0.5, [NOTE_A4, 0, 0.6, 0.8], [NOTE_E4, 0.25, 0.9, 0.8], [NOTE_A4 / 2, 0.55, 1.4, 0.9]),
    noise(0.04, [0, 0.9, 500, 0.5, 0.5]),
  ),
  vampirDay: tune(
    0.035,
    1.1,
    [NOTE_C5, 0, 0.3],
    [NOTE_E5, 0.09, 0.3],
    [NOTE_G5, 0.18, 0.35],
    [NOTE_C6, 0.3, 0.6],
  ),
  vampirBell: tune(0.04, 1.4, [NOTE_E5, 0, 0.9], [NOTE_E5, 0.45, 0.9, 0.8]),
};
