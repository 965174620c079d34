/** What single roles and members may do in a channel, or in all channels of a category. */
import { OVERWRITE_BITS, PERMISSIONS, outranks, type ServerPermissions } from '../../domain/permissions.ts';
import type { Bits, Category, Channel, Id, PermissionOverwrite } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { forbidden, notFound } from '../core/errors.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { audit, changedPairs } from './audit-log.ts';
import { sendCategory, sendPlaces } from './categories.ts';
import { sendChannel } from './channel-settings.ts';
import { getCategory, getChannel } from './channels.ts';
import { changeAccess, isLetIn, seesCategory } from './finishing.ts';
import { grantedBits } from './roles.ts';
import { beforeCategoryChange, beforeRightsChange } from './sight.ts';

export const overwrites: Area = {
  name: 'overwrites',
  migrations: [
    // Who left once kept what they alone were allowed, and had it again when they came back.
    `UPDATE overwrites SET allow = 0 WHERE kind = 'member' AND NOT EXISTS (
       SELECT 1 FROM members WHERE user_id = target_id AND server_id = coalesce(
         (SELECT server_id FROM channels WHERE id = holder_id),
         (SELECT server_id FROM categories WHERE id = holder_id)));
     DELETE FROM overwrites WHERE allow = 0 AND deny = 0;`,
  ],
  routes: [
    route('PUT /api/channels/:channel/overwrites/:target', (call) =>
      changeInChannel(call, readOverwrite(call.body, call.params.target)),
    ),
    route('DELETE /api/channels/:channel/overwrites/:target', (call) => {
      const { overwrites: own } = getChannel(call.korva, call.params.channel);
      const stored = own.find((one) => one.target_id === call.params.target);
      if (!stored) throw notFound();
      changeInChannel(call, { ...stored, allow: 0, deny: 0 });
    }),
    route('PUT /api/categories/:category/overwrites/:target', changeInCategory),
  ],
};

function changeInChannel(
  { korva, user, params }: Call<'DELETE /api/channels/:channel/overwrites/:target'>,
  wanted: PermissionOverwrite,
): Channel {
  const channel = getChannel(korva, params.channel);
  const { id, server_id: serverId, kind, name, overwrites: own } = channel;
  if (kind === 'forum_post') throw notFound('Kanal bulunamadı.');
  const held = korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_ROLES);
  if (!isLetIn(korva, channel, user.id)) throw notFound('Kanal bulunamadı.');
  const target = requireTarget(korva, serverId, held, wanted);
  const before = requireBits(own, held, wanted);
  beforeRightsChange(korva, serverId, [id]);
  changeAccess(korva, user.id, [channel], () => store(korva, id, wanted));
  const details = { target_name: target, ...changedPairs(before, wanted, ['allow', 'deny']) };
  audit(korva, serverId, user.id, 'channel_permissions', { target: name, channelId: id, details });
  return sendChannel(korva, id);
}

