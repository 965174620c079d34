/*
 * Feeds an `AppAudioBuffer` with made-up frames, plays it block by block and checks the samples
 * that come out and the figures it reports. Each test makes its own buffer, and the order of
 * pushing and playing sets the level that the case needs.
 */
import { expect, test } from 'vitest';
import { AppAudioBuffer, type AppAudioReport, HARD, TARGET } from './app-audio.ts';

const BLOCK = 128;

/** So many frames in which both sides have the same value. */
const frames = (count: number, value = 0.5): Uint8Array =>
  new Uint8Array(new Int16Array(count * 2).fill(value * 32_768).buffer);

function play(buffer: AppAudioBuffer): { left: Float32Array; right: Float32Array; report?: AppAudioReport } {
  const [left, right] = [new Float32Array(BLOCK), new Float32Array(BLOCK)];
  return { left, right, report: buffer.process([[left, right]]) };
}

/** Plays until the next report, with so many frames coming for each block. */
function listen(buffer: AppAudioBuffer, coming = BLOCK): AppAudioReport {
  // This ends because a report comes with every 750th block.
  for (;;) {
    buffer.push(frames(coming));
    const { report } = play(buffer);
    if (report) return report;
  }
}

test('frames come whole out of chunks that end anywhere', () => {
  const buffer = new AppAudioBuffer();
  const bytes = new Uint8Array(TARGET * 4);
  // Smaller byte first: left is -32,768, right 32,767.
  for (let at = 0; at < bytes.length; at += 4) bytes.set([0x00, 0x80, 0xff, 0x7f], at);
  // The first chunk holds one frame and half of the next, which two single bytes complete. After
  // all seven, 19 bytes, three bytes of a frame are left over for the last chunk to finish.
  const lengths = [6, 1, 1, 2, 3, 1, 5];
  let at = 0;
  for (const length of [...lengths, bytes.length]) {
    buffer.push(bytes.slice(at, at + length).buffer);
    at += length;
  }
  // The first block fades in over 120 frames, so only the second is heard in full.
  play(buffer);
  const { left, right } = play(buffer);
  expect([left[10], right[10]]).toEqual([-1, Math.fround(32_767 / 32_768)]);
});

test('it waits for 40 ms of sound, and after a gap again; nothing cracks', () => {
  const buffer = new AppAudioBuffer();
  buffer.push(frames(TARGET - 1));
  expect(Math.max(...play(buffer).left)).toBe(0);
  buffer.push(frames(1));
  const heard: number[] = [];
  // 20 blocks are 2560 frames, more than the 1920 that came, so it runs dry and fades to 0.
  for (let i = 0; i < 20; i++) heard.push(...play(buffer).left);
  expect(Math.max(...heard)).toBeCloseTo(0.5);
  expect(heard.at(-1)).toBe(0);
  // A fade changes 0.5 by 1/120 for each sample, about 0.0042.
  expect(Math.max(...heard.map((value, i) => Math.abs(value - (heard[i - 1] ?? 0))))).toBeLessThan(0.006);
  expect(listen(buffer).underruns).toBe(1);
});

test('what came late is left out, without a crack', () => {
  const buffer = new AppAudioBuffer();
  // Exactly `HARD` doesn't jump yet; only the next push goes over it.
  buffer.push(frames(HARD, -0.5));
  play(buffer);
  buffer.push(frames(TARGET + BLOCK, 0.5));
  const heard: number[] = [];
  for (let i = 0; i < 8; i++) heard.push(...play(buffer).left);
  expect(Math.max(...heard)).toBeCloseTo(0.5);
  const steps = heard.slice(1).map((value, i) => Math.abs(value - heard[i]!));
  // The seam goes from -0.5 to 0.5 in 480 frames, about 0.002 each.
  expect(Math.max(...steps)).toBeLessThan(0.01);
  expect(listen(buffer)).toMatchObject({ jumps: 1, maxMs: Math.round((HARD + TARGET) / 48) });
});

test.each([
  [2880, { maxRatio: 1.005, minRatio: 1 }],
  [960, { maxRatio: 1, minRatio: 0.995 }],
])('a level of %i frames is brought back by reading at another pace', (level, expected) => {
  const buffer = new AppAudioBuffer();
  buffer.push(frames(TARGET));
  play(buffer);
  // What is read at another pace is refilled, so that the level stays.
  if (level > TARGET) buffer.push(frames(level - TARGET + BLOCK));
  else for (let i = 0; i < (TARGET - level) / BLOCK - 1; i++) play(buffer);
  const report = listen(buffer);
  expect(report.underruns).toBe(0);
  expect(report.maxRatio).toBeLessThanOrEqual(expected.maxRatio);
  expect(report.minRatio).toBeGreaterThanOrEqual(expected.minRatio);
  // The limits above would also hold if the pace never changed; this shows that it did.
  expect(report.maxRatio - report.minRatio).toBeGreaterThan(0.003);
});
