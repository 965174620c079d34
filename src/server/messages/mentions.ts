/** Who is mentioned in a message: people by "@" and their user name, roles by their token. */
import type { Id } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';

export const MENTIONS_TABLE = `CREATE TABLE mentions (
    message_id TEXT NOT NULL REFERENCES messages ON DELETE CASCADE,
    /* A user or a role. */
    target_id TEXT NOT NULL,
    PRIMARY KEY (message_id, target_id)
  ) WITHOUT ROWID;`;

/** For a query with the tables `messages` and a user's id as `?1`: whether the message mentions that user. */
export const MENTIONS_USER = `EXISTS (SELECT 1 FROM mentions WHERE message_id = messages.id AND
  (target_id = ?1 OR target_id IN (SELECT role_id FROM member_roles WHERE user_id = ?1)))`;

/** Likewise: whether somebody else wrote the message, whom that user hasn't blocked. */
export const BY_OTHERS = `author_id <> ?1
  AND author_id NOT IN (SELECT blocked_id FROM blocks WHERE blocks.user_id = ?1)`;

/** Remembers whom the message mentions, in place of what was remembered before. */
export function storeMentions({ db }: Korva, messageId: Id, channelId: Id, content: string): void {
  db.run('DELETE FROM mentions WHERE message_id = ?', messageId);
  if (!content.includes('@')) return;
  db.run(
    `INSERT INTO mentions SELECT ?1, id FROM users WHERE username IN (SELECT value FROM json_each(?2))
     UNION SELECT ?1, id FROM roles WHERE mentionable = 1 AND id IN (SELECT value FROM json_each(?3))
       AND server_id = (SELECT server_id FROM channels WHERE id = ?4)`,
    messageId,
    JSON.stringify(mentionedNames(content)),
    JSON.stringify([...content.matchAll(/<@&([0-9a-f-]{36})>/g)].map((match) => match[1])),
    channelId,
  );
}

/**
 * Every name that may be meant: "@ali.can" mentions "ali.can" and "ali", since a name ends wherever a word ends.
 */
export function mentionedNames(content: string): string[] {
  const names = new Set<string>();
  for (const match of content.matchAll(/(?<=^|\s)@([a-z0-9._]{2,})/gi)) {
    const run = match[1]!;
    const after = content[match.index + match[0].length] ?? '';
    for (let length = 2; length <= Math.min(run.length, 32); length++) {
      const next = length < run.length ? run[length]! : after;
      if (/\w/.test(run[length - 1]!) !== /\w/.test(next)) names.add(run.slice(0, length).toLowerCase());
    }
  }
  return [...names];
}
