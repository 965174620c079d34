/** A server's rules, and who has accepted them. */
import { RULES_MAX, RULES_MESSAGE_MAX, RULE_TEXT_MAX } from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, ServerRules, Time, User } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { forbidden, invalid } from '../core/errors.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';

/**
 * The two tables don't depend on each other: both refer to the server only. Saving or clearing the
 * rules leaves `accepted_rules` as it is, so whoever accepted once still counts as having accepted
 * after an edit.
 */
export const rules: Area = {
  name: 'rules',
  migrations: [
    `CREATE TABLE rules (
       server_id TEXT PRIMARY KEY REFERENCES servers ON DELETE CASCADE,
       message TEXT,
       rules TEXT NOT NULL,
       required INTEGER NOT NULL
     );
     CREATE TABLE accepted_rules (
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       accepted_at TEXT NOT NULL,
       PRIMARY KEY (server_id, user_id)
     );`,
  ],
  routes: [
    route('GET /api/servers/:server/rules', ({ korva, user, params }) => {
      korva.rights.requireInServer(params.server, user.id);
      return {
        rules: findRules(korva, params.server),
        accepted_at: rulesAcceptedAt(korva, params.server, user.id),
      };
    }),
    route('PUT /api/servers/:server/rules', ({ korva, user, params, body }) => {
      const serverId = params.server;
      korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_SERVER);
      // Everything is read and checked before the first write, so a refused rule leaves the stored
      // ones in place. Rules are trimmed here so that one made of spaces becomes '' and fails the
      // check below.
      const stored: ServerRules = {
        message: body.textOrNull('message', {
          max: RULES_MESSAGE_MAX,
          message: 'Karşılama metni en fazla 1000 karakter olabilir.',
        }),
        rules: body
          .texts(
            'rules',
            { max: RULE_TEXT_MAX, message: 'En çok 20 kural olabilir; her biri en fazla 300 karakter.' },
            RULES_MAX,
          )
          .map((rule) => rule.trim()),
        required: body.flag('required'),
      };
      if (stored.rules.includes('')) throw invalid('Boş kural kaydedilemez.');
      // Having no row is how "no rules" is stored. With message null and rules [], even `required:
      // true` is dropped: members are sent null and `requireAcceptedRules` holds nobody up.
      const isEmpty = stored.message === null && !stored.rules.length;
      // `server_id` is the primary key, so the old row has to go before a new one can be inserted.
      korva.db.run('DELETE FROM rules WHERE server_id = ?', serverId);
      if (!isEmpty) {
        korva.db.insert('rules', {
          server_id: serverId,
          message: stored.message,
          rules: JSON.stringify(stored.rules),
          required: Number(stored.required),
        });
      }
      const left = isEmpty ? null : stored;
      korva.hub.send(korva.rights.members(serverId), 'server_rules_update', {
        server_id: serverId,
        rules: left,
      });
      return left;
    }),
    route('POST /api/servers/:server/rules/accept', ({ korva, user, params }) => {
      const serverId = params.server;
      korva.rights.requireInServer(serverId, user.id);
      return { accepted_at: acceptRules(korva, serverId, user.id) };
    }),
  ],
};

export function findRules({ db }: Korva, serverId: Id): ServerRules | null {
  const row = db.get<{ message: string | null; rules: string; required: number }>(
    'SELECT message, rules, required FROM rules WHERE server_id = ?',
    serverId,
  );
  // The table keeps the list as JSON text and the flag as 0 or 1; callers get an array and a
  // boolean.
  return row ? { ...row, rules: JSON.parse(row.rules) as string[], required: row.required === 1 } : null;
}

export function acceptRules(korva: Korva, serverId: Id, userId: Id): Time {
  // Accepting twice keeps the first time: the primary key makes the second insert a no-op, and the
  // read below returns what is stored rather than this call's `now()`. A row exists either way,
  // hence the `!`. The event goes out on a repeat too.
  korva.db.run('INSERT OR IGNORE INTO accepted_rules VALUES (?, ?, ?)', serverId, userId, now());
  const accepted_at = rulesAcceptedAt(korva, serverId, userId)!;
  korva.hub.send([userId], 'rules_accepted', { server_id: serverId, accepted_at });
  return accepted_at;
}

export const rulesAcceptedAt = ({ db }: Korva, serverId: Id, userId: Id): Time | null =>
  db.get<{ accepted_at: Time }>(
    'SELECT accepted_at FROM accepted_rules WHERE server_id = ? AND user_id = ?',
    serverId,
    userId,
  )?.accepted_at ?? null;

/**
 * Throws unless this person may write as far as the rules go. Missing or optional rules pass
 * without a look at the acceptance.
 */
export function requireAcceptedRules(korva: Korva, serverId: Id, user: User): void {
  // Bots can't read rules: whoever added them answers for them.
  if (user.bot || !findRules(korva, serverId)?.required) return;
  if (!rulesAcceptedAt(korva, serverId, user.id)) {
    throw forbidden('Yazmak için önce sunucunun kurallarını kabul et.');
  }
}
