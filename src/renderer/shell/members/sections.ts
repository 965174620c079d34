import type { Id, Member, Role } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';

export interface MemberSection {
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
  online: ReadonlySet<Id>,
): MemberSection[] {
  const apart = roles.filter((role) => role.hoist).toSorted((a, b) => b.position - a.position);
  const groups = new Map<string, Member[]>(
    [...apart.map(({ id }) => id), 'online', 'offline'].map((key) => [key, []]),
  );
  for (const member of members) {
    const key = online.has(member.user.id)
      ? (apart.find(({ id }) => member.roles.includes(id))?.id ?? 'online')
      : 'offline';
    groups.get(key)!.push(member);
  }
  const { length: onlineCount } = groups.get('online')!;
  const { length: offlineCount } = groups.get('offline')!;
  const sections: MemberSection[] = [
    ...apart.map(({ id, name }) => ({
      key: id,
      title: `${name} — ${groups.get(id)!.length}`,
      members: groups.get(id)!,
    })),
    {
      key: 'online',
      title: translate('Çevrimiçi — {n}', { n: onlineCount }),
      members: groups.get('online')!,
    },
    {
      key: 'offline',
      title: translate('Çevrimdışı — {n}', { n: offlineCount }),
      members: groups.get('offline')!,
      dim: true,
    },
  ];
  return sections.filter((section) => section.members.length);
}
