/*
 * Builds the menu of a server from my permissions, its unread marks and my preferences, and lets
 * the caller add rows at three places. A hook gathers the state and lays out the groups, from
 * reading and settings through notifications to leaving. A row that doesn't apply is a false entry
 * in its group, while marking as read and leaving stay visible and are disabled instead. The rows
 * themselves only open dialogs or call the stores.
 */
import {
  AudioLines,
  Bell,
  BellOff,
  CheckCheck,
  Copy,
  LogOut,
  ScrollText,
  Settings,
  UserPen,
  UserPlus,
} from 'lucide-react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id, Server } from '../../../domain/records.ts';
import { notifyStore, useServerMuted } from '../../core/notices/index.ts';
import { ClientStore, markServersRead, useServerPermissions } from '../../core/store/index.ts';
import {
  openDialog,
  openEntrySound,
  openRules,
  openServerProfileDialog,
  prefsStore,
  serverExtrasStore,
  uiStore,
} from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import {
  copyIdToClipboard,
  type MaybeItem,
  Menu,
  type MenuItemRecord,
  type MenuProps,
  menuOfGroups,
} from '../kit/index.ts';
import { confirmLeaveServer } from './leave-server.ts';

const P = PERMISSIONS;

/**
 * `lead` takes finished records only, because it is put before the grouped rows as it is; `extra`
 * and `view` pass through `menuOfGroups` and may hold entries that don't apply.
 */
interface ServerMenuProps extends Pick<MenuProps, 'anchor' | 'trigger' | 'width' | 'onClose'> {
  server: Server;
  /** Above everything else. */
  lead?: readonly MenuItemRecord[];
  /** After the server's settings. */
  extra?: readonly MaybeItem[];
  /** What changes the view, after the notification settings. */
  view?: readonly MaybeItem[];
}

/** What every place offers for a server. */
export function ServerMenu({ server, lead = [], extra, view, ...menu }: ServerMenuProps) {
  const items = useServerMenu(server, { extra, view });
  return <Menu {...menu} items={[...lead, ...items]} />;
}

function useServerMenu(
  server: Server,
  { extra = [], view = [] }: Pick<ServerMenuProps, 'extra' | 'view'>,
): MenuItemRecord[] {
  const { id, owner_id } = server;
  const rights = useServerPermissions(id);
  // Before `me` is loaded this is false, as undefined equals no owner's id.
  const isOwner = ClientStore(({ me }) => me?.id === owner_id);
  // The marks are keyed by channel, so each key is looked up in `knownChannels` to find its
  // server; a channel that isn't known there doesn't count. One mark in either map is enough. The
  // selector returns a boolean, so further messages in an unread server don't render the menu
  // again.
  const hasNews = ClientStore(({ unread, mentions, knownChannels }) =>
    [unread, mentions].some((marks) =>
      Object.keys(marks).some((key) => knownChannels[key]?.server_id === id),
    ),
  );
  const isMuted = useServerMuted(id);
  const isDeveloper = prefsStore((prefs) => prefs.developer);
  const hasRules = serverExtrasStore((state) => Boolean(state.rules[id]));
  // One of these rights is enough. Somebody with CREATE_INVITE alone sees the invitation and the
  // server settings.
  const maySet = [P.MANAGE_SERVER, P.MANAGE_ROLES, P.KICK_MEMBERS, P.CREATE_INVITE].some((right) =>
    hasPermission(rights, right),
  );

  return menuOfGroups(
    [
      {
        label: translate('Okundu olarak işaretle'),
        icon: <CheckCheck size={16} />,
        disabled: !hasNews,
        onSelect: () => void markServersRead([id]),
      },
    ],
    [
      hasPermission(rights, P.CREATE_INVITE) && {
        label: translate('İnsanları davet et'),
        icon: <UserPlus size={16} />,
        onSelect: () => openDialog({ kind: 'invite', serverId: id }),
      },
      maySet && {
        label: translate('Sunucu ayarları'),
        icon: <Settings size={16} />,
        onSelect: () => uiStore.getState().openServerSettings(id),
      },
      ...extra,
      {
        label: translate('Sunucu profilimi düzenle'),
        icon: <UserPen size={16} />,
        onSelect: () => openServerProfileDialog(id),
      },
    ],
    serverNotifyMenuItems(id, isMuted),
    [
      hasRules && {
        label: translate('Sunucu kuralları'),
        icon: <ScrollText size={16} />,
        onSelect: () => openRules(id),
      },
      server.entry_sounds && {
        label: translate('Giriş sesim'),
        icon: <AudioLines size={16} />,
        onSelect: () => openEntrySound(id),
      },
      ...view,
    ],
    [
      {
        label: translate('Sunucudan ayrıl'),
        description: isOwner ? translate('Önce sahipliği devret.') : undefined,
        icon: <LogOut size={16} />,
        danger: true,
        disabled: isOwner,
        // Asks first, with the whole server passed on. An owner can't get here: the row is
        // disabled for them and its description says to hand over ownership.
        onSelect: () => confirmLeaveServer(server),
      },
    ],
    [
      isDeveloper && {
        label: translate('Sunucu kimliğini kopyala'),
        icon: <Copy size={16} />,
        onSelect: () => void copyIdToClipboard(id),
      },
    ],
  );
}

/**
 * A plain function, not a hook: the caller subscribes to the muted state and passes it in, so the
 * tick follows the store.
 */
const serverNotifyMenuItems = (serverId: Id, muted: boolean): MaybeItem[] => [
  {
    label: translate('Bildirim ayarları'),
    icon: <Bell size={16} />,
    onSelect: () => uiStore.getState().openNotify(serverId),
  },
  {
    label: translate('Sunucuyu sessize al'),
    icon: <BellOff size={16} />,
    checked: muted,
    // Toggles from the state that was last drawn: a muted server passes 0, one that isn't muted
    // passes null.
    onSelect: () => notifyStore.getState().muteServer(serverId, muted ? 0 : null),
  },
];
