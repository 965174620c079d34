/** What single roles and members may do in a channel, or in all channels of a category. */
import { OVERWRITE_BITS, PERMISSIONS, outranks, type ServerPermissions } from '../../domain/permissions.ts';
import type { Bits, Id, PermissionOverwrite } from '../../domain/records.ts';
import { route, type Area, type Call } from '../area.ts';
import { forbidden, notFound } from '../core/errors.ts';
import { inMemory } from '../core/in-memory.ts';
import type { Fields } from '../core/input.ts';
import type { Korva } from '../core/korva.ts';
import { audit, changedPairs } from './audit-log.ts';
import { sendCategory } from './categories.ts';
import { sendChannel } from './channel-settings.ts';
import { getCategory, getChannel } from './channels.ts';
import { grantedBits } from './roles.ts';
import { beforeCategoryChange, beforeRightsChange } from './sight.ts';

/** How long somebody may go on with a channel that their own change has hidden from them. */
const FINISHING_MS = 60_000;

export const overwrites: Area = {
  name: 'overwrites',
  routes: [
    route('PUT /api/channels/:channel/overwrites/:target', (call) =>
      changeInChannel(call, readOverwrite(call.body, call.params.target!)),
    ),
    route('DELETE /api/channels/:channel/overwrites/:target', (call) => {
      const { overwrites: own } = getChannel(call.korva, call.params.channel!);
      const stored = own.find((one) => one.target_id === call.params.target);
      if (!stored) throw notFound();
      changeInChannel(call, { ...stored, allow: 0, deny: 0 });
    }),
    route('PUT /api/categories/:category/overwrites/:target', ({ korva, user, params, body }) => {
      const { id, server_id: serverId, overwrites: own } = getCategory(korva, params.category!);
      const held = korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_ROLES);
      const wanted = readOverwrite(body, params.target!);
      requireTarget(korva, serverId, held, wanted);
      requireBits(own, held, wanted);
      // Who doesn't see a channel can't let themselves into it by way of its category.
      const channels = korva.db
        .all<{ id: Id }>('SELECT id FROM channels WHERE category_id = ?', id)
        .map((row) => row.id)
        .filter((channelId) => seesOrFinishes(korva, channelId, user.id));
      beforeRightsChange(korva, serverId, channels);
      beforeCategoryChange(korva, serverId, [id]);
      const inChannels = channels.map((channelId): [Id, PermissionOverwrite] => {
        // A channel may differ from its category in what only somebody higher can change.
        const { allow, deny } = storedIn(korva.rights.overwritesOf(serverId, channelId), wanted);
        const allowed = grantedBits(wanted.allow, allow, held);
        return [channelId, { ...wanted, allow: allowed, deny: grantedBits(wanted.deny, deny, held) }];
      });
      store(korva, id, wanted);
      storeInChannels(korva, user.id, inChannels);
      for (const channelId of channels) sendChannel(korva, channelId);
      return sendCategory(korva, id);
    }),
  ],
};

function changeInChannel({ korva, user, params }: Call, wanted: PermissionOverwrite) {
  const { id, server_id: serverId, kind, name, overwrites: own } = getChannel(korva, params.channel!);
  if (kind === 'forum_post') throw notFound('Kanal bulunamadı.');
  const held = korva.rights.requireInServer(serverId, user.id, PERMISSIONS.MANAGE_ROLES);
  if (!seesOrFinishes(korva, id, user.id)) throw notFound('Kanal bulunamadı.');
  const target = requireTarget(korva, serverId, held, wanted);
  const before = requireBits(own, held, wanted);
  beforeRightsChange(korva, serverId, [id]);
  storeInChannels(korva, user.id, [[id, wanted]]);
  const details = { target_name: target, ...changedPairs(before, wanted, ['allow', 'deny']) };
  audit(korva, serverId, user.id, 'channel_permissions', { target: name, channelId: id, details });
  return sendChannel(korva, id);
}

/** Whose own change has hidden a channel from them, and until when they may go on with it. */
const finishing = inMemory(() => new Map<string, number>());

/**
 * Making a channel private takes several requests, and the first of them may hide it from the very person who is
 * about to let themselves in.
 */
function seesOrFinishes(korva: Korva, channelId: Id, userId: Id): boolean {
  const unfinished = finishing(korva);
  for (const [key, until] of unfinished) if (until < Date.now()) unfinished.delete(key);
  return korva.rights.canView(channelId, userId) || unfinished.has(`${channelId} ${userId}`);
}

function storeInChannels(
  korva: Korva,
  userId: Id,
  changes: readonly (readonly [channelId: Id, PermissionOverwrite])[],
): void {
  const sees = (channelId: Id) => korva.rights.canView(channelId, userId);
  const saw = new Set(changes.map(([id]) => id).filter(sees));
  for (const [id, wanted] of changes) store(korva, id, wanted);
  for (const [id] of changes) {
    const key = `${id} ${userId}`;
    if (sees(id)) finishing(korva).delete(key);
    else if (saw.has(id)) finishing(korva).set(key, Date.now() + FINISHING_MS);
  }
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
