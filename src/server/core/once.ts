/**
 * What was made is told again to whoever asks again because the answer was lost (browsers do so by themselves too), and
 * nothing is made twice. Stored with what was made: the server may have been killed before it could answer.
 *
 * Other answers get lost too. A message keeps its nonce for as long as it is there. What only sets or deletes something
 * may be done twice. New tokens and recovery codes leave the old ones good until they have arrived. And pages send again
 * what they report by themselves, such as what was read.
 */
import type { Id } from '../../domain/records.ts';
import type { Area } from '../area.ts';
import { deleteOld, every } from './clock.ts';
import { inSeconds, now } from './times.ts';
import type { Fields } from './input.ts';
import type { Korva } from './korva.ts';
import { seal, unseal } from './secrets.ts';

const KEPT_SECONDS = 600;

export const onceOnly: Area = {
  name: 'once-only',
  migrations: [
    `CREATE TABLE kept_answers (request TEXT PRIMARY KEY, answer TEXT NOT NULL, created_at TEXT NOT NULL);
     CREATE INDEX kept_answers_by_age ON kept_answers (created_at);`,
  ],
  start: (korva) =>
    every(60, 'kept answers', korva, () =>
      deleteOld(korva, 'kept_answers', 'created_at <= ?', inSeconds(-KEPT_SECONDS)),
    ),
};

/** The sender's own mark of what is to be made: the same for as long as nobody has answered. */
export const readNonce = (body: Fields): string | null =>
  body.optionalText('nonce', { min: 1, max: 64 }) ?? null;

/** Does what somebody asks for with a nonce, or gives the answer to the same request from before. */
export function once(korva: Korva, userId: Id, words: string, work: () => unknown): unknown {
  const { db, key } = korva;
  const request = `${userId} ${words}`;
  const kept = db.get<{ answer: string }>(
    'SELECT answer FROM kept_answers WHERE request = ? AND created_at > ?',
    request,
    inSeconds(-KEPT_SECONDS),
  );
  const known = kept && unseal(key, kept.answer);
  if (known) return JSON.parse(known);
  const answer = work();
  // Sealed, as a new bot's answer holds its token, of which only a hash is stored elsewhere.
  const sealed = seal(key, JSON.stringify(answer ?? null));
  db.run('INSERT OR REPLACE INTO kept_answers VALUES (?, ?, ?)', request, sealed, now());
  return answer;
}
