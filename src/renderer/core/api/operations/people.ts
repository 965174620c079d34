import type {
  BlockedEntry,
  DmChannel,
  FriendEntry,
  Id,
  UserNote,
  UserProfile,
} from '../../../../domain/records.ts';
import { get, patch, post, put, remove } from '../calls.ts';
import { path } from '../paths.ts';

/** Profiles, private notes, conversations, friends and blocks. */
export const peopleOperations = {
  profile: (userId: Id) => get<UserProfile>(path`/api/users/${userId}/profile`),
  notes: () => get<UserNote[]>('/api/users/@me/notes'),
  /** A field that isn't given stays as it is. */
  putNote: (userId: Id, fields: { note?: string; nickname?: string | null }) =>
    put<UserNote>(path`/api/users/@me/notes/${userId}`, fields),

  dms: () => get<DmChannel[]>('/api/dms'),
  /** One id finds or makes the conversation with that person, several make a group. */
  openDm: (userIds: Id[]) => post<DmChannel>('/api/dms', { user_ids: userIds }),
  renameDm: (dmId: Id, name: string) => patch<DmChannel>(path`/api/dms/${dmId}`, { name }),
  addDmRecipient: (dmId: Id, userId: Id) => put<DmChannel>(path`/api/dms/${dmId}/recipients/${userId}`),
  removeDmRecipient: (dmId: Id, userId: Id) =>
    remove<DmChannel | null>(path`/api/dms/${dmId}/recipients/${userId}`),
  closeDm: (dmId: Id) => remove(path`/api/dms/${dmId}`),
  reopenDm: (dmId: Id) => post<DmChannel>(path`/api/dms/${dmId}/open`),
  acceptDmRequest: (dmId: Id) => post<DmChannel>(path`/api/dms/${dmId}/accept`),
  ignoreDmRequest: (dmId: Id) => post(path`/api/dms/${dmId}/ignore`),

  friends: () => get<FriendEntry[]>('/api/friends'),
  /** A user name, or user name, "#" and tag. */
  addFriend: (username: string) => post<FriendEntry>('/api/friends', { username }),
  acceptFriend: (userId: Id) => post<FriendEntry>(path`/api/friends/${userId}/accept`),
  /** Also declines or withdraws a request. */
  removeFriend: (userId: Id) => remove(path`/api/friends/${userId}`),

  blocks: () => get<BlockedEntry[]>('/api/users/@me/blocks'),
  block: (userId: Id) => put<BlockedEntry>(path`/api/users/@me/blocks/${userId}`),
  unblock: (userId: Id) => remove(path`/api/users/@me/blocks/${userId}`),
};
