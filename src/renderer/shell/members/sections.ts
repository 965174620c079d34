import type { Id, Member, Role } from '../../../domain/records.ts';
import { insertSorted } from '../../core/sorted.ts';
import { type ClientState, TR_COLLATOR } from '../../core/store/index.ts';
import { ComingsAndGoings, isMemberOnline } from '../../core/store/who-is-online.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';

interface MemberSection {
  /** A role's id, "online" or "offline". */
  key: string;
  title: string;
  members: Member[];
  /** These people aren't there. */
  dim?: true;
}

/**
 * Cuts a sorted list into the roles that are shown apart, everybody else who is online, and the others. Each
 * member stands in one section: an online one under their highest such role.
 */
export function groupMembersForList(
  members: readonly Member[],
  roles: readonly Role[],
  online: Pick<ReadonlySet<Id>, 'has'>,
): MemberSection[] {
  const apart = rolesApart(roles);
  const groups = new Map<string, Member[]>(
    [...apart.map(({ id }) => id), 'online', 'offline'].map((key) => [key, []]),
  );
  for (const member of members) groups.get(sectionOf(member, apart, online))!.push(member);
  return [...groups]
    .filter(([, people]) => people.length)
    .map(([key, people]) => ({
      key,
      title: titleOf(key, roles, people.length),
      members: people,
      ...(key === 'offline' && { dim: true }),
    }));
}

const rolesApart = (roles: readonly Role[]): Role[] =>
  roles.filter((role) => role.hoist).toSorted((a, b) => b.position - a.position);

const sectionOf = (member: Member, apart: readonly Role[], online: Pick<ReadonlySet<Id>, 'has'>): string =>
  online.has(member.user.id)
    ? (apart.find(({ id }) => member.roles.includes(id))?.id ?? 'online')
    : 'offline';

function titleOf(key: string, roles: readonly Role[], n: number): string {
  if (key === 'online') return translate('Çevrimiçi — {n}', { n });
  if (key === 'offline') return translate('Çevrimdışı — {n}', { n });
  return `${roles.find(({ id }) => id === key)!.name} — ${n}`;
}

/** A row of the list: a section's heading, or somebody in it. */
export type MemberRow = MemberSection | Member;

/**
 * Gives the rows of the list for a moment, and the same ones until somebody comes or goes: then only who did so is
 * moved. `members` is the store's list, `sorted` has the order of `compareMembersByName`.
 */
export function memberRows(
  members: readonly Member[],
  sorted: readonly Member[],
  roles: readonly Role[],
): (presence: ClientState['presence']) => readonly MemberRow[] {
  const comings = new ComingsAndGoings();
  let sections: MemberSection[] = [];
  let rows: readonly MemberRow[] = [];
  return (presence) => {
    const news = comings.since(presence)?.flatMap((id) => findMember(members, id) ?? []);
    if (news?.length === 0) return rows;
    const online = { has: (id: Id) => isMemberOnline(presence, findMember(members, id)!) };
    const moved = news && moveMembers(sections, news, roles, online);
    sections = moved ?? groupMembersForList(sorted, roles, online);
    rows = sections.flatMap((section) => [section, ...section.members]);
    return rows;
  };
}

/** Nothing when a section comes or goes with them. */
function moveMembers(
  sections: readonly MemberSection[],
  news: readonly Member[],
  roles: readonly Role[],
  online: Pick<ReadonlySet<Id>, 'has'>,
): MemberSection[] | undefined {
  const apart = rolesApart(roles);
  for (const member of news) {
    const from = sections.find((section) => section.members.includes(member));
    const to = sections.find(({ key }) => key === sectionOf(member, apart, online));
    if (from === to) continue;
    if (!from || !to || from.members.length === 1) return undefined;
    from.members.splice(from.members.indexOf(member), 1);
    insertSorted(to.members, member, compareMembersByName);
  }
  return sections.map((section) => ({
    ...section,
    title: titleOf(section.key, roles, section.members.length),
  }));
}

/** By what they are called in the server. */
export const compareMembersByName = (a: Member, b: Member): number =>
  TR_COLLATOR.compare(a.nick || a.user.display_name, b.nick || b.user.display_name) ||
  (a.user.id < b.user.id ? -1 : 1);
