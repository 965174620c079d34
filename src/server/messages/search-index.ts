/** The words of messages and of their files' names, kept so that search finds them by their beginnings. */
import { foldForSearch, WORDS } from '../../domain/fold.ts';
import type { Id } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';

// The index knows messages by number only, and keeps no text. Deleted messages leave it through the trigger,
// whatever took them away.
export const SEARCH_TABLES = `CREATE TABLE searched_messages (
    number INTEGER PRIMARY KEY,
    message_id TEXT NOT NULL UNIQUE REFERENCES messages ON DELETE CASCADE
  );
  CREATE VIRTUAL TABLE message_words USING fts5(
    words, content='', contentless_delete=1, detail=none, prefix='2 3',
    tokenize="unicode61 remove_diacritics 0 tokenchars '_'"
  );
  CREATE TRIGGER forget_words AFTER DELETE ON searched_messages BEGIN
    DELETE FROM message_words WHERE rowid = old.number;
  END;`;

/** Clearing up behind deleted messages takes up to half a second at once; merging does it in time. */
export const CLEAR_UP_LATER = `INSERT INTO message_words (message_words, rank) VALUES ('deletemerge', 0);`;

/** Letters that were not taken for words once, or not for each other. */
const LETTERS = "'*[ßƏəىيك\u0e00-\u0eff\u1000-\u109f\u1780-\u17ff\u3040-\u30ff\u3400-\u9fff]*'";
export const MESSAGES_TO_RENEW = `CREATE TABLE messages_to_renew AS
  SELECT id FROM messages WHERE content GLOB ${LETTERS}
  UNION SELECT message_id FROM attachments WHERE message_id IS NOT NULL AND filename GLOB ${LETTERS};`;

/** Takes the message's words into the index, in place of what was there. */
export function indexMessage({ db }: Korva, messageId: Id): void {
  const row = db.get<{ text: string }>(
    `SELECT content || ' ' || coalesce(
       (SELECT group_concat(filename, ' ') FROM attachments WHERE message_id = messages.id), '') AS text
     FROM messages WHERE id = ?`,
    messageId,
  );
  db.run('DELETE FROM searched_messages WHERE message_id = ?', messageId);
  const words = searchWords(row?.text ?? '');
  if (!words.length) return;
  db.run('INSERT INTO searched_messages (message_id) VALUES (?)', messageId);
  db.run(
    `INSERT INTO message_words (rowid, words)
     SELECT number, ? FROM searched_messages WHERE message_id = ?`,
    words.join(' '),
    messageId,
  );
}

/** The words of a text as search compares them. */
export const searchWords = (text: string): string[] =>
  foldForSearch(text.replace(/<(?:a?:(\w+):[0-9a-f]{32}|(?:@&|#)[0-9a-f-]{36})>/g, ' $1 ')).match(WORDS) ??
  [];
