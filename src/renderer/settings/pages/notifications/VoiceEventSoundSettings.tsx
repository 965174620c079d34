import { Play } from 'lucide-react';
import { uiTones } from '../../../core/sounds/index.ts';
import { audioStore, type SoundGroup } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { IconButton, Switch } from '../../../shell/kit/index.ts';
import { SettingRow, SettingsGroup, SwitchRow } from '../../../shell/settings-frame/index.ts';
import { usePrefsFields } from '../../use-prefs-fields.ts';

const SOUND_GROUPS: readonly { group: SoundGroup; title: string; hint: string }[] = [
  {
    group: 'voice',
    title: translate('Katılma ve ayrılma'),
    hint: translate('Sen ya da biri bulunduğun ses kanalına girip çıkınca.'),
  },
  {
    group: 'self',
    title: translate('Susturma ve sağırlaştırma'),
    hint: translate('Mikrofonunu ya da sesini kapatıp açınca.'),
  },
  {
    group: 'stream',
    title: translate('Yayın'),
    hint: translate('Kanalda biri yayın açıp kapatınca, yayınını biri izlemeye başlayıp bırakınca.'),
  },
];

export function VoiceEventSoundSettings() {
  const soundEffects = audioStore((audio) => audio.soundEffects);
  const { sounds, set } = usePrefsFields('sounds');
  return (
    <SettingsGroup title={translate('Arayüz sesleri')}>
      <SwitchRow
        title={translate('Arayüz sesleri')}
        hint={translate('Bütün seslerin ana anahtarı (mesaj sesi dahil).')}
        checked={soundEffects}
        onChange={(next) => audioStore.getState().set({ soundEffects: next })}
      />
      {SOUND_GROUPS.map(({ group, title, hint }) => (
        <SettingRow
          key={group}
          title={title}
          hint={hint}
          disabled={!soundEffects}
          control={
            <span className="flex items-center gap-3">
              <IconButton
                label={translate('{title}: sesi dinle', { title })}
                disabled={!soundEffects}
                onClick={() => uiTones.preview(group)}
              >
                <Play size={18} aria-hidden />
              </IconButton>
              <Switch
                label={title}
                disabled={!soundEffects}
                checked={sounds[group]}
                onChange={(next) => set({ sounds: { ...sounds, [group]: next } })}
              />
            </span>
          }
        />
      ))}
    </SettingsGroup>
  );
}
