/** Conversations as each participant sees them. */
import type { DmChannel, Id, User } from '../../domain/records.ts';
import { toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { columnsOf } from '../core/database.ts';
import { notFound } from '../core/errors.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { unreadCounts } from '../messages/unread-counts.ts';

/**
 * What a conversation is to a participant. New: nobody has written to them yet, so they don't know of it.
 * Closed: hidden until the next message. Request: a stranger wrote, and waits to be accepted.
 */
export type ConversationState = 'new' | 'open' | 'closed' | 'request' | 'ignored';

interface ConversationRow extends Pick<DmChannel, 'id' | 'kind' | 'owner_id' | 'last_message_id'> {
  name: string;
  state: ConversationState;
  last_message_at: string | null;
}

const selectConversation = `SELECT ${columnsOf<ConversationRow>({
  id: 'channels.id',
  kind: 'channels.kind',
  name: true,
  owner_id: true,
  state: true,
  last_message_id: 'last.id',
  last_message_at: 'last.created_at',
})} FROM recipients JOIN conversations USING (channel_id) JOIN channels ON channels.id = recipients.channel_id
  LEFT JOIN messages AS last ON last.id =
    (SELECT m.id FROM messages AS m WHERE m.channel_id = channels.id ORDER BY m.created_at DESC LIMIT 1)`;

/** The open conversations and the requests, last written in first; with a person, only those that they share. */
export function conversationsOf(korva: Korva, userId: Id, otherId: Id | null = null): DmChannel[] {
  const rows = korva.db.all<ConversationRow>(
    `${selectConversation} WHERE recipients.user_id = ?1 AND state IN ('open', 'request')
       AND (?2 IS NULL OR recipients.channel_id IN (SELECT channel_id FROM recipients WHERE user_id = ?2))
     ORDER BY last_message_at DESC`,
    userId,
    otherId,
  );
  return toConversations(korva, rows, userId);
}

export function conversationFor(korva: Korva, id: Id, userId: Id): DmChannel {
  const row = korva.db.get<ConversationRow>(
    `${selectConversation} WHERE recipients.channel_id = ? AND recipients.user_id = ?`,
    id,
    userId,
  );
  if (!row) throw notFound();
  return toConversations(korva, [row], userId)[0]!;
}

/** People may have very many: what belongs to them is read for all at once. */
function toConversations(korva: Korva, rows: readonly ConversationRow[], userId: Id): DmChannel[] {
  const ids = rows.map((row) => row.id);
  const unread = unreadCounts(korva, userId, ids);
  const recipients = new Map(ids.map((id) => [id, [] as User[]]));
  const others = korva.db.all<UserRow & { channel_id: Id }>(
    `SELECT channel_id, ${userColumns()} FROM recipients JOIN users ON users.id = user_id
     WHERE channel_id IN (SELECT value FROM json_each(?)) AND user_id <> ? ORDER BY recipients.rowid`,
    JSON.stringify(ids),
    userId,
  );
  for (const row of others) recipients.get(row.channel_id)!.push(toUser(row));
  return rows.map(({ state, name, ...row }) => ({
    ...row,
    name: name || null,
    recipients: recipients.get(row.id)!,
    unread: unread.get(row.id) ?? 0,
    request: state === 'request',
  }));
}

/** Those who take part, in the order in which they came. */
export const participantsOf = ({ db }: Korva, id: Id): Id[] =>
  db
    .all<{ user_id: Id }>('SELECT user_id FROM recipients WHERE channel_id = ? ORDER BY rowid', id)
    .map((row) => row.user_id);

export const setState = ({ db }: Korva, id: Id, userId: Id, state: ConversationState): void =>
  void db.run(
    'UPDATE recipients SET state = ?, since = ? WHERE channel_id = ? AND user_id = ?',
    state,
    now(),
    id,
    userId,
  );
