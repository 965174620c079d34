import { BellOff, CalendarPlus, ChevronDown, FolderPlus, Plus } from 'lucide-react';
import { hasPermission, PERMISSIONS, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Id, Server } from '../../../domain/records.ts';
import { artUrl } from '../../core/api/index.ts';
import { useServerMuted } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { type MenuItemRecord, useAnchor } from '../kit/index.ts';
import { useOpener } from '../slots.tsx';
import { channelListStore, setHideMuted, setUnreadOnly } from './channel-list-store.ts';
import { only } from './ChannelMenu.tsx';
import { ServerMenu } from './ServerMenu.tsx';

/** The server's name, and its menu. */
export function ChannelListHeader({ server, rights }: { server: Server; rights: ServerPermissions }) {
  const { anchor, toggle, close } = useAnchor();
  const isMuted = useServerMuted(server.id);
  return (
    <header className="side-head">
      <button type="button" aria-haspopup="menu" aria-expanded={anchor !== null} onClick={toggle}>
        <span className="min-w-0 flex-1 truncate text-left">{server.name}</span>
        {isMuted && (
          <BellOff size={14} role="img" aria-label={translate('Sunucu sessizde')} aria-hidden={false} />
        )}
        <ChevronDown size={16} className="chevron" aria-hidden />
      </button>
      {anchor && <HeaderMenu server={server} rights={rights} anchor={anchor} onClose={close} />}
    </header>
  );
}

interface HeaderMenuProps {
  server: Server;
  rights: ServerPermissions;
  anchor: HTMLElement;
  onClose(): void;
}

function HeaderMenu({ server, rights, anchor, onClose }: HeaderMenuProps) {
  const createChannel = useOpener('createChannel');
  const createCategory = useOpener('createCategory');
  const createEvent = useOpener('createEvent');
  const hideMuted = channelListStore((state) => Boolean(state.hideMuted[server.id]));
  const unreadOnly = channelListStore((state) => Boolean(state.unreadOnly[server.id]));
  const canManage = hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS);

  const extra = [
    ...only(canManage && createChannel, {
      label: translate('Kanal oluştur'),
      icon: <Plus size={16} />,
      onSelect: () => createChannel?.(server.id, null),
    }),
    ...only(canManage && createCategory, {
      label: translate('Kategori oluştur'),
      icon: <FolderPlus size={16} />,
      onSelect: () => createCategory?.(server.id),
    }),
    ...only(createEvent && hasPermission(rights, PERMISSIONS.MANAGE_EVENTS), {
      label: translate('Etkinlik oluştur'),
      icon: <CalendarPlus size={16} />,
      onSelect: () => createEvent?.(server.id),
    }),
  ];
  return (
    <ServerMenu
      server={server}
      anchor={anchor}
      width="anchor"
      onClose={onClose}
      lead={server.banner ? [bannerItem(server.banner)] : []}
      extra={extra}
      view={channelFilterMenuItems(server.id, hideMuted, unreadOnly)}
    />
  );
}

/** The server's banner, from edge to edge of the menu. */
const bannerItem = (banner: Id): MenuItemRecord => ({
  kind: 'custom',
  render: () => (
    <img
      key="banner"
      src={artUrl(banner)}
      alt=""
      className="-mx-1.5 -mt-1.5 mb-1.5 aspect-5/2 w-[calc(100%+12px)] max-w-none object-cover"
    />
  ),
});

/** What leaves channels out of the list. */
export const channelFilterMenuItems = (
  serverId: Id,
  hideMuted: boolean,
  unreadOnly: boolean,
): MenuItemRecord[] => [
  {
    label: translate('Sessizdeki kanalları gizle'),
    checked: hideMuted,
    keepOpen: true,
    onSelect: () => setHideMuted(serverId, !hideMuted),
  },
  {
    label: translate('Yalnızca okunmamışlar'),
    checked: unreadOnly,
    keepOpen: true,
    onSelect: () => setUnreadOnly(serverId, !unreadOnly),
  },
];
