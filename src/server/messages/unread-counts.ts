/** How much waits for people in each channel, behind how far they have read it. */
import type { ReadyChannel, ReadyPost } from '../../domain/frames.ts';
import { MAX_UNREAD } from '../../domain/limits.ts';
import type { ChannelKind, Id, ReadState, Role } from '../../domain/records.ts';
import { portionsOf, someAtOnce } from '../core/clock.ts';
import { columnsOf } from '../core/database.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Korva } from '../core/korva.ts';
import { BY_OTHERS, CALLS_USER } from './mentions.ts';

/**
 * How far the user of `?1` has read every channel. Posts are read one by one, or all at once with their forum: those
 * without a point of their own were read as far as it.
 */
const POINTS = `(SELECT channels.id AS channel_id, server_id, parent_id, name,
    coalesce(own.last_read_id, forum.last_read_id) AS last_read_id,
    coalesce(own.last_read_at, forum.last_read_at) AS last_read_at
  FROM channels LEFT JOIN read_states AS own ON own.user_id = ?1 AND own.channel_id = channels.id
    LEFT JOIN read_states AS forum ON forum.user_id = ?1 AND forum.channel_id = parent_id) AS point`;

/** In a query: until when somebody has read a channel. A post without a point of its own was read as far as its forum. */
export const readTimeOf = (user: string, channel: string, parent: string): string =>
  `(SELECT last_read_at FROM read_states WHERE user_id = ${user} AND channel_id IN (${channel}, ${parent})
    ORDER BY channel_id = ${channel} DESC LIMIT 1)`;

const count = (news: string): string => `(SELECT count(*) FROM (${news} LIMIT ${MAX_UNREAD}))`;

/** The messages that wait behind the point for the user of `?1`: not their own, and not from people whom they blocked. */
const UNREAD = count(
  `SELECT 1 FROM messages WHERE messages.channel_id = point.channel_id AND messages.created_at > point.last_read_at
     AND ${BY_OTHERS}`,
);

const NEW_MENTIONS = `SELECT DISTINCT message_id FROM mentions CROSS JOIN messages ON messages.id = message_id
  WHERE mentions.channel_id = point.channel_id AND mentions.created_at > point.last_read_at
    AND ${CALLS_USER} AND ${BY_OTHERS}`;

const selectState = `SELECT point.channel_id, last_read_id, last_read_at, ${UNREAD} AS unread_count,
  ${count(NEW_MENTIONS)} AS mention_count FROM ${POINTS} WHERE last_read_at IS NOT NULL`;

/**
 * The posts with something behind the person's point, as text channels are told by their newest message. Of each forum
 * only so many as are counted: those that call the person, then the newest.
 */
export function newPosts({ db }: Korva, userId: Id, places: readonly PlaceRow[]): ReadyPost[] {
  const forums = places.filter(({ kind, last_message_id }) => kind === 'forum' && last_message_id);
  return forums.flatMap((forum) =>
    db.all<ReadyPost>(
      `SELECT ${columnsOf<ReadyPost>({
        id: 'point.channel_id',
        server_id: true,
        forum_id: 'parent_id',
        name: true,
      })} FROM ${POINTS}
       WHERE parent_id = ?2 AND EXISTS (SELECT 1 FROM messages
         WHERE messages.channel_id = point.channel_id AND created_at > last_read_at)
       ORDER BY EXISTS (${NEW_MENTIONS}) DESC,
         (SELECT max(created_at) FROM messages WHERE messages.channel_id = point.channel_id) DESC
       LIMIT ${MAX_UNREAD}`,
      userId,
      forum.id,
    ),
  );
}

/** The channels whose newest message isn't the last one read. What is new in forums stands in their posts. */
export function behind(
  points: readonly Pick<ReadState, 'channel_id' | 'last_read_id'>[],
  places: readonly PlaceRow[],
): Id[] {
  const texts = places.filter(({ kind }) => kind !== 'forum');
  const newest = new Map(texts.map(({ id, last_message_id }) => [id, last_message_id]));
  return points
    .filter(({ channel_id: id, last_read_id }) => newest.get(id) && newest.get(id) !== last_read_id)
    .map((point) => point.channel_id);
}

export const countedStates = ({ db }: Korva, userId: Id, channelIds: readonly Id[]): ReadState[] =>
  db.all<ReadState>(
    `${selectState} AND point.channel_id IN (SELECT value FROM json_each(?2))`,
    userId,
    JSON.stringify(channelIds),
  );

export const readStateOf = ({ db }: Korva, userId: Id, channelId: Id): ReadState | undefined =>
  db.get<ReadState>(`${selectState} AND point.channel_id = ?2`, userId, channelId);

/** How many messages wait for this person, by channel; more than 100 aren't counted. */
export function unreadCounts({ db }: Korva, userId: Id, channelIds: readonly Id[]): Map<Id, number> {
  const rows = db.all<{ channel_id: Id; unread: number }>(
    `SELECT channel_id, ${UNREAD} AS unread FROM read_states AS point
     WHERE user_id = ?1 AND channel_id IN (SELECT value FROM json_each(?2))`,
    userId,
    JSON.stringify(channelIds),
  );
  return new Map(rows.map((row) => [row.channel_id, row.unread]));
}

