/*
 * Gathers settings that have no page of their own: developer mode, settings sync, version, the
 * setup wizard and the reset of preferences. Switches write through usePrefsFields, while the
 * reset goes straight to prefsStore because it replaces many fields at once. The version section
 * needs the desktop bridge and is left out without it.
 */
import {
  DEFAULT_PREFS,
  PREFS_KEPT_ON_RESET,
  currentPrefs,
  prefsStore,
  uiStore,
} from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, toast } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup, SettingsHeader, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { usePrefsFields } from '../../use-prefs-fields.ts';
import { SettingsSyncSection } from './SettingsSyncSection.tsx';
import { VersionSection } from './VersionSection.tsx';

/** What belongs to no single feature. */
export function AdvancedPage() {
  // Only this one field is read for the page itself; the sync and version sections are components
  // of their own.
  const { developer, set } = usePrefsFields('developer');
  return (
    <>
      <SettingsHeader>{translate('Gelişmiş')}</SettingsHeader>
      <SettingsGroup title={translate('Geliştirici')}>
        <SwitchRow
          title={translate('Geliştirici modu')}
          hint={translate(
            'Kullanıcı, kanal ve sunucu menülerine “Kimliği kopyala” ekler. Bot yazarken işine yarar.',
          )}
          checked={developer}
          onChange={(next) => set({ developer: next })}
        />
      </SettingsGroup>
      <SettingsSyncSection />
      {window.korva && <VersionSection korva={window.korva} />}
      <SettingsGroup title={translate('Kurulum')}>
        <SettingRow
          title={translate('Kurulum sihirbazı')}
          hint={translate('Mikrofon, kulaklık, giriş modu ve gürültü bastırmayı adım adım yeniden ayarla.')}
          control={
            <Button variant="secondary" size="sm" onClick={() => uiStore.getState().openOnboarding(true)}>
              {translate('Sihirbazı aç')}
            </Button>
          }
        />
      </SettingsGroup>
      <SettingsGroup title={translate('Sıfırla')}>
        <SettingRow
          title={translate('Görünüm ayarlarını sıfırla')}
          hint={translate(
            'Tema, vurgu rengi, mesaj görünümü, yazı tipi ve boyutu, saat, ölçek, erişilebilirlik, sohbet (gönderme tuşu, hızlı tepkiler, ten rengi) ve arayüz sesi türleri varsayılana döner. Ses ve bildirim ayarlarına dokunmaz.',
          )}
          control={
            <Button variant="secondary" size="sm" onClick={resetPrefs}>
              {translate('Sıfırla')}
            </Button>
          }
        />
      </SettingsGroup>
    </>
  );
}

/**
 * Runs on the click itself, with no question before it. The fields named in PREFS_KEPT_ON_RESET
 * survive, so a new preference that a reset must not touch has to be listed there.
 */
function resetPrefs(): void {
  const prefs = currentPrefs();
  // Picks the current values of the kept fields. If such a field is 5 now and 1 by default, `kept`
  // carries the 5.
  const kept = Object.fromEntries(PREFS_KEPT_ON_RESET.map((field) => [field, prefs[field]]));
  // The order of the spreads matters: `kept` comes last and wins over the defaults. The other way
  // round, every field would be reset.
  prefsStore.getState().set({ ...DEFAULT_PREFS, ...kept });
  toast(translate('Ayarlar varsayılana döndü'));
}
