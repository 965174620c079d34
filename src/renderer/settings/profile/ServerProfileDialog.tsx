import { useEffect, useState } from 'react';
import { SERVER_BIO_MAX, NICKNAME_MAX } from '../../../domain/limits.ts';
import type { Id, Member } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate, translateText } from '../../core/translate.ts';
import { usePictureChooser } from '../../shell/cropper/index.ts';
import { Avatar, Button, Field, FormDialog, TextArea, TextInput, toast } from '../../shell/kit/index.ts';
import { AVATAR_EDGE, AVATAR_FILE_HINT, type AvatarPictures, uploadAvatar } from './picture-uploads.ts';

interface Props {
  serverId: Id;
  open: boolean;
  onClose(): void;
}

/** Who I am in one server, where that differs from my account. */
export function ServerProfileDialog({ serverId, open, onClose }: Props) {
  const me = ClientStore((state) => state.me);
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId));
  const details = ClientStore((state) => state.details[serverId]);
  const loadError = ClientStore(({ serverErrors }) => serverErrors[serverId]);
  const isLoaded = details !== undefined;
  // Loads only while open, and once the details arrive isLoaded turns true and the condition no
  // longer holds. The empty catch keeps a failed load from becoming an unhandled rejection.
  useEffect(() => {
    // A failure shows below.
    if (open && !isLoaded)
      ClientStore.getState()
        .loadServer(serverId)
        .catch(() => {});
  }, [open, isLoaded, serverId]);

  const member = findMember(details?.members, me?.id);
  /** What I have changed. The rest follows the stored profile. */
  const [edits, setEdits] = useState<Edits>({});
  // The nickname this dialog has already sent, or undefined if none was.
  const [savedNick, setSavedNick] = useState<string>();
  const [error, setError] = useState<string>();
  // Merges into the latest edits, so two changes in a row don't overwrite each other.
  const change = (changed: Edits) => setEdits((now) => ({ ...now, ...changed }));
  // Must come after the hooks, which have to run on each render. It also lets the code below use
  // me and server without checks.
  if (!me || !server) return null;

  const { nick: storedNick, bio: storedAbout, pictures: storedPictures } = storedProfile(member);
  // The defaults apply only to undefined, so a field emptied to '' stays empty instead of
  // springing back to the stored text.
  const { nick = storedNick, about = storedAbout, pictures = storedPictures } = edits;
  // Compared after trimming: with "Ada" stored, "Ada " counts as unchanged. Once "Bo" has been
  // sent, "Bo" is no longer a change but going back to "Ada" is.
  const isNickChanged = nick.trim() !== (savedNick ?? storedNick);
  const isAboutChanged = about.trim() !== storedAbout;
  // Compares the avatar values, because storedProfile builds a new pictures object on each render
  // and comparing objects would report a change each time.
  const isPictureChanged = pictures.avatar !== storedPictures.avatar;

  const save = async () => {
    // The nickname has its own request. If the second request fails after this one succeeded,
    // savedNick makes isNickChanged false, and another try sends just the remaining part.
    if (isNickChanged) {
      // A blank nickname is sent as null, which clears it.
      await restApi.setNick(serverId, '@me', nick.trim() || null);
      // If the rest fails, only that is left to do.
      setSavedNick(nick.trim());
    }
    if (isAboutChanged || isPictureChanged) {
      // Spreading false adds no keys, so an unchanged picture or text is left out of the request
      // altogether. An emptied text goes as null.
      await restApi.updateMemberProfile(serverId, {
        ...(isPictureChanged && pictures),
        ...(isAboutChanged && { bio: about.trim() || null }),
      });
    }
    toast.success(translate('{name} profilin kaydedildi', { name: server.name }));
  };

  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title={translate('Sunucu profilini düzenle')}
      description={translate(
        'Yalnızca {name} sunucusunda görünür. Boş bıraktıklarında hesap profilin kullanılır.',
        { name: server.name },
      )}
      width={520}
      disabled={!member || !(isNickChanged || isAboutChanged || isPictureChanged)}
      errorText={translate('Sunucu profili kaydedilemedi.')}
      error={error}
      onError={setError}
      run={save}
    >
      {member ? (
        <>
          <PictureField
            user={{ ...me, display_name: nick.trim() || me.display_name }}
            pictures={pictures}
            onChange={(chosen) => change({ pictures: chosen })}
          />
          <Field label={translate('Sunucu takma adı')} hint={translate('Bu sunucuda adının yerine görünür.')}>
            {(id) => (
              <TextInput
                id={id}
                data-autofocus
                maxLength={NICKNAME_MAX}
                placeholder={me.display_name}
                value={nick}
                onChange={(event) => change({ nick: event.target.value })}
              />
            )}
          </Field>
          <Field
            label={translate('Hakkımda (bu sunucuda)')}
            hint={<span className="block text-right">{`${about.length}/${SERVER_BIO_MAX}`}</span>}
          >
            {(id) => (
              <TextArea
                id={id}
                maxLength={SERVER_BIO_MAX}
                placeholder={translate('Bu sunucudakilere kendinden bahset')}
                value={about}
                onChange={(event) => change({ about: event.target.value })}
              />
            )}
          </Field>
        </>
      ) : (
        <p role={loadError ? 'alert' : 'status'} className="text-muted">
          {loadError
            ? translateText(loadError)
            : isLoaded
              ? translate('Sunucu yüklenemedi.')
              : translate('Yükleniyor…')}
        </p>
      )}
    </FormDialog>
  );
}

/**
 * A missing key means untouched, while '' or a null avatar means deliberately emptied.
 */
interface Edits {
  nick?: string;
  about?: string;
  pictures?: AvatarPictures;
}

/**
 * Gives empty text and null pictures when there is no member or a field is unset, so the inputs
 * have a defined value from the start.
 */
const storedProfile = (member: Member | undefined) => ({
  nick: member?.nick ?? '',
  bio: member?.bio ?? '',
  pictures: { avatar: member?.avatar ?? null, avatar_animated: member?.avatar_animated ?? null },
});

interface PictureFieldProps {
  user: Parameters<typeof Avatar>[0]['user'];
  pictures: AvatarPictures;
  onChange(pictures: AvatarPictures): void;
}

/**
 * Shows the avatar as it would look and reports a new choice upwards. The choice only joins the
 * dialog's edits; the member profile changes when the form is saved. Removing sets both picture
 * fields to null, so no animated version is left behind.
 */
function PictureField({ user, pictures, onChange }: PictureFieldProps) {
  const { choose, chooser } = usePictureChooser({
    shape: 'circle',
    maxSize: AVATAR_EDGE,
    name: user.display_name,
    limits: AVATAR_FILE_HINT,
    async take(crop) {
      const chosen = await uploadAvatar(crop);
      // An empty result leaves the current picture alone. It is returned as well, so the chooser
      // learns how it went.
      if (chosen) onChange(chosen);
      return chosen;
    },
  });
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
      <Avatar user={user} profile={pictures} size={64} animate="always" />
      <div className="min-w-0 flex-1">
        <div className="flex flex-wrap gap-2">
          <Button variant="secondary" size="sm" onClick={choose}>
            {pictures.avatar ? translate('Avatarı değiştir') : translate('Sunucu avatarı yükle')}
          </Button>
          {pictures.avatar && (
            <Button
              variant="ghost"
              size="sm"
              onClick={() => onChange({ avatar: null, avatar_animated: null })}
            >
              {translate('Kaldır')}
            </Button>
          )}
        </div>
        <p className="kit-hint mt-2">{AVATAR_FILE_HINT}</p>
      </div>
      {chooser}
    </div>
  );
}
