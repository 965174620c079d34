/** Invites: codes that let people into a server. */
import { DEFAULT_INVITE_AGE, INVITE_AGES, INVITE_USES } from '../../domain/limits.ts';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, Invite, InvitePreview, Server, User } from '../../domain/records.ts';
import { requirePerson, toUser, userColumns, type UserRow } from '../accounts/people.ts';
import { seenPresence } from '../accounts/presence.ts';
import { openRoute, route, type Area, type Call } from '../area.ts';
import { deleteOld, every } from '../core/clock.ts';
import { columnsOf } from '../core/database.ts';
import { forbidden, notFound } from '../core/errors.ts';
import { inSeconds, now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { newCode } from '../core/secrets.ts';
import { audit } from './audit-log.ts';
import { isBanned } from './bans.ts';
import { joinServer } from './joining.ts';
import { getServer } from './servers.ts';

/**
 * Makes, lists, previews, redeems and deletes the codes that bring people into a server. Reads go
 * through `selectInvite`, which leaves out expired and used-up rows, so a dead code gets the same
 * answer as one that never existed. Both joining routes end in `accept`, which counts the use and
 * hands the person on to `joinServer`. Beside the routes, `start` keeps two timers: one clears out
 * expired rows, the other tells connected people when the address in their links has changed.
 */
export const invites: Area = {
  name: 'invites',
  migrations: [
    `CREATE TABLE invites (
       code TEXT PRIMARY KEY,
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       inviter_id TEXT NOT NULL,
       uses INTEGER NOT NULL DEFAULT 0,
       max_uses INTEGER NOT NULL,
       max_age INTEGER NOT NULL,
       expires_at TEXT,
       created_at TEXT NOT NULL
     );
     CREATE INDEX invites_by_server ON invites (server_id);`,
  ],
  ready: ({ address }) => ({ address: address() }),
  routes: [
    route('POST /api/servers/:server/invites', makeInvite),
    route('GET /api/servers/:server/invites', ({ korva, user, params }) => {
      const { perms } = korva.rights.requireInServer(params.server, user.id);
      // Becomes 1 or 0 in the query. With 1, `(? OR inviter_id = ?)` holds for every row of the
      // server; with 0, only the member's own invites are left.
      const seesAll = (perms & PERMISSIONS.MANAGE_SERVER) !== 0;
      return korva.db
        .all<InviteRow>(
          `${selectInvite} AND server_id = ? AND (? OR inviter_id = ?)
             ORDER BY invites.created_at DESC LIMIT 1000`,
          now(),
          params.server,
          Number(seesAll),
          user.id,
        )
        .map(toInvite);
    }),
    openRoute('GET /api/invites/:code', ({ korva, params }): InvitePreview => {
      const { server_id: serverId } = requireInvite(korva, params.code);
      const { id, name, icon, icon_color, banner, description, member_count } = getServer(korva, serverId);
      const online = korva.rights.members(serverId).filter((userId) => seenPresence(korva, userId).online);
      return {
        server: { id, name, icon, icon_color, banner, description },
        member_count: member_count!,
        online_count: online.length,
      };
    }),
    route('POST /api/invites/:code', ({ korva, user, params }) => accept(korva, params.code, user)),
    route('POST /api/servers/join', ({ korva, user, body }) => accept(korva, body.id('invite_code'), user)),
    route('DELETE /api/invites/:code', ({ korva, user, params }) => {
      // The stored `code` is used from here on, as the one in the path may be in small letters. An
      // expired invite can't be deleted by hand: it is not found, and the timer removes it.
      const { code, server_id: serverId, inviter_id } = requireInvite(korva, params.code);
      if (inviter_id !== user.id) korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_SERVER);
      korva.db.run('DELETE FROM invites WHERE code = ?', code);
      audit(korva, serverId, user.id, 'invite_delete', { target: code });
    }),
  ],
  start(korva) {
    // The address at the start is what later ones are compared with, so nothing is sent until it
    // differs.
    let known = korva.address();
    const stops = [
      every(3600, 'invites', korva, () => deleteOld(korva, 'invites', 'expires_at <= ?', now())),
      // Laptops change networks, and a computer that has just started may not have any yet.
      every(10, 'address in invites', korva, () => {
        const address = korva.address();
        if (address === known) return;
        known = address;
        korva.hub.send(korva.hub.connectedUsers(), 'address_update', { address });
      }),
    ];
    return () => stops.forEach((stop) => stop());
  },
};

