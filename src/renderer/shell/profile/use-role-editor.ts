/*
 * Collects from the store what it takes to show one member's roles and to change them. The server,
 * its roles, the member and my own id are selected separately, and nothing is returned until all
 * four are there. Adding and removing share one helper, which gives editMemberRoles a function
 * from the held role ids to the new ones, along with the message for a failure.
 */
import { memberRolesByPosition } from '../../../domain/permissions.ts';
import type { Id, Member, Role, Server, User } from '../../../domain/records.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { findMember } from '../../core/store/indexes.ts';
import { translate } from '../../core/translate.ts';
import { assignableRoles, editMemberRoles, mayActOn } from '../menus/member-roles.ts';

export interface RoleEditor {
  server: Server;
  member: Member;
  /** Theirs, the highest first, as are those that I may give and take. */
  roles: readonly Role[];
  /**
   * Empty when mayActOn refuses, so a reader of this list needs no check of its own.
   */
  assignable: readonly Role[];
  add(role: Role): void;
  remove(role: Role): void;
}

/** Undefined unless the person is a member of the server, and the server is loaded. */
export function useRoleEditor(
  serverId: Id | null | undefined,
  user: Pick<User, 'id'>,
): RoleEditor | undefined {
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId));
  const all = ClientStore(({ details }) => details[serverId ?? '']?.roles);
  const member = ClientStore(({ details }) => findMember(details[serverId ?? '']?.members, user.id));
  const meId = ClientStore(({ me }) => me?.id);
  const mine = useServerPermissions(serverId);
  if (!server || !all || !member || !meId) return undefined;

  const edit = (update: (held: readonly Id[]) => Id[], failure: string) =>
    editMemberRoles(server.id, user.id, update, failure);
  return {
    server,
    member,
    roles: memberRolesByPosition(all, member),
    assignable: mayActOn(server, mine, all, member, meId) ? assignableRoles(mine, all) : [],
    // Taken out before it is appended, so a role that is already held isn't listed twice: adding b
    // to [a, b] gives [a, b].
    add: ({ id }) =>
      edit((held) => [...held.filter((other) => other !== id), id], translate('Rol verilemedi')),
    remove: ({ id }) => edit((held) => held.filter((other) => other !== id), translate('Rol alınamadı')),
  };
}
