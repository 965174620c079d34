/*
 * Checks the governor's rules with made-up samples, and then the loop around them with a fake
 * sender. Time is simulated: a sample stands for two seconds, so minutes of streaming pass without
 * waiting. The expected steps follow from the thresholds in the rules and the bitrate of the
 * 1080p60 preset, and change along with them.
 */
import { expect, test } from 'vitest';
import { type GovernorTick, governorSteps, ShareGovernor } from './governor-rules.ts';
import { governShareStep, newGovernorState } from './governor.ts';
import type { LocalVideoTrack } from './media-room.ts';
import { MOTION_DEGRADATION } from './share-options.ts';

/** Of 7,500 kbit/s at 60 pictures a second: room for everything, for less, and for next to nothing. */
const PLENTY = { targetKbps: 7500, sentKbps: 3000 };
/**
 * The four steps need 3375, 1875, 975 and 0 kbit/s, so 3000 misses full quality and fits step 1.
 * Sending all that is granted counts as pressed.
 */
const TIGHT = { targetKbps: 3000, sentKbps: 3000 };
/**
 * Less than the 975 of step 2, so only the last step, 3, is left.
 */
const SCARCE = { targetKbps: 900, sentKbps: 900 };

/**
 * Not pressed: 3000 sent is under 80% of 7500, no packet waits and the encoder keeps up.
 */
const calm: GovernorTick = { ...PLENTY, pacerMs: 0, dt: 2, srcFps: 60, encFps: 60 };

/** Seconds of the same kind, one after the other. Returns the step after each. */
function play(gov: ShareGovernor, ...stretches: [seconds: number, Partial<GovernorTick>][]): number[] {
  // The governor carries over from one stretch to the next, so waits add up across them.
  return stretches.map(([seconds, kind]) => {
    for (let t = 0; t < seconds; t += 2) gov.sample({ ...calm, ...kind });
    return gov.step;
  });
}

/** Past the time in which nothing is decided. */
const governor = () => {
  // Eight samples make 16 seconds, just past the warm-up of 15.
  const gov = new ShareGovernor(governorSteps('1080p60'));
  play(gov, [16, {}]);
  return gov;
};

// The still picture sends 2000, under 80% of 3000, so it isn't pressed and stays at full size. The
// lagging encoder makes 30 of 60 pictures, under 70%; 3400 would carry step 0 but lacks the
// headroom of 4725, so each four seconds cost one step. For the climb to step 1, 2700 exceeds 1875
// × 1.4 = 2625, and any step but the best must hold for 2 × 12 = 24 seconds.
test.each<[string, [number, Partial<GovernorTick>][], number[]]>([
  [
    'less room for four seconds',
    [
      [2, TIGHT],
      [2, TIGHT],
    ],
    [0, 1],
  ],
  [
    'a pause in between',
    [
      [2, TIGHT],
      [2, {}],
      [2, TIGHT],
    ],
    [0, 0, 0],
  ],
  ['packets that wait long', [[2, { ...TIGHT, pacerMs: 100 }]], [1]],
  ['next to no room: several steps at once', [[4, SCARCE]], [3]],
  ['a low target of a picture that stands still', [[60, { ...TIGHT, sentKbps: 2000 }]], [0]],
  [
    'an encoder that lags, one step at a time',
    [
      [4, { ...TIGHT, targetKbps: 3400, encFps: 30 }],
      [4, { targetKbps: 3400, encFps: 30 }],
    ],
    [1, 2],
  ],
  [
    'room again: at once to the best after twelve seconds',
    [
      [4, SCARCE],
      [10, {}],
      [2, {}],
    ],
    [3, 3, 0],
  ],
  [
    'room for a little more: after twice as long',
    [
      [4, SCARCE],
      [22, { targetKbps: 2700, sentKbps: 900 }],
      [2, { targetKbps: 2700, sentKbps: 900 }],
    ],
    [3, 3, 1],
  ],
])('a fluid picture with %s', (_, stretches, steps) => expect(play(governor(), ...stretches)).toEqual(steps));

test('nothing is decided in the first fifteen seconds', () => {
  const gov = new ShareGovernor(governorSteps('1080p60'));
  // Scarcity during the warm-up doesn't count: the sample at 16 seconds is the first of the four
  // needed, the one at 18 completes them.
  expect(play(gov, [14, SCARCE], [2, SCARCE], [2, SCARCE])).toEqual([0, 0, 3]);
});

test('each climb that proves premature doubles the wait; two calm minutes make it short again', () => {
  const gov = governor();
  const waits = Array.from({ length: 7 }, () => {
    // Four tight seconds after a climb are within the 60 that make it premature. The first round
    // has no climb before it, so its wait stays 12.
    play(gov, [4, TIGHT]);
    const { upAfter } = gov;
    play(gov, [upAfter, {}]);
    expect(gov.step).toBe(0);
    return upAfter;
  });
  expect(waits).toEqual([12, 24, 48, 96, 192, 384, 384]);
  // Reaches the 120 seconds at full quality since the last climb.
  play(gov, [122, {}]);
  expect(gov.upAfter).toBe(12);
});

test('the sender gets the step, again when something else has set it, and keeps its own rule when it has one', async () => {
  const parameters = {
    degradationPreference: MOTION_DEGRADATION as string,
    encodings: [{ scaleResolutionDownBy: 1, maxFramerate: 60 }],
  };
  // 900 kbit/s granted, and 112,500 bytes a second are the same 900 sent: pressed, with room for
  // the last step only.
  const out = { type: 'outbound-rtp', id: 'o', ssrc: 1, targetBitrate: 900_000 };
  let seconds = 0;
  const sender = {
    // A copy, so a change counts only once it goes through `setParameters`.
    getParameters: () => structuredClone(parameters),
    setParameters: async (next: typeof parameters) => void Object.assign(parameters, next),
    getStats: async () => {
      const counted = {
        timestamp: seconds * 1000,
        bytesSent: seconds * 112_500,
        framesEncoded: seconds * 60,
      };
      return new Map([['o', { ...out, ...counted }]]);
    },
  };
  const track = { sender } as unknown as LocalVideoTrack;
  const state = newGovernorState('1080p60');
  const pass = async (time: number) => {
    for (let t = 0; t < time; t += 2) {
      await governShareStep(track, state, () => true);
      seconds += 2;
    }
    const [{ scaleResolutionDownBy, maxFramerate } = {}] = parameters.encodings;
    return [scaleResolutionDownBy, maxFramerate, state.applied];
  };
  // The first look has nothing to compare with, so eight looks give only 14 seconds of samples,
  // still within the warm-up.
  expect(await pass(16)).toEqual([1, 60, 0]);
  expect(await pass(6)).toEqual([2, 30, 3]);
  // Stands for something else resetting the size: the chosen step is still 3, but the encoding no
  // longer matches it and is set again.
  parameters.encodings = [{ scaleResolutionDownBy: 1, maxFramerate: 60 }];
  expect(await pass(2)).toEqual([2, 30, 3]);
  // With another preference the governor takes no samples and gives full quality back, and the low
  // bitrate doesn't bring it down again.
  parameters.degradationPreference = 'balanced';
  expect(await pass(2)).toEqual([1, 60, 0]);
  expect(await pass(60)).toEqual([1, 60, 0]);
});
