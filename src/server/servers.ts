/** Servers: their record, the payload of an open one, making and joining them. */
import { EVERYONE_PERMISSIONS } from '../domain/permissions.ts';
import type { Id, Role, Server, ServerPayload, ServerTemplate, User } from '../domain/records.ts';
import { route, type Area } from './area.ts';
import { createCategory, createChannel, listCategories, listChannels } from './channels.ts';
import { notFound } from './errors.ts';
import { newId, now } from './ids.ts';
import type { Korva } from './korva.ts';
import { getMember, listMembers } from './members.ts';
import { postJoinMessage } from './messages.ts';
import { colorFor } from './people.ts';
import { startReading } from './read-states.ts';
import { templates } from './templates.ts';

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
       created_at TEXT NOT NULL
     );
     CREATE TABLE roles (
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
     CREATE TABLE members (
       server_id TEXT NOT NULL REFERENCES servers ON DELETE CASCADE,
       user_id TEXT NOT NULL REFERENCES users ON DELETE CASCADE,
       nick TEXT,
       avatar TEXT,
       avatar_animated TEXT,
       bio TEXT,
       timeout_until TEXT,
       joined_at TEXT NOT NULL,
       PRIMARY KEY (server_id, user_id)
     );
     CREATE INDEX members_by_user ON members (user_id);
     CREATE TABLE member_roles (
       user_id TEXT NOT NULL,
       role_id TEXT NOT NULL REFERENCES roles ON DELETE CASCADE,
       PRIMARY KEY (user_id, role_id)
     );`,
  ],
  routes: [
    route('GET /api/servers/:server', ({ korva, user, params }) => {
      korva.rights.requireInServer(params.server!, user.id);
      return serverPayload(korva, params.server!, user.id);
    }),
  ],
  ready: (korva, user) => ({ servers: serversOf(korva, user.id) }),
};

/** The user's servers in the order in which they joined. */
export const serversOf = ({ db }: Korva, userId: Id): Server[] =>
  db
    .all<ServerRow>(
      `${selectServer} JOIN members ON server_id = servers.id WHERE user_id = ? ORDER BY joined_at, servers.id`,
      userId,
    )
    .map(toServer);

export function getServer({ db }: Korva, serverId: Id): Server {
  const row = db.get<ServerRow>(`${selectServer} WHERE servers.id = ?`, serverId);
  if (!row) throw notFound();
  return toServer(row);
}

type ServerRow = Omit<Server, 'entry_sounds'> & { entry_sounds: number };

const selectServer = `SELECT servers.id, name, icon, icon_color, banner, description, owner_id, afk_channel_id,
  afk_timeout, system_channel_id, welcome_message, entry_sounds,
  (SELECT count(*) FROM members AS m WHERE m.server_id = servers.id) AS member_count FROM servers`;

const toServer = (row: ServerRow): Server => ({ ...row, entry_sounds: row.entry_sounds === 1 });

/** Everything about a server that this member may see. */
export function serverPayload(korva: Korva, serverId: Id, userId: Id): ServerPayload {
  const visible = (channel: { id: Id }) => korva.rights.canView(channel.id, userId);
  return {
    server: getServer(korva, serverId),
    channels: listChannels(korva, serverId).filter(visible),
    categories: listCategories(korva, serverId),
    members: listMembers(korva, serverId),
    roles: listRoles(korva, serverId),
    voice_states: [],
  };
}

type RoleRow = Omit<Role, 'hoist' | 'mentionable'> & { hoist: number; mentionable: number };

export const listRoles = ({ db }: Korva, serverId: Id): Role[] =>
  db
    .all<RoleRow>(
      `SELECT id, name, color, secondary_color, permissions, position, hoist, mentionable, icon
       FROM roles WHERE server_id = ? ORDER BY position DESC`,
      serverId,
    )
    .map((row) => ({ ...row, hoist: row.hoist === 1, mentionable: row.mentionable === 1 }));

/** Makes a server from a template; its maker owns it and is its first member. */
export function createServer(korva: Korva, owner: User, name: string, template: ServerTemplate): Server {
  const { db } = korva;
  const id = newId();
  db.insert('servers', { id, name, icon_color: colorFor(id), owner_id: owner.id, created_at: now() });
  db.insert('roles', {
    id,
    server_id: id,
    name: '@everyone',
    permissions: EVERYONE_PERMISSIONS,
    position: 0,
  });
  const { categories, roles = [] } = templates[template];
  roles.forEach((role, index) =>
    db.insert('roles', { id: newId(), server_id: id, position: index + 1, ...role }),
  );
  const channels = categories.flatMap((group) => {
    const category = createCategory(korva, id, group.name);
    return group.channels.map(([kind, title]) => createChannel(korva, id, title, kind, category.id));
  });
  const first = channels.find((channel) => channel.kind === 'text');
  db.update('servers', id, { system_channel_id: first?.id ?? null });
  joinServer(korva, id, owner);
  return getServer(korva, id);
}

/** Makes the user a member and tells them, the other members and the server's welcome channel. */
export function joinServer(korva: Korva, serverId: Id, user: User): Server {
  const { db, hub, rights } = korva;
  if (!rights.isMember(serverId, user.id)) {
    db.insert('members', { server_id: serverId, user_id: user.id, joined_at: now() });
    startReading(korva, user.id, serverId);
    const server = getServer(korva, serverId);
    hub.send([user.id], 'server_add', server);
    hub.send(rights.members(serverId), 'member_join', {
      server_id: serverId,
      member: getMember(korva, serverId, user.id),
    });
    postJoinMessage(korva, server, user);
  }
  return getServer(korva, serverId);
}
