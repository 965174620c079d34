/**
 * Changing the roles of members. What was chosen shows at once; the server hears of it one request at a time for
 * each member, always with the newest list.
 */
import type { Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { createStore } from '../../core/create-store.ts';
import { thisSession } from '../../core/store/account-session.ts';
import { ClientStore } from '../../core/store/index.ts';
import { findMember } from '../../core/stores/index.ts';
import { emptyOnSignOut } from '../../core/stores/sign-out.ts';
import { toast } from '../kit/index.ts';

type Roles = readonly Id[];

/** The lists that are on their way, by server and user. */
const pendingMemberRoles = createStore<Record<string, Roles | undefined>>(() => ({}));
const roleUpdatesInFlight = new Set<string>();

const memberKey = (serverId: Id, userId: Id): string => `${serverId}:${userId}`;

/** The roles that a member shall have, while the server doesn't know yet; show them in place of the member's. */
export const usePendingMemberRoles = (serverId: Id | null | undefined, userId: Id): Roles | undefined =>
  pendingMemberRoles((pending) => (serverId ? pending[memberKey(serverId, userId)] : undefined));

/** `errorText` is the title of the toast that tells of a failure. */
export function editMemberRoles(
  serverId: Id,
  userId: Id,
  update: (roles: Roles) => Roles,
  errorText: string,
): void {
  const key = memberKey(serverId, userId);
  const roles = pendingMemberRoles.getState()[key] ?? currentMemberRoles(serverId, userId);
  // Of somebody who isn't loaded nothing is known: a new list would take their other roles away.
  if (!roles) return;
  pendingMemberRoles.setState({ [key]: update(roles) });
  if (!roleUpdatesInFlight.has(key)) void queueMemberRoles(serverId, userId, errorText);
}

const currentMemberRoles = (serverId: Id, userId: Id): Roles | undefined =>
  findMember(ClientStore.getState().details[serverId]?.members, userId)?.roles;

async function queueMemberRoles(serverId: Id, userId: Id, errorText: string): Promise<void> {
  const key = memberKey(serverId, userId);
  const wanted = () => pendingMemberRoles.getState()[key];
  const isCurrent = thisSession();
  roleUpdatesInFlight.add(key);
  try {
    for (let sent: Roles | undefined; isCurrent() && wanted() && wanted() !== sent;) {
      sent = wanted()!;
      const before = currentMemberRoles(serverId, userId);
      const { roles } = await restApi.setMemberRoles(serverId, userId, [...sent]);
      // What a frame has told meanwhile may be newer than the answer: others change roles, too.
      const isNews = currentMemberRoles(serverId, userId) === before;
      if (isCurrent() && wanted() === sent && isNews) storeRoles(serverId, userId, roles);
    }
  } catch (error) {
    if (isCurrent()) toast.error(errorText, { description: apiErrorText(error, '') });
  } finally {
    if (isCurrent()) {
      roleUpdatesInFlight.delete(key);
      pendingMemberRoles.setState({ [key]: undefined });
    }
  }
}

emptyOnSignOut(() => {
  roleUpdatesInFlight.clear();
  pendingMemberRoles.setState({}, true);
});

const storeRoles = (serverId: Id, userId: Id, roles: Id[]): void =>
  ClientStore.getState().patchDetail(serverId, (details) => ({
    ...details,
    members: details.members.map((member) => (member.user.id === userId ? { ...member, roles } : member)),
  }));
