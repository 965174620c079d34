/** Members of servers as the others see them. */
import type { Id, Member } from '../domain/records.ts';
import { notFound } from './errors.ts';
import type { Korva } from './korva.ts';
import { toUser, userColumns, type UserRow } from './people.ts';
import { seenPresence } from './presence.ts';

type MemberRow = UserRow &
  Pick<Member, 'nick' | 'bio' | 'timeout_until' | 'joined_at'> & {
    /**
     * Prefixed in the row; toMember hands them on as avatar and avatar_animated, beside the nested
     * user.
     */
    member_avatar: Id | null;
    member_avatar_animated: Id | null;
    /**
     * Role ids joined by commas, or null for a member without roles, because group_concat over no
     * rows is NULL. toMember turns "a,b" into ["a", "b"] and null into [].
     */
    roles: string | null;
  };

/**
 * The subquery looks up member_roles by user alone, so the join with roles is what keeps out roles
 * the same person holds on other servers.
 */
const selectMember = `SELECT ${userColumns()}, nick, members.bio, timeout_until, joined_at,
  members.avatar AS member_avatar, members.avatar_animated AS member_avatar_animated,
  (SELECT group_concat(role_id) FROM member_roles JOIN roles ON roles.id = role_id
    WHERE member_roles.user_id = members.user_id AND roles.server_id = members.server_id) AS roles
  FROM members JOIN users ON users.id = user_id`;

const toMember = (korva: Korva, row: MemberRow): Member => ({
  user: toUser(row),
  roles: row.roles?.split(',') ?? [],
  nick: row.nick,
  avatar: row.member_avatar,
  avatar_animated: row.member_avatar_animated,
  bio: row.bio,
  timeout_until: row.timeout_until,
  joined_at: row.joined_at,
  ...seenPresence(korva, row.id),
});

export const listMembers = (korva: Korva, serverId: Id): Member[] =>
  korva.db.all<MemberRow>(`${selectMember} WHERE server_id = ?`, serverId).map((row) => toMember(korva, row));

export function getMember(korva: Korva, serverId: Id, userId: Id): Member {
  const row = korva.db.get<MemberRow>(
    `${selectMember} WHERE server_id = ? AND user_id = ?`,
    serverId,
    userId,
  );
  // This also meets an existing user who is not in this server, since the select starts from
  // members.
  if (!row) throw notFound();
  return toMember(korva, row);
}
