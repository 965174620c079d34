/** Messages of every text-like channel: their records, and how they are written. */
import { MAX_FILES_PER_MESSAGE, MESSAGE_MAX_LENGTH, QUOTE_LENGTH } from '../../domain/limits.ts';
import type {
  CrosspostSource,
  ForwardInfo,
  Id,
  Message,
  Poll,
  PollDraft,
  ReplyRef,
  Server,
  User,
} from '../../domain/records.ts';
import type { NewMessage } from '../../domain/frames.ts';
import { fillWelcomeMessage } from '../../domain/welcome-message.ts';
import { toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import { wakeConversation } from '../conversations/welcome.ts';
import { columnsOf } from '../core/database.ts';
import { invalid, notFound } from '../core/errors.ts';
import { isSeen } from '../core/names.ts';
import { newId } from '../core/ids.ts';
import { nextTime } from '../core/times.ts';
import { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { readNonce } from '../core/once.ts';
import { attachmentsOf, copyAttachments, takeUploads } from '../files/attachments.ts';
import { sendForumActivity } from './forum-posts.ts';
import { MENTIONS_BY_TARGET, MENTIONS_TABLE, storeMentions } from './mentions.ts';
import { createPoll, pollByVoter, pollOf, readPollDraft } from './polls.ts';
import { reactionsOf } from './reactions.ts';
import { markOwn, markRead } from './read-states.ts';
import { indexMessage } from './search-index.ts';
import { newMentions } from './unread-counts.ts';
import { requireWriting } from './writing.ts';

const TOO_LONG = 'Mesaj çok uzun.';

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
       crosspost TEXT,
       nonce TEXT
     );
     CREATE UNIQUE INDEX messages_by_time ON messages (channel_id, created_at);
     CREATE UNIQUE INDEX messages_by_nonce ON messages (author_id, channel_id, nonce) WHERE nonce IS NOT NULL;
     CREATE INDEX messages_by_author ON messages (author_id, created_at);
     CREATE INDEX pinned_messages ON messages (channel_id, pinned_at) WHERE pinned_at IS NOT NULL;
     ${MENTIONS_TABLE}`,
    'CREATE INDEX crossposts ON messages (id) WHERE crosspost IS NOT NULL;',
    MENTIONS_BY_TARGET,
    // With the kind, somebody's messages are counted without reading them.
    `DROP INDEX messages_by_author;
     CREATE INDEX messages_by_author ON messages (author_id, created_at, kind);`,
  ],
  routes: [
    // Pages try failed messages again hours later, also when the server has started anew.
    route('POST /api/channels/:channel/messages', sendMessage, { keepsNonces: true }),
  ],
};

function sendMessage({ korva, user, params, body }: Call<'POST /api/channels/:channel/messages'>): Message {
  const channelId = params.channel;
  const nonce = readNonce(body);
  const sent = korva.db.get<{ id: Id }>(
    'SELECT id FROM messages WHERE author_id = ? AND channel_id = ? AND nonce = ?',
    user.id,
    channelId,
    nonce,
  );
  if (sent) return getMessage(korva, sent.id, user.id);
  requireWriting(korva, channelId, user);
  const content = readContent(korva, body);
  const attachmentIds = body.has('attachment_ids') ? body.ids('attachment_ids', MAX_FILES_PER_MESSAGE) : [];
  const poll = body.raw('poll') ? readPollDraft(new Fields(body.raw('poll'))) : undefined;
  if (!isSeen(content) && !attachmentIds.length && !poll) throw invalid('Boş mesaj gönderilemez.');
  return postMessage(korva, {
    channelId,
    author: user,
    // So that quotes, notices and searches know a poll by its question.
    content: content || (poll?.question ?? ''),
    replyToId: body.has('reply_to_id') ? body.idOrNull('reply_to_id') : null,
    attachmentIds,
    poll,
    nonce,
  });
}

/** What somebody writes. As on the page, names and emoji count as they are seen, not as the longer tokens they become. */
export function readContent({ db }: Korva, body: Fields, field = 'content'): string {
  const content = body.text(field, { max: 10 * MESSAGE_MAX_LENGTH, message: TOO_LONG });
  if (content.length <= MESSAGE_MAX_LENGTH) return content;
  const ids = JSON.stringify([...content.matchAll(NAME_TOKEN)].map(([, id]) => id));
  const names = db.all<{ id: Id; name: string }>(
    `SELECT id, name FROM roles WHERE deleted = 0 AND id IN (SELECT value FROM json_each(?1))
     UNION ALL SELECT id, name FROM channels WHERE id IN (SELECT value FROM json_each(?1))`,
    ids,
  );
  const byId = new Map(names.map(({ id, name }) => [id, name]));
  const seen = content
    .replace(/<a?(:\w{2,32}:)[0-9a-f]{32}>/g, '$1')
    .replace(NAME_TOKEN, (_, id: Id) => `@${byId.get(id) ?? 'silinmiş rol'}`);
  if (Array.from(seen).length > MESSAGE_MAX_LENGTH) throw invalid(TOO_LONG);
  return content;
}

const NAME_TOKEN = /<(?:@&|#)([0-9a-f-]{36})>/g;

interface Draft {
  channelId: Id;
  author: User;
  content: string;
  kind?: Message['kind'];
  replyToId?: Id | null;
  /** Files that the author uploaded for this channel. */
  attachmentIds?: readonly Id[];
  /** A message whose files this one shows too. */
  filesOf?: Id;
  poll?: PollDraft;
  /** The sender's own mark of the message. */
  nonce?: string | null;
  forwarded?: ForwardInfo;
  crosspost?: CrosspostSource;
  /** Its author isn't in the channel. */
  isSentOn?: boolean;
  /** For events that must reach people before the message itself does. */
  beforeSent?: (message: Message) => void;
}

/** Stores a message and sends it to everybody who sees the channel. Whether the author may write is asked before. */
export function postMessage(korva: Korva, draft: Draft): Message {
  const { db, hub, rights } = korva;
  const { channelId, author, content } = draft;
  const id = newId();
  const last = db.get<{ created_at: string }>(
    'SELECT created_at FROM messages WHERE channel_id = ? ORDER BY created_at DESC LIMIT 1',
    channelId,
  );
  db.insert('messages', {
    id,
    channel_id: channelId,
    author_id: author.id,
    content,
    created_at: nextTime(last?.created_at),
    kind: draft.kind ?? 'default',
    reply_to_id: draft.replyToId ?? null,
    forwarded: draft.forwarded ? JSON.stringify(draft.forwarded) : null,
    crosspost: draft.crosspost ? JSON.stringify(draft.crosspost) : null,
    nonce: draft.nonce ?? null,
  });
  if (draft.attachmentIds?.length) takeUploads(korva, id, channelId, author.id, draft.attachmentIds);
  if (draft.filesOf) copyAttachments(korva, draft.filesOf, id);
  if (draft.poll) createPoll(korva, id, author.id, draft.poll);
  storeMentions(korva, id, channelId, content);
  indexMessage(korva, id);
  if (draft.isSentOn) markOwn(korva, author.id, channelId, id);
  else markRead(korva, author.id, channelId, id);

  // Nobody has reacted or voted yet.
  const message = getMessage(korva, id, null);
  wakeConversation(korva, channelId, author.id);
  sendForumActivity(korva, message);
  draft.beforeSent?.(message);
  const news: NewMessage = draft.isSentOn ? { ...message, sent_on: true } : message;
  const called = content.includes('<@&') && newMentions(korva, [id]).get(channelId);
  const newsForCalled: NewMessage = { ...news, calls_role: true };
  hub.send(rights.viewers(channelId), 'message_create', (userId) =>
    called && called.has(userId) ? newsForCalled : news,
  );
  return message;
}

/** Shows everybody in the channel what has become of a message. */
export function sendMessageUpdate(korva: Korva, messageId: Id): void {
  const message = getMessage(korva, messageId, null);
  const viewers = korva.rights.viewers(message.channel_id);
  // Pages keep their own marks on reactions, but take a poll's marks as they come.
  const { poll } = message;
  if (!poll) return korva.hub.send(viewers, 'message_update', message);
  const pollFor = pollByVoter(korva, messageId, poll);
  const updates = new Map<Poll, Message>();
  korva.hub.send(viewers, 'message_update', (userId) => {
    const own = pollFor(userId);
    const update = updates.get(own) ?? { ...message, poll: own };
    updates.set(own, update);
    return update;
  });
}

/** Tells a server's welcome channel, if it has one, who joined. */
export function postJoinMessage(korva: Korva, server: Server, user: User): void {
  if (!server.system_channel_id) return;
  const content = fillWelcomeMessage(server.welcome_message ?? '', {
    user: user.display_name,
    server: server.name,
    members: server.member_count ?? 0,
  });
  postMessage(korva, { channelId: server.system_channel_id, author: user, content, kind: 'join' });
}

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

const selectMessage = `SELECT ${userColumns()}, ${columnsOf<Omit<MessageRow, keyof UserRow>>({
  message_id: 'messages.id',
  channel_id: true,
  content: true,
  created_at: 'messages.created_at',
  edited_at: true,
  kind: true,
  reply_to_id: true,
  pinned_at: true,
  published_at: true,
  forwarded: true,
  crosspost: true,
})} FROM messages JOIN users ON users.id = author_id`;

/** The message as this person sees it: what is marked as theirs differs between people. With null, as nobody's. */
export function getMessage(korva: Korva, messageId: Id, userId: Id | null): Message {
  const row = korva.db.get<MessageRow>(`${selectMessage} WHERE messages.id = ?`, messageId);
  if (!row) throw notFound('Mesaj bulunamadı.');
  const poll = pollOf(korva, messageId, userId);
  return {
    id: messageId,
    channel_id: row.channel_id,
    author: toUser(row),
    content: row.content,
    created_at: row.created_at,
    edited_at: row.edited_at,
    kind: row.kind,
    reply_to_id: row.reply_to_id,
    reply_to: row.reply_to_id ? replyRef(korva, row.reply_to_id, row.channel_id) : null,
    attachments: attachmentsOf(korva, messageId),
    reactions: reactionsOf(korva, messageId, userId),
    pinned: row.pinned_at !== null,
    ...(poll && { poll }),
    ...(row.forwarded && { forwarded: JSON.parse(row.forwarded) as ForwardInfo }),
    ...(row.crosspost && { crosspost: JSON.parse(row.crosspost) as CrosspostSource }),
    ...(row.published_at && { published_at: row.published_at }),
  };
}

/** Only messages of the same channel are quoted: others may be hidden from those who read this one. */
function replyRef(korva: Korva, messageId: Id, channelId: Id): ReplyRef | null {
  const row = korva.db.get<MessageRow>(
    `${selectMessage} WHERE messages.id = ? AND channel_id = ?`,
    messageId,
    channelId,
  );
  if (!row) return null;
  const content = Array.from(row.content.slice(0, 2 * QUOTE_LENGTH))
    .slice(0, QUOTE_LENGTH)
    .join('');
  return {
    id: messageId,
    author: toUser(row),
    content,
    has_attachments: attachmentsOf(korva, messageId).length > 0,
  };
}
