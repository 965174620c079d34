/*
 * Tells from the client's own state whether the user may add a bot to a server, which takes
 * MANAGE_SERVER. The answer is only provisional: with details, member or user missing it is true.
 */
import { computeServerPermissions, hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Server } from '../../../domain/records.ts';
import type { ClientState } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';

/** Where it isn't known yet, the server decides. */
export function mayAddBotTo({ details, me }: ClientState, server: Server): boolean {
  const loaded = details[server.id];
  const member = findMember(loaded?.members, me?.id);
  if (!loaded || !member || !me) return true;
  return hasPermission(
    computeServerPermissions(server, loaded.roles, member, me.id),
    PERMISSIONS.MANAGE_SERVER,
  );
}
