/**
 * Who of a list is online. The map of presences changes in place and may hold thousands of people, so what is worked
 * out from it is kept, and catches up with those who came or went since.
 */
import type { Id, Member, Presence } from '../../../domain/records.ts';
import { findMember } from './indexes.ts';

type PresenceMap = Readonly<Record<Id, Presence | undefined>>;

export function isMemberOnline(presence: PresenceMap, member: Pick<Member, 'user' | 'online'>): boolean {
  const known = presence[member.user.id];
  return known ? known.status !== 'offline' : member.online;
}

/** In turn. It begins anew when it gets long. */
let comings: Id[] = [];
const MOST_COMINGS = 1000;

export function noteComingOrGoing(userId: Id): void {
  if (comings.length >= MOST_COMINGS) comings = [];
  comings.push(userId);
}

const NOBODY: readonly Id[] = [];

/** Remembers up to where somebody has followed the comings and goings. */
export class ComingsAndGoings {
  #presence: PresenceMap | undefined;
  #log: readonly Id[] = NOBODY;
  #seen = 0;

  /** Who came or went since the last call; undefined when everybody has to be looked at. */
  since(presence: PresenceMap): readonly Id[] | undefined {
    const isInTurn = this.#presence === presence && this.#log === comings;
    const news = !isInTurn ? undefined : this.#seen === comings.length ? NOBODY : comings.slice(this.#seen);
    this.#presence = presence;
    this.#log = comings;
    this.#seen = comings.length;
    return news;
  }
}

/** Another object whenever somebody in the list came or went. */
export type OnlineIds = Pick<ReadonlySet<Id>, 'has' | 'size'>;

interface OnlineMembers {
  comings: ComingsAndGoings;
  present: Set<Id>;
  ids: OnlineIds;
}

const onlineMembers = new WeakMap<readonly Member[], OnlineMembers>();

export function onlineMemberIds(presence: PresenceMap, members: readonly Member[]): OnlineIds {
  const known = onlineMembers.get(members) ?? nobodyYet(members);
  const { present } = known;
  const news = known.comings.since(presence)?.flatMap((id) => findMember(members, id) ?? []);
  let hasChanged = false;
  for (const member of news ?? members) {
    const { id } = member.user;
    const isOnline = isMemberOnline(presence, member);
    if (isOnline === present.has(id)) continue;
    hasChanged = true;
    if (isOnline) present.add(id);
    else present.delete(id);
  }
  if (hasChanged) known.ids = { has: (id) => present.has(id), size: present.size };
  return known.ids;
}

function nobodyYet(members: readonly Member[]): OnlineMembers {
  const nobody = { comings: new ComingsAndGoings(), present: new Set<Id>(), ids: new Set<Id>() };
  onlineMembers.set(members, nobody);
  return nobody;
}
