/** Removes messages together with what belongs to them. */
import type { Id, Time } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { inPieces, portionsOf, someAtOnce } from '../core/clock.ts';
import type { Korva } from '../core/korva.ts';
import { sendForumPost } from './forum-posts.ts';
import { clearLeftMarks, leaveReadPoints } from './read-states.ts';
import { newMentions } from './unread-counts.ts';

const PORTION = 100;

export const deleting: Area = {
  name: 'deleting',
  migrations: [
    // Messages whose turn to go is still to come: a server that ends before goes on with them when it starts.
    'CREATE TABLE doomed_messages (message_id TEXT PRIMARY KEY REFERENCES messages ON DELETE CASCADE) WITHOUT ROWID;',
  ],
  start(korva) {
    const left = korva.db.all<{ message_id: Id }>('SELECT message_id FROM doomed_messages');
    const ids = left.map((row) => row.message_id);
    void inPieces(HISTORY, korva, portionsOf(ids, PORTION), (some) => deleteMessages(korva, some));
    return () => {};
  },
};

const HISTORY = 'deleted history';

/** Deletes what somebody wrote in days, which may be thousands of messages: then little by little. */
export function deleteHistory(korva: Korva, messageIds: readonly Id[]): void {
  const later = JSON.stringify(messageIds.slice(PORTION));
  korva.db.run('INSERT OR IGNORE INTO doomed_messages SELECT value FROM json_each(?)', later);
  someAtOnce(HISTORY, korva, portionsOf(messageIds, PORTION), (ids) => deleteMessages(korva, ids));
}

/** Deletes messages and tells everybody who sees them or keeps them; several of a channel with one event. */
export function deleteMessages(korva: Korva, messageIds: readonly Id[]): void {
  const { db, hub, rights } = korva;
  const messages = db.all<{ id: Id; channel_id: Id; created_at: Time }>(
    `SELECT id, channel_id, created_at FROM messages WHERE id IN (SELECT value FROM json_each(?))
     ORDER BY created_at`,
    JSON.stringify(messageIds),
  );
  const saved = db.all<{ user_id: Id; message_id: Id }>(
    'SELECT user_id, message_id FROM saved_messages WHERE message_id IN (SELECT value FROM json_each(?))',
    JSON.stringify(messageIds),
  );
  const mentioned = newMentions(korva, messageIds);
  db.run('DELETE FROM messages WHERE id IN (SELECT value FROM json_each(?))', JSON.stringify(messageIds));
  for (const { user_id, message_id } of saved) hub.send([user_id], 'saved_delete', { message_id });
  for (const channel_id of new Set(messages.map((message) => message.channel_id))) {
    const deleted = messages.filter((message) => message.channel_id === channel_id);
    const ids = deleted.map(({ id }) => id);
    const viewers = rights.viewers(channel_id);
    const forReader = withMentions(mentioned.get(channel_id));
    if (ids.length === 1) hub.send(viewers, 'message_delete', forReader({ id: ids[0]!, channel_id }));
    else hub.send(viewers, 'message_delete_bulk', forReader({ channel_id, ids }));
    leaveReadPoints(korva, ids);
    clearLeftMarks(korva, channel_id, deleted.at(-1)!.created_at);
    const isPost = db.get('SELECT 1 FROM channels WHERE id = ? AND parent_id IS NOT NULL', channel_id);
    if (isPost) sendForumPost(korva, channel_id);
  }
}

const withMentions =
  (counts: ReadonlyMap<Id, number> | undefined) =>
  <Frame extends object>(frame: Frame) =>
  (userId: Id): Frame & { mentions?: number } => {
    const mentions = counts?.get(userId);
    return mentions ? { ...frame, mentions } : frame;
  };
