/**
 * Turns down what goes on being louder than people talk. It comes back much more slowly, so that music keeps its loud
 * and its quiet passages, unless hardly anything could be heard meanwhile.
 */
import type { Blocks } from './audio-thread.ts';

const powerOf = (dbfs: number): number => 10 ** (dbfs / 10);

/** About as loud as voices, and as the soundboard's clips. */
const LOUDEST = powerOf(-20);
const TOO_QUIET = powerOf(-30);
/** Pauses don't count: the next song is as loud as the last one. */
const SILENCE = powerOf(-50);
const HEARING_SECONDS = 3;
/** dB a second. */
const RETURN = 0.15;
const FAST_RETURN = 1.5;

export class Leveller {
  readonly #rate: number;
  /** Mean square of what was heard lately. */
  #power = 0;
  #gain = 1;

  constructor(sampleRate: number) {
    this.#rate = sampleRate;
  }

  process([input = []]: Blocks, [output = []]: Blocks): void {
    const from = this.#gain;
    this.#follow(input);
    for (let channel = 0; channel < input.length; channel++) {
      const samples = input[channel]!;
      const step = (this.#gain - from) / samples.length;
      for (let i = 0; i < samples.length; i++) output[channel]![i] = samples[i]! * (from + step * (i + 1));
    }
  }

  #follow(input: Blocks[number]): void {
    const power = meanSquare(input);
    if (power < SILENCE) return;
    const seconds = input[0]!.length / this.#rate;
    this.#power += ((power - this.#power) * seconds) / HEARING_SECONDS;
    const wanted = Math.min(1, Math.sqrt(LOUDEST / this.#power));
    const pace = this.#power * this.#gain ** 2 < TOO_QUIET ? FAST_RETURN : RETURN;
    this.#gain = Math.min(wanted, this.#gain * 10 ** ((pace * seconds) / 20));
  }
}

function meanSquare(channels: Blocks[number]): number {
  let sum = 0;
  let count = 0;
  for (const samples of channels) {
    for (let i = 0; i < samples.length; i++) sum += samples[i]! ** 2;
    count += samples.length;
  }
  return count && sum / count;
}
