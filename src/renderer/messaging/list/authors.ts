/** How the authors of a list look there: names, colours, role icons, pictures. */
import { useMemo } from 'react';
import { memberRoleColor, memberRolesByPosition } from '../../../domain/permissions.ts';
import type { Id, Member, Role } from '../../../domain/records.ts';
import { notesStore } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { findMember, sameSet } from '../../core/store/indexes.ts';
import type { ChatChannel } from '../shared/chat-channel.ts';
import type { MarkdownLookups } from '../shared/markdown-context.ts';
import { useStableValue } from '../shared/use-stable-value.ts';

export interface AuthorLook {
  /** As `memberRoleColor` gives it. */
  color?: string;
  /** The highest role that has an icon. */
  icon?: Role;
  /** What the person is called here, if not by the display name. */
  name?: string;
  /** The member, if it has its own picture in this server. */
  face?: Member;
}

const NO_MEMBERS: Member[] = [];
const NO_ROLES: Role[] = [];

export function useAuthorLook(channel: ChatChannel): (userId: Id) => AuthorLook {
  const { roles, members } = useServerPeople(channel);
  const hasColors = prefsStore(({ roleColors }) => roleColors);
  const notes = notesStore((state) => state.notes);
  if (channel.kind === 'dm') return (userId) => ({ name: notes[userId]?.nickname ?? undefined });
  return (userId) => {
    const member = findMember(members, userId);
    if (!member) return {};
    return {
      color: hasColors ? memberRoleColor(roles, member) : undefined,
      icon: memberRolesByPosition(roles, member).find(({ icon }) => icon),
      name: member.nick ?? undefined,
      face: member.avatar ? member : undefined,
    };
  };
}

/** What mentions in the list's texts are looked up in; the same until it says something else. */
export function useMarkdownLookups(channel: ChatChannel): MarkdownLookups {
  const { roles, members } = useServerPeople(channel);
  const recipients = channel.kind === 'dm' ? channel.dm.recipients : undefined;
  const named = useMemo(
    () =>
      new Set([...members.map(({ user }) => user), ...(recipients ?? [])].map(({ username }) => username)),
    [members, recipients],
  );
  const usernames = useStableValue<ReadonlySet<string>>(named, sameSet);
  return useMemo(
    () => ({ roles: new Map(roles.map((role) => [role.id, role])), usernames }),
    [roles, usernames],
  );
}

export function useServerPeople({ server_id }: ChatChannel): { roles: Role[]; members: Member[] } {
  const details = ClientStore((state) => (server_id ? state.details[server_id] : undefined));
  return { roles: details?.roles ?? NO_ROLES, members: details?.members ?? NO_MEMBERS };
}
