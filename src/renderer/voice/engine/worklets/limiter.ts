/** Keeps peaks below the ceiling, without a click: it looks ahead and turns the sound down before they come. */
import type { Blocks } from './audio-thread.ts';

/** About -1 dBFS. */
const CEILING = 0.89;
const LOOK_AHEAD_SECONDS = 0.003;
const RELEASE_SECONDS = 0.12;
const RING = 1024;
const MASK = RING - 1;
/** The running sum gathers rounding errors: after so many samples it is made anew. */
const RESUM_EVERY = 65_536;

const SILENCE: Blocks[number] = [];
/** So little less than full gain isn't heard. */
const NOTHING = 1e-6;

export class Limiter {
  readonly #look: number;
  readonly #release: number;
  readonly #delays = [new Float32Array(RING), new Float32Array(RING)];
  /** The gain that each sample needs. */
  readonly #needed = new Float32Array(RING);
  /** Samples that may hold the smallest gain of the window, their gains rising. */
  readonly #queue = new Float64Array(RING);
  #head = 0;
  #tail = 0;
  #held = 1;
  readonly #box: Float64Array;
  #boxSum: number;
  #t = 0;

  constructor(sampleRate: number) {
    this.#look = Math.round(LOOK_AHEAD_SECONDS * sampleRate);
    this.#release = 1 - Math.exp(-1 / (RELEASE_SECONDS * sampleRate));
    this.#box = new Float64Array(this.#look).fill(1);
    this.#boxSum = this.#look;
  }

  process(inputs: Blocks, outputs: Blocks): void {
    const input = inputs[0] ?? SILENCE;
    const output = outputs[0] ?? SILENCE;
    const length = output[0]?.length ?? 0;
    if (this.#isAtRest && peakOf(input) <= CEILING) return this.#passOn(input, output, length);
    const before = this.#t;
    for (let i = 0; i < length; i++) {
      const gain = this.#smooth(this.#smallestGain(this.#take(input, output.length, i)));
      const from = (this.#t - this.#look) & MASK;
      for (let channel = 0; channel < output.length; channel++) {
        output[channel]![i] = this.#delays[channel]![from]! * gain;
      }
      this.#t += 1;
    }
    if (Math.floor(before / RESUM_EVERY) !== Math.floor(this.#t / RESUM_EVERY)) {
      this.#boxSum = this.#box.reduce((sum, gain) => sum + gain, 0);
    }
    if (1 - this.#held < NOTHING && this.#look - this.#boxSum < NOTHING) {
      this.#held = 1;
      this.#box.fill(1);
      this.#boxSum = this.#look;
    }
  }

  get #isAtRest(): boolean {
    return this.#held === 1 && this.#boxSum === this.#look;
  }

  /** Most sound is nowhere near the ceiling: it only comes later. */
  #passOn(input: Blocks[number], output: Blocks[number], length: number): void {
    const t = this.#t;
    for (let channel = 0; channel < output.length; channel++) {
      const from = input[channel] ?? input[0];
      const to = output[channel]!;
      const delay = this.#delays[channel]!;
      for (let i = 0; i < length; i++) {
        delay[(t + i) & MASK] = from ? from[i]! : 0;
        to[i] = delay[(t + i - this.#look) & MASK]!;
      }
    }
    this.#t += length;
    this.#needed[(this.#t - 1) & MASK] = 1;
    this.#head = this.#tail;
    this.#queue[this.#tail & MASK] = this.#t - 1;
    this.#tail += 1;
  }

  /** Keeps one sample of every channel for later; gives the gain that the loudest needs. */
  #take(input: Blocks[number], channels: number, i: number): number {
    let peak = 0;
    for (let channel = 0; channel < channels; channel++) {
      const sample = (input[channel] ?? input[0])?.[i] ?? 0;
      this.#delays[channel]![this.#t & MASK] = sample;
      peak = Math.max(peak, Math.abs(sample));
    }
    return peak > CEILING ? CEILING / peak : 1;
  }

  /** Of everything from the sample that goes out now to the newest one. */
  #smallestGain(gain: number): number {
    const needed = this.#needed;
    const queue = this.#queue;
    needed[this.#t & MASK] = gain;
    while (this.#tail > this.#head && needed[queue[(this.#tail - 1) & MASK]! & MASK]! >= gain)
      this.#tail -= 1;
    queue[this.#tail & MASK] = this.#t;
    this.#tail += 1;
    while (queue[this.#head & MASK]! < this.#t - this.#look) this.#head += 1;
    return needed[queue[this.#head & MASK]! & MASK]!;
  }

  /** Down at once and up slowly, then averaged over the time that it looks ahead. */
  #smooth(gain: number): number {
    this.#held = gain < this.#held ? gain : Math.min(gain, this.#held + (1 - this.#held) * this.#release);
    const place = this.#t % this.#look;
    this.#boxSum += this.#held - this.#box[place]!;
    this.#box[place] = this.#held;
    return this.#boxSum / this.#look;
  }
}

function peakOf(input: Blocks[number]): number {
  let peak = 0;
  for (let channel = 0; channel < input.length; channel++) {
    const samples = input[channel]!;
    for (let i = 0; i < samples.length; i++) peak = Math.max(peak, Math.abs(samples[i]!));
  }
  return peak;
}
