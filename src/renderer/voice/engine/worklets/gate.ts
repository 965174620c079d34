/**
 * Lets the microphone through while somebody speaks, or while the push-to-talk key is held, and measures its level.
 * Time is counted in samples: unlike the page's timers it never runs slow.
 */
import type { Blocks } from './audio-thread.ts';

interface GateSettings {
  /** "open" hears everything. */
  mode: 'vad' | 'ptt' | 'open';
  /** Sets the threshold by the noise of the room. */
  auto: boolean;
  /** dBFS. */
  threshold: number;
}

export type GateCommand =
  | GateSettings
  /** Push to mute closes it in every mode. */
  | { holdMute: boolean }
  | { pttDown: boolean; releaseMs: number };

/** `threshold`: the one in use. */
export type GateReport = { level: number; open: boolean; threshold: number } | { pttReleased: true };

const SILENT = -100;
const HOLD_SECONDS = 0.3;
const REPORT_SECONDS = 0.05;
const OPENING_SECONDS = 0.0015;
const CLOSING_SECONDS = 0.015;
/** How far a voice has to stand out from the noise, and the limits of the threshold that follows. */
const ABOVE_NOISE_DB = 10;
const LOWEST_THRESHOLD = -70;
const HIGHEST_THRESHOLD = -24;

export class Gate {
  readonly #rate: number;
  readonly #report: (report: GateReport) => void;
  readonly #settings = { mode: 'vad', threshold: -50, auto: true, holdMute: false };
  #pttDown = false;
  /** Samples for which it stays open after the key was let go. */
  #pttRelease = 0;
  #gain = 0;
  #open = false;
  #lastOpenAt = -1e9;
  /** dBFS, smoothed. */
  #level = SILENT;
  #floor = -60;
  #frame = 0;
  #lastReport = 0;

  constructor(sampleRate: number, report: (report: GateReport) => void) {
    this.#rate = sampleRate;
    this.#report = report;
  }

  receive(command: GateCommand): void {
    if (!('pttDown' in command)) {
      Object.assign(this.#settings, command);
      return;
    }
    const { pttDown, releaseMs } = command;
    const isDelayed = !pttDown && releaseMs > 0;
    if (isDelayed && this.#pttDown) {
      this.#pttRelease = Math.round((releaseMs / 1000) * this.#rate);
      return;
    }
    this.#pttDown = pttDown;
    this.#pttRelease = 0;
    if (isDelayed) this.#report({ pttReleased: true });
  }

  process(inputs: Blocks, outputs: Blocks): void {
    const length = outputs[0]?.[0]?.length ?? 128;
    const threshold = this.#measure(inputs[0]);
    this.#frame += length;
    this.#countRelease(length);
    const open = this.#wantsOpen(threshold);
    if (outputs[0]) this.#pass(inputs[0], outputs[0], open);
    if (open !== this.#open || this.#frame - this.#lastReport > REPORT_SECONDS * this.#rate) {
      this.#report({ level: this.#level, open, threshold });
      this.#open = open;
      this.#lastReport = this.#frame;
    }
  }

  /** Follows the level and the noise below it; gives the threshold. */
  #measure(input: Blocks[number] | undefined): number {
    const level = levelOf(input);
    this.#level += (level - this.#level) * (level > this.#level ? 0.6 : 0.08);
    this.#floor += (this.#level - this.#floor) * (this.#level < this.#floor ? 0.05 : 0.0008);
    if (!this.#settings.auto) return this.#settings.threshold;
    return Math.min(HIGHEST_THRESHOLD, Math.max(LOWEST_THRESHOLD, this.#floor + ABOVE_NOISE_DB));
  }

  #countRelease(length: number): void {
    if (this.#pttRelease <= 0) return;
    this.#pttRelease -= length;
    if (this.#pttRelease > 0) return;
    this.#pttRelease = 0;
    this.#pttDown = false;
    this.#report({ pttReleased: true });
  }

  #wantsOpen(threshold: number): boolean {
    const { mode, holdMute } = this.#settings;
    if (this.#level >= threshold) this.#lastOpenAt = this.#frame;
    if (holdMute) return false;
    if (mode === 'vad') return this.#frame - this.#lastOpenAt < HOLD_SECONDS * this.#rate;
    return mode === 'open' || this.#pttDown;
  }

  /** Opens and closes softly. */
  #pass(input: Blocks[number] | undefined, output: Blocks[number], open: boolean): void {
    const target = open ? 1 : 0;
    const step = 1 / ((open ? OPENING_SECONDS : CLOSING_SECONDS) * this.#rate);
    let gain = this.#gain;
    for (let channel = 0; channel < output.length; channel++) {
      const from = input?.[channel] ?? input?.[0];
      const to = output[channel]!;
      gain = this.#gain;
      for (let i = 0; i < to.length; i++) {
        gain += (target - gain) * step;
        to[i] = from ? from[i]! * gain : 0;
      }
    }
    this.#gain = gain;
  }
}

/** Of all channels together, dBFS. */
function levelOf(input: Blocks[number] | undefined): number {
  let sum = 0;
  let count = 0;
  for (let channel = 0; channel < (input?.length ?? 0); channel++) {
    const samples = input![channel]!;
    count += samples.length;
    for (let i = 0; i < samples.length; i++) sum += samples[i]! * samples[i]!;
  }
  const rms = count ? Math.sqrt(sum / count) : 0;
  return rms > 1e-6 ? 20 * Math.log10(rms) : SILENT;
}
