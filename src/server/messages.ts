/** Messages of every text-like channel: reading and writing them. */
import { PERMISSIONS } from '../domain/permissions.ts';
import type { Id, Message, ReplyRef, Server, User } from '../domain/records.ts';
import { route, type Area, type Call } from './area.ts';
import { invalid, notFound } from './errors.ts';
import { newId } from './ids.ts';
import type { Korva } from './korva.ts';
import { toUser, userColumns, type UserRow } from './people.ts';
import { markRead } from './read-states.ts';

const PAGE_SIZE = 50;
/** Names turn into longer tokens after they were typed, so more is let through than the page lets people type. */
const CONTENT_MAX = 20_000;

/**
 * The unique index on channel and created_at makes an insert fail when two messages of a channel
 * share a time; nextTime picks times that avoid this. Paging relies on it too, as a time then
 * stands for exactly one message in its channel.
 */
export const messages: Area = {
  name: 'messages',
  migrations: [
    `CREATE TABLE messages (
       id TEXT PRIMARY KEY,
       channel_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       author_id TEXT NOT NULL REFERENCES users,
       content TEXT NOT NULL,
       created_at TEXT NOT NULL,
       edited_at TEXT,
       kind TEXT NOT NULL DEFAULT 'default',
       reply_to_id TEXT,
       pinned_at TEXT,
       published_at TEXT,
       forwarded TEXT,
       crosspost TEXT
     );
     CREATE UNIQUE INDEX messages_by_time ON messages (channel_id, created_at);
     CREATE INDEX messages_by_author ON messages (author_id, created_at);`,
  ],
  routes: [
    route('GET /api/channels/:channel/messages', listMessages),
    route('POST /api/channels/:channel/messages', ({ korva, user, params, body }) => {
      korva.rights.requireInChannel(params.channel!, user.id, PERMISSIONS.SEND_MESSAGES);
      const content = body.text('content', { max: CONTENT_MAX });
      // Trimming serves the check alone: a text of nothing but spaces is refused, any other is
      // passed on untrimmed.
      if (!content.trim()) throw invalid('Boş mesaj gönderilemez.');
      return postMessage(korva, {
        channelId: params.channel!,
        author: user,
        content,
        replyToId: body.has('reply_to_id') ? body.idOrNull('reply_to_id') : null,
      });
    }),
  ],
};

interface Draft {
  channelId: Id;
  author: User;
  content: string;
  kind?: Message['kind'];
  replyToId?: Id | null;
}

/** Stores a message and sends it to everybody who sees the channel. */
export function postMessage(korva: Korva, draft: Draft): Message {
  // Rights and blank content are not looked at here, so a caller has to settle them first, as the
  // POST route does. A join message may therefore have no text.
  const { db, hub, rights } = korva;
  const id = newId();
  db.insert('messages', {
    id,
    channel_id: draft.channelId,
    author_id: draft.author.id,
    content: draft.content,
    created_at: nextTime(korva, draft.channelId),
    kind: draft.kind ?? 'default',
    reply_to_id: draft.replyToId ?? null,
  });
  markRead(korva, draft.author.id, draft.channelId, id);
  // The message goes out as a function of the user id, so that it can be built for each viewer.
  // The row must be stored by now, because getMessage reads it back from the database.
  hub.send(rights.viewers(draft.channelId), 'message_create', (userId) => getMessage(korva, id, userId));
  return getMessage(korva, id, draft.author.id);
}

/** Tells a server's welcome channel, if it has one, who joined. */
export function postJoinMessage(korva: Korva, server: Server, user: User): void {
  if (!server.system_channel_id) return;
  const values: Record<string, string> = {
    kullanıcı: user.display_name,
    kullanici: user.display_name,
    user: user.display_name,
    sunucu: server.name,
    server: server.name,
    sunucu_adı: server.name,
    üye_sayısı: String(server.member_count),
    uye_sayisi: String(server.member_count),
    members: String(server.member_count),
  };
  // Unknown words stay as typed: for a user shown as Ada, "Hi {user}, {x}" becomes "Hi Ada, {x}".
  // Object.hasOwn keeps inherited names such as {constructor} from matching. Because a function
  // supplies the replacement, a "$&" in a display name is plain text, and a name containing
  // {server} is not filled in again.
  const content = (server.welcome_message ?? '').replace(/\{([^{}]+)\}/g, (token, word: string) =>
    Object.hasOwn(values, word) ? values[word]! : token,
  );
  postMessage(korva, { channelId: server.system_channel_id, author: user, content, kind: 'join' });
}

