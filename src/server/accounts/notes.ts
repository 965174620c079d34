/** What people write down about others, for themselves only. */
import { NICKNAME_MAX, NOTE_MAX } from '../../domain/limits.ts';
import type { Id, UserNote } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { columnsOf } from '../core/database.ts';
import { invalid } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { getUser } from './people.ts';

/**
 * Keeps one row for each pair of writer and person, and both ids cascade, so it goes with either
 * account. The list skips rows with both fields null, because a cleared note stays behind as such
 * a row.
 */
export const notes: Area = {
  name: 'notes',
  migrations: [
    `CREATE TABLE notes (
       owner_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       note TEXT,
       nickname TEXT,
       PRIMARY KEY (owner_id, user_id)
     );`,
  ],
  routes: [
    route('GET /api/users/@me/notes', ({ korva, user }) =>
      korva.db.all<UserNote>(
        `SELECT ${columnsOf<UserNote>({ user_id: true, note: true, nickname: true })} FROM notes
         WHERE owner_id = ? AND (note IS NOT NULL OR nickname IS NOT NULL)`,
        user.id,
      ),
    ),
    route('PUT /api/users/@me/notes/:user', ({ korva, user, params, body }): UserNote => {
      const about = getUser(korva.db, params.user).id;
      if (about === user.id) throw invalid('Kendine not ekleyemezsin.');
      // Read first because the write below replaces the whole row.
      const known = noteOn(korva, user.id, about);
      const tooLong = 'Takma ad en fazla 32 karakter olabilir.';
      // A field left out keeps its stored value, while one sent as null is cleared: with 'okuldan'
      // stored, sending only the nickname 'Cano' gives both.
      const record = {
        user_id: about,
        note: body.has('note')
          ? body.textOrNull('note', { max: NOTE_MAX, message: 'Not en fazla 256 karakter olabilir.' })
          : (known?.note ?? null),
        nickname: body.has('nickname')
          ? body.textOrNull('nickname', { max: NICKNAME_MAX, message: tooLong })
          : (known?.nickname ?? null),
      };
      korva.db.run(
        'INSERT OR REPLACE INTO notes (owner_id, user_id, note, nickname) VALUES (?, ?, ?, ?)',
        user.id,
        about,
        record.note,
        record.nickname,
      );
      // Goes to the writer's own connections alone; the person written about isn't told.
      korva.hub.send([user.id], 'user_note_update', record);
      return record;
    }),
  ],
};

/**
 * Undefined when the owner has no row about this person. A cleared row still comes back, with both
 * fields null.
 */
export const noteOn = ({ db }: Korva, ownerId: Id, userId: Id): UserNote | undefined =>
  db.get('SELECT user_id, note, nickname FROM notes WHERE owner_id = ? AND user_id = ?', ownerId, userId);
