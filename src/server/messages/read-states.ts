/** How far each person has read each channel. */
import type { ReadyChannel, ReadyPost } from '../../domain/frames.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { DmChannel, Id, ReadState, Time } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { inPieces, portionsOf, someAtOnce } from '../core/clock.ts';
import { columnsOf } from '../core/database.ts';
import { notFound } from '../core/errors.ts';
import { timeOf } from '../core/ids.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { requireMessage } from './message-places.ts';
import {
  newPosts,
  behind,
  countedStates,
  readStateOf,
  newestIn,
  type PlaceRow,
  placesOf,
  PORTION,
  sendCounts,
} from './unread-counts.ts';

export const readStates: Area = {
  name: 'read-states',
  migrations: [
    // `last_read_at` is what counts: the message of `last_read_id` may be gone.
    `CREATE TABLE read_states (
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       channel_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       last_read_id TEXT NOT NULL,
       last_read_at TEXT NOT NULL,
       PRIMARY KEY (user_id, channel_id)
     ) WITHOUT ROWID;
     CREATE INDEX read_states_by_message ON read_states (last_read_id);`,
    // Without it the end of a channel looks through everybody's points.
    'CREATE INDEX read_states_by_channel ON read_states (channel_id);',
  ],
  routes: [
    route('POST /api/channels/:channel/ack', acknowledge),
    route('POST /api/channels/:channel/unread', markUnread),
    route('POST /api/servers/:server/ack', acknowledgeServer),
  ],
  ready(korva, user, { dms = [] }) {
    const places = placesOf(korva, user.id);
    beginMissing(korva, user.id, places);
    const posts = newPosts(korva, user.id, places);
    return {
      read_states: readStatesOf(korva, user.id, places, posts, dms),
      channels: places
        .filter(({ kind }) => kind !== 'voice')
        .map(({ kind, ...place }) => ({ ...place, forum: kind === 'forum' })),
      voice_channels: places.filter(({ kind }) => kind === 'voice').map(({ kind: _kind, ...place }) => place),
      posts,
    };
  },
};

/**
 * Channels that were made while somebody was away: all that was written there is new to them. If the server ended before
 * it told who came to see a channel, only what has been written since.
 */
function beginMissing(korva: Korva, userId: Id, places: readonly ReadyChannel[]): void {
  const known = korva.db.all<{ id: Id }>(
    'SELECT channel_id AS id FROM read_states WHERE user_id = ?',
    userId,
  );
  const knownIds = new Set(known.map((row) => row.id));
  for (const { id, server_id } of places) {
    if (knownIds.has(id)) continue;
    const { joined_at } = korva.db.get<{ joined_at: Time }>(
      'SELECT joined_at FROM members WHERE server_id = ? AND user_id = ?',
      server_id,
      userId,
    )!;
    const { shown } = korva.db.get<{ shown: Time }>(
      "SELECT coalesce(max(since), '') AS shown FROM untold_channels WHERE channel_id = ?",
      id,
    )!;
    const [since] = [timeOf(id), joined_at, shown].toSorted().reverse();
    setFirstPoints(korva, [userId], [id], since);
  }
}

/** Counts only where something can be new: most of many channels are read. Conversations come counted. */
function readStatesOf(
  korva: Korva,
  userId: Id,
  places: readonly PlaceRow[],
  posts: readonly ReadyPost[],
  dms: readonly DmChannel[],
): ReadState[] {
  const { db, rights } = korva;
  const states = db
    .all<ReadState>(
      `SELECT channel_id, last_read_id, last_read_at, 0 AS unread_count, 0 AS mention_count
       FROM read_states WHERE user_id = ?`,
      userId,
    )
    .filter((state) => rights.canView(state.channel_id, userId));
  const counted = countedStates(korva, userId, [...behind(states, places), ...posts.map(({ id }) => id)]);
  const isCounted = new Set(counted.map((state) => state.channel_id));
  const conversations = new Map(dms.map(({ id, unread }) => [id, unread]));
  const others = states.filter(({ channel_id }) => !isCounted.has(channel_id));
  return [
    ...counted,
    ...others.map((state) => ({ ...state, unread_count: conversations.get(state.channel_id) ?? 0 })),
  ];
}

