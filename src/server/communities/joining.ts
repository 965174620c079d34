/** How servers are made, and how people come into them. */
import { NEW_SERVER_NAME_MAX } from '../../domain/limits.ts';
import { EVERYONE_PERMISSIONS } from '../../domain/permissions.ts';
import type { Id, Server, ServerTemplate, User } from '../../domain/records.ts';
import { colorFor, requirePerson } from '../accounts/people.ts';
import { route, type Area } from '../area.ts';
import { conflict } from '../core/errors.ts';
import { newId } from '../core/ids.ts';
import { now } from '../core/times.ts';
import type { Korva } from '../core/korva.ts';
import { readName } from '../core/names.ts';
import { postJoinMessage } from '../messages/messages.ts';
import { startReading } from '../messages/read-states.ts';
import { refreshFriendsIn } from '../voice/voice-states.ts';
import { createCategory, createChannel } from './channels.ts';
import { getMember } from './members.ts';
import { getServer } from './servers.ts';
import { namesFor, templates } from './templates.ts';

/** Each is part of the first frame of all of somebody's connections. */
const MOST_SERVERS = 200;

/**
 * Makes servers and takes people into them. `createServer` writes the server, its roles,
 * categories and channels, and then sends the maker through `joinServer`, the same way in that an
 * invite leads to. `joinServer` first writes the membership and only then tells the pages, because
 * what it sends them is read back from the database.
 */
export const joining: Area = {
  name: 'joining',
  routes: [
    route('POST /api/servers', ({ korva, user, body }) => {
      requirePerson(user);
      const name = readName(body, 'name', NEW_SERVER_NAME_MAX, 'Sunucu adı 1–48 karakter olmalı.');
      const template = body.oneOf('template', Object.keys(templates) as ServerTemplate[]);
      return createServer(korva, user, name, template);
    }),
  ],
};

/** Makes a server from a template, in its maker's language; the maker owns it and is its first member. */
export function createServer(korva: Korva, owner: User, name: string, template: ServerTemplate): Server {
  const { db } = korva;
  const id = newId();
  db.insert('servers', { id, name, icon_color: colorFor(id), owner_id: owner.id, created_at: now() });
  const everyone = { name: '@everyone', permissions: EVERYONE_PERMISSIONS, position: 0 };
  // This role shares the server's id, which is how other code tells it from the rest. Its position
  // 0 puts it below those of the template, which start at 1.
  db.insert('roles', { id, server_id: id, ...everyone });
  const named = namesFor(korva, owner.id);
  const { categories, roles = [] } = templates[template];
  roles.forEach((role, index) =>
    db.insert('roles', { id: newId(), server_id: id, position: index + 1, ...role, name: named(role.name) }),
  );
  const channels = categories.flatMap((group) => {
    const category = createCategory(korva, id, named(group.name));
    return group.channels.map(([kind, title]) => createChannel(korva, id, named(title), kind, category.id));
  });
  // In the order of the template. Without a text channel the server has no welcome channel, and
  // null is stored.
  const first = channels.find((channel) => channel.kind === 'text');
  db.update('servers', id, { system_channel_id: first?.id ?? null });
  // Comes last, so that the server the maker is sent already has its welcome channel.
  return joinServer(korva, id, owner);
}

/** Makes the user a member and tells them, the other members and the server's welcome channel. */
export function joinServer(korva: Korva, serverId: Id, user: User): Server {
  const { db, hub, rights } = korva;
  // Joining twice changes nothing: no second row, which the primary key would refuse, and no
  // second welcome.
  if (rights.isMember(serverId, user.id)) return getServer(korva, serverId);
  const { joined } = db.get<{ joined: number }>(
    'SELECT count(*) AS joined FROM members JOIN servers ON id = server_id WHERE user_id = ? AND deleted = 0',
    user.id,
  )!;
  // With 199 servers the next one still fits; with 200 it is refused.
  if (!user.bot && joined >= MOST_SERVERS) {
    throw conflict('En çok 200 sunucuda olabilirsin. Önce birinden ayrıl.');
  }
  // `(SELECT 1)` gives the join one row even when no marks were kept. The newcomer then gets no
  // timeout and 0 for both flags; selecting from `kept_marks` alone would insert nobody. Who had
  // left while muted comes back muted.
  db.run(
    `INSERT INTO members (server_id, user_id, joined_at, timeout_until, server_muted, server_deafened)
     SELECT ?1, ?2, ?3, timeout_until, coalesce(server_muted, 0), coalesce(server_deafened, 0)
     FROM (SELECT 1) LEFT JOIN kept_marks ON server_id = ?1 AND user_id = ?2`,
    serverId,
    user.id,
    now(),
  );
  // The membership holds the marks from now on. Left here, they would outlive a mute that is
  // lifted later.
  db.run('DELETE FROM kept_marks WHERE server_id = ? AND user_id = ?', serverId, user.id);
  // Bots have no read points.
  if (!user.bot) startReading(korva, user.id, serverId);
  const server = getServer(korva, serverId);
  hub.send([user.id], 'server_add', server);
  refreshFriendsIn(korva, serverId, [user.id]);
  const member = getMember(korva, serverId, user.id);
  hub.send(rights.members(serverId), 'member_join', { server_id: serverId, member });
  postJoinMessage(korva, server, user);
  return server;
}
