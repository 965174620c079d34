/*
 * Stores bug reports and ideas in a table of its own through one route. Kind and message are
 * checked before the limit is taken, so a message refused for its length doesn't use up an
 * attempt.
 */
import { FEEDBACK_MAX_CHARS, FEEDBACK_MIN_CHARS } from '../../domain/limits.ts';
import { route, type Area } from '../area.ts';
import { invalid } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { now } from '../core/times.ts';

/** Bug reports and ideas, kept for whoever runs the server. */
export const feedback: Area = {
  name: 'feedback',
  migrations: [
    `CREATE TABLE feedback (
       id TEXT PRIMARY KEY,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       kind TEXT NOT NULL,
       message TEXT NOT NULL,
       app_version TEXT,
       platform TEXT,
       created_at TEXT NOT NULL
     );`,
  ],
  routes: [
    route('POST /api/feedback', ({ korva, user, body }) => {
      const kind = body.oneOf('kind', ['bug', 'idea']);
      const message = body
        .text('message', { max: FEEDBACK_MAX_CHARS, message: 'Mesaj 10–4000 karakter olmalı.' })
        .trim();
      // Counts code points after trimming: ten 🙂 are 20 UTF-16 units but ten characters here,
      // while ' 123456789 ' shrinks to nine and is refused.
      if ([...message].length < FEEDBACK_MIN_CHARS) throw invalid('Mesaj 10–4000 karakter olmalı.');
      korva.limits.take(`feedback ${user.id}`, 20, 3600);
      korva.db.insert('feedback', {
        id: newId(),
        user_id: user.id,
        kind,
        message,
        app_version: body.optionalText('app_version', { max: 64 }) ?? null,
        platform: body.optionalText('platform', { max: 64 }) ?? null,
        created_at: now(),
      });
    }),
  ],
};