/** Moves the read point to this message. In a forum it stands in one of the posts, which are all read up to there. */
export function markRead(korva: Korva, userId: Id, channelId: Id, messageId: Id): void {
  korva.db.run(
    `INSERT INTO read_states SELECT ?1, ?2, id, created_at FROM messages WHERE id = ?3
       AND (channel_id = ?2 OR channel_id IN (SELECT id FROM channels WHERE parent_id = ?2))
     ON CONFLICT DO UPDATE SET last_read_id = excluded.last_read_id, last_read_at = excluded.last_read_at
       WHERE excluded.last_read_at > last_read_at`,
    userId,
    channelId,
    messageId,
  );
  dropPostPoints(korva, [userId], [channelId]);
}

/** Posts are read as far as their forum from now on, unless somebody has read further in them. */
function dropPostPoints({ db }: Korva, userIds: readonly Id[], channelIds: readonly Id[]): void {
  const forums = db.all<{ id: Id }>(
    `SELECT DISTINCT parent_id AS id FROM channels WHERE parent_id IN (SELECT value FROM json_each(?))`,
    JSON.stringify(channelIds),
  );
  for (const { id } of forums) {
    db.run(
      `DELETE FROM read_states WHERE (user_id, channel_id) IN (
         SELECT forum.user_id, post.channel_id FROM json_each(?1) AS reader
           CROSS JOIN read_states AS forum ON forum.user_id = reader.value AND forum.channel_id = ?2
           CROSS JOIN read_states AS post ON post.user_id = reader.value
             AND post.last_read_at <= forum.last_read_at
           CROSS JOIN channels ON channels.id = post.channel_id AND parent_id = ?2)`,
      JSON.stringify(userIds),
      id,
    );
  }
}

/** A message of somebody's own that came into a channel without them: nothing new, but no sign of reading either. */
export function markOwn(korva: Korva, authorId: Id, channelId: Id, messageId: Id): void {
  const isRead = readStateOf(korva, authorId, channelId)?.unread_count === 0;
  if (isRead) markRead(korva, authorId, channelId, messageId);
}

function acknowledge({ korva, user, params, body }: Call<'POST /api/channels/:channel/ack'>): void {
  const channelId = params.channel;
  korva.rights.requireInChannel(channelId, user.id, PERMISSIONS.VIEW_CHANNEL);
  const messageId = body.id('message_id');
  // The message may be deleted by now: then all that stood before it was read.
  const last = korva.db.get<{ id: Id }>(
    'SELECT id FROM messages WHERE channel_id = ? AND id <= ? ORDER BY created_at DESC LIMIT 1',
    channelId,
    messageId,
  );
  markRead(korva, user.id, channelId, last?.id ?? messageId);
  const state = readStateOf(korva, user.id, channelId);
  if (!state) return;
  // The event clears all marks of the channel, so it must not overtake what is still unread.
  if (state.unread_count) sendCounts(korva, user.id, state);
  else korva.hub.send([user.id], 'read_state', state);
}

function markUnread({ korva, user, params, body }: Call<'POST /api/channels/:channel/unread'>): ReadState {
  const { db, hub } = korva;
  const { channel_id, created_at } = requireMessage(korva, body.id('message_id'), user.id);
  if (channel_id !== params.channel) throw notFound('Mesaj bulunamadı.');
  const previous = db.get<{ id: Id; created_at: string }>(
    'SELECT id, created_at FROM messages WHERE channel_id = ? AND created_at < ? ORDER BY created_at DESC LIMIT 1',
    channel_id,
    created_at,
  );
  db.run(
    'INSERT OR REPLACE INTO read_states VALUES (?, ?, ?, ?)',
    user.id,
    channel_id,
    previous?.id ?? '0',
    previous?.created_at ?? justBefore(created_at),
  );
  const post = db.get<ReadyPost>(
    `SELECT ${columnsOf<ReadyPost>({ id: true, server_id: true, forum_id: 'parent_id', name: true })}
     FROM channels WHERE id = ? AND parent_id IS NOT NULL`,
    channel_id,
  );
  const state = { ...readStateOf(korva, user.id, channel_id)!, unread: true };
  hub.send([user.id], 'read_state', { ...state, ...(post && { post }) });
  return state;
}

