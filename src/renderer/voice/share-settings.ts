/** In what qualities a screen can be shared, and what the user chose the last time. */
import { isPlainObject, readLocal, writeLocal } from '../core/stores/local-data.ts';
import { type FieldReaders, storedOver } from '../core/stores/stored-fields.ts';
import type { ShareInfo, SharePreset, ShareSettings } from '../core/voice/index.ts';

interface StreamPreset {
  label: string;
  width: number;
  height: number;
  fps: number;
  /** bit/s */
  bitrate: number;
}

/** In the order in which they are offered. */
export const STREAM_PRESETS: Readonly<Record<SharePreset, StreamPreset>> = {
  '720p30': { label: '720p · 30 fps', width: 1280, height: 720, fps: 30, bitrate: 2_500_000 },
  '1080p30': { label: '1080p · 30 fps', width: 1920, height: 1080, fps: 30, bitrate: 4_500_000 },
  '1080p60': { label: '1080p · 60 fps', width: 1920, height: 1080, fps: 60, bitrate: 7_500_000 },
  '1440p30': { label: '1440p · 30 fps', width: 2560, height: 1440, fps: 30, bitrate: 9_000_000 },
  '1440p60': { label: '1440p · 60 fps', width: 2560, height: 1440, fps: 60, bitrate: 12_000_000 },
  '2160p30': { label: '4K · 30 fps', width: 3840, height: 2160, fps: 30, bitrate: 16_000_000 },
  '2160p60': { label: '4K · 60 fps', width: 3840, height: 2160, fps: 60, bitrate: 25_000_000 },
};

/** Graphics cards encode this one everywhere. */
export const presetCodec = (_preset: SharePreset): 'h264' => 'h264';

export interface SharePrefs extends ShareSettings {
  /** From a launcher's window to the game that it starts, and back. */
  follow: boolean;
}

export const SHARE_DEFAULTS: Readonly<SharePrefs> = {
  preset: '1080p60',
  mode: 'motion',
  audio: true,
  layers: false,
  follow: true,
};

const KEY = 'korva.share';

const READERS: FieldReaders<SharePrefs> = {
  preset: (value) => (Object.hasOwn(STREAM_PRESETS, String(value)) ? value : undefined),
  mode: (value) => (value === 'motion' || value === 'detail' ? value : undefined),
};

export function loadSharePrefs(): SharePrefs {
  const stored = readLocal(KEY);
  return isPlainObject(stored)
    ? storedOver<SharePrefs>(SHARE_DEFAULTS, stored, READERS)
    : { ...SHARE_DEFAULTS };
}

export const saveSharePrefs = (change: Partial<SharePrefs>): void =>
  writeLocal(KEY, { ...loadSharePrefs(), ...change });

/** For the next source of a running share: one that had no sound doesn't tell whether its owner wants any. */
export const wantsSound = ({ hasAudio, audio }: ShareInfo): boolean =>
  hasAudio ? audio : loadSharePrefs().audio;
