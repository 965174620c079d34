/**
 * Finding members and channels by id, fast enough for selectors that run on every change of the store. What is
 * found is kept with the list it was found in; the store makes a new list for every change.
 */
import type { Channel, Id, Member, Presence } from '../../../domain/records.ts';

const memberIndexes = new WeakMap<readonly Member[], Map<Id, Member>>();

export function memberIndex(members: readonly Member[]): Map<Id, Member> {
  let index = memberIndexes.get(members);
  if (!index) {
    index = new Map(members.map((member) => [member.user.id, member]));
    memberIndexes.set(members, index);
  }
  return index;
}

export const findMember = (
  members: readonly Member[] | undefined,
  userId: Id | null | undefined,
): Member | undefined => (members && userId ? memberIndex(members).get(userId) : undefined);

export interface ChannelPlace {
  channel: Channel;
  serverId: Id;
}

type Details = Readonly<Record<Id, { channels: readonly Channel[] } | undefined>>;

const channelIndexes = new WeakMap<Details, Map<Id, ChannelPlace>>();

/** The channels of every loaded server. */
export function channelIndex(details: Details): Map<Id, ChannelPlace> {
  let index = channelIndexes.get(details);
  if (!index) {
    index = new Map(
      Object.entries(details).flatMap(([serverId, loaded]) =>
        (loaded?.channels ?? []).map((channel) => [channel.id, { channel, serverId }] as const),
      ),
    );
    channelIndexes.set(details, index);
  }
  return index;
}

type PresenceMap = Readonly<Record<Id, Presence | undefined>>;

export function isMemberOnline(presence: PresenceMap, member: Pick<Member, 'user' | 'online'>): boolean {
  const known = presence[member.user.id];
  return known ? known.status !== 'offline' : member.online;
}

const onlineIds = new WeakMap<readonly Member[], { presence: PresenceMap; ids: Id[] }>();

/** The same list as before while nobody in it came or went, whoever else did. */
export function onlineMemberIds(presence: PresenceMap, members: readonly Member[]): Id[] {
  const known = onlineIds.get(members);
  if (known?.presence === presence) return known.ids;
  let ids = members.filter((member) => isMemberOnline(presence, member)).map(({ user }) => user.id);
  if (known?.ids.length === ids.length && ids.every((id, place) => id === known.ids[place])) ids = known.ids;
  onlineIds.set(members, { presence, ids });
  return ids;
}

export const sameSet = <Value>(a: ReadonlySet<Value>, b: ReadonlySet<Value>): boolean =>
  a === b || (a.size === b.size && [...a].every((value) => b.has(value)));