const justBefore = (time: string): string => new Date(Date.parse(time) - 1).toISOString();

function acknowledgeServer({ korva, user, params }: Call<'POST /api/servers/:server/ack'>): {
  read_states: ReadState[];
} {
  const { db, hub, rights } = korva;
  rights.requireInServer(params.server, user.id);
  const places = placesOf(korva, user.id).filter((place) => place.server_id === params.server);
  const points = db.all<ReadState>(
    'SELECT channel_id, last_read_id FROM read_states WHERE user_id = ?',
    user.id,
  );
  const forums = new Set(newPosts(korva, user.id, places).map((post) => post.forum_id));
  const states = setFirstPoints(korva, [user.id], [...behind(points, places), ...forums]);
  for (const state of states) hub.send([user.id], 'read_state', state);
  return { read_states: states };
}

/**
 * Moves the read points that stood on deleted messages to what is the newest before them: pages take a channel
 * whose newest message isn't the last one read for unread.
 */
export function leaveReadPoints(korva: Korva, deletedIds: readonly Id[]): void {
  const { db } = korva;
  const left = db.all<Omit<LeftPoint, 'last_read_at'>>(
    `SELECT DISTINCT channel_id, last_read_id AS deleted FROM read_states CROSS JOIN channels ON channels.id = channel_id
     WHERE last_read_id IN (SELECT value FROM json_each(?)) AND kind NOT IN ('deleted', 'forum')`,
    JSON.stringify(deletedIds),
  );
  const points = left.map(({ channel_id, deleted }): LeftPoint => {
    const sql = 'SELECT last_read_at FROM read_states WHERE last_read_id = ? AND channel_id = ? LIMIT 1';
    return { channel_id, deleted, ...db.get<Pick<LeftPoint, 'last_read_at'>>(sql, deleted, channel_id)! };
  });
  const crowded = points.filter((point) => leavePoint(korva, point));
  if (!crowded.length) return;
  /** Thousands may have read the last message before it was deleted. */
  function* others(): Generator<() => void, void> {
    for (const point of crowded) {
      let isLeft = true;
      while (isLeft) yield () => void (isLeft = leavePoint(korva, point));
    }
  }
  db.afterCommit(() => void inPieces('left read points', korva, others(), (work) => work()));
}

interface LeftPoint {
  channel_id: Id;
  /** The message on which people's points stand. */
  deleted: Id;
  last_read_at: Time;
}

/** Moves some of the points; true when there may be more. */
function leavePoint({ db, hub }: Korva, { channel_id, deleted, last_read_at }: LeftPoint): boolean {
  const readers = db
    .all<{ id: Id }>(
      `SELECT user_id AS id FROM read_states WHERE last_read_id = ? AND channel_id = ? LIMIT ${PORTION}`,
      deleted,
      channel_id,
    )
    .map((row) => row.id);
  const { newest, last_read_id } = db.get<{ newest: Id | null; last_read_id: Id }>(
    `SELECT ${newestIn('?1')} AS newest, coalesce(${newestIn('?1', '?2')}, '0') AS last_read_id`,
    channel_id,
    last_read_at,
  )!;
  db.run(
    `UPDATE read_states SET last_read_id = ?1
     WHERE (user_id, channel_id) IN (SELECT value, ?2 FROM json_each(?3))`,
    last_read_id,
    channel_id,
    JSON.stringify(readers),
  );
  const state = { channel_id, last_read_id, last_read_at, mention_count: 0, unread_count: 0 };
  if ((newest ?? '0') === last_read_id) hub.send(readers, 'read_state', state);
  return readers.length === PORTION;
}

