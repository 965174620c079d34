/*
 * Builds the settings page of the desktop program, and renders nothing where `window.korva` is
 * missing. Most switches read one preferences object fetched from the host; a change is merged
 * into it at once, sent over the bridge, and then replaced by the host's reply. Joining the last
 * voice channel goes another way, through `usePrefsFields`. The same `prefs` and `update` pair is
 * passed down to the tray and performance controls, so these share one copy.
 */
import { useEffect, useState } from 'react';
import type { KorvaBridge, PrefsPatch, PrefsView } from '../../../../bridge/korva.ts';
import { translate } from '../../../core/translate.ts';
import { toast } from '../../../shell/kit/index.ts';
import { SettingsGroup, SettingsHeader, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { usePrefsFields } from '../../use-prefs-fields.ts';
import { OverlaySettings } from './OverlaySettings.tsx';
import { MinimizeToTrayRow, PerformanceSection } from './PerformanceSection.tsx';

/** How the desktop program starts, closes, and shows itself over games. */
export const WindowsAppPage = () => window.korva && <Page korva={window.korva} />;

/**
 * Takes the bridge as a prop, so the hooks below run only where it exists and needn't check for
 * it.
 */
function Page({ korva }: { korva: KorvaBridge }) {
  // Null until the first answer; each switch then shows its own fallback, such as on for
  // `closeToTray` and off for `openAtLogin`.
  const { prefs, update } = useDesktopPrefs(korva);
  const { autoJoinVoice, set } = usePrefsFields('autoJoinVoice');
  // False while the host hasn't answered too, which keeps the login switch disabled at first. The
  // hint about installed programs waits for a real answer, hence its extra check of `prefs`.
  const canOpenAtLogin = prefs?.loginSupported ?? false;
  return (
    <>
      <SettingsHeader>{translate('Windows uygulaması')}</SettingsHeader>
      <SettingsGroup title={translate('Sistem başlangıcı')}>
        <SwitchRow
          title={translate('Bilgisayar açılınca KORVA’yı aç')}
          hint={
            prefs && !canOpenAtLogin
              ? translate('Yalnızca kurulu uygulamada kullanılabilir.')
              : translate('Oturum açınca KORVA kendiliğinden başlar; arkadaşların seni çevrimiçi görür.')
          }
          checked={prefs?.openAtLogin ?? false}
          disabled={!canOpenAtLogin}
          onChange={(openAtLogin) => update({ openAtLogin })}
        />
        <SwitchRow
          title={translate('Simge durumunda başlat')}
          hint={translate('Açılışta pencere gösterilmez; KORVA sistem tepsisinde bekler.')}
          checked={prefs?.startMinimized ?? false}
          disabled={!prefs?.openAtLogin}
          onChange={(startMinimized) => update({ startMinimized })}
        />
        <SwitchRow
          title={translate('Son ses kanalına bağlan')}
          hint={translate(
            'KORVA açılınca en son bulunduğun ses kanalına kendiliğinden katılırsın. Sesten kendin çıktıysan bağlanmaz.',
          )}
          checked={autoJoinVoice}
          onChange={(next) => set({ autoJoinVoice: next })}
        />
      </SettingsGroup>
      <OverlaySettings korva={korva} />
      <SettingsGroup title={translate('Kapat düğmesi')}>
        <SwitchRow
          title={translate('Sistem tepsisine küçült')}
          hint={translate(
            'Açıksa pencereyi kapatınca KORVA tepside çalışmaya devam eder, seste kalırsın. Kapalıysa uygulamadan tamamen çıkılır.',
          )}
          checked={prefs?.closeToTray ?? true}
          onChange={(closeToTray) => update({ closeToTray })}
        />
        <MinimizeToTrayRow prefs={prefs} update={update} />
      </SettingsGroup>
      <PerformanceSection prefs={prefs} update={update} />
    </>
  );
}

/** What the host keeps. A change shows at once, but the host's word counts. */
function useDesktopPrefs(korva: KorvaBridge) {
  // Stays null if the first request fails, until a successful change brings the whole object.
  const [prefs, setPrefs] = useState<PrefsView | null>(null);
  useEffect(() => {
    // A change may have brought them meanwhile.
    korva.appPrefs().then(
      (answer) => setPrefs((known) => known ?? answer),
      () => {},
    );
  }, [korva]);

  // Sends just the changed fields; the reply is taken as the complete preferences and replaces
  // what is shown.
  const update = (patch: PrefsPatch) => {
    // Merges only into known preferences. While they are null they stay null, since a patch alone,
    // such as `{ closeToTray: false }`, would pass for a complete object and stop the first answer
    // from being taken.
    setPrefs((known) => known && { ...known, ...patch });
    korva.setAppPrefs(patch).then(setPrefs, () => toast.error(translate('Ayar kaydedilemedi')));
  };
  return { prefs, update };
}
