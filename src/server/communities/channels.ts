/** Channels and categories: their records and how they are made. */
import { BITRATE } from '../../domain/limits.ts';
import type { Category, Channel, ChannelKind, Id } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { columnsOf } from '../core/database.ts';
import { notFound } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import type { Korva } from '../core/korva.ts';

/**
 * Deleting a server row takes its categories and channels along, and a forum row its posts; a
 * category row that goes only clears category_id. Overwrites have no such tie, because holder_id
 * may name a channel or a category: whoever removes a holder has to remove its overwrites as well.
 */
export const channels: Area = {
  name: 'channels',
  migrations: [
    // Conversations (kinds "dm" and "group", without a server) and forum posts are channels too.
    `CREATE TABLE categories (
       id TEXT PRIMARY KEY,
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       name TEXT NOT NULL,
       position INTEGER NOT NULL
     );
     CREATE INDEX categories_by_server ON categories (server_id);
     CREATE TABLE channels (
       id TEXT PRIMARY KEY,
       server_id TEXT REFERENCES servers ON DELETE CASCADE,
       parent_id TEXT REFERENCES channels ON DELETE CASCADE,
       name TEXT NOT NULL DEFAULT '',
       kind TEXT NOT NULL,
       topic TEXT,
       position INTEGER NOT NULL DEFAULT 0,
       category_id TEXT REFERENCES categories ON DELETE SET NULL,
       bitrate INTEGER,
       slowmode INTEGER NOT NULL DEFAULT 0
     );
     CREATE INDEX channels_by_server ON channels (server_id, kind);
     CREATE INDEX channels_by_parent ON channels (parent_id);
     CREATE TABLE overwrites (
       holder_id TEXT NOT NULL,
       kind TEXT NOT NULL,
       target_id TEXT NOT NULL,
       allow INTEGER NOT NULL,
       deny INTEGER NOT NULL,
       PRIMARY KEY (holder_id, target_id)
     );`,
  ],
};

/**
 * The row as stored: NULL stands for a bitrate or parent that a Channel record leaves out, and
 * overwrites live in their own table.
 */
type ChannelRow = Omit<Channel, 'overwrites' | 'bitrate' | 'parent_id'> & {
  bitrate: number | null;
  parent_id: Id | null;
};

/**
 * Ends at FROM, so that callers add their own WHERE. For a forum, the inner query first takes the
 * newest message of each post and only these are compared: posts last written in at 10:00 and
 * 10:05 give the message of 10:05. A channel without messages gets NULL.
 */
const selectChannel = `SELECT ${columnsOf<ChannelRow>({
  id: true,
  server_id: true,
  name: true,
  kind: true,
  topic: true,
  position: true,
  category_id: true,
  bitrate: true,
  slowmode: true,
  parent_id: true,
  // A forum's newest message is the newest of any of its posts.
  last_message_id: `CASE kind WHEN 'forum'
    THEN (SELECT m.id FROM channels AS post JOIN messages AS m ON m.id =
            (SELECT id FROM messages WHERE channel_id = post.id ORDER BY created_at DESC LIMIT 1)
          WHERE post.parent_id = channels.id ORDER BY m.created_at DESC LIMIT 1)
    ELSE (SELECT m.id FROM messages AS m WHERE m.channel_id = channels.id ORDER BY m.created_at DESC LIMIT 1)
  END`,
})} FROM channels`;

/**
 * A forum post has no overwrites of its own and shows those of its forum, hence parent_id before
 * id. Spreading false adds nothing, so a null bitrate or parent_id is missing from the record
 * instead of being null.
 */
function toChannel(korva: Korva, { bitrate, parent_id, ...row }: ChannelRow): Channel {
  return {
    ...row,
    overwrites: korva.rights.overwritesOf(row.server_id, parent_id ?? row.id),
    ...(bitrate !== null && { bitrate }),
    ...(parent_id !== null && { parent_id }),
  };
}

/** The server's channels in their order, without forum posts. */
export const listChannels = (korva: Korva, serverId: Id): Channel[] =>
  korva.db
    .all<ChannelRow>(
      `${selectChannel} WHERE server_id = ? AND +parent_id IS NULL ORDER BY position, id`,
      serverId,
    )
    .map((row) => toChannel(korva, row));

/**
 * The plus before parent_id keeps SQLite from choosing channels_by_parent, where NULL matches the
 * channels of every server; the index by server stays in use. Posts may be left out for
 * deleteServer, since deleteChannels takes them along with their forum.
 */
