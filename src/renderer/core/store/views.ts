/** What views follow of other people: presence, names, who is in voice. */
import { useMemo } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type {
  Activity,
  Channel,
  Id,
  Listening,
  Member,
  Presence,
  User,
  VoiceState,
} from '../../../domain/records.ts';
import { displayNameIn } from './lookups.ts';
import { useKeyed } from '../keyed-listeners.ts';
import { sorter } from '../sorted.ts';
import { findMember, voiceStatesIn } from './indexes.ts';
import { isMemberOnline, type OnlineIds, onlineMemberIds } from './who-is-online.ts';
import {
  isEffectivelyDeafened,
  isEffectivelyMuted,
  voiceSessionStore,
} from '../voice/voice-session-store.ts';
import { ClientStore, peek, peopleListeners, valuesOf } from './client-store.ts';
import { compareByDisplayName } from './lookups.ts';
import { OFFLINE } from './events/presence.ts';
import type { ClientState, VoiceOccupant } from './types.ts';

type MaybeId = Id | null | undefined;

/** What of the state tells of many people at once. */
const ABOUT_PEOPLE = [
  'me',
  'myPresence',
  'friends',
  'details',
  'presence',
  'activities',
  'listenings',
] as const satisfies (keyof ClientState)[];

ClientStore.subscribe((state, before) => {
  if (ABOUT_PEOPLE.some((field) => state[field] !== before[field])) peopleListeners.tellAll();
});

/** Something about one person. Others who come, go or play don't wake the view. */
const usePerson = <Value>(userId: MaybeId, read: (state: ClientState) => Value): Value =>
  useKeyed(peopleListeners, userId ?? '', () => read(peek()));

/** My own as others see it: invisible reads as offline. */
export const usePresence = (userId: MaybeId): Presence | undefined =>
  usePerson(userId, (state) => {
    if (!userId) return undefined;
    if (userId === state.me?.id) return stableOwnPresence(state.myPresence);
    return state.presence[userId] ?? (isFollowed(state, userId) ? OFFLINE : undefined);
  });

/** Whether the server tells when this person comes online. */
const isFollowed = ({ friends, details }: ClientState, userId: Id): boolean =>
  friends[userId]?.status === 'friend' ||
  valuesOf(details).some(({ members }) => findMember(members, userId) !== undefined);

export const useActivity = (userId: MaybeId): Activity | null =>
  usePerson(userId, ({ activities }) => (userId && activities[userId]) || null);

export const useListening = (userId: MaybeId): Listening | null =>
  usePerson(userId, ({ listenings }) => (userId && listenings[userId]) || null);

export const useDisplayName = (serverId: MaybeId, user: Pick<User, 'id' | 'display_name'>): string =>
  ClientStore((state) => displayNameIn(serverId, user, state));

export const useMemberOnline = (member: Member | null | undefined): boolean =>
  usePerson(member?.user.id, ({ presence }) => Boolean(member && isMemberOnline(presence, member)));

/** Somebody of whom nothing is known counts as offline. */
export const useIsOnline = (userId: Id): boolean =>
  usePerson(userId, ({ me, friends, details, presence }) => {
    if (me?.id === userId) return true;
    const friend = friends[userId];
    // Of people who only asked to be friends the server tells nothing.
    if (friend?.status === 'friend') return friend.online;
    for (const { members } of valuesOf(details)) {
      const member = findMember(members, userId);
      if (member) return isMemberOnline(presence, member);
    }
    // In a conversation, perhaps.
    return (presence[userId] ?? OFFLINE).status !== 'offline';
  });

/** Who of these is online: the same object until somebody in the list comes or goes. */
export const useOnlineUserIds = (members: readonly Member[]): OnlineIds =>
  ClientStore(({ presence }) => onlineMemberIds(presence, members));

/** Who is in a voice channel, by name. People who aren't loaded members are left out. */
export function useVoiceChannelMembers({
  id,
  server_id,
}: Pick<Channel, 'id' | 'server_id'>): readonly VoiceOccupant[] {
  const present = ClientStore(useMemo(() => occupantsOf(server_id, id), [server_id, id]));
  const me = useMeOnTheWay(server_id, id, present);
  return useMemo(() => (me ? [...present, me].sort(compareByDisplayName) : present), [present, me]);
}

/** I count as there from the click on: the server learns of it only once the connection stands. */
export function useMeOnTheWay(
  server_id: Id | null,
  channel_id: Id,
  present: readonly VoiceOccupant[],
): VoiceOccupant | null {
  const own = voiceSessionStore(
    useShallow((session) =>
      session.status !== 'idle' && session.channelId === channel_id
        ? { muted: isEffectivelyMuted(session), deafened: isEffectivelyDeafened(session) }
        : null,
    ),
  );
  const user = ClientStore(({ me }) => own && me);
  return useMemo(
    () =>
      own && user && !present.some((occupant) => occupant.user.id === user.id)
        ? { user, state: { ...NEW_IN_VOICE, ...own, server_id, channel_id, user_id: user.id } }
        : null,
    [own, user, present, server_id, channel_id],
  );
}

const NEW_IN_VOICE = {
  streaming: false,
  video: false,
  watching: null,
  watching_also: [],
  needs_vp8: false,
  server_muted: false,
  server_deafened: false,
  can_speak: true,
  afk: false,
} satisfies Partial<VoiceState>;

function occupantsOf(serverId: Id, channelId: Id): (state: ClientState) => readonly VoiceOccupant[] {
  const sort = sorter<VoiceOccupant>(compareByDisplayName);
  let present: VoiceOccupant[] = [];
  let from: readonly unknown[] = [];
  return ({ voiceStates, details }) => {
    const states = voiceStatesIn(voiceStates, channelId);
    const members = details[serverId]?.members;
    if (states !== from[0] || members !== from[1]) {
      from = [states, members];
      present = states.flatMap((state) => occupantOf(state, members) ?? []);
    }
    return sort(present);
  };
}

type Members = readonly Member[] | undefined;
const occupants = new WeakMap<VoiceState, { members: Members; occupant?: VoiceOccupant }>();

/** A person in voice: the same object as before while nothing about them has changed. */
function occupantOf(state: VoiceState, members: Members): VoiceOccupant | undefined {
  const known = occupants.get(state);
  if (known?.members === members) return known?.occupant;
  const user = findMember(members, state.user_id)?.user;
  const occupant = known?.occupant?.user === user ? known?.occupant : user && { user, state };
  occupants.set(state, { members, occupant });
  return occupant;
}

let own: Presence | undefined;

/** My presence as others see it: the same object while status and custom status are the same. */
function stableOwnPresence(presence: Presence): Presence {
  const status = presence.status === 'invisible' ? 'offline' : presence.status;
  const { custom_status } = presence;
  if (own?.status !== status || own.custom_status !== custom_status) {
    own = { status, custom_status };
  }
  return own;
}