/** Times rise strictly within a channel, so that they order its messages. */
function nextTime({ db }: Korva, channelId: Id): string {
  const last = db.get<{ created_at: string }>(
    'SELECT created_at FROM messages WHERE channel_id = ? ORDER BY created_at DESC LIMIT 1',
    channelId,
  );
  // If the last message is at 12:00:00.500 and the clock shows that moment or an earlier one, the
  // new message gets 12:00:00.501. In an empty channel the clock alone decides. toISOString writes
  // UTC at a fixed width, so comparing the stored texts in SQL compares the times.
  return new Date(Math.max(Date.now(), last ? Date.parse(last.created_at) + 1 : 0)).toISOString();
}

/**
 * One joined row holds a message and its author. The message's id is called message_id to stay
 * apart from the author's columns, which toUser reads from the same row.
 */
type MessageRow = UserRow & {
  message_id: Id;
  channel_id: Id;
  content: string;
  created_at: string;
  edited_at: string | null;
  kind: Message['kind'];
  reply_to_id: Id | null;
  pinned_at: string | null;
  published_at: string | null;
  forwarded: string | null;
  crosspost: string | null;
};

const selectMessage = `SELECT messages.id AS message_id, channel_id, content, messages.created_at, edited_at, kind,
  reply_to_id, pinned_at, published_at, forwarded, crosspost, ${userColumns()}
  FROM messages JOIN users ON users.id = author_id`;

/** The message as this person sees it: what is marked as theirs differs between people. */
export function getMessage(korva: Korva, messageId: Id, userId: Id): Message {
  const row = korva.db.get<MessageRow>(`${selectMessage} WHERE messages.id = ?`, messageId);
  if (!row) throw notFound();
  return toMessage(korva, row, userId);
}

function toMessage(korva: Korva, row: MessageRow, _userId: Id): Message {
  return {
    id: row.message_id,
    channel_id: row.channel_id,
    author: toUser(row),
    content: row.content,
    created_at: row.created_at,
    edited_at: row.edited_at,
    kind: row.kind,
    reply_to_id: row.reply_to_id,
    reply_to: row.reply_to_id ? replyRef(korva, row.reply_to_id) : null,
    attachments: [],
    reactions: [],
    pinned: row.pinned_at !== null,
  };
}

function replyRef({ db }: Korva, messageId: Id): ReplyRef | null {
  const row = db.get<MessageRow>(`${selectMessage} WHERE messages.id = ?`, messageId);
  // reply_to_id has no foreign key, so it can outlive the message it names. The reply then keeps
  // the id while reply_to is null.
  if (!row) return null;
  // Cuts to 200 whole characters without splitting a surrogate pair. A character takes at most two
  // UTF-16 units, so the first 400 units always hold enough, and long texts need not be spread out
  // in full. Should the cut at 400 halve a pair, that half comes after the first 200 characters
  // and is dropped.
  const content = Array.from(row.content.slice(0, 400)).slice(0, 200).join('');
  return { id: messageId, author: toUser(row), content, has_attachments: false };
}

function listMessages({ korva, user, params, query }: Call): Message[] {
  const channelId = params.channel!;
  korva.rights.requireInChannel(channelId, user.id, PERMISSIONS.VIEW_CHANNEL);
  const limit = Math.min(Math.max(Number(query.raw('limit')) || PAGE_SIZE, 1), 100);
  // Pages are cut by time, so an id from the query is first turned into its created_at. An id from
  // another channel counts as not found.
  const timeOf = (id: Id): string => {
    const row = korva.db.get<{ created_at: string }>(
      'SELECT created_at FROM messages WHERE id = ? AND channel_id = ?',
      id,
      channelId,
    );
    if (!row) throw notFound('Mesaj bulunamadı.');
    return row.created_at;
  };
  // Reads newest first so that LIMIT keeps the messages closest to the time, then reverses them,
  // as pages run from oldest to newest.
  const before = (time: string, count: number) =>
    korva.db
      .all<MessageRow>(
        `${selectMessage} WHERE channel_id = ? AND messages.created_at < ?
         ORDER BY messages.created_at DESC LIMIT ?`,
        channelId,
        time,
        count,
      )
      .toReversed();
  const from = (comparison: '>' | '>=', time: string, count: number) =>
    korva.db.all<MessageRow>(
      `${selectMessage} WHERE channel_id = ? AND messages.created_at ${comparison} ?
       ORDER BY messages.created_at LIMIT ?`,
      channelId,
      time,
      count,
    );
  const page = (): MessageRow[] => {
    if (query.has('around')) {
      const time = timeOf(query.id('around'));
      // With limit 50 this gives 25 earlier messages, then the message itself and 24 later ones.
      // With limit 1, half is 0 and just the message is left.
      const half = Math.floor(limit / 2);
      return [...before(time, half), ...from('>=', time, limit - half)];
    }
    if (query.has('after')) return from('>', timeOf(query.id('after')), limit);
    // Without a starting point the page ends at the newest message: "9" sorts after every stored
    // time as text, since those begin with a year such as 2024.
    return before(query.has('before') ? timeOf(query.id('before')) : '9', limit);
  };
  return page().map((row) => toMessage(korva, row, user.id));
}
