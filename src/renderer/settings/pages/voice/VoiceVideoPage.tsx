/*
 * Builds the settings page for voice and camera. The sections defined here read the shared audio
 * store and write each change straight back through its set, so there is no draft and no save
 * step. They affect one another only through that store: switching Hi-Fi on disables most switches
 * under sound processing and brings up a warning under noise suppression. The line about the sent
 * sound also needs the voice session and the channels of its server. Option lists and their hints
 * are translated once, when the module loads.
 */
import { TriangleAlert } from 'lucide-react';
import type { ReactNode } from 'react';
import { BITRATE } from '../../../../domain/limits.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { type AudioSettings, audioStore, type NoiseSuppression } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { voiceSessionStore } from '../../../core/voice/index.ts';
import { Button, SegmentedControl, toast } from '../../../shell/kit/index.ts';
import { SettingsGroup, SettingsHeader, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { HAS_DFN3, isNoiseOffered, NOISE_MODE_LABELS } from '../../../voice/constants.ts';
import { useAudioDevices } from '../../../voice/devices.ts';
import { DeviceSelect } from '../../DeviceSelect.tsx';
import { AudioProfilesSection } from './AudioProfilesSection.tsx';
import { InputModeSection } from './InputModeSection.tsx';
import { MicTestControl } from './MicTestControl.tsx';
import { ValueSlider } from './ValueSlider.tsx';
import './voice-video.css';

/** Everything between my mouth and the others’ ears, and back. */
export const VoiceVideoPage = () => (
  <>
    <SettingsHeader>{translate('Ses ve görüntü')}</SettingsHeader>
    <DevicesSection />
    <AudioProfilesSection />
    <SettingsGroup
      title={translate('Mikrofon testi')}
      hint={translate(
        'Mikrofonunu dene: seçtiğin gürültü bastırma ve kazanç ayarlarıyla işlenmiş sesini duyarsın. Yankı olmasın diye kulaklık tak.',
      )}
    >
      <MicTestControl />
    </SettingsGroup>
    <InputModeSection />
    <NoiseSection />
    <ProcessingSection />
    <HifiSection />
    <CameraBlurSection />
    <Button variant="secondary" onClick={reset}>
      {translate('Ses ayarlarını sıfırla')}
    </Button>
  </>
);

/**
 * Runs from a click, outside rendering, so it goes through getState and not through the hook. It
 * asks no question first; the toast is the only sign that something happened.
 */
function reset(): void {
  audioStore.getState().reset();
  toast(translate('Ses ayarları varsayılana döndü'));
}

/**
 * Devices are kept by id. The lists come from useAudioDevices and the choice from the store, so a
 * list can change without the stored choice being touched here.
 */
function DevicesSection() {
  const { inputs, outputs } = useAudioDevices();
  const { inputDeviceId, outputDeviceId, inputVolume, outputVolume, set } = audioStore();
  // Both volumes go up to 200, with a notch at 100. The hint under the output slider depends on
  // the value: at 100 the condition is false and ValueSlider draws no paragraph, at 101 the text
  // appears.
  return (
    <SettingsGroup title={translate('Cihazlar')}>
      <div className="voice-devices">
        <DeviceSelect
          label={translate('Giriş cihazı')}
          devices={inputs}
          value={inputDeviceId}
          onChange={(id) => set({ inputDeviceId: id })}
        />
        <DeviceSelect
          label={translate('Çıkış cihazı')}
          devices={outputs}
          value={outputDeviceId}
          onChange={(id) => set({ outputDeviceId: id })}
        />
        <ValueSlider
          label={translate('Giriş sesi')}
          max={200}
          notch={100}
          value={inputVolume}
          onChange={(volume) => set({ inputVolume: volume })}
        />
        <ValueSlider
          label={translate('Çıkış sesi')}
          max={200}
          notch={100}
          value={outputVolume}
          hint={
            outputVolume > 100 && translate('%100’ün üstünde gelen sesler ek bir yükseltme işleminden geçer.')
          }
          onChange={(volume) => set({ outputVolume: volume })}
        />
      </div>
    </SettingsGroup>
  );
}

/**
 * Being a Record over NoiseSuppression, it doesn't compile when a mode has no hint. The order of
 * the keys counts too: NOISE_OPTIONS takes it over as the order of the choices on screen.
 */
const NOISE_HINTS: Readonly<Record<NoiseSuppression, string>> = {
  off: translate('Ham ses · ek gecikme yok'),
  standard: translate('Yerleşik bastırma · ek gecikme yok'),
  rnnoise: translate('Hafif yapay zekâ · +20 ms'),
  dfn3: translate('En temiz · ~50 ms gecikme, daha çok işlemci'),
};

/**
 * Object.keys is typed as string[], so the cast brings the mode type back. Keys like these come
 * out in the order they were written: off, standard, rnnoise, dfn3.
 */
const NOISE_OPTIONS = (Object.keys(NOISE_HINTS) as NoiseSuppression[]).map((value) => ({
  value,
  label: NOISE_MODE_LABELS[value],
  hint: NOISE_HINTS[value],
}));

/**
 * Only the longer text names DeepFilterNet3. Where HAS_DFN3 is false the page must not mention it,
 * and a test looks for the name.
 */
const NOISE_HINT = HAS_DFN3
  ? translate(
      'Aynı anda yalnızca bir bastırıcı çalışır. RNNoise ve DeepFilterNet3 yapay zekâ tabanlıdır ve uygulamayla birlikte gelir. En düşük gecikme için RNNoise; gürültülü ortamda en temiz ses için DeepFilterNet3 (yaklaşık 50 ms gecikme ekler, sesin karşıya o kadar geç ulaşır).',
    )
  : translate(
      'Aynı anda yalnızca bir bastırıcı çalışır. RNNoise yapay zekâ tabanlıdır ve uygulamayla birlikte gelir.',
    );

/**
 * The filter passes the current mode along with each option, so that a mode which isn't offered
 * can still be seen once it is the chosen one. Without HAS_DFN3 the test finds no dfn3 choice at
 * first, and one as soon as noise is 'dfn3'. Hi-Fi neither changes nor locks the choice here; it
 * only adds the warning.
 */
function NoiseSection() {
  const { noise, dfnLevel, hifi, set } = audioStore();
  return (
    <SettingsGroup title={translate('Gürültü bastırma')} className="noise-choice" hint={NOISE_HINT}>
      <SegmentedControl
        label={translate('Gürültü bastırma')}
        options={NOISE_OPTIONS.filter(({ value }) => isNoiseOffered(value, noise))}
        value={noise}
        onChange={(next) => set({ noise: next })}
      />
      {noise === 'dfn3' && (
        <div className="mt-4">
          <ValueSlider
            label={translate('Bastırma gücü')}
            value={dfnLevel}
            hint={translate('Çok yüksek güç, oyun sesini ve müziği de siler. Konuşma kısılıyorsa düşür.')}
            onChange={(next) => set({ dfnLevel: next })}
          />
        </div>
      )}
      {hifi && <Warning>{translate('Hi-Fi modu açıkken gürültü bastırma devre dışı.')}</Warning>}
    </SettingsGroup>
  );
}

/**
 * Takes hifi and set out of the store's state and keeps the rest as audio, where field can look a
 * setting up by its name.
 */
function ProcessingSection() {
  const { hifi, set, ...audio } = audioStore();
  // Gives a row its three props from one name, so a row can't show one setting and change another.
  // With hifi on, field('voiceEq') is disabled but still shows its stored value, while
  // field('normalize') stays usable.
  const field = (name: 'echoCancellation' | 'autoGainControl' | 'voiceEq' | 'normalize') => ({
    checked: audio[name],
    // What I hear isn't part of what Hi-Fi leaves alone.
    disabled: hifi && name !== 'normalize',
    // The computed key makes field('voiceEq') call set({ voiceEq: on }), with no other setting in
    // the change.
    onChange: (on: boolean) => set({ [name]: on }),
  });
  return (
    <SettingsGroup title={translate('Ses işleme')}>
      <SwitchRow
        title={translate('Yankı engelleme')}
        hint={translate(
          'Hoparlörden çıkan sesin mikrofona geri girmesini önler. Kulaklık takıyorsan kapatabilirsin.',
        )}
        {...field('echoCancellation')}
      />
      <SwitchRow
        title={translate('Otomatik kazanç kontrolü')}
        hint={translate('Mikrofonun sesini sabit bir seviyede tutar.')}
        {...field('autoGainControl')}
      />
      <SwitchRow
        title={translate('Doğal ses filtresi')}
        hint={translate(
          'Uğultuyu ve mikrofona yakın konuşunca oluşan şişkin bası temizler, konuşmayı netleştirir. Arkadaşların seni daha doğal duyar.',
        )}
        {...field('voiceEq')}
      />
      <SwitchRow
        title={translate('Konuşmacı seviyelerini dengele')}
        hint={translate(
          'Kısık konuşanı yükseltir, bağıranı yumuşatır. Sadece senin duyduğunu etkiler. Gelen sesi ek bir işlemden geçirir; gerekmedikçe kapalı kalması en temiz sesi verir.',
        )}
        {...field('normalize')}
      />
    </SettingsGroup>
  );
}

/**
 * The Hi-Fi line is a fixed text, while the normal line fills in the bitrate of the current voice
 * channel as its ceiling.
 */
function HifiSection() {
  const { hifi, set } = audioStore();
  const { serverId, channelId } = voiceSessionStore();
  // The default steps in when the session has no server, when the server's details or the channel
  // aren't in the store, and when the bitrate is missing or 0, because || passes over falsy
  // values. A channel with 96 gives 96. The selector returns a plain number, so other changes in
  // this large store don't make the section render again.
  const kbps = ClientStore(
    ({ details }) =>
      (serverId && details[serverId]?.channels.find(({ id }) => id === channelId)?.bitrate) ||
      BITRATE.default,
  );
  return (
    <SettingsGroup title={translate('Yüksek kalite')}>
      <SwitchRow
        title={translate('Hi-Fi modu')}
        hint={translate(
          'Müzik ve enstrüman için: stereo, 192 kbps, sessizlik kesmesi ve tüm ses işleme kapalı. Kulaklık şart.',
        )}
        checked={hifi}
        onChange={(on) => set({ hifi: on })}
      />
      <p className="sent-sound">
        <strong>{translate('Gönderilen ses:')}</strong>{' '}
        {hifi
          ? 'Opus · 48 kHz · stereo · 192 kbps'
          : translate(
              'Opus · 48 kHz · mono · {kbps} kbps tavan · FEC (kayıp koruması) · DTX (sessizken iletim yok)',
              { kbps },
            )}
      </p>
      <p className="kit-hint">
        {translate('Bu değer ses kodlayıcısının hedefidir; ölçülen gönderim hızı biraz farklı olabilir.')}
      </p>
    </SettingsGroup>
  );
}

/**
 * The type of value rejects a misspelled mode, but unlike the Record of noise hints it doesn't
 * demand that every mode is listed. A new mode has to be added here by hand.
 */
const BLUR_OPTIONS: readonly { value: AudioSettings['cameraBlur']; label: string; hint: string }[] = [
  { value: 'off', label: translate('Kapalı'), hint: translate('Ham görüntü, ek işlem yok') },
  { value: 'light', label: translate('Hafif'), hint: translate('Arka plan yumuşak') },
  { value: 'strong', label: translate('Güçlü'), hint: translate('Arka plan seçilmez') },
];

/**
 * The warning about load is tied to anything but 'off', so both 'light' and 'strong' show it.
 */
function CameraBlurSection() {
  const { cameraBlur, set } = audioStore();
  return (
    <SettingsGroup
      title={translate('Kamera')}
      hint={translate(
        'Arka plan bulanıklığı seni net, arkanı bulanık gösterir. Görüntü bilgisayarında işlenir; model uygulamayla birlikte gelir, internete bir şey gönderilmez.',
      )}
    >
      <SegmentedControl
        label={translate('Arka plan bulanıklığı')}
        options={BLUR_OPTIONS}
        value={cameraBlur}
        onChange={(next) => set({ cameraBlur: next })}
      />
      {cameraBlur !== 'off' && (
        <Warning>
          {translate('Bulanıklık işlemci ve ekran kartı kullanır. Oyun oynarken kare hızı düşerse kapat.')}
        </Warning>
      )}
    </SettingsGroup>
  );
}

/**
 * The icon is hidden from screen readers because the text carries the meaning, and flex-none keeps
 * it from shrinking beside a long text. The sections above may use this const since they read it
 * only when they render, after the module has loaded.
 */
const Warning = ({ children }: { children: ReactNode }) => (
  <p className="mt-3 flex items-center gap-2 text-small text-warn">
    <TriangleAlert size={16} className="flex-none" aria-hidden />
    {children}
  </p>
);
