/** What I may do with a member, as items of their menu. */
import { Ban, Clock, ClockArrowDown, Pencil, UserX } from 'lucide-react';
import {
  hasPermission,
  isTimedOut,
  outranks,
  PERMISSIONS,
  type ServerPermissions,
} from '../../../domain/permissions.ts';
import type { Id, Member, Role, Server } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { serverNow } from '../../core/server-time.ts';
import { type ModerationRequest, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { type MenuItemRecord, toast } from '../kit/index.ts';

/**
 * Both builders below spread this list into their parameters, so callers have to keep its order.
 */
type ModerationTarget = [
  server: Server,
  mine: ServerPermissions,
  roles: readonly Role[],
  member: Member,
  myId: Id,
];

/** Timeout, kick and ban, each for those who hold its right and a higher rank. */
export function moderationMenuItems(
  ...[server, mine, roles, member, myId]: ModerationTarget
): readonly MenuItemRecord[] {
  const { user } = member;
  // The owner is ruled out by id, because rankOf looks at roles alone and would give an owner
  // without roles rank 0.
  if (user.id === myId || user.id === server.owner_id || !outranks(mine, rankOf(roles, member))) return [];
  const may = (right: number) => hasPermission(mine, right);
  // Makes a handler that only opens the dialog of that kind; the request itself isn't sent from
  // here.
  const opens = (kind: ModerationRequest['kind']) => () =>
    uiStore.getState().openModerate({ kind, serverId: server.id, user });
  const items: MenuItemRecord[] = [];

  // An administrator of lower rank can't be timed out, but kick and ban below are still offered.
  if (may(PERMISSIONS.MODERATE_MEMBERS) && !isAdministrator(server.id, roles, member)) {
    // The end of a timeout is compared with the server's time, so that a wrong clock on this
    // machine doesn't offer the wrong one of the two rows.
    items.push(
      isTimedOut(member, serverNow())
        ? {
            label: translate('Zaman aşımını kaldır'),
            icon: <ClockArrowDown size={16} />,
            // Lifting a timeout asks nothing first. The promise can be dropped because
            // removeTimeout catches its own errors.
            onSelect: () => void removeTimeout(server.id, member),
          }
        : {
            label: translate('Zaman aşımı uygula'),
            icon: <Clock size={16} />,
            danger: true,
            onSelect: opens('timeout'),
          },
    );
  }
  if (may(PERMISSIONS.KICK_MEMBERS)) {
    items.push({
      label: user.bot ? translate('Botu sunucudan çıkar') : translate('Sunucudan at'),
      icon: <UserX size={16} />,
      danger: true,
      onSelect: opens('kick'),
    });
  }
  if (may(PERMISSIONS.BAN_MEMBERS)) {
    items.push({
      label: translate('Yasakla'),
      icon: <Ban size={16} />,
      danger: true,
      onSelect: opens('ban'),
    });
  }
  return items;
}

/** Everybody may rename themselves. */
export function nicknameMenuItem(
  ...[server, mine, roles, member, myId]: ModerationTarget
): MenuItemRecord | undefined {
  const { user } = member;
  const isMe = user.id === myId;
  // For others three things must hold together: the right, a target who isn't the owner, and a
  // higher rank of mine.
  const mayRename =
    isMe ||
    (hasPermission(mine, PERMISSIONS.MANAGE_NICKNAMES) &&
      user.id !== server.owner_id &&
      outranks(mine, rankOf(roles, member)));
  // A caller may put this into a group as it is; menuOfGroups drops undefined.
  if (!mayRename) return undefined;
  return {
    label: isMe ? translate('Takma adını değiştir') : translate('Takma adı değiştir'),
    icon: <Pencil size={16} />,
    onSelect: () => uiStore.getState().openModerate({ kind: 'nick', serverId: server.id, user }),
  };
}

async function removeTimeout(serverId: Id, { user: { id, display_name: name } }: Member): Promise<void> {
  try {
    // A timeout of length 0 lifts the running one. The store isn't changed here.
    await restApi.timeout(serverId, id, 0);
    toast(translate('{name} için zaman aşımı kaldırıldı', { name }));
  } catch (error) {
    toast.error(apiErrorText(error, translate('Zaman aşımı kaldırılamadı.')));
  }
}

/**
 * The highest position among the member's roles: positions 1 and 3 give 3. The leading 0 is needed
 * for a member without roles, for whom Math.max would otherwise give -Infinity.
 */
const rankOf = (roles: readonly Role[], member: Member): number =>
  Math.max(0, ...rolesOf(roles, member).map(({ position }) => position));

/**
 * The role whose id equals the server's applies to everybody without being looked up in the
 * member's list, so it is added here. If it carries ADMINISTRATOR, everybody counts as an
 * administrator.
 */
const isAdministrator = (serverId: Id, roles: readonly Role[], member: Member): boolean =>
  [...rolesOf(roles, member), ...roles.filter(({ id }) => id === serverId)].some(
    ({ permissions }) => (permissions & PERMISSIONS.ADMINISTRATOR) !== 0,
  );

/**
 * Goes through the server's roles, so an id that the member holds but the server no longer lists
 * is passed over.
 */
const rolesOf = (roles: readonly Role[], member: Member): Role[] =>
  roles.filter(({ id }) => member.roles.includes(id));
