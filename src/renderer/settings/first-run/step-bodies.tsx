/*
 * Holds the bodies of the onboarding steps, which steps.tsx puts in order and OnboardingWizard
 * frames with title and buttons. The choices are read from audioStore and written straight back to
 * it on each change. There is nothing to save at the end and nothing to undo when somebody leaves
 * halfway, and the closing step sums up simply by reading the same store.
 */
import { AudioWaveform, Headphones, Keyboard, type LucideIcon, Mic, Settings } from 'lucide-react';
import { hasScreenKeyboard } from '../../core/hands.ts';
import { modKeyLabel } from '../../core/hotkeys/index.ts';
import { audioStore, type NoiseSuppression } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { KeyCap, SegmentedControl } from '../../shell/kit/index.ts';
import { RadioList, SwitchRow } from '../../shell/settings-frame/index.ts';
import { isNoiseOffered } from '../../voice/constants.ts';
import { useAudioDevices } from '../../voice/devices.ts';
import { DeviceSelect } from '../DeviceSelect.tsx';
import { InlineKeybind } from '../keys/KeybindRow.tsx';

/**
 * Point is declared further down. That works because it is looked up when this renders, after the
 * whole module has run.
 */
export const OnboardingWelcomeStep = () => (
  <>
    <p>
      {translate(
        'Sesini birkaç adımda ayarlayalım. İki dakikadan kısa sürer; her şeyi sonra ayarlardan değiştirebilirsin.',
      )}
    </p>
    <ul className="points">
      <Point
        Icon={Headphones}
        title={translate('Mikrofon ve kulaklık')}
        hint={translate('Doğru cihazı seç, sesini dinleyerek dene.')}
      />
      <Point
        Icon={Mic}
        title={translate('Konuşma şekli')}
        hint={translate('Konuşunca açılsın mı, tuşa basınca mı?')}
      />
      <Point
        Icon={AudioWaveform}
        title={translate('Gürültü bastırma')}
        hint={translate('Klavye, fan, ortam sesi arkadaşlarına gitmesin.')}
      />
    </ul>
  </>
);

/**
 * The icon comes as a component and not as an element, so its size and aria-hidden are set here
 * for all the points. The text beside it carries the meaning.
 */
const Point = ({ Icon, title, hint }: { Icon: LucideIcon; title: string; hint: string }) => (
  <li>
    <span className="glyph">
      <Icon size={20} aria-hidden />
    </span>
    <div>
      <strong>{title}</strong>
      <p className="kit-hint">{hint}</p>
    </div>
  </li>
);

export function OnboardingDevicesStep() {
  // The lists come from the system and the chosen ids from the store, so the two can change
  // independently of each other.
  const { inputs, outputs } = useAudioDevices();
  // Called without a selector, so this renders again on a change of any audio setting, not just of
  // the two ids. The other steps here do the same.
  const { inputDeviceId, outputDeviceId, set } = audioStore();
  return (
    <>
      <p>
        {translate(
          'Konuştuğun mikrofonu ve dinlediğin kulaklığı seç. Emin değilsen “Varsayılan” sistemin seçtiğini kullanır.',
        )}
      </p>
      <div className="pair">
        <DeviceSelect
          label={translate('Mikrofon')}
          devices={inputs}
          value={inputDeviceId}
          onChange={(id) => set({ inputDeviceId: id })}
        />
        <DeviceSelect
          label={translate('Kulaklık / hoparlör')}
          devices={outputs}
          value={outputDeviceId}
          onChange={(id) => set({ outputDeviceId: id })}
        />
      </div>
    </>
  );
}

/**
 * The control below the mode belongs to that mode: a key for 'ptt', automatic sensitivity for
 * 'vad'. Changing the mode passes only inputMode to the store, so vadAuto isn't touched by a visit
 * to the other mode. The 'ptt' given to InlineKeybind is the id of a shortcut, separate from the
 * mode value of the same spelling.
 */
