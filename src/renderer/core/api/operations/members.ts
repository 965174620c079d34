import { BAN_PAGE_SIZE } from '../../../../domain/limits.ts';
import type { Query, RoleFields, Taken } from '../../../../domain/operations.ts';
import type { BanEntry, Id } from '../../../../domain/records.ts';
import { ask, make, remove } from '../ask.ts';

/** The members of a server, their roles, and moderating them. */
export const memberOperations = {
  updateMemberProfile: (serverId: Id, fields: Taken<'PATCH /api/servers/:server/members/@me/profile'>) =>
    ask('PATCH /api/servers/:server/members/@me/profile', { server: serverId }, fields),
  /** `userId` may be "@me"; null clears the name. */
  setNick: (serverId: Id, userId: Id, nick: string | null) =>
    ask('PATCH /api/servers/:server/members/:user', { server: serverId, user: userId }, { nick }),
  setMemberRoles: (serverId: Id, userId: Id, roles: Id[]) =>
    ask('PUT /api/servers/:server/members/:user/roles', { server: serverId, user: userId }, { roles }),

  createRole: (serverId: Id, fields: RoleFields = {}) =>
    make('POST /api/servers/:server/roles', { server: serverId }, fields),
  updateRole: (roleId: Id, fields: RoleFields) => ask('PATCH /api/roles/:role', { role: roleId }, fields),
  deleteRole: (roleId: Id) => remove('DELETE /api/roles/:role', { role: roleId }),
  /** Answers the whole list. */
  moveRole: (roleId: Id, direction: 'up' | 'down') =>
    ask('POST /api/roles/:role/move', { role: roleId }, { direction }),

  kick: (serverId: Id, userId: Id, reason?: string) =>
    ask('POST /api/servers/:server/members/:user/kick', { server: serverId, user: userId, reason }),
  /** 0 seconds end a timeout. */
  timeout: (serverId: Id, userId: Id, seconds: number, reason?: string) =>
    ask(
      'PUT /api/servers/:server/members/:user/timeout',
      { server: serverId, user: userId },
      { seconds, reason: reason || undefined },
    ),
  bans: allBans,
  ban: (serverId: Id, userId: Id, options: { reason?: string; delete_message_seconds: number }) =>
    ask(
      'PUT /api/servers/:server/bans/:user',
      { server: serverId, user: userId },
      {
        ...options,
        reason: options.reason || undefined,
      },
    ),
  unban: (serverId: Id, userId: Id) =>
    remove('DELETE /api/servers/:server/bans/:user', { server: serverId, user: userId }),
  auditLog: (serverId: Id, filters: Query<'GET /api/servers/:server/audit-log'> = {}) =>
    ask('GET /api/servers/:server/audit-log', { server: serverId, ...filters }),

  voiceModerate: (serverId: Id, userId: Id, fields: { mute: boolean } | { deafen: boolean }) =>
    ask('PATCH /api/servers/:server/members/:user/voice', { server: serverId, user: userId }, fields),
  disconnect: (serverId: Id, userId: Id) =>
    ask('POST /api/servers/:server/members/:user/disconnect', { server: serverId, user: userId }),
  moveMember: (serverId: Id, userId: Id, channelId: Id) =>
    ask(
      'POST /api/servers/:server/members/:user/move',
      { server: serverId, user: userId },
      { channel_id: channelId },
    ),
};

async function allBans(serverId: Id): Promise<BanEntry[]> {
  const bans = new Map<Id, BanEntry>();
  let before: string | undefined;
  for (;;) {
    const page = await ask('GET /api/servers/:server/bans', { server: serverId, before });
    const known = bans.size;
    for (const ban of page) if (!bans.has(ban.user.id)) bans.set(ban.user.id, ban);
    // A server that doesn't know `before` would give its first page for ever.
    if (page.length < BAN_PAGE_SIZE || bans.size === known) return [...bans.values()];
    before = page.at(-1)?.created_at;
  }
}
