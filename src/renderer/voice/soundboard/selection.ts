/** Choosing a stretch of a sound, and making a file of it. */
import { SOUNDBOARD_CLIP_MAX_SECONDS } from '../../../domain/limits.ts';

/** Seconds. */
export interface Selection {
  start: number;
  end: number;
}

export const SOUNDBOARD_MIN_SELECTION_SECONDS = 0.2;

/** Of what a loud moment is found in. */
const BLOCK_SECONDS = 0.1;
/** Where a sound is cut, it would click without them. */
const FADE_SECONDS = 0.008;
const WAV_HEADER_BYTES = 44;

/** The allowed selection nearest to the wanted one. A handle that is pulled too far takes the other along. */
export function clampSelection(wanted: Selection, before: Selection, duration: number): Selection {
  let start = Math.max(0, Math.min(wanted.start, duration - SOUNDBOARD_MIN_SELECTION_SECONDS));
  let end = Math.min(duration, Math.max(wanted.end, start + SOUNDBOARD_MIN_SELECTION_SECONDS));
  if (end - start > SOUNDBOARD_CLIP_MAX_SECONDS) {
    if (wanted.start !== before.start) end = start + SOUNDBOARD_CLIP_MAX_SECONDS;
    else start = end - SOUNDBOARD_CLIP_MAX_SECONDS;
  }
  return { start: Math.max(0, start), end: Math.min(duration, end) };
}

/** Moves a selection without changing its length, as far as the sound goes. */
export function moveSelection({ start, end }: Selection, by: number, duration: number): Selection {
  const length = end - start;
  const moved = Math.max(0, Math.min(duration - length, start + by));
  return { start: moved, end: moved + length };
}

/** How loud a stretch is in each of so many columns, from 0 to 1. */
export function waveformPeaks(buffer: AudioBuffer, from: number, to: number, columns: number): Float32Array {
  const first = Math.max(0, Math.floor(from * buffer.sampleRate));
  const end = Math.min(buffer.length, Math.ceil(to * buffer.sampleRate));
  const step = Math.max(1, (end - first) / columns);
  // Of long files a part of the samples tells enough.
  const stride = Math.max(1, Math.floor(step / 2000));
  const peaks = new Float32Array(columns);
  for (const samples of channelsOf(buffer)) {
    for (let column = 0; column < columns; column += 1) {
      const last = Math.min(end, Math.floor(first + (column + 1) * step));
      let peak = peaks[column]!;
      for (let at = Math.floor(first + column * step); at < last; at += stride) {
        peak = Math.max(peak, Math.abs(samples[at]!));
      }
      peaks[column] = peak;
    }
  }
  return peaks;
}

/** Where the loudest stretch of so many seconds begins. */
export function loudestWindowStart(buffer: AudioBuffer, length: number): number {
  const { duration, sampleRate } = buffer;
  if (duration <= length) return 0;
  const blockSamples = Math.floor(BLOCK_SECONDS * sampleRate);
  const stride = Math.max(1, Math.floor(blockSamples / 400));
  const energies = new Float64Array(Math.floor(duration / BLOCK_SECONDS));
  for (const samples of channelsOf(buffer)) {
    for (let block = 0; block < energies.length; block += 1) {
      const end = Math.min(samples.length, (block + 1) * blockSamples);
      for (let at = block * blockSamples; at < end; at += stride) energies[block]! += Math.abs(samples[at]!);
    }
  }
  const blocks = Math.round(length / BLOCK_SECONDS);
  let sum = energies.subarray(0, blocks).reduce((total, energy) => total + energy, 0);
  let [loudest, best] = [sum, 0];
  for (let first = 1; first + blocks <= energies.length; first += 1) {
    sum += energies[first + blocks - 1]! - energies[first - 1]!;
    if (sum > loudest) [loudest, best] = [sum, first];
  }
  return Math.min(duration - length, best * BLOCK_SECONDS);
}

const channelsOf = (buffer: AudioBuffer): Float32Array[] =>
  Array.from({ length: buffer.numberOfChannels }, (_, channel) => buffer.getChannelData(channel));

/** A WAV file of the selection, with 16 bits a sample and at most two channels; `reduced` has one. */
export function encodeSelectionWav(buffer: AudioBuffer, start: number, end: number, reduced = false): Blob {
  const { sampleRate } = buffer;
  const first = Math.max(0, Math.round(start * sampleRate));
  const last = Math.min(buffer.length, Math.round(end * sampleRate));
  const sources = channelsOf(buffer)
    .slice(0, 2)
    .map((samples) => samples.subarray(first, last));
  const channels = reduced ? [mixed(sources)] : sources;
  const length = last - first;
  const dataBytes = length * channels.length * 2;
  const view = new DataView(new ArrayBuffer(WAV_HEADER_BYTES + dataBytes));
  writeWavHeader(view, sampleRate, channels.length, dataBytes);

  const fade = Math.min(Math.round(FADE_SECONDS * sampleRate), length / 2);
  let offset = WAV_HEADER_BYTES;
  for (let at = 0; at < length; at += 1) {
    const gain = Math.min(1, at / fade, (length - 1 - at) / fade);
    for (const samples of channels) {
      const sample = Math.max(-1, Math.min(1, samples[at]! * gain));
      view.setInt16(offset, Math.round(sample * 0x7fff), true);
      offset += 2;
    }
  }
  return new Blob([view], { type: 'audio/wav' });
}

const mixed = (channels: readonly Float32Array[]): Float32Array =>
  channels[0]!.map((_, at) => channels.reduce((sum, samples) => sum + samples[at]!, 0) / channels.length);

function writeWavHeader(view: DataView, sampleRate: number, channels: number, dataBytes: number): void {
  const text = (offset: number, letters: string) =>
    [...letters].forEach((letter, place) => view.setUint8(offset + place, letter.charCodeAt(0)));
  text(0, 'RIFF');
  view.setUint32(4, WAV_HEADER_BYTES - 8 + dataBytes, true);
  text(8, 'WAVEfmt ');
  view.setUint32(16, 16, true);
  // Plain samples
  view.setUint16(20, 1, true);
  view.setUint16(22, channels, true);
  view.setUint32(24, sampleRate, true);
  view.setUint32(28, sampleRate * channels * 2, true);
  view.setUint16(32, channels * 2, true);
  view.setUint16(34, 16, true);
  text(36, 'data');
  view.setUint32(40, dataBytes, true);
}
