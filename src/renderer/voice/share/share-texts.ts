import { translate } from '../../core/translate.ts';
import type { ShareSettings } from '../../core/voice/index.ts';
import { presetCodec, STREAM_PRESETS } from '../share-settings.ts';

export const SHARE_MODE_LABELS: Readonly<Record<ShareSettings['mode'], string>> = {
  motion: translate('Oyun / video'),
  detail: translate('Kod / sunum'),
};

/** What will be sent, in one line. */
export const shareSummary = ({ preset, mode, audio }: Omit<ShareSettings, 'layers'>): string =>
  [
    STREAM_PRESETS[preset].label,
    SHARE_MODE_LABELS[mode],
    presetCodec(preset).toUpperCase(),
    audio ? translate('Sistem sesi açık') : translate('Sistem sesi kapalı'),
  ].join(' · ');