/** Tells those for whom the deleted messages were all that was new: their pages show the channel as unread. */
export function clearLeftMarks({ db, hub }: Korva, channelId: Id, deletedAt: Time): void {
  const readers = db.all<ReadState & { user_id: Id }>(
    // A post that somebody has never opened is as new to them as its forum says.
    `SELECT user_id, ?1 AS channel_id, last_read_id, last_read_at, 0 AS unread_count, 0 AS mention_count
     FROM read_states AS point WHERE user_id IN (SELECT value FROM json_each(?3))
       AND channel_id IN (?1, (SELECT parent_id FROM channels WHERE id = ?1)) AND last_read_at < ?2
       AND last_read_at >= coalesce((SELECT created_at FROM messages WHERE id = ${newestIn('?1')}), '')
       AND (channel_id = ?1
         OR NOT EXISTS (SELECT 1 FROM read_states WHERE user_id = point.user_id AND channel_id = ?1))`,
    channelId,
    deletedAt,
    JSON.stringify([...hub.connectedUsers()]),
  );
  for (const { user_id, ...state } of readers) hub.send([user_id], 'read_state', state);
}

/**
 * Counts everything that was written so far as read, in every channel of the server that the person sees: without
 * a read state a channel would never show as unread.
 */
export function startReading(korva: Korva, userId: Id, serverId: Id): void {
  // The last message may be a little ahead of the clock.
  const since = inSeconds(0.01);
  const channels = korva.db
    .all<{ id: Id }>('SELECT id FROM channels WHERE server_id = ? AND +parent_id IS NULL', serverId)
    .map(({ id }) => id)
    .filter((id) => korva.rights.canView(id, userId));
  someAtOnce('first read points', korva, portionsOf(channels, PORTION), (some) => {
    for (const state of setFirstPoints(korva, [userId], some, since)) {
      korva.hub.send([userId], 'read_state', state);
    }
  });
}

/** Forgets how far somebody who has left a server had read. */
export function stopReading(korva: Korva, userId: Id, serverId: Id): void {
  const channels = korva.db.all<{ id: Id }>('SELECT id FROM channels WHERE server_id = ?', serverId);
  const forget = (some: readonly { id: Id }[]) => {
    // They may have come back meanwhile.
    if (korva.rights.isMember(serverId, userId)) return;
    korva.db.run(
      'DELETE FROM read_states WHERE user_id = ? AND channel_id IN (SELECT value FROM json_each(?))',
      userId,
      JSON.stringify(some.map(({ id }) => id)),
    );
  };
  someAtOnce('left read states', korva, portionsOf(channels, PORTION), forget);
}

/** Counts what a channel held at that time, or holds now, as read for these people. Their pages hear of it. */
export function startReadingChannel(korva: Korva, userIds: readonly Id[], channelId: Id, since?: Time): void {
  if (!userIds.length) return;
  const [state] = setFirstPoints(korva, userIds, [channelId], since);
  if (state) korva.hub.send(userIds, 'read_state', state);
}

/**
 * Counts what the channels held at that time, or hold now, as read for these people, if they hadn't read more. Gives
 * the read states, which are the same for all of them.
 */
export function setFirstPoints(
  korva: Korva,
  userIds: readonly Id[],
  channelIds: readonly Id[],
  since?: Time,
): ReadState[] {
  const states = korva.db.all<ReadState>(
    `SELECT channel.value AS channel_id, coalesce(newest.id, '0') AS last_read_id,
       coalesce(newest.created_at, ?3) AS last_read_at, 0 AS unread_count, 0 AS mention_count
     FROM json_each(?1) AS channel LEFT JOIN messages AS newest ON newest.id = ${newestIn('channel.value', '?2')}`,
    JSON.stringify(channelIds),
    since ?? '9',
    // The next message may come within the same millisecond.
    justBefore(since && since < now() ? since : now()),
  );
  korva.db.run(
    `INSERT INTO read_states
     SELECT reader.value, state.value ->> 'channel_id', state.value ->> 'last_read_id', state.value ->> 'last_read_at'
     FROM json_each(?1) AS reader, json_each(?2) AS state WHERE true
     ON CONFLICT DO UPDATE SET last_read_id = excluded.last_read_id, last_read_at = excluded.last_read_at
       WHERE excluded.last_read_at > last_read_at`,
    JSON.stringify(userIds),
    JSON.stringify(states),
  );
  dropPostPoints(korva, userIds, channelIds);
  return states;
}
