/** People who may not come back to a server. */
import { BAN_DELETED_SPANS, BAN_PAGE_SIZE, REASON_MAX } from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { BanEntry, Id, Time } from '../../domain/records.ts';
import { findUser, getUser, toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import { portionsOf, someAtOnce } from '../core/clock.ts';
import { columnsOf } from '../core/database.ts';
import { forbidden, notFound } from '../core/errors.ts';
import { inSeconds, nextTime } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { deleteHistory } from '../messages/deleting.ts';
import { type PostPlace, removePosts } from '../messages/forum-posts.ts';
import { audit } from './audit-log.ts';
import { removeMember } from './leaving.ts';

/**
 * The message repeats the limit as a number in its text, so the two have to be changed together.
 */
export const REASON_RULES = { max: REASON_MAX, message: 'Neden en fazla 512 karakter olabilir.' };

export const bans: Area = {
  name: 'bans',
  migrations: [
    `CREATE TABLE bans (
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       reason TEXT,
       banned_by TEXT NOT NULL,
       created_at TEXT NOT NULL,
       PRIMARY KEY (server_id, user_id)
     );
     CREATE UNIQUE INDEX bans_by_time ON bans (server_id, created_at);`,
  ],
  routes: [
    route('GET /api/servers/:server/bans', ({ korva, user, params, query }) => {
      korva.rights.requireInServer(params.server, user.id, PERMISSIONS.BAN_MEMBERS);
      // Pages go from the newest ban to older ones, and `before` is the `created_at` of the last
      // one already shown. Times are compared as text: '9' is greater than any that starts with a
      // smaller digit, so without `before` the first page begins at the newest ban. The person who
      // banned is looked up separately and may be null, as `banned_by` doesn't refer to the users
      // table.
      return korva.db
        .all<UserRow & { reason: string | null; banned_by: Id; banned_at: string }>(
          `SELECT ${userColumns()}, reason, banned_by, bans.created_at AS banned_at
           FROM bans JOIN users ON users.id = user_id
           WHERE server_id = ? AND bans.created_at < ? ORDER BY bans.created_at DESC LIMIT ${BAN_PAGE_SIZE}`,
          params.server,
          query.optionalText('before') ?? '9',
        )
        .map((row): BanEntry => ({
          user: toUser(row),
          reason: row.reason,
          banned_by: findUser(korva.db, row.banned_by) ?? null,
          created_at: row.banned_at,
        }));
    }),
    route('PUT /api/servers/:server/bans/:user', ban),
    route('DELETE /api/servers/:server/bans/:user', ({ korva, user, params }) => {
      const serverId = params.server;
      korva.rights.requireInServer(serverId, user.id, PERMISSIONS.BAN_MEMBERS);
      const lifted = korva.db.run(
        'DELETE FROM bans WHERE server_id = ? AND user_id = ?',
        serverId,
        params.user,
      );
      // The number of deleted rows tells whether there was a ban. Throwing here keeps a second
      // lifting of the same ban out of the audit log.
      if (!lifted) throw notFound('Bu kişi yasaklı değil.');
      audit(korva, serverId, user.id, 'member_unban', {
        target: getUser(korva.db, params.user).display_name,
      });
    }),
  ],
};

/**
 * Everything that can refuse the request comes first: rights, rank and the fields of the body.
 * Only then is the ban stored, the member removed, the messages deleted and the entry written. The
 * result counts messages, not the forum posts that go with them.
 */
function ban({ korva, user, params, body }: Call<'PUT /api/servers/:server/bans/:user'>): {
  deleted_messages: number;
} {
  const { db, rights } = korva;
  const serverId = params.server;
  rights.requireInServer(serverId, user.id, PERMISSIONS.BAN_MEMBERS);
  const target = getUser(db, params.user);
  if (target.id === user.id) throw forbidden('Bunu kendine yapamazsın.');
  // Somebody who isn't in the server can be banned too. There is then no rank to compare and no
  // membership to end, so both steps depend on this value, which is read before the membership
  // changes.
  const isMember = rights.isMember(serverId, target.id);
  if (isMember) rights.requireRank(serverId, user.id, target.id);
  const reason = body.has('reason') ? body.textOrNull('reason', REASON_RULES) : null;
  // 0 means that nothing is deleted: `recent` stays empty and no posts are looked for.
  const seconds = body.has('delete_message_seconds')
    ? body.oneOf('delete_message_seconds', BAN_DELETED_SPANS)
    : 0;
  // Somebody already banned keeps the first ban with its reason and time; a second row would break
  // the primary key. The rest still runs, so a repeated request can delete messages and writes
  // another entry.
  if (!isBanned(korva, serverId, target.id)) {
    // Pages ask for what is older than the last ban they have, so no two have the same time.
    const { last } = db.get<{ last: string | null }>(
      'SELECT max(created_at) AS last FROM bans WHERE server_id = ?',
      serverId,
    )!;
    // `last` is null for the first ban in a server. The unique index on server and time would
    // refuse two bans with an equal time.
    db.insert('bans', {
      server_id: serverId,
      user_id: target.id,
      reason,
      banned_by: user.id,
      created_at: nextTime(last),
    });
  }
  const recent = seconds
    ? db.all<{ id: Id }>(
        `SELECT messages.id FROM messages JOIN channels ON channels.id = channel_id
         WHERE server_id = ? AND author_id = ? AND created_at > ?`,
        serverId,
        target.id,
        inSeconds(-seconds),
      )
    : [];
  if (isMember) removeMember(korva, serverId, target.id, 'banned');
  const ids = recent.map((row) => row.id);
  deleteHistory(korva, ids);
  // This comes after the messages because it concerns what they leave behind. A post in which
  // another person wrote even one message stays, without the banned person's recent messages.
  if (seconds) removeEmptiedPosts(korva, serverId, target.id, inSeconds(-seconds));
  const details = { deleted_messages: recent.length };
  audit(korva, serverId, user.id, 'member_ban', { target: target.display_name, reason, details });
  return details;
}

/** Posts that somebody opened since then and nobody else wrote in: only their titles would be left. */
function removeEmptiedPosts(korva: Korva, serverId: Id, authorId: Id, since: Time): void {
  const posts = korva.db.all<PostPlace>(
    `SELECT ${columnsOf<PostPlace>({ id: 'channels.id', server_id: true, forum_id: 'parent_id' })} FROM forum_posts JOIN channels ON channels.id = forum_posts.id
     WHERE server_id = ?1 AND author_id = ?2 AND created_at > ?3
       AND NOT EXISTS (SELECT 1 FROM messages WHERE channel_id = forum_posts.id AND author_id <> ?2)`,
    serverId,
    authorId,
    since,
  );
  // Posts go in portions of 20: 45 of them make portions of 20, 20 and 5.
  someAtOnce('deleted posts', korva, portionsOf(posts, 20), (some) => removePosts(korva, some));
}

export const isBanned = ({ db }: Korva, serverId: Id, userId: Id): boolean =>
  db.get('SELECT 1 FROM bans WHERE server_id = ? AND user_id = ?', serverId, userId) !== undefined;
