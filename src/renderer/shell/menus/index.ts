/**
 * The menus of servers and people, and what their rows do. They register themselves, so that every place of the
 * window can open them.
 */
import { setBlockConfirmation } from '../../core/calls/index.ts';
import { registerSlots } from '../slots.tsx';
import { confirmBlockUser } from './blocking.ts';
import { ServerMenu } from './ServerMenu.tsx';
import { StatusMenu } from './StatusMenu.tsx';
import { UserMenu } from './UserMenu.tsx';

registerSlots({ serverMenu: ServerMenu, userMenu: UserMenu, statusMenu: StatusMenu });
setBlockConfirmation(confirmBlockUser);

export { confirmBlockUser, unblockUser } from './blocking.ts';
export * from './friends.ts';
export { confirmLeaveServer } from './leave-server.ts';
export { editMemberRoles, usePendingMemberRoles } from './member-roles.ts';
export { UserMenu } from './UserMenu.tsx';
export { VolumeRow } from './VolumeRow.tsx';