/** The newest message of a channel or, for a forum, of any of its posts. */
export function newestIn(channel: string, until = "'9'"): string {
  const newest = (place: string) =>
    `(SELECT id FROM messages WHERE channel_id = ${place} AND created_at <= ${until} ORDER BY created_at DESC LIMIT 1)`;
  // Forums themselves hold no messages.
  return `coalesce(${newest(channel)},
    (SELECT max(${newest('post.id')}) FROM channels AS post WHERE post.parent_id = ${channel}))`;
}

export type PlaceRow = ReadyChannel & { kind: ChannelKind };

/** The channels of each server with what is newest there. After a restart everybody asks for them at once. */
const serverPlaces = inMemory(({ db }) => {
  const places = new Map<Id, PlaceRow[]>();
  db.watch(['messages', 'channels', 'servers'], () => places.clear());
  return places;
});

/** Every channel that the person sees in their servers. */
export function placesOf(korva: Korva, userId: Id): PlaceRow[] {
  const { db, rights } = korva;
  const servers = db.all<{ id: Id }>('SELECT server_id AS id FROM members WHERE user_id = ?', userId);
  const places = servers.flatMap(({ id }) => {
    let known = serverPlaces(korva).get(id);
    if (!known) {
      known = db.all<PlaceRow>(
        `SELECT id, server_id, name, kind, ${newestIn('channels.id')} AS last_message_id FROM channels
         WHERE server_id = ? AND +parent_id IS NULL`,
        id,
      );
      serverPlaces(korva).set(id, known);
    }
    return known;
  });
  return places.filter(({ id }) => rights.canView(id, userId));
}

/** So many read points are moved at once; others have their turn in between. */
export const PORTION = 200;

/**
 * How many of these messages call whom anew, by channel: pages count them, but can't know which they were. To be asked
 * before the messages go.
 */
export function newMentions({ db, hub }: Korva, messageIds: readonly Id[]): Map<Id, Map<Id, number>> {
  const rows = db.all<{ user_id: Id; channel_id: Id; count: number }>(
    `WITH called AS MATERIALIZED (
       SELECT message_id, mentions.channel_id, target_id, mentions.created_at, author_id
       FROM mentions JOIN messages ON messages.id = message_id
       WHERE message_id IN (SELECT value FROM json_each(?1))
     ), readers AS MATERIALIZED (
       SELECT reader.value AS user_id, channels.id AS channel_id,
         ${readTimeOf('reader.value', 'channels.id', 'channels.parent_id')} AS since
       FROM channels CROSS JOIN json_each(?2) AS reader WHERE channels.id IN (SELECT channel_id FROM called)
     )
     SELECT user_id, channel_id, count(DISTINCT message_id) AS count
     FROM readers CROSS JOIN called USING (channel_id)
     WHERE created_at > since AND author_id <> user_id
       AND (target_id = user_id OR (user_id, target_id) IN (SELECT user_id, role_id FROM member_roles))
       AND (user_id, author_id) NOT IN (SELECT user_id, blocked_id FROM blocks)
     GROUP BY user_id, channel_id`,
    JSON.stringify(messageIds),
    JSON.stringify([...hub.connectedUsers()]),
  );
  const byChannel = new Map<Id, Map<Id, number>>();
  for (const { user_id, channel_id, count } of rows) {
    byChannel.set(channel_id, (byChannel.get(channel_id) ?? new Map<Id, number>()).set(user_id, count));
  }
  return byChannel;
}

/** Tells the person's pages how much waits for them now: after a block, or where roles call them, or no longer. */
export function recountFor(korva: Korva, userId: Id, roles?: readonly Role[]): void {
  const { db, hub, rights } = korva;
  if (!hub.isConnected(userId)) return;
  const places = placesOf(korva, userId);
  const points = db.all<ReadState>(
    'SELECT channel_id, last_read_id FROM read_states WHERE user_id = ?',
    userId,
  );
  const posts = newPosts(korva, userId, places).map(({ id }) => id);
  const called = roles && placesCalling(korva, roles);
  const changed = [...behind(points, places), ...posts].filter((id) => !called || called.has(id));
  someAtOnce('changed counts', korva, portionsOf(changed, PORTION), (some) => {
    for (const state of countedStates(korva, userId, some)) {
      if (rights.canView(state.channel_id, userId)) sendCounts(korva, userId, state);
    }
  });
}

const placesCalling = ({ db }: Korva, roles: readonly Role[]): Set<Id> =>
  new Set(
    db
      .all<{ id: Id }>(
        `SELECT DISTINCT channel_id AS id FROM mentions WHERE target_id IN (SELECT value FROM json_each(?))`,
        JSON.stringify(roles.map((role) => role.id)),
      )
      .map(({ id }) => id),
  );

/** Tells who is called by a message, or no longer, by a change of it. */
export function recountCalled(korva: Korva, messageId: Id, channelId: Id, change: () => void): void {
  const called = () => newMentions(korva, [messageId]).get(channelId) ?? new Map<Id, number>();
  const before = called();
  change();
  const after = called();
  const changed = [...new Set([...before.keys(), ...after.keys()])].filter(
    (userId) => before.has(userId) !== after.has(userId),
  );
  if (!changed.length) return;
  someAtOnce('changed mentions', korva, portionsOf(changed, PORTION), (some) => {
    for (const userId of some) {
      const state = korva.rights.canView(channelId, userId) && readStateOf(korva, userId, channelId);
      if (state) sendCounts(korva, userId, state);
    }
  });
}

export const sendCounts = ({ hub }: Korva, userId: Id, state: ReadState): void =>
  hub.send([userId], 'unread_counts', state);
