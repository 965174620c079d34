/*
 * Builds the right-click menu of one channel from its kind, the rights in the server and the
 * user's own settings. Entries that don't apply become false, or an empty group, and go to
 * menuOfGroups with the rest. Muting, favourites and developer mode are subscribed to, so an open
 * menu follows them, while the channel list behind the delete entry is just read during a render.
 * The choices are carried out by stores, dialogs and helpers.
 */
import {
  BellOff,
  Copy,
  MessageSquareText,
  Rss,
  Settings,
  Shield,
  Smile,
  Star,
  StarOff,
  Trash2,
  UserPlus,
} from 'lucide-react';
import { hasPermission, PERMISSIONS, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Channel, Id } from '../../../domain/records.ts';
import { notifyStore, useChannelMuted } from '../../core/notices/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { openDialog, prefsStore, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { copyIdToClipboard, Menu, menuOfGroups, type Point, toast } from '../kit/index.ts';
import { askToDeleteChannel, isLastTextChannel } from './ask-to-delete.ts';
import { channelListStore, MAX_FAVORITE_CHANNELS, toggleFavoriteChannel } from './channel-list-store.ts';
import { channelNotifyItems } from './channel-notify-items.ts';
import { channelStepAction } from './layout-changes.ts';
import { settingsTab, stepItems } from './menu-parts.tsx';

interface ChannelMenuProps {
  channel: Channel;
  rights: ServerPermissions;
  anchor: Point;
  /** It stands among the favourites, whose order is theirs. */
  fixed: boolean;
  /**
   * Worked out by the row, which also owns the dialog that onStatus opens. The dialog therefore
   * doesn't disappear with this menu.
   */
  canStatus: boolean;
  onStatus(): void;
  onClose(): void;
}

/** What a right click on a channel offers. */
export function ChannelMenu({
  channel,
  rights,
  anchor,
  fixed,
  canStatus,
  onStatus,
  onClose,
}: ChannelMenuProps) {
  const { id, server_id: serverId, kind } = channel;
  const muted = useChannelMuted(id);
  const isFavorite = channelListStore(({ favorites }) => Boolean(favorites[serverId]?.includes(id)));
  const isDeveloper = prefsStore((prefs) => prefs.developer);
  // The menu shows the level that was just chosen.
  notifyStore((state) => state.channelLevels);
  const openSettings = (tab: string) => uiStore.getState().openChannelSettings(id, tab);
  // Not enough by itself for two entries. Moving also needs a row outside the favourites, because
  // a place there says nothing about the place in the channel list, and deleting needs a channel
  // that isn't the last text channel.
  const canManage = hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS);
  const canManageRoles = hasPermission(rights, PERMISSIONS.MANAGE_ROLES);

  const items = menuOfGroups(
    [
      kind === 'announcement' && {
        label: translate('Takip et'),
        description: translate('Duyurular başka bir sunucudaki kanala da düşer.'),
        icon: <Rss size={16} />,
        onSelect: () => openDialog({ kind: 'follow', serverId, channel }),
      },
      kind === 'voice' && {
        label: translate('Sohbeti aç'),
        icon: <MessageSquareText size={16} />,
        onSelect: () => ClientStore.getState().openVoiceChat(serverId, id),
      },
      kind === 'voice' &&
        canStatus && {
          label: translate('Kanal durumunu ayarla'),
          icon: <Smile size={16} />,
          onSelect: onStatus,
        },
      {
        label: isFavorite ? translate('Favorilerden çıkar') : translate('Favorilere ekle'),
        icon: isFavorite ? <StarOff size={16} /> : <Star size={16} />,
        // Passes on the state from before the click, which the helper needs to tell a refused
        // addition from a removal.
        onSelect: () => toggleFavorite(serverId, id, isFavorite),
      },
      {
        label: translate('Kanalı sessize al'),
        icon: <BellOff size={16} />,
        checked: muted,
        // A muted channel sends 0 and one that isn't muted sends null. Both are falsy but they are
        // different requests, so neither may be swapped for the other or left out.
        onSelect: () => notifyStore.getState().muteChannel(id, muted ? 0 : null),
      },
      ...channelNotifyItems(serverId, id),
    ],
    [
      hasPermission(rights, PERMISSIONS.CREATE_INVITE) && {
        label: translate('Davet oluştur'),
        icon: <UserPlus size={16} />,
        onSelect: () => openDialog({ kind: 'invite', serverId }),
      },
      (canManage || canManageRoles) && {
        label: translate('Kanal ayarları'),
        icon: <Settings size={16} />,
        // This entry appears with either of two rights, so the tab is chosen from the rights:
        // somebody who may only manage roles shouldn't depend on a fixed tab meant for the other
        // right.
        onSelect: () => openSettings(settingsTab(rights)),
      },
      canManageRoles && {
        label: translate('İzinleri düzenle'),
        icon: <Shield size={16} />,
        onSelect: () => openSettings('permissions'),
      },
    ],
    canManage && !fixed ? stepItems((step) => channelStepAction(channel, step)) : [],
    [
      canManage &&
        !isLastTextChannel(channel, ClientStore.getState().details[serverId]?.channels ?? []) && {
          label: translate('Kanalı sil'),
          icon: <Trash2 size={16} />,
          danger: true,
          onSelect: () =>
            askToDeleteChannel(
              channel,
              translate(
                'Kanaldaki herkesin bağlantısı kesilir, sohbetindeki mesajlar da silinir. Bu geri alınamaz.',
              ),
            ),
        },
    ],
    [
      isDeveloper && {
        label: translate('Kanal kimliğini kopyala'),
        icon: <Copy size={16} />,
        // `void` discards what the call returns, so nothing here waits for the copy or reports on
        // it.
        onSelect: () => void copyIdToClipboard(id),
      },
    ],
  );
  return <Menu anchor={anchor} width={208} onClose={onClose} items={items} />;
}

/**
 * A falsy result alone is no reason for a message, so it is weighed against the state before the
 * click. If the channel was a favourite, the click was a removal and stays silent; if it wasn't, a
 * falsy result means that the addition didn't happen, and the toast names the limit.
 */
function toggleFavorite(serverId: Id, channelId: Id, wasFavorite: boolean): void {
  if (!toggleFavoriteChannel(serverId, channelId) && !wasFavorite)
    toast(translate('En çok {n} favori kanal olabilir', { n: MAX_FAVORITE_CHANNELS }));
}
