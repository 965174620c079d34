/** How people leave servers, and how a server changes hands or ends. */
import type { ServerFrames } from '../../domain/frames.ts';
import type { Id, Server } from '../../domain/records.ts';
import { route, type Area } from '../area.ts';
import { forbidden, invalid } from '../core/errors.ts';
import { now } from '../core/ids.ts';
import type { Korva } from '../core/korva.ts';
import { leaveVoice, refreshFriendsIn, voiceStateOf } from '../voice/voice-states.ts';
import { listChannelIds } from './channels.ts';
import { deleteChannels } from './deleted-channels.ts';
import { changeInterest } from './events.ts';
import { getMember, listMemberIds } from './members.ts';
import { getServer, updateServer } from './servers.ts';
import { beforeRightsChange } from './sight.ts';

export const leaving: Area = {
  name: 'leaving',
  routes: [
    route('POST /api/servers/:server/leave', ({ korva, user, params }) => {
      const { owner } = korva.rights.requireInServer(params.server!, user.id);
      if (owner) throw forbidden('Kendi sunucundan ayrılamazsın. Önce sahipliği devret ya da sunucuyu sil.');
      removeMember(korva, params.server!, user.id, 'left');
    }),
    route('POST /api/servers/:server/transfer', ({ korva, user, params, body }): Server => {
      const serverId = params.server!;
      requireOwner(korva, serverId, user.id);
      const { user: next } = getMember(korva, serverId, body.id('user_id'));
      if (next.bot) throw invalid('Bir bot sunucunun sahibi olamaz.');
      // The owner sees every channel.
      beforeRightsChange(korva, serverId, listChannelIds(korva, serverId), [user.id, next.id]);
      return updateServer(korva, serverId, { owner_id: next.id });
    }),
    route('DELETE /api/servers/:server', ({ korva, user, params }) => {
      const serverId = params.server!;
      requireOwner(korva, serverId, user.id);
      const everybody = listMemberIds(korva, serverId);
      for (const userId of everybody) leaveServersVoice(korva, serverId, userId);
      deleteChannels(korva, listChannelIds(korva, serverId));
      // Overwrites belong to channels or to categories, so no table takes them along.
      korva.db.run(
        'DELETE FROM overwrites WHERE holder_id IN (SELECT id FROM categories WHERE server_id = ?)',
        serverId,
      );
      korva.db.run('DELETE FROM servers WHERE id = ?', serverId);
      korva.hub.send(everybody, 'server_remove', { server_id: serverId, reason: 'deleted' });
    }),
  ],
};

function requireOwner({ rights }: Korva, serverId: Id, userId: Id): void {
  if (!rights.requireInServer(serverId, userId).owner)
    throw forbidden('Bunu yalnızca sunucunun sahibi yapabilir.');
}

/** Ends a membership: out of voice first, then the member's pages and those of the others are told. */
export function removeMember(
  korva: Korva,
  serverId: Id,
  userId: Id,
  reason: ServerFrames['server_remove']['reason'],
): void {
  const { db, hub, rights } = korva;
  getServer(korva, serverId);
  leaveServersVoice(korva, serverId, userId);
  db.run(
    `INSERT OR REPLACE INTO kept_marks SELECT server_id, user_id, timeout_until, server_muted, server_deafened
     FROM members WHERE server_id = ? AND user_id = ? AND (timeout_until > ? OR server_muted OR server_deafened)`,
    serverId,
    userId,
    now(),
  );
  const ofServer = '(SELECT id FROM channels WHERE server_id = ?)';
  db.run(`DELETE FROM read_states WHERE user_id = ? AND channel_id IN ${ofServer}`, userId, serverId);
  db.run(
    'DELETE FROM member_roles WHERE user_id = ? AND role_id IN (SELECT id FROM roles WHERE server_id = ?)',
    userId,
    serverId,
  );
  const interests = db.all<{ id: Id }>(
    `SELECT event_id AS id FROM event_interests JOIN events ON events.id = event_id
     WHERE user_id = ? AND server_id = ? AND status IN ('scheduled', 'active')`,
    userId,
    serverId,
  );
  for (const { id } of interests) changeInterest(korva, id, userId, false);
  db.run('DELETE FROM members WHERE server_id = ? AND user_id = ?', serverId, userId);
  hub.send([userId], 'server_remove', { server_id: serverId, reason });
  refreshFriendsIn(korva, serverId, [userId]);
  hub.send(rights.members(serverId), 'member_leave', { server_id: serverId, user_id: userId });
}

function leaveServersVoice(korva: Korva, serverId: Id, userId: Id): void {
  if (voiceStateOf(korva, userId)?.server_id === serverId) leaveVoice(korva, userId);
}