export function OnboardingInputStep() {
  const { inputMode, vadAuto, set } = audioStore();
  return (
    <>
      <SegmentedControl
        label={translate('Giriş modu')}
        options={[
          {
            value: 'vad',
            label: translate('Ses etkinliği'),
            hint: translate('Konuşunca mikrofon kendiliğinden açılır'),
          },
          {
            value: 'ptt',
            label: translate('Bas-konuş'),
            hint: translate('Tuşa basılı tuttuğun sürece açık'),
          },
        ]}
        value={inputMode}
        onChange={(mode) => set({ inputMode: mode })}
      />
      {inputMode === 'ptt' ? (
        <InlineKeybind id="ptt" title={translate('Bas-konuş tuşu')} />
      ) : (
        <SwitchRow
          title={translate('Hassasiyeti otomatik belirle')}
          hint={translate('Ortam gürültüsünü dinleyip eşiği kendisi ayarlar. Önerilen.')}
          checked={vadAuto}
          onChange={(on) => set({ vadAuto: on })}
        />
      )}
    </>
  );
}

/**
 * Serves both the choice in the noise step and the summary in the last one. The texts are
 * translated once, when the module loads, unlike those inside the components, which are translated
 * at each render. Whatever follows " · " in a label is a remark that the summary cuts off, so a
 * name must not contain that separator itself.
 */
const ONBOARDING_NOISE_OPTIONS: readonly { value: NoiseSuppression; label: string; hint: string }[] = [
  {
    value: 'off',
    label: translate('Kapalı'),
    hint: translate('Sessiz oda, iyi mikrofon. Ses olduğu gibi gider, hiç gecikme yok.'),
  },
  {
    value: 'standard',
    label: translate('Standart'),
    hint: translate('Hafif uğultu ve bilgisayar fanı. Yerleşik bastırma, gecikme yok.'),
  },
  {
    value: 'rnnoise',
    label: translate('RNNoise · önerilen'),
    hint: translate('Klavye tıkırtısı, fan, uzaktaki televizyon. Hafif, +20 ms.'),
  },
  {
    value: 'dfn3',
    label: 'DeepFilterNet3',
    hint: translate('Kalabalık ev, köpek havlaması, inşaat. En temizi; ~50 ms gecikme, daha çok işlemci.'),
  },
];

/**
 * The “Kendimi duy” switch named in the text isn't drawn here. It is in MicTestPanel, which the
 * wizard puts below because this step has micTest set. Without that flag the text would point to
 * nothing.
 */
export function OnboardingNoiseStep() {
  // The current choice also goes into isNoiseOffered, so whether an option is listed can depend on
  // what is already chosen. The filter runs again after each change.
  const { noise, set } = audioStore();
  return (
    <>
      <p>
        {translate(
          'Arkadaşların ortam sesini duymasın. “Kendimi duy”u açıp seçenekleri karşılaştırabilirsin.',
        )}
      </p>
      <RadioList
        label={translate('Gürültü bastırma')}
        options={ONBOARDING_NOISE_OPTIONS.filter(({ value }) => isNoiseOffered(value, noise))}
        value={noise}
        onChange={(next) => set({ noise: next })}
      />
    </>
  );
}

/**
 * Reads the settings as they are now, so the summary is right as well for somebody who clicked
 * through without changing anything. The line about shortcuts is left out where
 * hasScreenKeyboard() is true.
 */
export function OnboardingDoneStep() {
  const { inputMode, noise } = audioStore();
  // Searches the full list, not the filtered one, so a chosen mode that isn't offered is still
  // found. The "!" holds only while every NoiseSuppression value has an entry; a new value without
  // one would break this step. For 'rnnoise' the label "RNNoise · önerilen" is cut to "RNNoise"
  // below, while "Standart" has no separator and stays whole.
  const { label } = ONBOARDING_NOISE_OPTIONS.find(({ value }) => value === noise)!;
  return (
    <>
      <p className="text-read font-semibold text-fg">
        {translate('Hazırsın: {mode}, {noise} gürültü bastırma.', {
          mode: inputMode === 'ptt' ? translate('bas-konuş') : translate('ses etkinliği'),
          noise: label.split(' · ')[0],
        })}
      </p>
      <ul className="last">
        <li>
          <Settings size={18} aria-hidden />
          {translate(
            'Ses ayarları: Ayarlar › Ses ve görüntü. Ayar setlerini orada profil olarak kaydedebilirsin.',
          )}
        </li>
        {!hasScreenKeyboard() && (
          <li>
            <Keyboard size={18} aria-hidden />
            {translate('Bütün kısayollar:')}
            <KeyCap>{modKeyLabel()}</KeyCap>
            <KeyCap>/</KeyCap>
          </li>
        )}
      </ul>
    </>
  );
}
