import { Bell, BellOff } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { notifyStore, useChannelMuted, useServerMuted } from '../../core/notices/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { channelNotifyItems } from '../channels/index.ts';
import { IconButton, Menu, type MenuItemRecord, useAnchor } from '../kit/index.ts';
import { useGoTo } from './go-to.ts';

/** A bell with a menu: which messages of this channel and its server the user is told about. */
export function ChannelNotifyMenu({ serverId, channelId }: { serverId: Id; channelId: Id }) {
  const { anchor, toggle, close } = useAnchor();
  const isQuiet = [useChannelMuted(channelId), useServerMuted(serverId)].includes(true);
  return (
    <>
      <IconButton
        label={translate('Bildirim ayarları')}
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        onClick={toggle}
      >
        {isQuiet ? <BellOff size={18} aria-hidden /> : <Bell size={18} aria-hidden />}
      </IconButton>
      {anchor && <NotifyMenu serverId={serverId} channelId={channelId} anchor={anchor} onClose={close} />}
    </>
  );
}

interface MenuProps {
  serverId: Id;
  channelId: Id;
  anchor: HTMLElement;
  onClose(): void;
}

function NotifyMenu({ serverId, channelId, anchor, onClose }: MenuProps) {
  const isChannelMuted = useChannelMuted(channelId);
  const isServerMuted = useServerMuted(serverId);
  const goTo = useGoTo();
  // Its rows show what is chosen while the menu stays open.
  notifyStore((state) => state.channelLevels);

  const { muteChannel, muteServer } = notifyStore.getState();
  const items: MenuItemRecord[] = [
    {
      label: translate('Kanalı sessize al'),
      checked: isChannelMuted,
      keepOpen: true,
      onSelect: () => muteChannel(channelId, isChannelMuted ? 0 : null),
    },
    {
      label: translate('Sunucuyu sessize al'),
      checked: isServerMuted,
      keepOpen: true,
      onSelect: () => muteServer(serverId, isServerMuted ? 0 : null),
    },
    { kind: 'separator' },
    ...channelNotifyItems(serverId, channelId).map((item) =>
      item.kind ? item : { ...item, keepOpen: true },
    ),
    { kind: 'separator' },
    {
      label: translate('Bildirim ayarları'),
      icon: <Bell size={16} aria-hidden />,
      onSelect: () => goTo.elsewhere(() => uiStore.getState().openNotify(serverId)),
    },
  ];
  return <Menu anchor={anchor} align="end" width={248} items={items} onClose={onClose} />;
}
