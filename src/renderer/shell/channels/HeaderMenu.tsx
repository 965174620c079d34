/*
 * Adds to the server's menu what belongs to the channel list: the banner, entries that create
 * something, and two filters. HeaderMenu reads this server's filter flags, builds the three sets
 * of items and hands them to ServerMenu as lead, extra and view. Creating depends on rights, while
 * the filters are offered to everybody.
 */
import { CalendarPlus, FolderPlus, Plus } from 'lucide-react';
import { hasPermission, PERMISSIONS, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Id, Server } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { hideFailedPicture } from '../../core/failed-picture.ts';
import { eventDialogStore, openDialog } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import type { MaybeItem, MenuItemRecord } from '../kit/index.ts';
import { ServerMenu } from '../menus/index.ts';
import { channelListStore, setHideMuted, setUnreadOnly } from './channel-list-store.ts';

interface HeaderMenuProps {
  server: Server;
  rights: ServerPermissions;
  /**
   * An element and not a Point as in the right-click menus: a point would have no width for
   * `width="anchor"` to go by.
   */
  anchor: HTMLElement;
  onClose(): void;
}

/** The server's menu, with what belongs to its list. */
export function HeaderMenu({ server, rights, anchor, onClose }: HeaderMenuProps) {
  // A server whose filter was never set has no entry, and Boolean turns that into false, so
  // `checked` gets a real boolean.
  const hideMuted = channelListStore((state) => Boolean(state.hideMuted[server.id]));
  const unreadOnly = channelListStore((state) => Boolean(state.unreadOnly[server.id]));
  const canManage = hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS);

  const extra: MaybeItem[] = [
    canManage && {
      label: translate('Kanal oluştur'),
      icon: <Plus size={16} />,
      // From the head of the list the dialog starts without a category; the same dialog gets a
      // category's id from CategoryMenu.
      onSelect: () => openDialog({ kind: 'channel', serverId: server.id, categoryId: null }),
    },
    canManage && {
      label: translate('Kategori oluştur'),
      icon: <FolderPlus size={16} />,
      onSelect: () => openDialog({ kind: 'category', serverId: server.id }),
    },
    hasPermission(rights, PERMISSIONS.MANAGE_EVENTS) && {
      label: translate('Etkinlik oluştur'),
      icon: <CalendarPlus size={16} />,
      onSelect: () => eventDialogStore.getState().openEditor(server.id),
    },
  ];
  return (
    <ServerMenu
      server={server}
      anchor={anchor}
      width="anchor"
      onClose={onClose}
      lead={serverBannerItems(server)}
      extra={extra}
      view={channelFilterMenuItems(server.id, hideMuted, unreadOnly)}
    />
  );
}

/** The server's banner, from edge to edge of the menu. */
const serverBannerItems = ({ banner }: Server): MenuItemRecord[] =>
  banner
    ? [
        {
          kind: 'custom',
          // The key makes a changed banner a new element, so nothing that the error handler did to
          // the old one carries over. The negative side margins are 6px each at a 16px root, and
          // the 12px added to the width make up for both.
          render: () => (
            <img
              key={banner}
              src={artUrl(banner)}
              alt=""
              className="-mx-1.5 -mt-1.5 mb-1.5 aspect-5/2 w-[calc(100%+12px)] max-w-none object-cover"
              onError={hideFailedPicture}
            />
          ),
        },
      ]
    : [];

/** What leaves channels out of the list. */
const channelFilterMenuItems = (serverId: Id, hideMuted: boolean, unreadOnly: boolean): MenuItemRecord[] => [
  {
    label: translate('Sessizdeki kanalları gizle'),
    checked: hideMuted,
    keepOpen: true,
    // Sends the opposite of the value last rendered. As the menu stays open, it needs the
    // subscription in HeaderMenu: without a new render the check mark would be stale and a second
    // click would send the same value again.
    onSelect: () => setHideMuted(serverId, !hideMuted),
  },
  {
    label: translate('Yalnızca okunmamışlar'),
    checked: unreadOnly,
    keepOpen: true,
    onSelect: () => setUnreadOnly(serverId, !unreadOnly),
  },
];
