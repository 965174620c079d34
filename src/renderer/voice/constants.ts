import type { NoiseSuppression } from '../core/stores/index.ts';
import { translate } from '../core/translate.ts';
import type { WatchQuality } from '../core/voice/index.ts';

declare const __KORVA_DFN3__: boolean;

/** The large tile stays with a speaker at least this long. */
export const SPEAKER_SWITCH_MS = 1500;
/** A stream's controls go when the pointer has rested this long. */
export const CONTROLS_HIDE_MS = 2500;

export const WATCH_QUALITY_LABELS: Readonly<Record<WatchQuality, string>> = {
  auto: translate('Otomatik'),
  high: translate('En yüksek'),
  low: translate('Veri tasarrufu'),
};

export const NOISE_MODE_LABELS: Readonly<Record<NoiseSuppression, string>> = {
  off: translate('Kapalı'),
  standard: translate('Standart'),
  rnnoise: 'RNNoise',
  dfn3: 'DeepFilterNet3',
};

/** The files of DeepFilterNet3 aren't part of Korva: were they there when the page was built? */
export const HAS_DFN3 = __KORVA_DFN3__;

/** Whether it can be chosen; what has been chosen elsewhere stays to be seen. */
export const isNoiseOffered = (noise: NoiseSuppression, chosen: NoiseSuppression): boolean =>
  noise !== 'dfn3' || HAS_DFN3 || chosen === noise;
