/** Who changed what in a server. What people wrote is never recorded. */
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { AuditAction, AuditEntry, Category, Channel, Id } from '../../domain/records.ts';
import { toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { route, type Area } from '../area.ts';
import { deleteOld, every } from '../core/clock.ts';
import { columnsOf } from '../core/database.ts';
import { newId } from '../core/ids.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { listCategoryIds, listChannelIds } from './channels.ts';

/**
 * 90 days of 86,400 seconds make 7,776,000 seconds. `start` passes the number with a minus sign to
 * get the time before which entries go.
 */
const KEPT_SECONDS = 90 * 86_400;

export const auditLog: Area = {
  name: 'audit-log',
  migrations: [
    `CREATE TABLE audit_entries (
       id TEXT PRIMARY KEY,
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       actor_id TEXT NOT NULL,
       action TEXT NOT NULL,
       target_name TEXT,
       reason TEXT,
       details TEXT,
       created_at TEXT NOT NULL
     );
     CREATE INDEX audit_entries_by_server ON audit_entries (server_id, id);
     CREATE INDEX audit_entries_by_time ON audit_entries (created_at);`,
    // The channel that an entry names, for as long as not everybody may know its name.
    'ALTER TABLE audit_entries ADD COLUMN channel_id TEXT;',
  ],
  routes: [
    route('GET /api/servers/:server/audit-log', ({ korva, user, params, query }) => {
      const serverId = params.server;
      const { perms } = korva.rights.requireInServer(serverId, user.id, PERMISSIONS.VIEW_AUDIT_LOG);
      // Channels and categories share one list because `channel_id` of an entry may hold the id of
      // either. The rights are asked here, at reading time, so an entry shows up or disappears as
      // the reader gains or loses sight of the place.
      const seen = [
        ...listChannelIds(korva, serverId).filter((id) => korva.rights.canView(id, user.id)),
        ...listCategoryIds(korva, serverId).filter((id) =>
          korva.rights.canViewCategory(serverId, id, user.id),
        ),
      ];
      // A filter that is null lets all rows through. `?6` is the administrator bit: if it isn't 0,
      // the list of seen places in `?7` no longer matters. `before` takes the id of the last entry
      // of a page and asks for smaller ids, which fits the descending order. The left join keeps
      // entries whose actor has no account any more; their user columns are then null.
      const rows = korva.db.all<EntryRow>(
        `SELECT ${entryColumns} FROM audit_entries LEFT JOIN users ON users.id = actor_id AND deleted_at IS NULL
         WHERE server_id = ?1 AND (?2 IS NULL OR action = ?2) AND (?3 IS NULL OR actor_id = ?3)
           AND (?4 IS NULL OR audit_entries.id < ?4)
           AND (channel_id IS NULL OR ?6 OR channel_id IN (SELECT value FROM json_each(?7)))
         ORDER BY audit_entries.id DESC LIMIT ?5`,
        serverId,
        query.optionalText('action') ?? null,
        query.optionalText('actor') ?? null,
        query.optionalText('before') ?? null,
        query.count('limit', 50, 100),
        perms & PERMISSIONS.ADMINISTRATOR,
        JSON.stringify(seen),
      );
      return rows.map(toEntry);
    }),
  ],
  // Old entries are deleted once at the start and then every 3600 seconds, so a server that was
  // off for long doesn't wait an hour for it.
  start(korva) {
    const forgetOld = () => deleteOld(korva, 'audit_entries', 'created_at < ?', inSeconds(-KEPT_SECONDS));
    forgetOld();
    return every(3600, 'audit log', korva, forgetOld);
  },
};

interface Facts {
  /** The name of what was acted on. */
  target?: string;
  /** The channel or category that is named: only who sees it reads the entry. */
  channelId?: Id;
  reason?: string | null;
  details?: Record<string, unknown>;
}

/**
 * Callers that name a channel or category must pass its id as `channelId`. Without it the column
 * is null, and whoever may view the log can read the entry.
 */
export function audit(
  { db }: Korva,
  serverId: Id,
  actorId: Id,
  action: AuditAction,
  { target, channelId, reason, details = {} }: Facts = {},
): void {
  // What is left out is stored as null, and so are empty details: `{}` has no keys and never
  // becomes the text "{}".
  db.insert('audit_entries', {
    id: newId(),
    server_id: serverId,
    actor_id: actorId,
    action,
    target_name: target ?? null,
    reason: reason ?? null,
    details: Object.keys(details).length ? JSON.stringify(details) : null,
    created_at: now(),
    channel_id: channelId ?? null,
  });
}

/** Once a place that everybody saw is gone, no right tells any more who may read its name: then everybody may. */
export const showEntriesOf = ({ db }: Korva, { id, server_id }: Channel | Category): void =>
  void db.run(
    'UPDATE audit_entries SET channel_id = NULL WHERE server_id = ? AND channel_id = ?',
    server_id,
    id,
  );

/** The fields that a patch really changed, each with its value before and after. */
export function changedPairs<Row extends object>(
  before: Row,
  after: Row,
  fields: readonly (keyof Row & string)[],
): Record<string, [unknown, unknown]> {
  // Values are compared by identity, which suits texts, numbers and null. If the name goes from
  // "a" to "b" and the bitrate stays, the result is `{ name: ['a', 'b'] }`; if nothing changed, it
  // is `{}`.
  const changed = fields.filter((field) => before[field] !== after[field]);
  return Object.fromEntries(changed.map((field) => [field, [before[field], after[field]]]));
}

/**
 * `id` is the actor's, not the entry's, and is null where the left join found no user.
 */
interface EntryRow extends Omit<UserRow, 'id'> {
  id: Id | null;
  entry_id: Id;
  action: AuditAction;
  target_name: string | null;
  reason: string | null;
  details: string | null;
  entry_time: string;
}

/**
 * The entry's own id and time are read under other names, since `id` in the row already belongs to
 * the user.
 */
const entryColumns = `${userColumns()}, ${columnsOf<Omit<EntryRow, keyof UserRow>>({
  entry_id: 'audit_entries.id',
  action: true,
  target_name: true,
  reason: true,
  details: true,
  entry_time: 'audit_entries.created_at',
})}`;

/**
 * The null check has to come before `toUser`, which needs a real id. Putting `id` in again after
 * the spread tells the compiler that it isn't null here.
 */
const toEntry = (row: EntryRow): AuditEntry => ({
  id: row.entry_id,
  action: row.action,
  actor: row.id === null ? null : toUser({ ...row, id: row.id }),
  target_name: row.target_name,
  reason: row.reason,
  created_at: row.entry_time,
  details: row.details ? (JSON.parse(row.details) as Record<string, unknown>) : null,
});
