/** An audio profile is a named set of the settings that shape sound; these three are there from the start. */

export type NoiseSuppression = 'off' | 'standard' | 'rnnoise' | 'dfn3';

/** The settings that a profile holds. */
export interface AudioProfileValues {
  noise: NoiseSuppression;
  /** Strength of "dfn3", percent. */
  dfnLevel: number;
  /** Equaliser on my microphone. */
  voiceEq: boolean;
  /** Stereo, without any processing. */
  hifi: boolean;
  autoGainControl: boolean;
  echoCancellation: boolean;
  vadAuto: boolean;
  /** Decibels. */
  vadThreshold: number;
  /** Percent. */
  inputVolume: number;
  outputVolume: number;
  /** Makes everybody equally loud. */
  normalize: boolean;
}

export const AUDIO_PROFILE_FIELDS = [
  'noise',
  'dfnLevel',
  'voiceEq',
  'hifi',
  'autoGainControl',
  'echoCancellation',
  'vadAuto',
  'vadThreshold',
  'inputVolume',
  'outputVolume',
  'normalize',
] as const satisfies (keyof AudioProfileValues)[];

export type AudioDeviceKind = 'input' | 'output';

export interface AudioProfile {
  id: string;
  name: string;
  values: Partial<AudioProfileValues>;
  /** Taken into use, it switches to this profile. */
  device?: { kind: AudioDeviceKind; id: string; label: string };
}

const PLAIN: AudioProfileValues = {
  noise: 'rnnoise',
  dfnLevel: 70,
  voiceEq: true,
  hifi: false,
  autoGainControl: true,
  echoCancellation: true,
  vadAuto: true,
  vadThreshold: -50,
  inputVolume: 100,
  outputVolume: 100,
  normalize: false,
};

export const BUILTIN_AUDIO_PROFILES: AudioProfile[] = [
  { id: 'oyun', name: 'Oyun', values: PLAIN },
  {
    id: 'muzik',
    name: 'Müzik',
    values: {
      ...PLAIN,
      noise: 'off',
      voiceEq: false,
      hifi: true,
      autoGainControl: false,
      echoCancellation: false,
    },
  },
  {
    id: 'gece',
    name: 'Gece (fısıltı)',
    values: {
      ...PLAIN,
      noise: 'standard',
      dfnLevel: 60,
      vadAuto: false,
      vadThreshold: -64,
      inputVolume: 140,
      outputVolume: 70,
      normalize: true,
    },
  },
];
