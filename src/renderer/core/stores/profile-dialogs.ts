/** The dialogs about one person: their profile, the name I give them, and who I am in one server. */
import type { Id, User } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from './sign-out.ts';

export interface ProfileOptions {
  /** "achievements", for example. */
  tab?: string;
  serverId?: Id;
}

interface ProfileDialogs {
  profile: (ProfileOptions & { user: User }) | null;
  friendNickname: User | null;
  /** The server. */
  serverProfile: Id | null;
}

const CLOSED: ProfileDialogs = { profile: null, friendNickname: null, serverProfile: null };

export const profileDialogStore = createStore<ProfileDialogs>(() => CLOSED);

emptyOnSignOut(() => profileDialogStore.setState(CLOSED));

export const openProfile = (user: User, options: ProfileOptions = {}): void =>
  profileDialogStore.setState({ profile: { ...options, user } });

export const openFriendNicknameDialog = (user: User): void =>
  profileDialogStore.setState({ friendNickname: user });

export const openServerProfileDialog = (serverId: Id): void =>
  profileDialogStore.setState({ serverProfile: serverId });
