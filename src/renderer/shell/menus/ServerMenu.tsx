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
import type { Server } from '../../../domain/records.ts';
import { ClientStore, useServerPermissions } from '../../core/store/index.ts';
import {
  notifyStore,
  openRules,
  prefsStore,
  serverExtrasStore,
  useServerMuted,
} from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { copyIdToClipboard, Menu, menuOfGroups, toast } from '../kit/index.ts';
import type { ServerMenuProps } from '../slot-types.ts';
import { useHasSlot, useOpener } from '../slots.tsx';
import { confirmLeaveServer } from './leave-server.ts';

const P = PERMISSIONS;

/** What every place offers for a server. */
export function ServerMenu({ server, lead = [], extra = [], view = [], ...menu }: ServerMenuProps) {
  const { id, owner_id, entry_sounds: hasSounds } = server;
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
  const openNotifications = useOpener('serverNotifications');
  const chooseSound = useOpener('entrySound');
  const canShowRules = useHasSlot('rulesGate');
  const hasRules = serverExtrasStore((state) => Boolean(state.rules[id]));
  const maySet = [P.MANAGE_SERVER, P.MANAGE_ROLES, P.KICK_MEMBERS, P.CREATE_INVITE].some((right) =>
    hasPermission(rights, right),
  );

  const items = menuOfGroups(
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
    [
      openNotifications && {
        label: translate('Bildirim ayarları'),
        icon: <Bell size={16} />,
        onSelect: () => openNotifications(id),
      },
      {
        label: translate('Sunucuyu sessize al'),
        icon: <BellOff size={16} />,
        checked: isMuted,
        onSelect: () => notifyStore.getState().muteServer(id, isMuted ? 0 : null),
      },
    ],
    [
      canShowRules &&
        hasRules && {
          label: translate('Sunucu kuralları'),
          icon: <ScrollText size={16} />,
          onSelect: () => openRules(id),
        },
      chooseSound &&
        hasSounds && {
          label: translate('Giriş sesim'),
          icon: <Volume1 size={16} />,
          onSelect: () => chooseSound(id),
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
  return <Menu {...menu} items={[...lead, ...items]} />;
}

const markRead = ({ id }: Server): Promise<void> =>
  ClientStore.getState()
    .markServerRead(id)
    .catch(() => void toast.error(translate('Okundu olarak işaretlenemedi.')));
