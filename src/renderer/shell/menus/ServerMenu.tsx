import {
  Bell,
  BellOff,
  CheckCheck,
  Copy,
  LogOut,
  ScrollText,
  Settings,
  UserPen,
  UserPlus,
  Volume1,
} from 'lucide-react';
import { hasPermission, PERMISSIONS } from '../../../domain/permissions.ts';
import type { Id, Server } from '../../../domain/records.ts';
import { notifyStore, useServerMuted } from '../../core/notices/index.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import { openRules, prefsStore, serverExtrasStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import {
  copyIdToClipboard,
  type MaybeItem,
  Menu,
  type MenuItemRecord,
  menuOfGroups,
  toast,
} from '../kit/index.ts';
import type { ServerMenuProps } from '../slot-types.ts';
import { opener, useHasSlot, useOpener } from '../slots.tsx';
import { confirmLeaveServer } from './leave-server.ts';

const P = PERMISSIONS;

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
  const isOwner = ClientStore(({ me }) => me?.id === owner_id);
  const hasNews = ClientStore(({ unread, mentions, knownChannels }) =>
    [unread, mentions].some((marks) =>
      Object.keys(marks).some((key) => knownChannels[key]?.server_id === id),
    ),
  );
  const isMuted = useServerMuted(id);
  const isDeveloper = prefsStore((prefs) => prefs.developer);
  const invite = useOpener('invite');
  const openSettings = useOpener('serverSettings');
  const openProfile = useOpener('serverProfile');
  const chooseSound = useOpener('entrySound');
  const canShowRules = useHasSlot('rulesGate');
  const hasRules = serverExtrasStore((state) => Boolean(state.rules[id]));
  const maySet = [P.MANAGE_SERVER, P.MANAGE_ROLES, P.KICK_MEMBERS, P.CREATE_INVITE].some((right) =>
    hasPermission(rights, right),
  );

  return menuOfGroups(
    [
      {
        label: translate('Okundu olarak işaretle'),
        icon: <CheckCheck size={16} />,
        disabled: !hasNews,
        onSelect: () => void markRead(server),
      },
    ],
    [
      invite !== undefined &&
        hasPermission(rights, P.CREATE_INVITE) && {
          label: translate('İnsanları davet et'),
          icon: <UserPlus size={16} />,
          onSelect: () => invite(id),
        },
      openSettings !== undefined &&
        maySet && {
          label: translate('Sunucu ayarları'),
          icon: <Settings size={16} />,
          onSelect: () => openSettings(id),
        },
      ...extra,
      openProfile && {
        label: translate('Sunucu profilimi düzenle'),
        icon: <UserPen size={16} />,
        onSelect: () => openProfile(id),
      },
    ],
    serverNotifyMenuItems(id, isMuted),
    [...serverExtraMenuItems(server, canShowRules && hasRules, chooseSound), ...view],
    [
      {
        label: translate('Sunucudan ayrıl'),
        description: isOwner ? translate('Önce sahipliği devret.') : undefined,
        icon: <LogOut size={16} />,
        danger: true,
        disabled: isOwner,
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

function serverNotifyMenuItems(serverId: Id, muted: boolean): MaybeItem[] {
  const openNotifications = opener('serverNotifications');
  return [
    openNotifications && {
      label: translate('Bildirim ayarları'),
      icon: <Bell size={16} />,
      onSelect: () => openNotifications(serverId),
    },
    {
      label: translate('Sunucuyu sessize al'),
      icon: <BellOff size={16} />,
      checked: muted,
      onSelect: () => notifyStore.getState().muteServer(serverId, muted ? 0 : null),
    },
  ];
}

const serverExtraMenuItems = (
  { id, entry_sounds }: Server,
  hasRules: boolean,
  onEntrySound: ((serverId: Id) => void) | undefined,
): MaybeItem[] => [
  hasRules && {
    label: translate('Sunucu kuralları'),
    icon: <ScrollText size={16} />,
    onSelect: () => openRules(id),
  },
  onEntrySound !== undefined &&
    entry_sounds && {
      label: translate('Giriş sesim'),
      icon: <Volume1 size={16} />,
      onSelect: () => onEntrySound(id),
    },
];

const markRead = ({ id }: Server): Promise<void> =>
  ClientStore.getState()
    .markServerRead(id)
    .catch(() => void toast.error(translate('Okundu olarak işaretlenemedi.')));
