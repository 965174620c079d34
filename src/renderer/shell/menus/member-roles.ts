import type { Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { changeAtOnce } from '../../core/own-changes.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/stores/index.ts';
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
