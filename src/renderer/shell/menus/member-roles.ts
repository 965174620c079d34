import {
  hasPermission,
  memberRolesByPosition,
  outranks,
  PERMISSIONS,
  type ServerPermissions,
} from '../../../domain/permissions.ts';
import type { Id, Member, Role, Server } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { changeAtOnce } from '../../core/own-changes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { toast } from '../kit/index.ts';

/** Changes the roles of a member. `errorText` is the title of the toast that tells of a refusal. */
export function editMemberRoles(
  serverId: Id,
  userId: Id,
  update: (roles: readonly Id[]) => Id[],
  errorText: string,
): void {
  const { details, handle } = ClientStore.getState();
  const held = findMember(details[serverId]?.members, userId)?.roles;
  // Of somebody who isn't loaded nothing is known: a new list would take their other roles away.
  if (!held) return;
  changeAtOnce({
    subject: `roles ${serverId} ${userId}`,
    before: held,
    value: update(held),
    show: (roles) => handle({ t: 'member_update', d: { server_id: serverId, user_id: userId, roles } }),
    send: (roles) => restApi.setMemberRoles(serverId, userId, roles),
  }).catch((error: unknown) => toast.error(errorText, { description: apiErrorText(error, '') }));
}

/** Whether I may act on a member: on myself, and on those below me. Nobody is above the owner. */
export function mayActOn(
  { owner_id }: Pick<Server, 'owner_id'>,
  mine: ServerPermissions,
  roles: readonly Role[],
  member: Member,
  meId: Id,
): boolean {
  const { id } = member.user;
  const rank =
    id === owner_id ? Number.MAX_SAFE_INTEGER : (memberRolesByPosition(roles, member)[0]?.position ?? 0);
  return id === meId || outranks(mine, rank);
}

/** The roles that I may give to a member on whom I may act, and take from them; the highest first. */
export const assignableRoles = (mine: ServerPermissions, roles: readonly Role[]): Role[] =>
  hasPermission(mine, PERMISSIONS.MANAGE_ROLES)
    ? roles
        .filter(({ position }) => position > 0 && outranks(mine, position))
        .toSorted((a, b) => b.position - a.position)
    : [];
