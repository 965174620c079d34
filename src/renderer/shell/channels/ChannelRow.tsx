/*
 * Draws one channel of the list and ties it to its context menu, its buttons, dragging and the
 * voice status dialog. Selection, voice and drag state are reduced by selectors to values about
 * this row, which together with memo spares rows that a change doesn't concern. The kind picks the
 * voice or the text item, and both get the same tools. Menu and dialog are separate local states,
 * so the menu can close while the dialog it opened remains.
 */
import { MessageSquareText, Settings } from 'lucide-react';
import { memo, type MouseEvent, type ReactNode, useState } from 'react';
import { hasPermission, PERMISSIONS, type ServerPermissions } from '../../../domain/permissions.ts';
import type { Channel } from '../../../domain/records.ts';
import { joinClassNames } from '../../core/classes.ts';
import { useLatched } from '../../core/lazy.ts';
import { ClientStore, useChannelPermissions } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import type { Point } from '../kit/index.ts';
import { channelDragStore, startChannelDrag } from './channel-drag.ts';
import { joinedChannel } from './channel-filter.ts';
import { ChannelMenu, VoiceStatusDialog } from './late-pieces.ts';
import { settingsTab } from './menu-parts.tsx';
import { RowButton } from './RowButton.tsx';
import { TextChannelItem } from './TextChannelItem.tsx';
import { VoiceChannelItem } from './VoiceChannelItem.tsx';

interface ChannelRowProps {
  channel: Channel;
  /** My rights in the server. */
  rights: ServerPermissions;
  /** It stands among the favourites: nothing moves it. */
  fixed?: boolean;
}

/** One channel of the list, with its menu, its buttons and what dragging it needs. */
export const ChannelRow = memo(function ChannelRow({ channel, rights, fixed = false }: ChannelRowProps) {
  const { id, server_id: serverId, kind } = channel;
  // Serves as open flag and position in one: null is closed, a point is where the pointer was.
  const [menu, setMenu] = useState<Point | null>(null);
  const [isStatusOpen, setStatusOpen] = useState(false);
  // Mounting and opening are separate: this value decides whether the dialog is in the tree, and
  // isStatusOpen whether it is open.
  const wasStatusOpen = useLatched(isStatusOpen);
  // A forum also counts as selected while one of its posts is shown. If the last channel is post 7
  // and knownChannels[7].forum is 3, the row of forum 3 is selected; a post that isn't in
  // knownChannels selects no forum.
  const selected = ClientStore(({ lastChannel, knownChannels }) => {
    const shown = lastChannel[serverId];
    return shown === id || (kind === 'forum' && Boolean(shown) && knownChannels[shown!]?.forum === id);
  });
  const perms = useChannelPermissions(channel);
  const isHere = voiceSessionStore((session) => joinedChannel(session) === id);
  // The mask joins two bits and one of them is enough, so somebody with SPEAK alone may set the
  // status, but only while in this very channel.
  const canStatus = isHere && Boolean(perms & (PERMISSIONS.SPEAK | PERMISSIONS.MANAGE_CHANNELS));
  // The drag attributes and the pointer handler all hang on this flag, so a row that may not move
  // can't start a drag from here.
  const canMove = !fixed && hasPermission(rights, PERMISSIONS.MANAGE_CHANNELS);
  // A fixed row ignores the drag state altogether, so it is never marked as dragged or, below, as
  // a drop position.
  const isDragged = channelDragStore(({ drag }) => !fixed && drag?.id === id);
  const drop = channelDragStore(({ drop }) => (!fixed && drop?.id === id ? drop.where : undefined));

  // Without preventDefault the browser's own context menu would open as well. The coordinates are
  // relative to the viewport, not to the row.
  const openMenu = (event: MouseEvent) => {
    event.preventDefault();
    setMenu({ x: event.clientX, y: event.clientY });
  };
  const openStatus = () => setStatusOpen(true);
  const tools = <RowTools channel={channel} rights={rights} />;

  return (
    <div
      className={joinClassNames('channel-row', isDragged && 'dragged')}
      data-dnd-type={canMove ? 'channel' : undefined}
      data-dnd-id={canMove ? id : undefined}
      data-drop={drop}
      onContextMenu={openMenu}
      onPointerDown={
        canMove ? (event) => startChannelDrag(event, serverId, { type: 'channel', id }) : undefined
      }
    >
      {kind === 'voice' ? (
        <VoiceChannelItem
          channel={channel}
          selected={selected}
          canConnect={Boolean(perms & PERMISSIONS.CONNECT)}
          canStatus={canStatus}
          onStatus={openStatus}
          tools={tools}
        />
      ) : (
        <TextChannelItem channel={channel} selected={selected} tools={tools} />
      )}
      {menu && (
        <ChannelMenu
          channel={channel}
          rights={rights}
          anchor={menu}
          fixed={fixed}
          canStatus={canStatus}
          onStatus={openStatus}
          onClose={() => setMenu(null)}
        />
      )}
      {wasStatusOpen && (
        <VoiceStatusDialog channel={channel} open={isStatusOpen} onClose={() => setStatusOpen(false)} />
      )}
    </div>
  );
});

/**
 * The settings button goes by the rights in the server, unlike connecting and the status in the
 * row above, which go by the rights in the channel.
 */
function RowTools({ channel, rights }: { channel: Channel; rights: ServerPermissions }): ReactNode {
  const { id, server_id: serverId, name, kind } = channel;
  // The result is nonzero as soon as one of the two bits is set. settingsTab then picks the tab
  // from the same rights.
  const canSet = (rights.perms & (PERMISSIONS.MANAGE_CHANNELS | PERMISSIONS.MANAGE_ROLES)) !== 0;
  return (
    <>
      {kind === 'voice' && (
        <RowButton
          aria-label={translate('{name}: sohbeti aç', { name })}
          tip={translate('Sohbeti aç')}
          onClick={() => ClientStore.getState().openVoiceChat(serverId, id)}
        >
          <MessageSquareText size={16} aria-hidden />
        </RowButton>
      )}
      {canSet && (
        <RowButton
          aria-label={translate('{name}: kanal ayarları', { name })}
          tip={translate('Kanal ayarları')}
          onClick={() => uiStore.getState().openChannelSettings(id, settingsTab(rights))}
        >
          <Settings size={16} aria-hidden />
        </RowButton>
      )}
    </>
  );
}
