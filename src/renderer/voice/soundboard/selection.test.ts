/*
 * Checks the selection arithmetic on plain numbers, and the peaks, the search for loudness and the
 * WAV encoding on made-up buffers with one loud stretch. The encoded file is decoded again by Web
 * Audio, so the tests need an environment that has it.
 */
import { expect, test } from 'vitest';
import {
  clampSelection,
  encodeSelectionWav,
  loudestWindowStart,
  moveSelection,
  waveformPeaks,
} from './selection.ts';

const RATE = 48_000;

/** Quiet, but for one loud stretch. */
function sound(seconds: number, loud: readonly [from: number, to: number], channels = 2): AudioBuffer {
  const buffer = new AudioBuffer({ length: seconds * RATE, numberOfChannels: channels, sampleRate: RATE });
  for (let channel = 0; channel < channels; channel += 1) {
    const samples = buffer.getChannelData(channel);
    samples.fill(0.1).fill(0.8, loud[0] * RATE, loud[1] * RATE);
  }
  return buffer;
}

test.each([
  ['the end pulls the start along', [5, 21], [5, 20], [6, 21]],
  ['the start pulls the end along', [3, 20], [5, 20], [3, 18]],
  ['the handles keep apart', [9.95, 10], [5, 10], [9.95, 10.15]],
  ['nothing before the beginning', [-3, 4], [0, 4], [0, 4]],
  ['nothing after the end', [20, 40], [20, 29], [20, 30]],
  ['a little is left at the very end', [30, 30], [20, 30], [29.8, 30]],
])('%s', (_, [start, end], [startBefore, endBefore], [expectedStart, expectedEnd]) => {
  // The sound lasts 30 s. In the first case 5 to 21 is 16 s long; the start hasn't moved, so the
  // end was pulled and the start becomes 21 - 15 = 6.
  const now = clampSelection({ start: start!, end: end! }, { start: startBefore!, end: endBefore! }, 30);
  expect(now.start).toBeCloseTo(expectedStart!);
  expect(now.end).toBeCloseTo(expectedEnd!);
});

test('a moved selection keeps its length at both ends of the sound', () => {
  // 5 - 8 would be -3 and stops at 0; 5 + 18 would be 23 and stops at 30 - 10 = 20.
  expect(moveSelection({ start: 5, end: 15 }, -8, 30)).toEqual({ start: 0, end: 10 });
  expect(moveSelection({ start: 5, end: 15 }, 18, 30)).toEqual({ start: 20, end: 30 });
});

test('the loudest stretch is found, and the whole of a short sound', () => {
  expect(loudestWindowStart(sound(40, [20, 35]), 15)).toBeCloseTo(20);
  // A window of 15 s can begin at 1 s at the latest, and only there does it take in both loud
  // seconds.
  expect(loudestWindowStart(sound(16, [14, 16]), 15)).toBeCloseTo(1);
  expect(loudestWindowStart(sound(10, [5, 6]), 10)).toBe(0);
});

test('peaks show the chosen view', () => {
  // Four columns of one second each, from 4 to 8 s: the loud second is the second column.
  const peaks = waveformPeaks(sound(10, [5, 6]), 4, 8, 4);
  expect([...peaks].map((peak) => peak.toFixed(1))).toEqual(['0.1', '0.8', '0.1', '0.1']);
});

test.each([
  ['two channels at most', 6, false, 2],
  ['one when it has to be small', 2, true, 1],
])('the cut-out file has %s, and begins and ends softly', async (_, channels, reduced, expected) => {
  // The source is loud throughout, so the silent first and last samples can only come from the
  // fades.
  const file = encodeSelectionWav(sound(3, [0, 3], channels), 1, 2.5, reduced);
  const decoded = await new OfflineAudioContext(1, 1, RATE).decodeAudioData(await file.arrayBuffer());
  expect(decoded.duration).toBeCloseTo(1.5, 3);
  expect(decoded.numberOfChannels).toBe(expected);
  const samples = decoded.getChannelData(expected - 1);
  expect([samples[0]!, samples[RATE]!, samples.at(-1)!].map((sample) => sample.toFixed(2))).toEqual([
    '0.00',
    '0.80',
    '0.00',
  ]);
});