export const listChannelIds = ({ db }: Korva, serverId: Id): Id[] =>
  db
    .all<{ id: Id }>('SELECT id FROM channels WHERE server_id = ? AND +parent_id IS NULL', serverId)
    .map((row) => row.id);

export const listCategoryIds = ({ db }: Korva, serverId: Id): Id[] =>
  db.all<{ id: Id }>('SELECT id FROM categories WHERE server_id = ?', serverId).map((row) => row.id);

/**
 * The channels among these that the person sees. Each comes with the `place` whose rights hold there: forums have
 * thousands of posts.
 */
export function seenIds({ rights }: Korva, userId: Id, channels: readonly { id: Id; place: Id }[]): Id[] {
  // Rights are asked once for each place: 3000 posts from two forums cost two checks. Removing the
  // entry just visited doesn't disturb the loop over a Set.
  const places = new Set(channels.map(({ place }) => place));
  for (const place of places) if (!rights.canView(place, userId)) places.delete(place);
  return channels.filter(({ place }) => places.has(place)).map(({ id }) => id);
}

/** False for a deleted channel too, whose messages are still going. */
export const isChannel = ({ db }: Korva, channelId: Id): boolean =>
  db.get("SELECT 1 FROM channels WHERE id = ? AND kind <> 'deleted'", channelId) !== undefined;

/** A server's channel or forum post. */
export function getChannel(korva: Korva, channelId: Id): Channel {
  // Conversations have no server and deleted channels have lost theirs, so both end in the same
  // error as an unknown id.
  const row = korva.db.get<ChannelRow>(`${selectChannel} WHERE id = ? AND server_id IS NOT NULL`, channelId);
  if (!row) throw notFound('Kanal bulunamadı.');
  return toChannel(korva, row);
}

type CategoryRow = Omit<Category, 'overwrites'>;

const selectCategory = `SELECT ${columnsOf<CategoryRow>({
  id: true,
  server_id: true,
  name: true,
  position: true,
})} FROM categories`;

export const listCategories = (korva: Korva, serverId: Id): Category[] =>
  korva.db
    .all<CategoryRow>(`${selectCategory} WHERE server_id = ? ORDER BY position, id`, serverId)
    .map((row) => ({ ...row, overwrites: korva.rights.overwritesOf(serverId, row.id) }));

export function getCategory(korva: Korva, categoryId: Id): Category {
  const row = korva.db.get<CategoryRow>(`${selectCategory} WHERE id = ?`, categoryId);
  if (!row) throw notFound('Kategori bulunamadı.');
  return { ...row, overwrites: korva.rights.overwritesOf(row.server_id, categoryId) };
}

/** Makes a category, last in its list. */
export function createCategory({ db }: Korva, serverId: Id, name: string): Category {
  // One more than the highest position, so gaps stay: 0, 1, 4 gives 5. Without categories max is
  // NULL and coalesce gives 0; an aggregate yields a row even then, which is why the result is
  // never undefined.
  const { next } = db.get<{ next: number }>(
    'SELECT coalesce(max(position) + 1, 0) AS next FROM categories WHERE server_id = ?',
    serverId,
  )!;
  const category = { id: newId(), server_id: serverId, name, position: next };
  db.insert('categories', category);
  return { ...category, overwrites: [] };
}

/** Makes a channel, last in its list, with the overwrites of its category. */
export function createChannel(
  korva: Korva,
  serverId: Id,
  name: string,
  kind: Exclude<ChannelKind, 'forum_post'>,
  categoryId: Id | null,
): Channel {
  const { db } = korva;
  const id = newId();
  // Counted over the whole server and not for each category; posts don't count.
  const { next } = db.get<{ next: number }>(
    'SELECT coalesce(max(position) + 1, 0) AS next FROM channels WHERE server_id = ? AND +parent_id IS NULL',
    serverId,
  )!;
  db.insert('channels', {
    id,
    server_id: serverId,
    name,
    kind,
    position: next,
    category_id: categoryId,
    bitrate: kind === 'voice' ? BITRATE.default : null,
  });
  // Needs the row inserted above, since the query finds the category through it, and comes before
  // the channel is read back with its overwrites. Without a category the join matches nothing.
  takeCategorysOverwrites(korva, [id]);
  return getChannel(korva, id);
}

/** To be called for channels without any of their own. */
export const takeCategorysOverwrites = ({ db }: Korva, channelIds: readonly Id[]): void =>
  void db.run(
    `INSERT INTO overwrites SELECT channels.id, overwrites.kind, target_id, allow, deny
     FROM channels JOIN overwrites ON holder_id = category_id WHERE channels.id IN (SELECT value FROM json_each(?))`,
    JSON.stringify(channelIds),
  );