/**
 * The user columns are those of the inviter. The LEFT JOIN finds nobody once that account is
 * deleted: then `id` is null, and so are the other user columns, whatever their types say.
 */
interface InviteRow extends Omit<UserRow, 'id'> {
  id: Id | null;
  code: string;
  server_id: Id;
  inviter_id: Id;
  uses: number;
  /**
   * 0 means without limit.
   */
  max_uses: number;
  /**
   * Null means that it never expires.
   */
  expires_at: string | null;
}

/** The valid ones; the first value is the time now. */
const selectInvite = `SELECT ${userColumns()}, ${columnsOf<Omit<InviteRow, keyof UserRow>>({
  code: true,
  server_id: true,
  inviter_id: true,
  uses: true,
  max_uses: true,
  expires_at: true,
})} FROM invites LEFT JOIN users ON users.id = inviter_id AND deleted_at IS NULL
  WHERE (expires_at IS NULL OR expires_at > ?) AND (max_uses = 0 OR uses < max_uses)`;

/**
 * Without an inviter the spread adds nothing, so the field is missing rather than null.
 */
const toInvite = ({ id, code, uses, max_uses, expires_at, ...row }: InviteRow): Invite => ({
  code,
  uses,
  max_uses,
  expires_at,
  ...(id !== null && { inviter: toUser({ ...row, id }) }),
});

/**
 * The code is put in capitals first, so "ab12" finds a stored "AB12"; stored codes must therefore
 * have no small letters.
 */
function requireInvite({ db }: Korva, code: string): InviteRow {
  const row = db.get<InviteRow>(`${selectInvite} AND code = ?`, now(), code.toUpperCase());
  if (!row) throw notFound('Davet geçersiz ya da süresi dolmuş.');
  return row;
}

function makeInvite({ korva, user, params, body }: Call<'POST /api/servers/:server/invites'>): Invite {
  const { db, rights } = korva;
  const serverId = params.server;
  rights.requireInServer(serverId, user.id, PERMISSIONS.CREATE_INVITE);
  const maxAge = body.has('max_age') ? body.oneOf('max_age', INVITE_AGES) : DEFAULT_INVITE_AGE;
  const maxUses = body.has('max_uses') ? body.oneOf('max_uses', INVITE_USES) : 0;
  // Gives back the maker's newest invite with the same age and limit instead of piling up new
  // ones. It must have more than half of its time left: with a `maxAge` of 3600, one that ends in
  // 1700 seconds is passed over and a new one is made.
  if (body.raw('reuse') === true) {
    const known = db.get<InviteRow>(
      `${selectInvite} AND server_id = ? AND inviter_id = ? AND max_age = ? AND max_uses = ?
         AND (expires_at IS NULL OR expires_at > ?)
       ORDER BY invites.created_at DESC LIMIT 1`,
      now(),
      serverId,
      user.id,
      maxAge,
      maxUses,
      // Whoever is sent it may look only later.
      inSeconds(maxAge / 2),
    );
    if (known) return toInvite(known);
  }
  const code = newCode(8);
  db.insert('invites', {
    code,
    server_id: serverId,
    inviter_id: user.id,
    max_uses: maxUses,
    max_age: maxAge,
    expires_at: maxAge ? inSeconds(maxAge) : null,
    created_at: now(),
  });
  audit(korva, serverId, user.id, 'invite_create', { target: code });
  // Read back, because the answer also shows the inviter, whose columns come from the join.
  return toInvite(requireInvite(korva, code));
}

function accept(korva: Korva, code: string, user: User): Server {
  requirePerson(user);
  const invite = requireInvite(korva, code);
  const serverId = invite.server_id;
  // Comes before the count, so that a member who opens the link again doesn't use it up.
  if (korva.rights.isMember(serverId, user.id)) return getServer(korva, serverId);
  if (isBanned(korva, serverId, user.id)) throw forbidden('Bu sunucudan yasaklandın.');
  korva.db.run('UPDATE invites SET uses = uses + 1 WHERE code = ?', invite.code);
  // Has to follow the count. With a `max_uses` of 1, `uses` has just gone from 0 to 1 and the row
  // goes; with 0 it stays however often it is used.
  korva.db.run('DELETE FROM invites WHERE code = ? AND max_uses > 0 AND uses >= max_uses', invite.code);
  return joinServer(korva, serverId, user);
}
