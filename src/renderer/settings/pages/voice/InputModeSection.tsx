/*
 * Lets the user choose between voice activity and push to talk, and shows the settings of the
 * chosen mode. Each control writes straight to audioStore and is drawn again from what is stored
 * there, so there is no save step. Changing the mode swaps the part below it but writes nothing
 * except inputMode, so this leaves the threshold and the release delay of the other mode as they
 * were.
 */
import { globalHotkeyStore } from '../../../core/hotkeys/index.ts';
import { audioStore } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { SegmentedControl, Slider } from '../../../shell/kit/index.ts';
import { SettingsGroup, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { MicLevelMeter } from '../../../voice/MicLevelMeter.tsx';
import { InlineKeybind } from '../../keys/KeybindRow.tsx';
import { ValueSlider } from './ValueSlider.tsx';

/** When the microphone is open. */
export function InputModeSection() {
  // Picks a single value, so that moving a slider below doesn't draw the mode choice again. The
  // two parts below read the whole store instead.
  const inputMode = audioStore((audio) => audio.inputMode);
  return (
    <SettingsGroup title={translate('Giriş modu')}>
      <SegmentedControl
        label={translate('Giriş modu')}
        options={[
          {
            value: 'vad',
            label: translate('Ses etkinliği'),
            hint: translate('Konuştuğunda mikrofon kendiliğinden açılır'),
          },
          {
            value: 'ptt',
            label: translate('Bas-konuş'),
            hint: translate('Tuşa basılı tuttuğun sürece açık'),
          },
        ]}
        value={inputMode}
        onChange={(mode) => audioStore.getState().set({ inputMode: mode })}
      />
      {inputMode === 'ptt' ? <PushToTalkSection /> : <SensitivitySection />}
    </SettingsGroup>
  );
}

/**
 * Switching to automatic writes only vadAuto. The threshold set by hand stays stored and is what
 * the slider starts from when automatic is switched off again.
 */
function SensitivitySection() {
  const { vadAuto, vadThreshold, set } = audioStore();
  return (
    <>
      <SwitchRow
        title={translate('Hassasiyeti otomatik belirle')}
        hint={translate('Ortam gürültüsünü dinleyip eşiği kendisi ayarlar.')}
        checked={vadAuto}
        onChange={(next) => set({ vadAuto: next })}
      />
      <div className="threshold-row">
        <strong>{translate('Giriş hassasiyeti')}</strong>
        <ThresholdMeter
          value={vadThreshold}
          disabled={vadAuto}
          onChange={(next) => set({ vadThreshold: next })}
        />
        <p className="kit-hint">{translate('Çubuk yeşilse sesin iletiliyor. Sarıysa eşiğin altındasın.')}</p>
      </div>
      <InlineKeybind id="ptm" title={translate('Bas-sustur')} />
    </>
  );
}

/**
 * With disabled set, the slider is taken away rather than greyed out, the meter gets no threshold,
 * and the middle of the scale says automatic instead of the value.
 */
interface ThresholdMeterProps {
  /** In dB. */
  value: number;
  /**
   * Gets a level from LOWEST_DB to 0, the two ends of the slider.
   */
  onChange(value: number): void;
  /** It sets itself. */
  disabled: boolean;
}

/**
 * The left end of both the slider and the scale printed under it, so the two have to change
 * together. With 0 at the right end, a threshold of -40 sits halfway.
 */
const LOWEST_DB = -80;
const decibels = (value: number): string => `${value} dB`;

/** My voice, and from which level on it goes through. */
const ThresholdMeter = ({ value, onChange, disabled }: ThresholdMeterProps) => (
  <div>
    <div className="threshold">
      <MicLevelMeter showThreshold threshold={disabled ? undefined : value} height={10} />
      {!disabled && (
        <Slider
          label={translate('Giriş hassasiyeti eşiği')}
          min={LOWEST_DB}
          max={0}
          value={value}
          format={decibels}
          onChange={onChange}
        />
      )}
    </div>
    <div aria-hidden className="scale">
      <span>{decibels(LOWEST_DB)}</span>
      <span>{disabled ? translate('Otomatik') : decibels(value)}</span>
      <span>{decibels(0)}</span>
    </div>
  </div>
);

function PushToTalkSection() {
  const { pttReleaseMs, set } = audioStore();
  // Decides only which explanation is shown; the shortcut can be set either way. Without
  // system-wide hotkeys the key works just while the window has the focus, and the text says so.
  const worksEverywhere = globalHotkeyStore((state) => state.supported);
  return (
    <>
      <InlineKeybind id="ptt" title={translate('Kısayol')} />
      <p className="kit-hint my-3">
        {worksEverywhere
          ? translate(
              'Sesteyken oyun ya da başka bir uygulama odaktayken de çalışır; fare yan düğmeleri (Fare 4, Fare 5) de atanabilir. KORVA’da yazı yazarken tetiklenmez.',
            )
          : translate(
              'Bas-konuş tuşu KORVA penceresi odaktayken çalışır. Oyundayken sustur/aç için sistem genelindeki sustur kısayolunu kullan.',
            )}
      </p>
      <ValueSlider
        label={translate('Bırakma gecikmesi')}
        max={1000}
        step={20}
        value={pttReleaseMs}
        format={(ms) => `${ms} ms`}
        hint={translate('Tuşu bıraktıktan sonra mikrofonun açık kaldığı süre; kelime sonları kesilmez.')}
        onChange={(next) => set({ pttReleaseMs: next })}
      />
    </>
  );
}
