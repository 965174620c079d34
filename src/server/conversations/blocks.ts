/** People who want nothing more from each other. The blocked one isn't told. */
import type { BlockedEntry, Id } from '../../domain/records.ts';
import { getUser, toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { route, type Area } from '../area.ts';
import { invalid } from '../core/errors.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { recountFor } from '../messages/unread-counts.ts';
import { conversationsOf } from './conversation-records.ts';
import { endFriendship } from './friends.ts';

export const blocks: Area = {
  name: 'blocks',
  migrations: [
    `CREATE TABLE blocks (
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       blocked_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       since TEXT NOT NULL,
       PRIMARY KEY (user_id, blocked_id)
     );`,
  ],
  routes: [
    route('GET /api/users/@me/blocks', ({ korva, user }) => blockedBy(korva, user.id)),
    route('PUT /api/users/@me/blocks/:user', ({ korva, user, params }): BlockedEntry => {
      // The steps that follow use the id of the record found here, also for the comparison with
      // the person who asks.
      const blocked = getUser(korva.db, params.user);
      if (blocked.id === user.id) throw invalid('Kendini engelleyemezsin.');
      // The pair is the primary key, so blocking the same person again keeps the first row and its
      // time. The steps below still run, and the answer carries the old time.
      korva.db.run('INSERT OR IGNORE INTO blocks VALUES (?, ?, ?)', user.id, blocked.id, now());
      // Needs the row from above, and comes before recountWith, which sends the conversations with
      // their unread counts.
      recountFor(korva, user.id);
      endFriendship(korva, user.id, blocked.id);
      // The row exists by now, whether just added or from before, so the search finds it.
      const entry = blockedBy(korva, user.id).find((one) => one.user.id === blocked.id)!;
      korva.hub.send([user.id], 'block_add', entry);
      recountWith(korva, user.id, blocked.id);
      return entry;
    }),
    route('DELETE /api/users/@me/blocks/:user', ({ korva, user, params }) => {
      // Without such a block nothing is deleted, and the request ends with no recount and no
      // frames.
      const ended = korva.db.run(
        'DELETE FROM blocks WHERE user_id = ? AND blocked_id = ?',
        user.id,
        params.user,
      );
      if (!ended) return;
      recountFor(korva, user.id);
      korva.hub.send([user.id], 'block_remove', { user_id: params.user });
      recountWith(korva, user.id, params.user);
    }),
  ],
  // The list goes along when a connection opens; block_add and block_remove keep it up to date
  // from then on.
  ready: (korva, user) => ({ blocked: blockedBy(korva, user.id) }),
};

/** What blocked people write doesn't wait to be read: the counts of the conversations with them change. */
function recountWith(korva: Korva, userId: Id, otherId: Id): void {
  // This takes in shared groups as well as the conversation of the two. Closed and ignored ones
  // are left out, because conversationsOf returns only those that are open or a request.
  for (const conversation of conversationsOf(korva, userId, otherId)) {
    korva.hub.send([userId], 'dm_update', conversation);
  }
}

const blockedBy = ({ db }: Korva, userId: Id): BlockedEntry[] =>
  db
    .all<UserRow & { since: string }>(
      `SELECT ${userColumns()}, since FROM blocks JOIN users ON users.id = blocked_id
       WHERE user_id = ? ORDER BY since`,
      userId,
    )
    .map((row) => ({ user: toUser(row), since: row.since }));
