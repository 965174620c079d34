/**
 * Plays the sound of an application, which arrives in chunks at the pace of another clock. A short buffer evens out
 * their coming; it is kept at its level by reading a little faster or slower, which nobody hears.
 */
import type { Blocks } from './audio-thread.ts';

/** Frames at 48 kHz; playing begins with so many. */
export const TARGET = 1920;
/** So much has come at once that it would be heard late: the oldest goes. */
export const HARD = 19_200;
const CAPACITY = 96_000;
const FADE = 120;
const SEAM = 480;
const MAX_DEVIATION = 0.005;
const RATIO_GAIN = 0.01;
const RATIO_SMOOTHING = 0.02;
const REPORT_EVERY = 750;
const FRAME_BYTES = 4;
const FRAMES_PER_MS = 48;

export interface AppAudioReport {
  underruns: number;
  jumps: number;
  maxMs: number;
  nowMs: number;
  minRatio: number;
  maxRatio: number;
}

export class AppAudioBuffer {
  readonly #left = new Float32Array(CAPACITY);
  readonly #right = new Float32Array(CAPACITY);
  #write = 0;
  #read = 0;
  /** How far the reading is between two frames. */
  #between = 0;
  #buffered = 0;
  /** Frames read for each that is played. */
  #ratio = 1;
  #isPlaying = false;
  #gain = 0;
  #lastLeft = 0;
  #lastRight = 0;
  /** A frame that was cut in two. */
  readonly #carry = new Uint8Array(FRAME_BYTES);
  #carried = 0;

  #ticks = 0;
  #underruns = 0;
  #jumps = 0;
  #maxMs = 0;
  #minRatio = 1;
  #maxRatio = 1;

  /** Frames of two signed 16-bit samples, the smaller byte first; a chunk may end anywhere. */
  push(chunk: ArrayBuffer | Uint8Array): void {
    const bytes = chunk instanceof Uint8Array ? chunk : new Uint8Array(chunk);
    let at = 0;
    let written = 0;
    if (this.#carried > 0) {
      while (this.#carried < FRAME_BYTES && at < bytes.length) this.#carry[this.#carried++] = bytes[at++]!;
      if (this.#carried < FRAME_BYTES) return;
      this.#put(this.#carry, 0);
      this.#carried = 0;
      written += 1;
    }
    for (; at + FRAME_BYTES <= bytes.length; at += FRAME_BYTES) {
      this.#put(bytes, at);
      written += 1;
    }
    while (at < bytes.length) this.#carry[this.#carried++] = bytes[at++]!;

    this.#buffered = Math.min(CAPACITY, this.#buffered + written);
    this.#maxMs = Math.max(this.#maxMs, Math.round(this.#buffered / FRAMES_PER_MS));
    if (this.#buffered > HARD) this.#catchUp();
  }

  #put(bytes: Uint8Array, at: number): void {
    this.#left[this.#write] = sampleAt(bytes, at);
    this.#right[this.#write] = sampleAt(bytes, at + 2);
    this.#write = (this.#write + 1) % CAPACITY;
  }

  /** Goes on with the newest frames. What was to come next fades into them. */
  #catchUp(): void {
    const from = this.#read;
    this.#read = (this.#write - TARGET + CAPACITY) % CAPACITY;
    for (const samples of [this.#left, this.#right]) {
      for (let i = 0; i < SEAM; i++) {
        const now = (this.#read + i) % CAPACITY;
        const share = i / SEAM;
        samples[now] = samples[(from + i) % CAPACITY]! * (1 - share) + samples[now]! * share;
      }
    }
    this.#buffered = TARGET;
    this.#jumps += 1;
  }

  /** Fills one block; about every two seconds it answers how it went. */
  process(outputs: Blocks): AppAudioReport | undefined {
    const left = outputs[0]?.[0];
    if (!left) return undefined;
    const right = outputs[0]?.[1] ?? left;
    if (!this.#isPlaying && this.#buffered >= TARGET) {
      this.#isPlaying = true;
      this.#ratio = 1;
    }
    this.#steer();
    for (let i = 0; i < left.length; i++) {
      if (this.#isPlaying && this.#buffered > 1) this.#next();
      else this.#rest();
      left[i] = this.#lastLeft * this.#gain;
      right[i] = this.#lastRight * this.#gain;
    }
    this.#ticks += 1;
    return this.#ticks >= REPORT_EVERY ? this.#report() : undefined;
  }

  #steer(): void {
    const error = (this.#buffered - TARGET) / TARGET;
    const wanted = 1 + Math.max(-MAX_DEVIATION, Math.min(MAX_DEVIATION, error * RATIO_GAIN));
    this.#ratio += (wanted - this.#ratio) * RATIO_SMOOTHING;
    this.#minRatio = Math.min(this.#minRatio, this.#ratio);
    this.#maxRatio = Math.max(this.#maxRatio, this.#ratio);
  }

  #next(): void {
    const next = (this.#read + 1) % CAPACITY;
    const between = (samples: Float32Array) =>
      samples[this.#read]! + (samples[next]! - samples[this.#read]!) * this.#between;
    this.#lastLeft = between(this.#left);
    this.#lastRight = between(this.#right);
    this.#between += this.#ratio;
    while (this.#between >= 1) {
      this.#between -= 1;
      this.#read = (this.#read + 1) % CAPACITY;
      this.#buffered -= 1;
    }
    this.#gain = Math.min(1, this.#gain + 1 / FADE);
  }

  /** Nothing to play: the last value fades out. */
  #rest(): void {
    if (this.#isPlaying) {
      this.#isPlaying = false;
      this.#underruns += 1;
    }
    this.#gain = Math.max(0, this.#gain - 1 / FADE);
  }

  #report(): AppAudioReport {
    const report = {
      underruns: this.#underruns,
      jumps: this.#jumps,
      maxMs: this.#maxMs,
      nowMs: Math.round(this.#buffered / FRAMES_PER_MS),
      minRatio: rounded(this.#minRatio),
      maxRatio: rounded(this.#maxRatio),
    };
    this.#ticks = this.#underruns = this.#jumps = this.#maxMs = 0;
    this.#minRatio = this.#maxRatio = 1;
    return report;
  }
}

const sampleAt = (bytes: Uint8Array, at: number): number =>
  ((bytes[at]! | (bytes[at + 1]! << 8)) << 16) / 0x8000_0000;

const rounded = (ratio: number): number => Math.round(ratio * 10_000) / 10_000;
