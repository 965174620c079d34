/*
 * Lists the saved sound profiles, marks the one that the current settings match, and saves the
 * current settings as a new one. The profiles and the match are read from audioStore, so a row
 * that is applied, renamed or deleted shows up here without a callback. Only whether a name is
 * being typed is kept locally.
 */
import { Plus } from 'lucide-react';
import { useState } from 'react';
import { activeAudioProfile, audioStore, createAudioProfile } from '../../../core/stores/index.ts';
import { translate } from '../../../core/translate.ts';
import { Button, toast } from '../../../shell/kit/index.ts';
import { SettingsGroup } from '../../../shell/settings-frame/index.ts';
import { AudioProfileRow } from './AudioProfileRow.tsx';
import { ProfileNameForm } from './ProfileNameForm.tsx';

/** Sets of sound settings to change between. */
export function AudioProfilesSection() {
  const profiles = audioStore((audio) => audio.profiles);
  // Undefined when the settings match no profile, for example after a change by hand. No row is
  // then marked, and the note at the end appears if there are profiles at all.
  const activeId = audioStore((audio) => activeAudioProfile(audio)?.id);
  const [isNaming, setNaming] = useState(false);
  const save = (typed: string) => {
    // The message uses the name that the profile was created with, not the typed text.
    const { name } = createAudioProfile(typed);
    setNaming(false);
    toast.success(translate('“{name}” kaydedildi', { name }), {
      description: translate('Şu anki ses ayarların bu profilde.'),
    });
  };
  return (
    <SettingsGroup
      title={translate('Ses profilleri')}
      hint={translate(
        'Ayar setlerini kaydet, tek tıkla geç: gürültü bastırma, filtre, Hi-Fi, hassasiyet ve ses düzeyleri birlikte değişir. Bir profili cihazla eşlersen o cihaz takılınca ya da seçilince kendiliğinden geçilir.',
      )}
    >
      {profiles.map((profile) => (
        <AudioProfileRow key={profile.id} profile={profile} active={profile.id === activeId} />
      ))}
      {isNaming ? (
        <ProfileNameForm
          initial=""
          submit={translate('Kaydet')}
          onSubmit={save}
          onCancel={() => setNaming(false)}
        />
      ) : (
        <Button variant="secondary" size="sm" className="mt-3" onClick={() => setNaming(true)}>
          <Plus size={16} aria-hidden />
          {translate('Şu anki ayarları profil olarak kaydet')}
        </Button>
      )}
      {profiles.length > 0 && activeId === undefined && (
        <p className="kit-hint mt-3">{translate('Şu anki ayarlar hiçbir profille aynı değil (özel).')}</p>
      )}
    </SettingsGroup>
  );
}
