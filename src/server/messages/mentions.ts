/** Who is mentioned in a message: people by "@" and their user name, roles by their token. */
import { mentionsIn } from '../../domain/mentions.ts';
import type { Id } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';

export const MENTIONS_TABLE = `CREATE TABLE mentions (
    message_id TEXT NOT NULL REFERENCES messages ON DELETE CASCADE,
    /* A user or a role. */
    target_id TEXT NOT NULL,
    PRIMARY KEY (message_id, target_id)
  ) WITHOUT ROWID;`;

/** Mentions are looked for by whom they call: among a million messages there are few of them. */
export const MENTIONS_BY_TARGET = `
  ALTER TABLE mentions ADD COLUMN channel_id TEXT NOT NULL DEFAULT '';
  ALTER TABLE mentions ADD COLUMN created_at TEXT NOT NULL DEFAULT '';
  UPDATE mentions SET (channel_id, created_at) =
    (SELECT channel_id, created_at FROM messages WHERE messages.id = message_id);
  CREATE INDEX mentions_by_target ON mentions (target_id, channel_id, created_at);`;

/** For a query over the table `mentions` with a user's id as `?1`: whether it is this user who is called. */
export const CALLS_USER = `target_id IN (SELECT ?1 UNION ALL SELECT role_id FROM member_roles WHERE user_id = ?1)`;

/** For a query over messages with a user's id as `?1`: whether somebody else wrote one, whom they haven't blocked. */
export const BY_OTHERS = `author_id <> ?1
  AND author_id NOT IN (SELECT blocked_id FROM blocks WHERE blocks.user_id = ?1)`;

/** Remembers whom the message mentions, in place of what was remembered before. */
export function storeMentions({ db }: Korva, messageId: Id, channelId: Id, content: string): void {
  db.run('DELETE FROM mentions WHERE message_id = ?', messageId);
  if (!content.includes('@')) return;
  const names = mentionsIn(
    content,
    (username) => db.get('SELECT 1 FROM users WHERE username = ?', username) !== undefined,
  );
  db.run(
    `INSERT INTO mentions (message_id, target_id, channel_id, created_at)
     SELECT messages.id, target.id, channel_id, created_at FROM messages,
       (SELECT id FROM users WHERE username IN (SELECT value FROM json_each(?2))
        UNION SELECT id FROM roles WHERE mentionable = 1 AND deleted = 0 AND id IN (SELECT value FROM json_each(?3))
          AND server_id = (SELECT server_id FROM channels WHERE id = ?4)) AS target
     WHERE messages.id = ?1`,
    messageId,
    JSON.stringify(names),
    JSON.stringify([...content.matchAll(/<@&([0-9a-f-]{36})>/g)].map((match) => match[1])),
    channelId,
  );
}
