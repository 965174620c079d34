/** Members of servers as the others see them. */
import type { MemberUpdate } from '../../domain/frames.ts';
import type { Id, Member } from '../../domain/records.ts';
import { USER_COLUMNS, toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { presenceVersion, seenPresence } from '../accounts/presence.ts';
import type { Area } from '../area.ts';
import { columnsOf, type Value } from '../core/database.ts';
import { notFound } from '../core/errors.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import { nextTurn } from '../core/turns.ts';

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

const selectMember = `SELECT ${userColumns()}, ${columnsOf<Omit<MemberRow, keyof UserRow>>({
  nick: true,
  bio: 'members.bio',
  timeout_until: true,
  joined_at: true,
  member_avatar: 'members.avatar',
  member_avatar_animated: 'members.avatar_animated',
  roles: `(SELECT group_concat(role_id) FROM member_roles JOIN roles ON roles.id = role_id
    WHERE member_roles.user_id = members.user_id AND roles.server_id = members.server_id AND deleted = 0)`,
})} FROM members JOIN users ON users.id = user_id`;

/** All that doesn't come and go with the person. */
type LastingMember = Omit<Member, keyof ReturnType<typeof seenPresence>>;

const toMember = (row: MemberRow): LastingMember => ({
  user: toUser(row),
  roles: row.roles?.split(',') ?? [],
  nick: row.nick,
  avatar: row.member_avatar,
  avatar_animated: row.member_avatar_animated,
  bio: row.bio,
  timeout_until: row.timeout_until,
  joined_at: row.joined_at,
});

interface WrittenMembers {
  /** Each member's JSON up to what comes and goes with them. */
  starts: Map<Id, string>;
  /** Those who have to be read anew, or for the first time. */
  changed: Set<Id>;
  /** All of them, for as long as nobody changes, comes or goes. */
  whole?: { text: string; version: number };
}

/** By server. After a change of rights every page asks for the members at once. */
const writtenMembers = inMemory(({ db }) => {
  const servers = new Map<Id, WrittenMembers>();
  const changed = (userId: Value) => servers.forEach((written) => written.changed.add(userId as Id));
  db.watchRows('members', ['user_id'], changed, [
    'nick',
    'avatar',
    'avatar_animated',
    'bio',
    'timeout_until',
  ]);
  db.watchRows('member_roles', ['user_id'], changed);
  db.watchRows('users', ['id'], changed, USER_COLUMNS);
  db.watchRows('servers', ['id'], (id) => servers.delete(id as Id), ['id']);
  return servers;
});

/** So many members are read at once; others have their turn in between. */
const PORTION = 250;

/** Reads most of a large server's members little by little, so that `membersJson` has little left to do. */
export async function prepareMembers(korva: Korva, serverId: Id): Promise<void> {
  while (membersOf(korva, serverId).changed.size > PORTION) {
    await nextTurn('members');
    readChanged(korva, serverId, PORTION);
  }
  await nextTurn('members');
  membersJson(korva, serverId);
  await nextTurn('members');
}

function membersOf(korva: Korva, serverId: Id): WrittenMembers {
  let written = writtenMembers(korva).get(serverId);
  if (!written) {
    written = { starts: new Map(), changed: new Set(listMemberIds(korva, serverId)) };
    writtenMembers(korva).set(serverId, written);
  }
  return written;
}

function readChanged(korva: Korva, serverId: Id, most = Infinity): void {
  const { starts, changed } = membersOf(korva, serverId);
  if (!changed.size) return;
  const ids = [...changed].slice(0, most);
  const rows = korva.db.all<MemberRow>(
    `${selectMember} WHERE server_id = ? AND user_id IN (SELECT value FROM json_each(?))`,
    serverId,
    JSON.stringify(ids),
  );
  for (const id of ids) changed.delete(id);
  const left = new Set(ids);
  for (const row of rows) {
    left.delete(row.id);
    starts.set(row.id, JSON.stringify(toMember(row)).slice(0, -1));
  }
  for (const id of left) starts.delete(id);
  membersOf(korva, serverId).whole = undefined;
}

/** The members as JSON: most of what a page loads of a server, and the same for everybody. */
export function membersJson(korva: Korva, serverId: Id): string {
  readChanged(korva, serverId);
  const written = membersOf(korva, serverId);
  const version = presenceVersion(korva);
  if (written.whole?.version !== version) {
    const members = [...written.starts].map(([id, start]) => start + presenceJson(korva, id));
    written.whole = { text: `[${members.join(',')}]`, version };
  }
  return written.whole.text;
}

/** Most people are away, and all of them alike. */
const presenceTexts = new WeakMap<object, string>();

function presenceJson(korva: Korva, userId: Id): string {
  const seen = seenPresence(korva, userId);
  let text = presenceTexts.get(seen);
  if (!text) presenceTexts.set(seen, (text = `,${JSON.stringify(seen).slice(1)}`));
  return text;
}

export function getMember(korva: Korva, serverId: Id, userId: Id): Member {
  const row = korva.db.get<MemberRow>(
    `${selectMember} WHERE server_id = ? AND user_id = ?`,
    serverId,
    userId,
  );
  if (!row) throw notFound('Bu kişi sunucuda değil.');
  return { ...toMember(row), ...seenPresence(korva, userId) };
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
