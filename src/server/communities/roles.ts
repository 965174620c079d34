/** Roles: what they are called, what they allow, and their order of rank. */
import { ROLE_NAME_MAX } from '../../domain/limits.ts';
import { PERMISSIONS, outranks, type ServerPermissions } from '../../domain/permissions.ts';
import type { Bits, Id, Role } from '../../domain/records.ts';
import { COLOR_RULES } from '../accounts/people.ts';
import { route, type Area, type Call } from '../area.ts';
import { columnsOf, type Value } from '../core/database.ts';
import { everyPiece } from '../core/clock.ts';
import { conflict, forbidden, invalid, notFound } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';
import { readEmoji } from '../files/emojis.ts';
import { audit, changedPairs } from './audit-log.ts';
import { listMemberIds } from './members.ts';
import { beforeRightsChange, beforeServerRightsChange, keepFormerRoles } from './sight.ts';

const { ADMINISTRATOR, MANAGE_ROLES, VIEW_CHANNEL } = PERMISSIONS;
const MOST_ROLES = 250;

export const roles: Area = {
  name: 'roles',
  migrations: [
    `CREATE TABLE roles (
       id TEXT PRIMARY KEY,
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       name TEXT NOT NULL,
       color TEXT,
       secondary_color TEXT,
       permissions INTEGER NOT NULL,
       position INTEGER NOT NULL,
       hoist INTEGER NOT NULL DEFAULT 0,
       mentionable INTEGER NOT NULL DEFAULT 0,
       icon TEXT
     );
     CREATE INDEX roles_by_server ON roles (server_id);
     CREATE TABLE member_roles (
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       role_id TEXT NOT NULL REFERENCES roles ON DELETE CASCADE,
       PRIMARY KEY (user_id, role_id)
     );
     CREATE INDEX member_roles_by_role ON member_roles (role_id);`,
    // Gone for everybody, while thousands of members may still have it.
    'ALTER TABLE roles ADD COLUMN deleted INTEGER NOT NULL DEFAULT 0;',
  ],
  routes: [
    route('POST /api/servers/:server/roles', createRole),
    route('PATCH /api/roles/:role', changeRole),
    route('DELETE /api/roles/:role', deleteRole),
    route('POST /api/roles/:role/move', moveRole),
  ],
  start: (korva) =>
    everyPiece(
      3600,
      'deleted roles',
      korva,
      async () => korva.db.all<Holder>(DELETED_HOLDERS),
      (holder) => forgetRole(korva, holder),
    ),
};

type RoleRow = Omit<Role, 'hoist' | 'mentionable'> & { hoist: number; mentionable: number };

const ROLE_COLUMNS = columnsOf<RoleRow>({
  id: true,
  name: true,
  color: true,
  secondary_color: true,
  permissions: true,
  position: true,
  hoist: true,
  mentionable: true,
  icon: true,
});

/** The server's roles, the highest first and @everyone last. */
export const listRoles = ({ db }: Korva, serverId: Id): Role[] =>
  db
    .all<RoleRow>(
      `SELECT ${ROLE_COLUMNS} FROM roles WHERE server_id = ? AND deleted = 0 ORDER BY position DESC`,
      serverId,
    )
    .map((row) => ({ ...row, hoist: row.hoist === 1, mentionable: row.mentionable === 1 }));

/** Nobody grants or takes a right that they don't hold: such bits stay as they were. */
export const grantedBits = (wanted: Bits, stored: Bits, { perms }: ServerPermissions): Bits =>
  (wanted & perms) | (stored & ~perms);

function createRole({ korva, user, params, body }: Call<'POST /api/servers/:server/roles'>): Role {
  const serverId = params.server;
  const held = korva.rights.requireInServer(serverId, user.id, MANAGE_ROLES);
  // Each change of one shows everybody all of them.
  if (listRoles(korva, serverId).length >= MOST_ROLES)
    throw conflict('Bir sunucuda en çok 250 rol olabilir.');
  const id = newId();
  korva.db.run('UPDATE roles SET position = position + 1 WHERE server_id = ? AND position > 0', serverId);
  korva.db.insert('roles', {
    id,
    server_id: serverId,
    name: 'yeni rol',
    permissions: 0,
    position: 1,
    ...readRole(korva, user.id, body, held),
  });
  const role = sendRoles(korva, serverId).find((one) => one.id === id)!;
  audit(korva, serverId, user.id, 'role_create', { target: role.name });
  return role;
}

