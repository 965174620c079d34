import type { AuditAction, AuditEntry, BanEntry, Id, Member, Role } from '../../../../domain/records.ts';
import { get, patch, post, put, remove } from '../calls.ts';
import { path, withQuery } from '../paths.ts';

/** Bans in one page of the list. */
const BAN_PAGE_SIZE = 1000;

export type RoleFields = Partial<Omit<Role, 'id' | 'position'>>;
type MemberProfilePatch = Partial<Pick<Member, 'avatar' | 'avatar_animated' | 'bio'>>;

interface AuditFilters {
  action?: AuditAction | '';
  actor?: Id;
  /** The id of the last entry known. */
  before?: Id;
  limit?: number;
}

/** The members of a server, their roles, and moderating them. */
export const memberOperations = {
  updateMemberProfile: (serverId: Id, fields: MemberProfilePatch) =>
    patch(path`/api/servers/${serverId}/members/@me/profile`, fields),
  /** `userId` may be "@me"; null clears the name. */
  setNick: (serverId: Id, userId: Id, nick: string | null) =>
    patch<{ nick: string | null }>(path`/api/servers/${serverId}/members/${userId}`, { nick }),
  setMemberRoles: (serverId: Id, userId: Id, roles: Id[]) =>
    put<Pick<Member, 'roles'>>(path`/api/servers/${serverId}/members/${userId}/roles`, { roles }),

  createRole: (serverId: Id, fields: RoleFields = {}) =>
    post<Role>(path`/api/servers/${serverId}/roles`, fields),
  updateRole: (roleId: Id, fields: RoleFields) => patch(path`/api/roles/${roleId}`, fields),
  deleteRole: (roleId: Id) => remove(path`/api/roles/${roleId}`),
  /** Answers the whole list. */
  moveRole: (roleId: Id, direction: 'up' | 'down') =>
    post<Role[]>(path`/api/roles/${roleId}/move`, { direction }),

  kick: (serverId: Id, userId: Id, reason?: string) =>
    post(withQuery(path`/api/servers/${serverId}/members/${userId}/kick`, { reason })),
  /** 0 seconds end a timeout. */
  timeout: (serverId: Id, userId: Id, seconds: number, reason?: string) =>
    put(path`/api/servers/${serverId}/members/${userId}/timeout`, { seconds, reason: reason || undefined }),
  bans: allBans,
  ban: (serverId: Id, userId: Id, options: { reason?: string; delete_message_seconds: number }) =>
    put<{ deleted_messages: number }>(path`/api/servers/${serverId}/bans/${userId}`, {
      ...options,
      reason: options.reason || undefined,
    }),
  unban: (serverId: Id, userId: Id) => remove(path`/api/servers/${serverId}/bans/${userId}`),
  auditLog: (serverId: Id, filters: AuditFilters = {}) =>
    get<AuditEntry[]>(withQuery(path`/api/servers/${serverId}/audit-log`, { ...filters })),

  voiceModerate: (serverId: Id, userId: Id, fields: { mute: boolean } | { deafen: boolean }) =>
    patch(path`/api/servers/${serverId}/members/${userId}/voice`, fields),
  disconnect: (serverId: Id, userId: Id) => post(path`/api/servers/${serverId}/members/${userId}/disconnect`),
  moveMember: (serverId: Id, userId: Id, channelId: Id) =>
    post(path`/api/servers/${serverId}/members/${userId}/move`, { channel_id: channelId }),
};

async function allBans(serverId: Id): Promise<BanEntry[]> {
  const bans = new Map<Id, BanEntry>();
  let before: string | undefined;
  for (;;) {
    const page = await get<BanEntry[]>(withQuery(path`/api/servers/${serverId}/bans`, { before }));
    const known = bans.size;
    for (const ban of page) if (!bans.has(ban.user.id)) bans.set(ban.user.id, ban);
    // A server that doesn't know `before` would give its first page for ever.
    if (page.length < BAN_PAGE_SIZE || bans.size === known) return [...bans.values()];
    before = page.at(-1)?.created_at;
  }
}
