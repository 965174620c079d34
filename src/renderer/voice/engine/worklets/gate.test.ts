import { expect, test } from 'vitest';
import { Gate, type GateCommand, type GateReport } from './gate.ts';

const BLOCKS_PER_SECOND = 375;

/** A gate, and what it did with a steady tone of some blocks. */
function makeGate(...commands: GateCommand[]) {
  const reports: GateReport[] = [];
  const gate = new Gate(48_000, (report) => reports.push(report));
  for (const command of commands) gate.receive(command);
  const output = new Float32Array(128);
  /** Returns how loud the last sample came out, 0 to 1. */
  const hear = (dbfs: number, blocks = 1): number => {
    const input = new Float32Array(128).fill(10 ** (dbfs / 20));
    for (let i = 0; i < blocks; i++) gate.process([[input]], [[output]]);
    return output[127]! / input[0]!;
  };
  return { gate, reports, hear };
}

const lastThreshold = (reports: GateReport[]) =>
  reports.flatMap((report) => ('threshold' in report ? [report.threshold] : [])).at(-1);

test.each([
  [-60, -50],
  [-85, -70],
  [-20, -24],
])('with noise at %d dB a voice has to reach %d dB', (noise, threshold) => {
  const { hear, reports } = makeGate();
  hear(noise, 60 * BLOCKS_PER_SECOND);
  expect(lastThreshold(reports)).toBeCloseTo(threshold, 1);
});

test('it opens with the first loud sound, closes 0.3 s after the last one, and reports all along', () => {
  const { hear, reports } = makeGate();
  hear(-80, BLOCKS_PER_SECOND);
  reports.length = 0;
  expect(hear(-10, 5)).toBeGreaterThan(0.99);
  expect(reports[0]).toMatchObject({ open: true });
  // The smoothed level takes a moment to fall.
  expect(hear(-80, 0.3 * BLOCKS_PER_SECOND)).toBeGreaterThan(0.99);
  expect(hear(-80, BLOCKS_PER_SECOND)).toBeLessThan(0.01);
  reports.length = 0;
  // One in 50 ms.
  hear(-80, 10 * 19);
  expect(reports).toHaveLength(10);
});

test('after the push-to-talk key it stays open for the delay, to the sample', () => {
  const { gate, hear, reports } = makeGate({ mode: 'ptt', auto: true, threshold: -50 });
  const released = () => reports.filter((report) => 'pttReleased' in report).length;
  expect(hear(-10, 50)).toBe(0);
  gate.receive({ pttDown: true, releaseMs: 0 });
  expect(hear(-10, 50)).toBeGreaterThan(0.99);

  gate.receive({ pttDown: false, releaseMs: 200 });
  hear(-10, 70);
  // Pressed again: the release is off.
  gate.receive({ pttDown: true, releaseMs: 0 });
  hear(-10, 100);
  expect(released()).toBe(0);

  gate.receive({ pttDown: false, releaseMs: 200 });
  expect(hear(-10, 9600 / 128 - 1)).toBeGreaterThan(0.99);
  expect(released()).toBe(0);
  hear(-10);
  expect(released()).toBe(1);
  expect(hear(-10, 50)).toBeLessThan(0.01);

  // Asked of a gate that knew of no key: whoever waits for the answer gets it.
  gate.receive({ pttDown: false, releaseMs: 200 });
  expect(released()).toBe(2);
});

test('push to mute closes it in every mode', () => {
  const { gate, hear } = makeGate({ mode: 'open', auto: true, threshold: -50 });
  expect(hear(-80, 50)).toBeGreaterThan(0.99);
  gate.receive({ holdMute: true });
  expect(hear(-10, 50)).toBeLessThan(0.01);
});
