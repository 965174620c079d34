/** Makes every short sound of the interface and the games; there are no files for them. */
import { audioStore } from '../stores/audio-store.ts';
import { outputFactor, playSfx } from './sfx-context.ts';

/** Hertz. */
export const NOTE_E4 = 329.63;
export const NOTE_G4 = 392;
export const NOTE_A4 = 440;
export const NOTE_C5 = 523.25;
export const NOTE_D5 = 587.33;
export const NOTE_E5 = 659.25;
export const NOTE_G5 = 783.99;
export const NOTE_A5 = 880;
export const NOTE_C6 = 1046.5;
export const NOTE_E6 = 1318.51;

/** Frequency, start and length in seconds, and a level (1 when missing). */
export type Note = readonly [frequency: number, start: number, length: number, level?: number];

/** Start and length in seconds, the middle of its band in hertz, how narrow the band is, and a level. */
export type Burst = readonly [start: number, length: number, band: number, quality: number, level: number];

/** Where every sound has faded to; zero can't be reached exponentially. */
const SILENCE = 0.0008;

/** Each partial of a note: times its frequency, its level and its length. */
const partialsOf = (brightness: number) =>
  [
    [1, 1, 1],
    [2, 0.22 * brightness, 0.45],
    [3.01, 0.07 * brightness, 0.25],
  ] as const;

/** A chord or tune of soft, bell-like tones. */
export function playTones(notes: readonly Note[], gain = 0.06, brightness = 1): void {
  if (!audioStore.getState().soundEffects) return;
  void playSfx((context, bus) => {
    const master = masterInto(bus, gain);
    const beginning = context.currentTime + 0.015;
    for (const [frequency, start, length, level = 1] of notes) {
      for (const [times, loudness, part] of partialsOf(brightness)) {
        const from = beginning + start;
        const to = from + length * part;
        const tone = new OscillatorNode(context, { frequency: frequency * times });
        tone.connect(fading(context, { from, rise: 0.005, to, level: level * loudness })).connect(master);
        tone.start(from);
        tone.stop(to + 0.03);
      }
    }
    return Math.max(...notes.map(([, start, length]) => start + length));
  });
}

/** A tune that is played with each call. */
export const tune =
  (gain: number, brightness: number, ...notes: Note[]) =>
  (): void =>
    playTones(notes, gain, brightness);

/** Clicks, knocks and rustling: bursts of noise, each in a band of its own. */
export function playNoise(bursts: readonly Burst[], gain: number): void {
  if (!audioStore.getState().soundEffects) return;
  void playSfx((context, bus) => {
    const master = masterInto(bus, gain);
    const buffer = noiseFor(context);
    const beginning = context.currentTime + 0.01;
    for (const [start, length, frequency, Q, level] of bursts) {
      const from = beginning + start;
      const to = from + length;
      const source = new AudioBufferSourceNode(context, { buffer });
      source
        .connect(new BiquadFilterNode(context, { type: 'bandpass', frequency, Q }))
        .connect(fading(context, { from, rise: 0.002, to, level }))
        .connect(master);
      // From anywhere in the noise, so that repeated bursts don't sound the same.
      source.start(from, Math.random() * 0.15);
      source.stop(to + 0.02);
    }
    return Math.max(...bursts.map(([start, length]) => start + length));
  });
}

function masterInto(bus: GainNode, gain: number): GainNode {
  const master = new GainNode(bus.context, { gain: gain * outputFactor() });
  master.connect(bus);
  return master;
}

interface Envelope {
  from: number;
  rise: number;
  to: number;
  level: number;
}

function fading(context: AudioContext, { from, rise, to, level }: Envelope): GainNode {
  const node = new GainNode(context, { gain: 0 });
  node.gain.setValueAtTime(0, from);
  node.gain.linearRampToValueAtTime(level, from + rise);
  node.gain.exponentialRampToValueAtTime(SILENCE, to);
  return node;
}

let noiseBuffer: AudioBuffer | undefined;

function noiseFor(context: AudioContext): AudioBuffer {
  if (noiseBuffer?.sampleRate !== context.sampleRate) {
    noiseBuffer = context.createBuffer(1, Math.round(context.sampleRate * 0.25), context.sampleRate);
    const samples = noiseBuffer.getChannelData(0);
    for (let place = 0; place < samples.length; place++) samples[place] = Math.random() * 2 - 1;
  }
  return noiseBuffer;
}
