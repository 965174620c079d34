/*
 * Shows the microphone bitrate of a voice channel as a slider, with the value above it and a hint
 * on what it means below. It keeps no state: the value comes from the parent and each move goes
 * back through onChange.
 */
import { BITRATE } from '../../../domain/limits.ts';
import { translate } from '../../core/translate.ts';
import { Slider } from '../../shell/kit/index.ts';
import { SettingsGroup } from '../../shell/settings-frame/index.ts';

interface Props {
  value: number;
  onChange(kbps: number): void;
}

/**
 * The line above the slider is hidden from screen readers, because the slider carries its own
 * label and gets the same format function for its value.
 */
export const BitrateSection = ({ value, onChange }: Props) => (
  <SettingsGroup title={translate('Ses kalitesi')}>
    <p aria-hidden className="mt-3 flex justify-between">
      <span className="font-medium">{translate('Konuşanların mikrofon bit hızı')}</span>
      <span className="text-muted tabular-nums">{format(value)}</span>
    </p>
    <Slider
      label={translate('Ses kalitesi')}
      min={BITRATE.min}
      max={BITRATE.max}
      step={BITRATE.step}
      notch={BITRATE.default}
      marks={[BITRATE.min, BITRATE.default, BITRATE.max]}
      markFormat={String}
      format={format}
      value={value}
      onChange={onChange}
    />
    <p className="mt-2 text-fg-2">{bitrateHint(value)}</p>
    <p className="kit-hint mt-2">
      {translate(
        'Kanaldaki herkesin mikrofonuna hemen uygulanır. Hi-Fi modunu açanlar kendi ayarıyla gönderir.',
      )}
    </p>
    <p className="kit-hint mt-2">
      {translate('Bu değer ses kodlayıcısının hedefidir; ölçülen gönderim hızı biraz farklı olabilir.')}
    </p>
  </SettingsGroup>
);

const format = (kbps: number): string => `${kbps} kbps`;

/**
 * The tests run from low to high and their order matters: 32 gets the first hint, 48 the second,
 * 64 exactly the recommended one, 96 the fourth and 128 the last. If 64 weren't tested before the
 * 96 limit, it would get the hint for wider sound.
 */
function bitrateHint(kbps: number): string {
  if (kbps <= 32) return translate('Düşük: zayıf bağlantılarda kesintiyi azaltır, ses biraz boğuklaşır.');
  if (kbps < 64) return translate('Konuşma için yeterli, bant genişliğinden tasarruf eder.');
  if (kbps === 64) return translate('Önerilen: konuşmada fark edilmeyecek kadar temiz.');
  if (kbps <= 96) return translate('Daha geniş ses: enstrüman ve müzik için. Bant genişliği artar.');
  return translate('En yüksek: müzik dinlenen kanallar için. Zayıf bağlantıda kesinti yapabilir.');
}