function changeInCategory({
  korva,
  user,
  params,
  body,
}: Call<'PUT /api/categories/:category/overwrites/:target'>): Category {
  const category = getCategory(korva, params.category);
  const { id, server_id: serverId, name, overwrites: own } = category;
  const held = korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_ROLES);
  if (!seesCategory(korva, category, user.id)) throw notFound('Kategori bulunamadı.');
  if (!isLetIn(korva, category, user.id)) {
    throw forbidden('Bu kategorinin izinlerini yalnızca erişimi olanlar değiştirebilir.');
  }
  const wanted = readOverwrite(body, params.target);
  const target = requireTarget(korva, serverId, held, wanted);
  const before = requireBits(own, held, wanted);
  // Who doesn't see a channel can't let themselves into it by way of its category.
  const channels = korva.db
    .all<Pick<Channel, 'id' | 'server_id'>>('SELECT id, server_id FROM channels WHERE category_id = ?', id)
    .filter((channel) => isLetIn(korva, channel, user.id));
  const channelIds = channels.map((channel) => channel.id);
  beforeRightsChange(korva, serverId, channelIds);
  beforeCategoryChange(korva, serverId, [id]);
  const inChannels = channelIds.map((channelId): [Id, PermissionOverwrite] => {
    // A channel may differ from its category in what only somebody higher can change.
    const { allow, deny } = storedIn(korva.rights.overwritesOf(serverId, channelId), wanted);
    const allowed = grantedBits(wanted.allow, allow, held);
    return [channelId, { ...wanted, allow: allowed, deny: grantedBits(wanted.deny, deny, held) }];
  });
  changeAccess(korva, user.id, [category, ...channels], () => {
    for (const [holderId, overwrite] of [[id, wanted] as const, ...inChannels])
      store(korva, holderId, overwrite);
  });
  const changed = changedPairs(before, wanted, ['allow', 'deny']);
  const details = { kind: 'category', target_name: target, ...changed };
  audit(korva, serverId, user.id, 'channel_permissions', { target: name, channelId: id, details });
  sendPlaces(korva, serverId, channelIds);
  return sendCategory(korva, id);
}

function readOverwrite(body: Fields, targetId: Id): PermissionOverwrite {
  const kind = body.oneOf('kind', ['role', 'member']);
  const allow = body.integer('allow') & OVERWRITE_BITS;
  return { kind, target_id: targetId, allow, deny: body.integer('deny') & OVERWRITE_BITS & ~allow };
}

/** Refuses a target that isn't there or stands too high; gives its name. */
function requireTarget(
  { db }: Korva,
  serverId: Id,
  held: ServerPermissions,
  { kind, target_id, allow, deny }: PermissionOverwrite,
): string {
  if (kind === 'member') {
    const user = db.get<{ display_name: string; is_member: number }>(
      `SELECT display_name, EXISTS (SELECT 1 FROM members WHERE server_id = ? AND user_id = users.id) AS is_member
       FROM users WHERE id = ?`,
      serverId,
      target_id,
    );
    // What was set for somebody who has left can still be taken away.
    if (!user || (!user.is_member && (allow || deny))) throw notFound('Bu kişi sunucuda değil.');
    return user.display_name;
  }
  const role = db.get<{ name: string; position: number }>(
    'SELECT name, position FROM roles WHERE id = ? AND server_id = ? AND deleted = 0',
    target_id,
    serverId,
  );
  if (!role) throw notFound('Rol bulunamadı.');
  if (target_id !== serverId && !outranks(held, role.position)) {
    throw forbidden('Bu rol senin en üst rolünle aynı ya da daha üstte; kanal izinlerini değiştiremezsin.');
  }
  return role.name;
}

/** Refuses a change of rights that the person doesn't hold; gives what was stored. */
function requireBits(
  own: readonly PermissionOverwrite[],
  { perms }: ServerPermissions,
  wanted: PermissionOverwrite,
): PermissionOverwrite {
  const stored = storedIn(own, wanted);
  const changed: Bits = (stored.allow ^ wanted.allow) | (stored.deny ^ wanted.deny);
  if (changed & ~perms) throw forbidden('Yalnızca kendinde olan izinleri değiştirebilirsin.');
  return stored;
}

const storedIn = (
  own: readonly PermissionOverwrite[],
  { target_id, kind }: PermissionOverwrite,
): PermissionOverwrite =>
  own.find((one) => one.target_id === target_id) ?? { kind, target_id, allow: 0, deny: 0 };

function store({ db }: Korva, holderId: Id, { kind, target_id, allow, deny }: PermissionOverwrite): void {
  if (allow || deny) {
    db.run(
      `INSERT INTO overwrites VALUES (?, ?, ?, ?, ?)
       ON CONFLICT DO UPDATE SET allow = excluded.allow, deny = excluded.deny`,
      holderId,
      kind,
      target_id,
      allow,
      deny,
    );
  } else {
    db.run('DELETE FROM overwrites WHERE holder_id = ? AND target_id = ?', holderId, target_id);
  }
}
