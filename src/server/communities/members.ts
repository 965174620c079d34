/** Members of servers as the others see them. */
import type { MemberUpdate } from '../../domain/frames.ts';
import type { Id, Member } from '../../domain/records.ts';
import { toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { seenPresence } from '../accounts/presence.ts';
import type { Area } from '../area.ts';
import { notFound } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';

export const members: Area = {
  name: 'members',
  migrations: [
    // Who leaves and comes back is still timed out or silenced: `kept_marks` remembers it.
    `CREATE TABLE members (
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       nick TEXT,
       avatar TEXT,
       avatar_animated TEXT,
       bio TEXT,
       timeout_until TEXT,
       server_muted INTEGER NOT NULL DEFAULT 0,
       server_deafened INTEGER NOT NULL DEFAULT 0,
       entry_sound_id TEXT,
       joined_at TEXT NOT NULL,
       PRIMARY KEY (server_id, user_id)
     );
     CREATE INDEX members_by_user ON members (user_id);
     CREATE TABLE kept_marks (
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       timeout_until TEXT,
       server_muted INTEGER NOT NULL,
       server_deafened INTEGER NOT NULL,
       PRIMARY KEY (server_id, user_id)
     );`,
  ],
};

type MemberRow = UserRow &
  Pick<Member, 'nick' | 'bio' | 'timeout_until' | 'joined_at'> & {
    member_avatar: Id | null;
    member_avatar_animated: Id | null;
    roles: string | null;
  };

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
  if (!row) throw notFound('Bu kişi sunucuda değil.');
  return toMember(korva, row);
}

/** Everybody in the server, or those who have this role. */
export const listMemberIds = ({ db }: Korva, serverId: Id, roleId?: Id): Id[] =>
  (roleId
    ? db.all<{ user_id: Id }>('SELECT user_id FROM member_roles WHERE role_id = ?', roleId)
    : db.all<{ user_id: Id }>('SELECT user_id FROM members WHERE server_id = ?', serverId)
  ).map((row) => row.user_id);

/** Shows the members what has changed about one of them. */
export function sendMemberUpdate(
  korva: Korva,
  serverId: Id,
  userId: Id,
  changed: readonly (keyof Omit<MemberUpdate, 'server_id' | 'user_id'>)[],
): Member {
  const member = getMember(korva, serverId, userId);
  const news = Object.fromEntries(changed.map((field) => [field, member[field]]));
  korva.hub.send(korva.rights.members(serverId), 'member_update', {
    server_id: serverId,
    user_id: userId,
    roles: member.roles,
    ...news,
  });
  return member;
}
