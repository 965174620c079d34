/** Servers: their record, and the changes that whoever manages one makes to it. */
import {
  AFK_TIMEOUTS,
  SERVER_DESCRIPTION_MAX,
  SERVER_NAME_MAX,
  WELCOME_MESSAGE_MAX,
} from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, Server } from '../../domain/records.ts';
import { readArtId } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import { columnsOf, type Value } from '../core/database.ts';
import { invalid, notFound } from '../core/errors.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';
import { refreshVoiceRights } from '../voice/voice-states.ts';
import { audit, changedPairs } from './audit-log.ts';

export const servers: Area = {
  name: 'servers',
  migrations: [
    `CREATE TABLE facts (name TEXT PRIMARY KEY, value TEXT NOT NULL);
     CREATE TABLE servers (
       id TEXT PRIMARY KEY,
       name TEXT NOT NULL,
       icon TEXT,
       icon_color TEXT NOT NULL,
       banner TEXT,
       description TEXT,
       owner_id TEXT NOT NULL REFERENCES users,
       afk_channel_id TEXT,
       afk_timeout INTEGER NOT NULL DEFAULT 900,
       system_channel_id TEXT,
       welcome_message TEXT,
       entry_sounds INTEGER NOT NULL DEFAULT 1,
       retention_days INTEGER NOT NULL DEFAULT 0,
       created_at TEXT NOT NULL
     );`,
    // Gone for everybody, while what belonged to it still goes.
    'ALTER TABLE servers ADD COLUMN deleted INTEGER NOT NULL DEFAULT 0;',
  ],
  routes: [
    route('PATCH /api/servers/:server', changeServer),
    route('DELETE /api/servers/:server/banner', ({ korva, user, params }) => {
      korva.rights.requireInServer(params.server, user.id, PERMISSIONS.MANAGE_SERVER);
      return changeBanner(korva, params.server, user.id, null);
    }),
  ],
  // Deleted servers are left out here as in `getServer`: the row stays, with `deleted` no longer
  // 0.
  ready: (korva, user) => ({ servers: serversOf(korva, user.id) }),
};

/** The user's servers in the order in which they joined. */
export const serversOf = ({ db }: Korva, userId: Id): Server[] =>
  db
    .all<ServerRow>(
      `${selectServer} JOIN members ON server_id = servers.id WHERE user_id = ? AND deleted = 0 ORDER BY joined_at, servers.id`,
      userId,
    )
    .map(toServer);

/**
 * An unknown server and a deleted one fail alike, so callers get a server or an exception, never
 * null.
 */
export function getServer({ db }: Korva, serverId: Id): Server {
  const row = db.get<ServerRow>(`${selectServer} WHERE servers.id = ? AND deleted = 0`, serverId);
  if (!row) throw notFound();
  return toServer(row);
}

/**
 * The row as the database gives it, where `entry_sounds` is a number; `toServer` makes it a
 * boolean.
 */
type ServerRow = Omit<Server, 'entry_sounds'> & { entry_sounds: number };

/**
 * Both queries start with this text. `serversOf` joins `members` to it, so `id` names its table,
 * and the count reads `members` under the alias `m` to stay apart from that join: it counts
 * everybody in the server, not just the joined row.
 */
const selectServer = `SELECT ${columnsOf<ServerRow>({
  id: 'servers.id',
  name: true,
  icon: true,
  icon_color: true,
  banner: true,
  description: true,
  owner_id: true,
  afk_channel_id: true,
  afk_timeout: true,
  system_channel_id: true,
  welcome_message: true,
  entry_sounds: true,
  member_count: '(SELECT count(*) FROM members AS m WHERE m.server_id = servers.id)',
})} FROM servers`;

const toServer = (row: ServerRow): Server => ({ ...row, entry_sounds: row.entry_sounds === 1 });

/** Stores the change and shows it to the members. */
export function updateServer(korva: Korva, serverId: Id, patch: Record<string, Value>): Server {
  // Checks no rights, so callers must have done that. The server is read again after the write, so
  // the members and the caller get what is stored, with a current `member_count`.
  korva.db.update('servers', serverId, patch);
  const server = getServer(korva, serverId);
  korva.hub.send(korva.rights.members(serverId), 'server_update', server);
  return server;
}

/**
 * Leaves the check of rights to its caller as well. A null banner removes it and is logged as
 * such.
 */
export function changeBanner(korva: Korva, serverId: Id, userId: Id, banner: Id | null): Server {
  audit(korva, serverId, userId, 'server_update', { details: { banner } });
  return updateServer(korva, serverId, { banner });
}

/**
 * Only fields present in the body enter the patch; absent ones keep their value, while null is a
 * value of its own and clears a channel. All fields are read before the single write, so one
 * refused field means that none is stored.
 */
function changeServer({ korva, user, params, body }: Call<'PATCH /api/servers/:server'>): Server {
  const serverId = params.server;
  korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_SERVER);
  const patch: Record<string, Value> = {};
  // Read before the write, since both the channel check and the audit entry compare with it.
  const before = getServer(korva, serverId);
  /** One that they see, or that was chosen before by somebody who does. */
  const channelOf = (field: 'system_channel_id' | 'afk_channel_id', kind: 'text' | 'voice'): Id | null => {
    const id = body.idOrNull(field);
    const sql = 'SELECT 1 FROM channels WHERE id = ? AND server_id = ? AND kind = ?';
    // An unchanged id passes unchecked. If the stored channel is hidden from this manager, a form
    // that sends it back along with a new name can still be saved; picking another hidden channel
    // fails.
    if (!id || id === before[field]) return id;
    // The query ties the id to this server and to the kind, so a voice channel can't become the
    // system channel, nor can a channel of another server.
    const isThere = korva.db.get(sql, id, serverId, kind) && korva.rights.canView(id, user.id);
    if (!isThere) throw invalid('Bu kanal artık yok.');
    return id;
  };
  if (body.has('name'))
    patch.name = readName(body, 'name', SERVER_NAME_MAX, 'Sunucu adı 1–100 karakter olmalı.');
  if (body.has('icon')) patch.icon = readArtId(body, 'icon');
  if (body.has('description')) {
    patch.description = body.textOrNull('description', {
      max: SERVER_DESCRIPTION_MAX,
      message: 'Açıklama en fazla 300 karakter olabilir.',
    });
  }
  if (body.has('entry_sounds')) patch.entry_sounds = Number(body.flag('entry_sounds'));
  if (body.has('system_channel_id')) patch.system_channel_id = channelOf('system_channel_id', 'text');
  if (body.has('welcome_message')) {
    patch.welcome_message = body.textOrNull('welcome_message', {
      max: WELCOME_MESSAGE_MAX,
      message: 'Karşılama mesajı en fazla 300 karakter olabilir.',
    });
  }
  if (body.has('afk_channel_id')) patch.afk_channel_id = channelOf('afk_channel_id', 'voice');
  if (body.has('afk_timeout')) patch.afk_timeout = body.oneOf('afk_timeout', AFK_TIMEOUTS);

  const after = updateServer(korva, serverId, patch);
  // Compares the stored values, so sending the same AFK channel again, or only a new timeout,
  // refreshes nothing.
  if (before.afk_channel_id !== after.afk_channel_id) refreshVoiceRights(korva, serverId, true);
  const details: Record<string, unknown> = changedPairs(before, after, ['name']);
  // The icon is logged with its new value only, null if it was removed.
  if (before.icon !== after.icon) details.icon = after.icon;
  audit(korva, serverId, user.id, 'server_update', { details });
  return after;
}
