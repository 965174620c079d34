/** How far each person has read each channel. */
import type { Id } from '../domain/records.ts';
import type { Area } from './area.ts';
import { now } from './ids.ts';
import type { Korva } from './korva.ts';

export const readStates: Area = {
  name: 'read-states',
  migrations: [
    `CREATE TABLE read_states (
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       channel_id TEXT NOT NULL REFERENCES channels ON DELETE CASCADE,
       last_read_id TEXT NOT NULL,
       last_read_at TEXT,
       PRIMARY KEY (user_id, channel_id)
     );`,
  ],
};

/** Moves the read point to this message. */
export function markRead({ db }: Korva, userId: Id, channelId: Id, messageId: Id): void {
  db.run(
    `INSERT INTO read_states SELECT ?1, ?2, id, created_at FROM messages WHERE id = ?3
     ON CONFLICT DO UPDATE SET last_read_id = excluded.last_read_id, last_read_at = excluded.last_read_at`,
    userId,
    channelId,
    messageId,
  );
}

/** Counts everything written so far as read: without a read state a channel would never show as unread. */
export function startReading({ db }: Korva, userId: Id, serverId: Id): void {
  db.run(
    `INSERT OR IGNORE INTO read_states SELECT ?1, id, coalesce(
       (SELECT m.id FROM messages AS m WHERE m.channel_id = channels.id ORDER BY m.created_at DESC LIMIT 1), '0'), ?2
     FROM channels WHERE server_id = ?3 AND parent_id IS NULL`,
    userId,
    now(),
    serverId,
  );
}
