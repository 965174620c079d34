/*
 * Shows the controls for quality, mode, sound and the other options of a share, and explains what
 * the chosen quality costs. It holds no state: values come in through `prefs`, and each control
 * reports just its own field through `update`, so the owner decides what is merged and stored.
 * Both the dialog for a new source and the one for a running share use it, which is why the
 * availability of sound and its explanation are passed in. Some rows depend on the host or on what
 * the browser can do.
 */
import type { ReactNode } from 'react';
import { translate } from '../../core/translate.ts';
import { canShareSound, type SharePreset } from '../../core/voice/index.ts';
import { SegmentedControl } from '../../shell/kit/index.ts';
import { SwitchRow } from '../../shell/settings-frame/index.ts';
import { type SharePrefs, STREAM_PRESETS } from '../share-settings.ts';
import { SHARE_MODE_LABELS } from './share-texts.ts';
import './share-picker.css';

interface ShareQualityPanelProps {
  prefs: SharePrefs;
  update(change: Partial<SharePrefs>): void;
  /**
   * When false, the sound switch is shown off and locked, whatever `prefs.audio` says.
   */
  audioSupported: boolean;
  /** In place of what is usually said about the sound. */
  audioHint?: string;
}

const UHD_LINES = 2160;
/** So much larger than what is sent, a screen's small texts suffer. */
const SOFT_FROM = 1.3;

/**
 * Follows the order of STREAM_PRESETS. '1080p30' becomes "1080p" with the hint "30 fps", '2160p60'
 * becomes "4K" with "60 fps".
 */
const PRESET_OPTIONS = (Object.keys(STREAM_PRESETS) as SharePreset[]).map((value) => {
  const { height, fps } = STREAM_PRESETS[value];
  return { value, label: height >= UHD_LINES ? '4K' : `${height}p`, hint: `${fps} fps` };
});

/** How a screen is shared. */
export function ShareQualityPanel({ prefs, update, audioSupported, audioHint }: ShareQualityPanelProps) {
  // The sound switch combines the wish with what is possible, without writing back: `prefs.audio`
  // stays true while the switch is off for lack of support, so the wish isn't lost.
  return (
    <div className="share-quality">
      <Part title={translate('Yayın kalitesi')} hint={presetHint(prefs)}>
        <SegmentedControl
          label={translate('Yayın kalitesi')}
          value={prefs.preset}
          onChange={(preset) => update({ preset })}
          options={PRESET_OPTIONS}
        />
      </Part>
      <Part title={translate('Yayın modu')}>
        <SegmentedControl
          label={translate('Yayın modu')}
          value={prefs.mode}
          onChange={(mode) => update({ mode })}
          options={[
            {
              value: 'motion',
              label: SHARE_MODE_LABELS.motion,
              hint: translate('Akıcılık öncelikli: bağlantı zorlanırsa önce çözünürlük düşer'),
            },
            {
              value: 'detail',
              label: SHARE_MODE_LABELS.detail,
              hint: translate('Netlik öncelikli: yazılar keskin kalır, gerekirse kare hızı düşer'),
            },
          ]}
        />
      </Part>
      <div>
        {(window.korva || canShareSound()) && (
          <SwitchRow
            title={translate('Sistem sesini de paylaş')}
            hint={
              audioHint ??
              (audioSupported
                ? translate('Oyun ve video sesi yayına eklenir (stereo, 128 kbps).')
                : translate('Sistem sesi paylaşımı şimdilik yalnızca Windows’ta.'))
            }
            checked={prefs.audio && audioSupported}
            disabled={!audioSupported}
            onChange={(audio) => update({ audio })}
          />
        )}
        <SwitchRow
          title={translate('Zayıf bağlantılar için düşük kalite katmanı')}
          hint={translate(
            'İnterneti yavaş olan izleyici yayını takılmadan, düşük kalitede izler. Kodlamayı ekran kartından işlemciye taşıyabilir; yüksek kalitelerde oyunu yavaşlatabilir.',
          )}
          checked={prefs.layers}
          onChange={(layers) => update({ layers })}
        />
        {window.korva?.platform === 'win32' && (
          <SwitchRow
            title={translate('Oyun başlayınca yayın oyuna geçsin')}
            hint={translate(
              'LoL gibi istemcisi olan oyunlarda ya da Steam, Epic, Battle.net gibi bir başlatıcıyı yayınlarken: oyun açılınca yayın oyun penceresine, oyun bitince istemciye kesintisiz geçer.',
            )}
            checked={prefs.follow}
            onChange={(follow) => update({ follow })}
          />
        )}
      </div>
    </div>
  );
}

/**
 * An absent or empty hint leaves no paragraph behind.
 */
const Part = ({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) => (
  <div className="grid gap-2">
    <h3 className="text-small font-semibold text-fg-2">{title}</h3>
    {children}
    {hint && <p className="kit-hint">{hint}</p>}
  </div>
);

/**
 * Conditions that don't hold leave `false` in the list, which the filter drops before the
 * sentences are joined. The bitrate sentence is always there: 7_500_000 gives "7.5".
 */
function presetHint({ preset, layers }: SharePrefs): string {
  // `screen.height` is in CSS pixels, so devicePixelRatio turns it into real ones: 960 at a ratio
  // of 1.5 is 1440. Against 1080 lines the limit is 1404, so the warning about soft text appears;
  // against 1440 lines it is 1872, and it doesn't.
  const { bitrate, height } = STREAM_PRESETS[preset];
  return [
    translate('En fazla {v} Mbps.', { v: (bitrate / 1e6).toFixed(1) }),
    screen.height * devicePixelRatio > height * SOFT_FROM &&
      translate('Ekranın bundan büyük: küçük yazılar yumuşak görünür.'),
    height >= UHD_LINES && translate('4K için en az 25–30 Mbps yükleme hızı önerilir.'),
    !layers && translate('Tek kalite gönderilir; izleyici için düşük kalite seçeneği kapalıdır.'),
  ]
    .filter(Boolean)
    .join(' ');
}
