/*
 * Draws the dialogs about a person from one store, where each dialog has its own field and null
 * means closed. Whoever fills a field opens that dialog, and close() empties it again. The dialogs
 * are loaded through dynamic imports, so their code stays out of the initial bundle. Nothing is
 * drawn while signed out.
 */
import { useLatched } from '../../core/lazy.ts';
import { ClientStore } from '../../core/store/index.ts';
import { profileDialogStore } from '../../core/stores/index.ts';
import { latePopup, Requested } from '../../shell/kit/index.ts';

const soon = { soon: true };

const ProfileModal = latePopup(async () => (await import('./ProfileModal.tsx')).ProfileModal, soon);
const AvatarZoom = latePopup(async () => (await import('./AvatarZoom.tsx')).AvatarZoom, soon);
const FriendNicknameDialog = latePopup(
  async () => (await import('./FriendNicknameDialog.tsx')).FriendNicknameDialog,
  soon,
);

const ServerProfileDialog = latePopup(
  async () => (await import('./ServerProfileDialog.tsx')).ServerProfileDialog,
  soon,
);

/** Every dialog about one person. The app root mounts it once. */
export function ProfileModalHost() {
  const isSignedIn = ClientStore(({ me }) => me !== null);
  const { profile, avatar, friendNickname, serverProfile } = profileDialogStore();
  // The modal's mounting hangs on this value and not on the request itself, so ProfileModal has to
  // cope with a null request.
  const wasWanted = useLatched(profile !== null);
  // Has to stay below the hooks above, which must run in the same order on each render.
  if (!isSignedIn) return null;
  return (
    <>
      {wasWanted && <ProfileModal request={profile} onClose={() => close('profile')} />}
      {avatar && (
        <AvatarZoom
          key={`${avatar.user.id} ${avatar.user.avatar}`}
          {...avatar}
          onClose={() => close('avatar')}
        />
      )}
      <Requested request={friendNickname}>
        {(user, open) => (
          <FriendNicknameDialog user={user} open={open} onClose={() => close('friendNickname')} />
        )}
      </Requested>
      <Requested request={serverProfile}>
        {(serverId, open) => (
          <ServerProfileDialog serverId={serverId} open={open} onClose={() => close('serverProfile')} />
        )}
      </Requested>
    </>
  );
}

/**
 * setState merges, so closing one dialog leaves the other fields as they are.
 */
const close = (dialog: keyof ReturnType<typeof profileDialogStore.getState>): void =>
  profileDialogStore.setState({ [dialog]: null });
