/*
 * Feeds steady levels to a Leveller block by block and checks how far it turns them down, how fast
 * it comes back, and that its gain moves smoothly and alike on both sides.
 */
import { expect, test } from 'vitest';
import { Leveller } from './leveller.ts';

const RATE = 48_000;
const BLOCK = 128;

/** Plays sounds of so many dBFS for so many seconds each; gives by how many dB the end of each was turned down. */
function turnedDown(...sounds: [dbfs: number, seconds: number][]): number[] {
  // One leveller plays all the sounds in turn, so each begins with the gain and the average that
  // the one before left.
  const leveller = new Leveller(RATE);
  return sounds.map(([dbfs, seconds]) => {
    const input = new Float32Array(BLOCK).fill(10 ** (dbfs / 20));
    const output = new Float32Array(BLOCK);
    for (let at = 0; at < seconds * RATE; at += BLOCK) leveller.process([[input, input]], [[output, output]]);
    return 20 * Math.log10(input[0]! / output.at(-1)!);
  });
}

// Expected are whole dB. In the verse case 15 s at 0.15 dB a second give back about 2 of the 10
// dB, hence 8.
test.each<[string, [number, number][], number[]]>([
  ['what isn’t louder than people talk stays as it is', [[-21, 30]], [0]],
  [
    'loud music is turned down within seconds',
    [
      [-10, 3],
      [-10, 12],
    ],
    [8, 10],
  ],
  [
    'a bang changes next to nothing',
    [
      [-30, 10],
      [-10, 0.2],
    ],
    [0, 0],
  ],
  [
    'after a pause a song is as loud as the one before',
    [
      [-10, 15],
      [-90, 60],
      [-10, 0.1],
    ],
    [10, 10, 10],
  ],
  [
    'a quiet verse stays quieter than the refrain',
    [
      [-10, 15],
      [-17, 15],
    ],
    [10, 8],
  ],
  [
    'whoever talks softly after loud music is soon heard',
    [
      [-10, 15],
      [-35, 20],
    ],
    [10, 0],
  ],
])('%s', (_, sounds, expected) => {
  expect(turnedDown(...sounds).map(Math.round)).toEqual(expected);
});

test('sides keep their balance, and no step is heard', () => {
  const leveller = new Leveller(RATE);
  const input = [0.8, 0.2].map((value) => new Float32Array(BLOCK).fill(value));
  const output = [new Float32Array(BLOCK), new Float32Array(BLOCK)];
  let last = 0.8;
  let largest = 0;
  for (let at = 0; at < 5 * RATE; at += BLOCK) {
    leveller.process([input], [output]);
    for (const sample of output[0]!) {
      largest = Math.max(largest, Math.abs(sample - last));
      last = sample;
    }
  }
  // As the average passes -20 dBFS the gain falls by some 1.5% in a block: about 0.0001 a sample
  // when spread over 128, but about 0.01 if done at once.
  expect(largest).toBeLessThan(0.001);
  expect(output[0]![0]! / output[1]![0]!).toBeCloseTo(4);
});
