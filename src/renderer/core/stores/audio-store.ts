/** Every voice and audio setting of this device; most of them follow the user to other devices. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { translate } from '../translate.ts';
import {
  type AudioProfile,
  type AudioProfileValues,
  BUILTIN_AUDIO_PROFILES,
} from './builtin-audio-profiles.ts';
import { isPlainObject, readLocal, writeLocal } from './local-data.ts';
import { type FieldReaders, isNumber, isText, listOf, mapOf, storedOver, within } from './stored-fields.ts';

export interface AudioSettings extends AudioProfileValues {
  /** "default" or the id of a device. */
  inputDeviceId: string;
  outputDeviceId: string;
  cameraDeviceId: string;
  /** By voice, or push to talk. */
  inputMode: 'vad' | 'ptt';
  /** A key code, or "Mouse3" to "Mouse5", and how it is shown. */
  pttKey: string;
  pttLabel: string;
  pttReleaseMs: number;
  /** Accelerators; empty: none. */
  muteKey: string;
  deafenKey: string;
  /** Interface, notification and game sounds. */
  soundEffects: boolean;
  /** Percent; missing: 100. */
  userVolumes: Record<Id, number>;
  /** People I muted for myself. */
  localMutes: Record<Id, boolean>;
  /** Blocked people are muted for me. */
  muteBlocked: boolean;
  /** By the streamer's id. */
  streamVolumes: Record<Id, number>;
  streamMutes: Record<Id, boolean>;
  /** The version of these settings. */
  rev: number;
  /** Push to mute. */
  ptmKey: string;
  ptmLabel: string;
  /** The keys of the other actions. An empty text: the user took the default key away. */
  binds: Record<string, string>;
  profiles: AudioProfile[];
  cameraBlur: 'off' | 'light' | 'strong';
}

interface AudioState extends AudioSettings {
  set(change: Partial<AudioSettings>): void;
  setUserVolume(userId: Id, percent: number): void;
  toggleLocalMute(userId: Id): void;
  /** Ends the mute of that stream too. */
  setStreamVolume(streamerId: Id, percent: number): void;
  toggleStreamMute(streamerId: Id): void;
  /** Everything but profiles and the keys of other actions, none of which is taken away from its action. */
  reset(): void;
}

export const AUDIO_KEY = 'korva.audio';
const REV = 2;

export const DEFAULT_AUDIO: Readonly<AudioSettings> = {
  inputDeviceId: 'default',
  outputDeviceId: 'default',
  cameraDeviceId: 'default',
  inputVolume: 100,
  outputVolume: 100,
  inputMode: 'vad',
  vadAuto: true,
  vadThreshold: -50,
  pttKey: 'KeyV',
  pttLabel: 'V',
  pttReleaseMs: 200,
  muteKey: 'CommandOrControl+Shift+M',
  deafenKey: 'CommandOrControl+Shift+D',
  noise: 'rnnoise',
  dfnLevel: 70,
  echoCancellation: true,
  autoGainControl: true,
  hifi: false,
  normalize: false,
  soundEffects: true,
  userVolumes: {},
  localMutes: {},
  muteBlocked: true,
  streamVolumes: {},
  streamMutes: {},
  voiceEq: true,
  rev: REV,
  ptmKey: '',
  ptmLabel: '',
  binds: {},
  profiles: BUILTIN_AUDIO_PROFILES,
  cameraBlur: 'off',
};

const isFlag = (value: unknown) => typeof value === 'boolean';

export const AUDIO_READERS: FieldReaders<AudioSettings> = {
  inputVolume: within(0, 200),
  outputVolume: within(0, 200),
  pttReleaseMs: within(0, 1000),
  userVolumes: mapOf(isNumber),
  localMutes: mapOf(isFlag),
  streamVolumes: mapOf(isNumber),
  streamMutes: mapOf(isFlag),
  binds: mapOf(isText),
  profiles: listOf(
    (profile) =>
      isPlainObject(profile) && isText(profile.id) && isText(profile.name) && isPlainObject(profile.values),
  ),
};

export const audioStore = createStore<AudioState>((setState, getState) => {
  const change = (next: Partial<AudioSettings> | ((state: AudioState) => Partial<AudioSettings>)) => {
    const fields = typeof next === 'function' ? next(getState()) : next;
    setState(fields);
    saveAudioSettings(fields);
  };
  return {
    ...loadAudioSettings(),
    set: change,
    setUserVolume: (userId, percent) =>
      change(({ userVolumes }) => ({ userVolumes: { ...userVolumes, [userId]: percent } })),
    toggleLocalMute: (userId) => change(({ localMutes }) => ({ localMutes: flipped(localMutes, userId) })),
    setStreamVolume: (streamerId, percent) =>
      change(({ streamVolumes, streamMutes }) => ({
        streamVolumes: { ...streamVolumes, [streamerId]: percent },
        streamMutes: { ...streamMutes, [streamerId]: false },
      })),
    toggleStreamMute: (streamerId) =>
      change(({ streamMutes }) => ({ streamMutes: flipped(streamMutes, streamerId) })),
    reset: () =>
      change(({ profiles, binds, ptmKey, ptmLabel, muteKey, deafenKey, pttKey, pttLabel }) => {
        const taken = [ptmKey, ...Object.values(binds)];
        const usual = [DEFAULT_AUDIO.muteKey, DEFAULT_AUDIO.deafenKey, DEFAULT_AUDIO.pttKey];
        const own = usual.some((key) => taken.includes(key)) && { muteKey, deafenKey, pttKey, pttLabel };
        return { ...DEFAULT_AUDIO, ...own, profiles, binds, ptmKey, ptmLabel };
      }),
  };
});

/** What is stored, brought up to date, over the defaults. */
export function loadAudioSettings(): AudioSettings {
  const stored = readLocal(AUDIO_KEY);
  if (!isPlainObject(stored)) return DEFAULT_AUDIO;
  const settings = storedOver<AudioSettings>(DEFAULT_AUDIO, stored, AUDIO_READERS);
  // The first version levelled loudness by default, which nobody had asked for.
  if (Number(stored.rev ?? 1) < REV) Object.assign(settings, { normalize: false, rev: REV });
  // The middle button was once numbered as the browser numbers it.
  if (settings.pttKey === 'Mouse2') {
    Object.assign(settings, { pttKey: 'Mouse3', pttLabel: translate('Orta tık') });
  }
  return settings;
}

/** Another window may have changed something else since. */
const saveAudioSettings = (change: Partial<AudioSettings>): void =>
  writeLocal(AUDIO_KEY, { ...loadAudioSettings(), ...change });

const flipped = (flags: Record<Id, boolean>, id: Id): Record<Id, boolean> => ({ ...flags, [id]: !flags[id] });
