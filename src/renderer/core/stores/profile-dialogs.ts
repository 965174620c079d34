/** The dialogs about one person: their profile and picture, the name I give them, and who I am in one server. */
import type { Id, User } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from './sign-out.ts';

export interface ProfileOptions {
  /** "achievements", for example. */
  tab?: string;
  /** The server that they are shown in: the open one when nothing is given, none with null. */
  serverId?: Id | null;
}

interface ProfileDialogs {
  profile: (ProfileOptions & { user: User }) | null;
  /** The picture in full size, and the one in the page that it grows from. */
  avatar: { user: User; from?: DOMRect } | null;
  friendNickname: User | null;
  /** The server. */
  serverProfile: Id | null;
}

const CLOSED: ProfileDialogs = {
  profile: null,
  avatar: null,
  friendNickname: null,
  serverProfile: null,
};

export const profileDialogStore = createStore<ProfileDialogs>(() => CLOSED);

emptyOnSignOut(() => profileDialogStore.setState(CLOSED));

export const openProfile = (user: User, options: ProfileOptions = {}): void =>
  profileDialogStore.setState({ profile: { ...options, user } });

/** Does nothing for people without a picture. */
export function openAvatarZoom(user: User, picture?: Element | null): void {
  if (user.avatar) profileDialogStore.setState({ avatar: { user, from: picture?.getBoundingClientRect() } });
}

export const openFriendNicknameDialog = (user: User): void =>
  profileDialogStore.setState({ friendNickname: user });

export const openServerProfileDialog = (serverId: Id): void =>
  profileDialogStore.setState({ serverProfile: serverId });
