/*
 * Holds the settings of the in-game overlay: whether it shows, on which screen and corner, whom it
 * lists, and its size, look and opacity. The values come from the stored preferences and go back
 * through set on each change. The main switch only disables the other rows and leaves their values
 * alone, so they are as before when the overlay is turned on again. The screens are the exception:
 * they come from the bridge through a watcher, and just the choice among them is a preference.
 */
import { useEffect, useState } from 'react';
import type { KorvaBridge, OverlayDisplay } from '../../../../bridge/korva.ts';
import type { Prefs } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { SegmentedControl, Select } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup, SliderRow, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { usePrefsFields } from '../../use-prefs-fields.ts';
import { percent } from '../voice/ValueSlider.tsx';
import { overlayDisplayLabels, watchOverlayDisplays } from './overlay-displays.ts';

/**
 * These labels are translated once, when the module loads, unlike those made during rendering.
 * That works because a change of language loads the page anew; if languages were ever switched in
 * place, the list would have to move into the component.
 */
const OVERLAY_CORNERS: readonly { value: Prefs['overlayCorner']; label: string }[] = [
  { value: 'tl', label: translate('Sol üst') },
  { value: 'tr', label: translate('Sağ üst') },
  { value: 'bl', label: translate('Sol alt') },
  { value: 'br', label: translate('Sağ alt') },
];

/** The list of who speaks that lies over a game. */
export function OverlaySettings({ korva }: { korva: KorvaBridge }) {
  // shareActivity is only read here: it picks the hint that tells the user that game detection is
  // off and where to turn it on. The main switch stays usable in that case.
  const { set, ...prefs } = usePrefsFields(
    'shareActivity',
    'overlay',
    'overlayCorner',
    'overlayOnlySpeaking',
    'overlaySize',
    'overlayAvatars',
    'overlayOpacity',
  );
  const isOff = !prefs.overlay;
  // overlayAvatars is a boolean behind two named looks, so 'avatar' stores true and 'name' stores
  // false. Opacity is stored as the percentage itself, from 40 upwards in steps of 5, and goes
  // into the slider without conversion, unlike a factor such as the zoom.
  return (
    <SettingsGroup
      title={translate('Oyun içi bindirme')}
      hint={translate(
        'Sesteyken oyun açıksa ekranın köşesinde kimin konuştuğu görünür. Pencereli ve kenarlıksız tam ekran oyunlarda çalışır; özel tam ekran modunda Windows izin vermez.',
      )}
    >
      <SwitchRow
        title={translate('Bindirmeyi göster')}
        hint={
          prefs.shareActivity
            ? translate('Oyun algılanınca kendiliğinden açılır, oyun kapanınca kaybolur.')
            : translate('Oyun algılama kapalı: Etkinlik ayarlarında "Oynadığın oyunu göster"i aç.')
        }
        checked={prefs.overlay}
        onChange={(overlay) => set({ overlay })}
      />
      <OverlayDisplaySelect korva={korva} disabled={isOff} />
      <SettingRow
        title={translate('Konum')}
        disabled={isOff}
        control={
          <SegmentedControl
            label={translate('Bindirme konumu')}
            options={OVERLAY_CORNERS}
            value={prefs.overlayCorner}
            onChange={(overlayCorner) => set({ overlayCorner })}
          />
        }
      />
      <SwitchRow
        title={translate('Yalnızca konuşanlar')}
        hint={translate('Sessiz duranlar gizlenir; ekran daha az kalabalık olur.')}
        checked={prefs.overlayOnlySpeaking}
        disabled={isOff}
        onChange={(overlayOnlySpeaking) => set({ overlayOnlySpeaking })}
      />
      <SettingRow
        title={translate('Boyut')}
        disabled={isOff}
        control={
          <SegmentedControl
            label={translate('Bindirme boyutu')}
            options={[
              { value: 'sm', label: translate('Küçük') },
              { value: 'md', label: translate('Orta') },
              { value: 'lg', label: translate('Büyük') },
            ]}
            value={prefs.overlaySize}
            onChange={(overlaySize) => set({ overlaySize })}
          />
        }
      />
      <SettingRow
        title={translate('Görünüm')}
        hint={translate(
          'Yalnızca ad seçilirse avatarlar gizlenir; konuşan kişi adın parlamasından anlaşılır.',
        )}
        disabled={isOff}
        control={
          <SegmentedControl
            label={translate('Bindirme görünümü')}
            options={[
              { value: 'avatar', label: translate('Avatar ve ad') },
              { value: 'name', label: translate('Yalnızca ad') },
            ]}
            value={prefs.overlayAvatars ? 'avatar' : 'name'}
            onChange={(look) => set({ overlayAvatars: look === 'avatar' })}
          />
        }
      />
      <SliderRow
        title={translate('Opaklık')}
        hint={percent(prefs.overlayOpacity)}
        label={translate('Bindirme opaklığı')}
        min={40}
        step={5}
        marks={[40, 60, 80, 100]}
        format={percent}
        disabled={isOff}
        value={prefs.overlayOpacity}
        onChange={(overlayOpacity) => set({ overlayOpacity })}
      />
    </SettingsGroup>
  );
}

/** Which screen it lies on, for those who have several. */
function OverlayDisplaySelect({ korva, disabled }: { korva: KorvaBridge; disabled: boolean }) {
  const { overlayDisplay, set } = usePrefsFields('overlayDisplay');
  // Empty until the watcher first reports, so the row stays hidden at the start.
  const [displays, setDisplays] = useState<OverlayDisplay[]>([]);
  // The arrow passes on what watchOverlayDisplays returns, which React takes as the cleanup for an
  // unmount or another bridge. Putting the body in braces without a return would lose it.
  useEffect(() => watchOverlayDisplays(korva, setDisplays), [korva]);
  // With no screen or just one there is nothing to choose, and the false that results renders
  // nothing. The stored overlayDisplay is not reset then; it is also given to overlayDisplayLabels
  // along with the current screens.
  return (
    displays.length > 1 && (
      <SettingRow
        title={translate('Bindirme ekranı')}
        hint={translate(
          'Birden çok ekran varsa oyunun açık olduğu ekranı seç. Seçilen ekran çıkarılırsa birincil ekran kullanılır.',
        )}
        disabled={disabled}
        control={
          <Select
            label={translate('Bindirme ekranı')}
            className="w-64"
            options={overlayDisplayLabels(displays, overlayDisplay)}
            value={overlayDisplay}
            onChange={(next) => set({ overlayDisplay: next })}
          />
        }
      />
    )
  );
}