function changeRole({ korva, user, params, body }: Call<'PATCH /api/roles/:role'>): void {
  const { role, serverId, held } = requireRole(korva, params.role, user.id);
  const patch = readRole(korva, user.id, body, held, role);
  if (role.id === serverId && Object.keys(patch).some((field) => field !== 'permissions')) {
    throw invalid('@everyone rolünün yalnızca izinleri değiştirilebilir.');
  }
  const changed = role.permissions ^ ((patch.permissions as Bits | undefined) ?? role.permissions);
  // Only two rights decide, without an overwrite, which channels somebody sees.
  if (changed & (VIEW_CHANNEL | ADMINISTRATOR)) {
    const holders = role.id === serverId ? undefined : listMemberIds(korva, serverId, role.id);
    beforeServerRightsChange(korva, serverId, holders);
  } else if (changed) beforeRightsChange(korva, serverId, [], []);
  korva.db.update('roles', role.id, patch);
  const after = sendRoles(korva, serverId).find((one) => one.id === role.id)!;
  const details = changedPairs(role, after, ['name', 'color', 'hoist', 'permissions']);
  audit(korva, serverId, user.id, 'role_update', { target: after.name, details });
}

function deleteRole({ korva, user, params }: Call<'DELETE /api/roles/:role'>): void {
  const { role, serverId } = requireRole(korva, params.role, user.id);
  if (role.id === serverId) throw invalid('@everyone rolü silinemez.');
  const holders = listMemberIds(korva, serverId, role.id);
  beforeServerRightsChange(korva, serverId, holders);
  korva.db.update('roles', role.id, { deleted: 1 });
  korva.db.run('DELETE FROM overwrites WHERE target_id = ?', role.id);
  korva.db.run(
    'UPDATE roles SET position = position - 1 WHERE server_id = ? AND position > ?',
    serverId,
    role.position,
  );
  sendRoles(korva, serverId);
  audit(korva, serverId, user.id, 'role_delete', { target: role.name });
}

interface Holder {
  server_id: Id;
  role_id: Id;
  /** Nobody any more in a role's last row. */
  user_id: Id | null;
}

const DELETED_HOLDERS = `SELECT server_id, role_id, user_id FROM roles JOIN member_roles ON role_id = id WHERE deleted = 1
  UNION ALL SELECT server_id, id, NULL FROM roles WHERE deleted = 1`;

function forgetRole(korva: Korva, { server_id, role_id, user_id }: Holder): void {
  if (!user_id) return void korva.db.run('DELETE FROM roles WHERE id = ?', role_id);
  keepFormerRoles(korva, server_id, user_id);
  korva.db.run('DELETE FROM member_roles WHERE user_id = ? AND role_id = ?', user_id, role_id);
}

function moveRole({ korva, user, params, body }: Call<'POST /api/roles/:role/move'>): Role[] {
  const { role, serverId, held } = requireRole(korva, params.role, user.id);
  const step = body.oneOf('direction', ['up', 'down']) === 'up' ? 1 : -1;
  const neighbour = listRoles(korva, serverId).find((one) => one.position === role.position + step);
  if (role.position === 0 || !neighbour || neighbour.position === 0)
    throw invalid('Rol daha ileri taşınamaz.');
  if (!outranks(held, neighbour.position)) throw tooHigh();
  korva.db.update('roles', role.id, { position: neighbour.position });
  korva.db.update('roles', neighbour.id, { position: role.position });
  return sendRoles(korva, serverId);
}

function sendRoles(korva: Korva, serverId: Id): Role[] {
  const list = listRoles(korva, serverId);
  korva.hub.send(korva.rights.members(serverId), 'roles_update', { server_id: serverId, roles: list });
  return list;
}

/** The role, for those who may change it: who manages roles and outranks this one. */
function requireRole(
  korva: Korva,
  roleId: Id,
  userId: Id,
): { role: Role; serverId: Id; held: ServerPermissions } {
  const row = korva.db.get<{ server_id: Id }>(
    'SELECT server_id FROM roles WHERE id = ? AND deleted = 0',
    roleId,
  );
  if (!row) throw notFound('Rol bulunamadı.');
  const held = korva.rights.requireInServer(row.server_id, userId, MANAGE_ROLES);
  const role = listRoles(korva, row.server_id).find((one) => one.id === roleId)!;
  if (!outranks(held, role.position)) throw tooHigh();
  return { role, serverId: row.server_id, held };
}

const tooHigh = () => forbidden('Yalnızca kendi en üst rolünün altındaki rolleri yönetebilirsin.');

function readRole(
  korva: Korva,
  userId: Id,
  body: Fields,
  held: ServerPermissions,
  stored?: Role,
): Record<string, Value> {
  const patch: Record<string, Value> = {};
  if (body.has('name')) patch.name = readName(body, 'name', ROLE_NAME_MAX, 'Rol adı 1–32 karakter olmalı.');
  for (const field of ['color', 'secondary_color']) {
    if (body.has(field)) patch[field] = body.raw(field) === null ? null : body.text(field, COLOR_RULES);
  }
  if (body.has('permissions'))
    patch.permissions = grantedBits(body.integer('permissions'), stored?.permissions ?? 0, held);
  if (body.has('hoist')) patch.hoist = Number(body.flag('hoist'));
  if (body.has('mentionable')) patch.mentionable = Number(body.flag('mentionable'));
  if (body.has('icon')) patch.icon = readEmoji(korva, userId, body, 'icon', stored?.icon);
  return patch;
}
