/** Friends and the requests to become one. */
import { foldForSearch } from '../../domain/fold.ts';
import type { FriendEntry, Id } from '../../domain/records.ts';
import { getUser, requirePerson } from '../accounts/people.ts';
import { seenPresence } from '../accounts/presence.ts';
import { route, type Area, type Call } from '../area.ts';
import { conflict, forbidden, invalid, notFound } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { friendVoice } from '../voice/voice-states.ts';
import { conversationFor, setState, type ConversationState } from './conversation-records.ts';
import { areApart } from './relations.ts';
import { pairOf } from './welcome.ts';

type Status = FriendEntry['status'];

export const friends: Area = {
  name: 'friends',
  migrations: [
    // Each friendship and each request is two rows, one from either side.
    `CREATE TABLE friendships (
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       friend_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       status TEXT NOT NULL,
       PRIMARY KEY (user_id, friend_id)
     );`,
  ],
  routes: [
    route('GET /api/friends', ({ korva, user }) => friendsOf(korva, user.id)),
    route('POST /api/friends', askFriend),
    route('POST /api/friends/:user/accept', ({ korva, user, params }) => {
      if (statusOf(korva, user.id, params.user) !== 'incoming') throw notFound('Böyle bir istek yok.');
      return befriend(korva, user.id, params.user, 'friend', 'friend');
    }),
    route('DELETE /api/friends/:user', ({ korva, user, params }) => {
      endFriendship(korva, user.id, params.user);
    }),
  ],
  ready: (korva, user) => ({ friends: friendsOf(korva, user.id) }),
};

function askFriend({ korva, user, body }: Call<'POST /api/friends'>): FriendEntry {
  requirePerson(user);
  const [, username, tag] = /^@?([^#]*)(?:#(\d{4}))?$/.exec(body.text('username', { max: 64 }).trim()) ?? [];
  const other = korva.db.get<{ id: Id; bot: number }>(
    'SELECT id, bot FROM users WHERE username = ? AND tag = coalesce(?, tag)',
    foldForSearch(username ?? ''),
    tag ?? null,
  );
  if (!other) throw notFound('Bu adla kimse bulunamadı. Yazımını ve etiketini kontrol et.');
  if (other.id === user.id) throw invalid('Kendine arkadaşlık isteği gönderemezsin.');
  if (other.bot) throw invalid('Botlara arkadaşlık isteği gönderilemez.');
  if (areApart(korva, user.id, other.id)) throw forbidden('Bu kişiye arkadaşlık isteği gönderemezsin.');
  switch (statusOf(korva, user.id, other.id)) {
    case 'friend':
      throw conflict('Zaten arkadaşsınız.');
    case 'outgoing':
      throw conflict('Bu kişiye zaten istek gönderdin.');
    case 'incoming':
      return befriend(korva, user.id, other.id, 'friend', 'friend');
    default:
      // Each request is told at once. One that is withdrawn and sent again is a new one.
      korva.limits.take(`friend ${user.id} ${other.id}`, 3, 3600);
      korva.limits.take(`friends ${user.id}`, 50, 3600);
      return befriend(korva, user.id, other.id, 'outgoing', 'incoming');
  }
}

/** Stores what the two are to each other, and tells both; gives the first one's view. */
function befriend(korva: Korva, userId: Id, otherId: Id, own: Status, others: Status): FriendEntry {
  const sql = 'INSERT OR REPLACE INTO friendships VALUES (?, ?, ?)';
  korva.db.run(sql, userId, otherId, own);
  korva.db.run(sql, otherId, userId, others);
  korva.hub.send([userId, otherId], 'friend_update', (id) =>
    id === userId ? entryFor(korva, userId, otherId, own) : entryFor(korva, otherId, userId, others),
  );
  if (own === 'friend') welcomeFriend(korva, userId, otherId);
  return entryFor(korva, userId, otherId, own);
}

/** What one had written as a stranger no longer waits to be accepted, and what follows isn't ignored. */
function welcomeFriend(korva: Korva, userId: Id, otherId: Id): void {
  const strange = korva.db.all<{ id: Id; reader: Id; state: ConversationState }>(
    `SELECT channel_id AS id, user_id AS reader, state FROM conversations JOIN recipients USING (channel_id)
     WHERE pair = ? AND state IN ('request', 'ignored')`,
    pairOf(userId, otherId),
  );
  for (const { id, reader, state } of strange) {
    setState(korva, id, reader, state === 'request' ? 'open' : 'closed');
    if (state === 'request') korva.hub.send([reader], 'dm_update', conversationFor(korva, id, reader));
  }
}

/** Ends a friendship or a request, if there is one, and tells both. */
export function endFriendship(korva: Korva, userId: Id, otherId: Id): void {
  const ended = korva.db.run(
    'DELETE FROM friendships WHERE (user_id = ?1 AND friend_id = ?2) OR (user_id = ?2 AND friend_id = ?1)',
    userId,
    otherId,
  );
  if (!ended) return;
  korva.hub.send([userId, otherId], 'friend_remove', (id) => ({ user_id: id === userId ? otherId : userId }));
}

const statusOf = ({ db }: Korva, userId: Id, otherId: Id): Status | undefined =>
  db.get<{ status: Status }>(
    'SELECT status FROM friendships WHERE user_id = ? AND friend_id = ?',
    userId,
    otherId,
  )?.status;

const friendsOf = (korva: Korva, userId: Id): FriendEntry[] =>
  korva.db
    .all<{ friend_id: Id; status: Status }>(
      'SELECT friend_id, status FROM friendships WHERE user_id = ?',
      userId,
    )
    .map((row) => entryFor(korva, userId, row.friend_id, row.status));

/** Only friends see what the other is doing. */
function entryFor(korva: Korva, viewerId: Id, otherId: Id, status: Status): FriendEntry {
  const user = getUser(korva.db, otherId);
  return status === 'friend'
    ? { user, status, ...seenPresence(korva, otherId), voice: friendVoice(korva, otherId, viewerId) }
    : { user, status, online: false, activity: null, listening: null, voice: null };
}
