/** Removes messages together with what belongs to them. */
import type { Id } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';
import { sendForumPost } from './forum-posts.ts';
import { leaveReadPoints } from './read-states.ts';

/** Deletes messages and tells everybody who sees them or keeps them; several of a channel with one event. */
export function deleteMessages(korva: Korva, messageIds: readonly Id[]): void {
  const { db, hub, rights } = korva;
  const byChannel = new Map<Id, Id[]>();
  for (const id of messageIds) {
    const row = db.get<{ channel_id: Id }>('SELECT channel_id FROM messages WHERE id = ?', id);
    if (!row) continue;
    byChannel.set(row.channel_id, [...(byChannel.get(row.channel_id) ?? []), id]);
    const keepers = db.all<{ user_id: Id }>('SELECT user_id FROM saved_messages WHERE message_id = ?', id);
    db.run('DELETE FROM messages WHERE id = ?', id);
    hub.send(
      keepers.map((keeper) => keeper.user_id),
      'saved_delete',
      { message_id: id },
    );
  }
  for (const [channel_id, ids] of byChannel) {
    const viewers = rights.viewers(channel_id);
    if (ids.length === 1) hub.send(viewers, 'message_delete', { id: ids[0]!, channel_id });
    else hub.send(viewers, 'message_delete_bulk', { channel_id, ids });
    leaveReadPoints(korva, ids);
    if (db.get('SELECT 1 FROM forum_posts WHERE id = ?', channel_id)) sendForumPost(korva, channel_id);
  }
}
