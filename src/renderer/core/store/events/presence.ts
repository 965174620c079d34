import type { FriendEntry, Id, Member, Presence } from '../../../../domain/records.ts';
import { withOwnChange } from '../../own-changes.ts';
import { noteComingOrGoing } from '../who-is-online.ts';
import { changePerson, put } from '../client-store.ts';
import type { ById, ClientState } from '../types.ts';
import type { EventHandlers } from './event-handlers.ts';

export const presenceEvents: EventHandlers = {
  presence_self: withOwnPresence,
  presence_update: (state, { user_id, online, status, custom_status }) => ({
    presence: putPresence(state.presence, user_id, presenceOf(online, status && { status, custom_status })),
    ...changeFriend(state, user_id, (friend) =>
      friend.online === online
        ? friend
        : { ...friend, online, ...(!online && { activity: null, voice: null }) },
    ),
  }),
  activity_update: (state, { user_id, activity }) => ({
    activities: putValue(state.activities, user_id, activity),
    ...changeFriend(state, user_id, (friend) => ({ ...friend, activity })),
  }),
  listening_update: (state, { user_id, listening }) => ({
    listenings: putValue(state.listenings, user_id, listening),
    ...changeFriend(state, user_id, (friend) => ({ ...friend, listening })),
  }),
};

/** What the server tells of my own presence, with what I have just chosen. Lists of people show me by it too. */
export function withOwnPresence(
  { me, presence }: Pick<ClientState, 'me' | 'presence'>,
  { status, custom_status }: Presence,
): Pick<ClientState, 'myPresence' | 'presence'> {
  const myPresence = {
    status: withOwnChange('status', status),
    custom_status: withOwnChange('custom_status', custom_status),
  };
  const seen = myPresence.status === 'invisible' ? OFFLINE : myPresence;
  return { myPresence, presence: me ? putPresence(presence, me.id, seen) : presence };
}

/** Takes what members or friends are doing into the maps that views read. What isn't told stays as it is. */
export function withPeople(
  { me, presence, activities, listenings }: ClientState,
  people: readonly Pick<Member, 'user' | 'online' | 'presence' | 'activity' | 'listening'>[],
): Pick<ClientState, 'presence' | 'activities' | 'listenings'> {
  for (const { user, online, presence: own, activity, listening } of people) {
    // An answer from before the connection doesn't know yet that I am here.
    if (user.id !== me?.id) presence = putPresence(presence, user.id, presenceOf(online, own));
    if (activity !== undefined) activities = putValue(activities, user.id, activity);
    if (listening !== undefined) listenings = putValue(listenings, user.id, listening);
  }
  return { presence, activities, listenings };
}

const presenceOf = (online: boolean, presence: Presence | undefined): Presence =>
  presence
    ? { status: presence.status, custom_status: presence.custom_status ?? null }
    : online
      ? ONLINE
      : OFFLINE;

const ONLINE: Presence = { status: 'online', custom_status: null };
export const OFFLINE: Presence = { status: 'offline', custom_status: null };

/** Most members are offline, so nothing is kept of them until they have been online. */
function putPresence(map: ById<Presence>, id: Id, presence: Presence): ById<Presence> {
  const { status, custom_status } = map[id] ?? OFFLINE;
  const isSame = status === presence.status && !custom_status && !presence.custom_status;
  if (isSame) return map;
  if ((status === 'offline') !== (presence.status === 'offline')) noteComingOrGoing(id);
  return changePerson(map, id, presence);
}

/** Nothing is kept of people who do nothing. */
const putValue = <T>(map: ById<T | null>, id: Id, value: T | null): ById<T | null> =>
  (map[id] ?? null) === value ? map : changePerson(map, id, value ?? undefined);

export function changeFriend(
  { friends }: ClientState,
  userId: Id,
  change: (friend: FriendEntry) => FriendEntry,
): Partial<ClientState> | undefined {
  const before = friends[userId];
  const after = before && change(before);
  return !after || after === before ? undefined : { friends: put(friends, userId, after) };
}
