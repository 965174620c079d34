import type { Id } from '../../../../domain/records.ts';
import { ask, make, remove } from '../ask.ts';

/** Profiles, private notes, conversations, friends and blocks. */
export const peopleOperations = {
  profile: (userId: Id) => ask('GET /api/users/:user/profile', { user: userId }),
  notes: () => ask('GET /api/users/@me/notes'),
  /** A field that isn't given stays as it is. */
  putNote: (userId: Id, fields: { note?: string; nickname?: string | null }) =>
    ask('PUT /api/users/@me/notes/:user', { user: userId }, fields),

  dms: () => ask('GET /api/dms'),
  /** One id finds or makes the conversation with that person, several make a group. */
  openDm: (userIds: Id[]) => make('POST /api/dms', {}, { user_ids: userIds }),
  renameDm: (dmId: Id, name: string) => ask('PATCH /api/dms/:dm', { dm: dmId }, { name }),
  addDmRecipient: (dmId: Id, userId: Id) =>
    ask('PUT /api/dms/:dm/recipients/:user', { dm: dmId, user: userId }),
  removeDmRecipient: (dmId: Id, userId: Id) =>
    ask('DELETE /api/dms/:dm/recipients/:user', { dm: dmId, user: userId }),
  closeDm: (dmId: Id) => remove('DELETE /api/dms/:dm', { dm: dmId }),
  reopenDm: (dmId: Id) => ask('POST /api/dms/:dm/open', { dm: dmId }),
  acceptDmRequest: (dmId: Id) => ask('POST /api/dms/:dm/accept', { dm: dmId }),
  ignoreDmRequest: (dmId: Id) => ask('POST /api/dms/:dm/ignore', { dm: dmId }),

  friends: () => ask('GET /api/friends'),
  /** A user name, or user name, "#" and tag. */
  addFriend: (username: string) => ask('POST /api/friends', {}, { username }),
  acceptFriend: (userId: Id) => ask('POST /api/friends/:user/accept', { user: userId }),
  /** Ends a friendship, or declines or withdraws a request. */
  removeFriend: (userId: Id) => remove('DELETE /api/friends/:user', { user: userId }),

  blocks: () => ask('GET /api/users/@me/blocks'),
  block: (userId: Id) => ask('PUT /api/users/@me/blocks/:user', { user: userId }),
  unblock: (userId: Id) => remove('DELETE /api/users/@me/blocks/:user', { user: userId }),
};
