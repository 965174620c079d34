/*
 * Describes audio settings in one line by collecting the parts worth naming and joining those that
 * aren't empty. Hi-Fi cuts the list down to itself and the output volume.
 */
import type { AudioProfileValues } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';

/** What a profile sets, in one line. */
export function audioSummary(values: Partial<AudioProfileValues>): string {
  // A missing volume counts as 100, and 100 goes unmentioned; 70 gets a part.
  const { hifi, voiceEq, vadAuto, vadThreshold, inputVolume = 100, outputVolume = 100, normalize } = values;
  const output = outputVolume !== 100 && translate('çıkış %{v}', { v: outputVolume });
  const parts = hifi
    ? [translate('Hi-Fi: stereo, işlem yok'), output]
    : [
        noisePart(values),
        voiceEq && translate('doğal filtre'),
        vadAuto
          ? translate('hassasiyet otomatik')
          : vadThreshold !== undefined && translate('hassasiyet {v} dB', { v: vadThreshold }),
        inputVolume !== 100 && translate('giriş %{v}', { v: inputVolume }),
        output,
        normalize && translate('seviye dengeleme'),
      ];
  return parts.filter(Boolean).join(' · ');
}

/**
 * Without a noise mode no case matches, and the undefined that results is filtered out by
 * audioSummary.
 */
function noisePart({ noise, dfnLevel }: Partial<AudioProfileValues>): string | undefined {
  switch (noise) {
    case 'off':
      return translate('Gürültü bastırma kapalı');
    case 'standard':
      return translate('Standart bastırma');
    case 'rnnoise':
      return 'RNNoise';
    case 'dfn3':
      return translate('DeepFilterNet3 %{v}', { v: dfnLevel });
  }
}
