import { useState } from 'react';
import { BIO_MAX, DISPLAY_NAME_MAX, PRONOUNS_MAX } from '../../../../domain/limits.ts';
import type { User } from '../../../../domain/records.ts';
import { ClientStore } from '../../../core/store/index.ts';
import { translate } from '../../../core/translate.ts';
import { usePictureChooser } from '../../../shell/cropper/index.ts';
import { Avatar, Button, TextArea, TextInput, useSubmit } from '../../../shell/kit/index.ts';
import { SettingsGroup, SettingsHeader, UnsavedBar } from '../../../shell/settings-frame/index.ts';
import { AVATAR_EDGE, AVATAR_FILE_HINT, uploadAvatar } from '../../profile/picture-uploads.ts';
import { AvatarColorGroup, CoverColorGroup } from './color-groups.tsx';
import './profile-page.css';
import { ProfileBannerSection } from './ProfileBannerSection.tsx';
import { ProfileCardPreview } from './ProfileCardPreview.tsx';
import { ProfileLinksSection } from './ProfileLinksSection.tsx';
import { ProfileThemeSection } from './ProfileThemeSection.tsx';
import { type ProfileEditor, useProfileDraft } from './use-profile-draft.ts';

export function ProfilePage() {
  const me = ClientStore((state) => state.me);
  return me && <ProfileForm key={me.id} me={me} />;
}

/** Who I am everywhere, with the card that others get to see. */
function ProfileForm({ me }: { me: User }) {
  const editor = useProfileDraft(me);
  const { draft, change, isLoaded, isDirty } = editor;
  const [error, setError] = useState<string>();
  const { isBusy, submit } = useSubmit(editor.save, translate('Profil kaydedilemedi.'), setError);
  const shown: User = {
    ...me,
    ...draft.pictures,
    display_name: draft.name.trim() || me.display_name,
    avatar_color: draft.color,
  };
  const accent = draft.cover ?? draft.theme?.[0] ?? draft.color;
  const section = { editor, name: shown.display_name, tint: accent };

  return (
    <>
      <SettingsHeader
        hint={translate(
          'Görünen adın ve avatar rengin bütün sunucularda görünür. Kullanıcı adın (@ ile) değişmez.',
        )}
      >
        {translate('Profilim')}
      </SettingsHeader>
      <div className="profile-form">
        <div>
          <PictureGroup {...section} user={shown} />
          <SettingsGroup title={translate('Görünen ad')} className={error && 'has-error'}>
            <TextInput
              aria-label={translate('Görünen ad')}
              aria-invalid={error !== undefined}
              maxLength={DISPLAY_NAME_MAX}
              value={draft.name}
              onChange={(event) => change({ name: event.target.value })}
            />
            {error && (
              <p role="alert" className="mt-2 text-small text-danger-text">
                {error}
              </p>
            )}
          </SettingsGroup>
          <SettingsGroup
            title={translate('Hakkımda')}
            hint={translate('Profil kartında görünür. En çok 190 karakter.')}
          >
            <TextArea
              aria-label={translate('Hakkımda')}
              maxLength={BIO_MAX}
              placeholder={translate('Kendinden biraz bahset: hangi oyunlar, ne zaman çevrimiçisin…')}
              value={draft.about}
              onChange={(event) => change({ about: event.target.value })}
            />
            <p className="count">
              {draft.about.length}/{BIO_MAX}
            </p>
          </SettingsGroup>
          <fieldset disabled={!isLoaded}>
            <ProfileBannerSection {...section} />
            <ProfileThemeSection editor={editor} />
            <SettingsGroup
              title={translate('Zamirler')}
              hint={translate('Profil kartında adının altında görünür. En çok 40 karakter.')}
            >
              <TextInput
                aria-label={translate('Zamirler')}
                maxLength={PRONOUNS_MAX}
                placeholder={translate('ör. o/onun')}
                value={draft.pronouns}
                onChange={(event) => change({ pronouns: event.target.value })}
              />
            </SettingsGroup>
            <ProfileLinksSection editor={editor} />
          </fieldset>
          <CoverColorGroup value={draft.cover} onChange={(cover) => change({ cover })} />
          <AvatarColorGroup value={draft.color} onChange={(color) => change({ color })} />
        </div>
        <aside>
          <h3>{translate('Önizleme')}</h3>
          <ProfileCardPreview user={shown} draft={draft} accent={accent} badges={editor.badges} />
        </aside>
      </div>
      <UnsavedBar
        dirty={isDirty}
        busy={isBusy}
        disabled={!draft.name.trim()}
        error={error}
        onReset={() => {
          editor.reset();
          setError(undefined);
        }}
        onSave={submit}
      />
    </>
  );
}

export interface PictureSectionProps {
  editor: ProfileEditor;
  /** For the cropper's own preview. */
  name: string;
  tint: string;
}

function PictureGroup({ editor: { change }, name, tint, user }: PictureSectionProps & { user: User }) {
  const { choose, chooser } = usePictureChooser({
    shape: 'circle',
    maxSize: AVATAR_EDGE,
    name,
    tint,
    limits: AVATAR_FILE_HINT,
    async take(crop) {
      const pictures = await uploadAvatar(crop);
      if (pictures) change({ pictures });
      return pictures;
    },
  });
  return (
    <SettingsGroup title={translate('Profil resmi')}>
      <div className="face">
        <Avatar user={user} size={56} />
        <Button variant="secondary" size="sm" onClick={choose}>
          {user.avatar ? translate('Resmi değiştir') : translate('Resim yükle')}
        </Button>
        {user.avatar && (
          <Button
            variant="ghost"
            size="sm"
            onClick={() => change({ pictures: { avatar: null, avatar_animated: null } })}
          >
            {translate('Kaldır')}
          </Button>
        )}
      </div>
      {chooser}
      <p className="kit-hint">
        {translate(
          'Seçtikten sonra hangi kısmının görüneceğini ayarlarsın. GIF ya da hareketli WebP seçersen hareketli kalır (en çok 4 MB); listelerde yalnızca üzerine gelince oynar. Resim yoksa baş harflerin ve avatar rengin görünür.',
        )}
      </p>
    </SettingsGroup>
  );
}
