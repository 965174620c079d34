/*
 * Turns one server and its marks into a rail button with picture, badges and tooltip. The marks
 * come in as plain values worked out by the rail, which lets memo skip the tiles whose values are
 * the same. A click selects the server through the store, while the context menu and the start of
 * a drag are handed back to the rail.
 */
import { memo, type MouseEvent, type PointerEvent } from 'react';
import type { Id, Server } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { InVoiceBadge, PoppingBadge, unreadNoticesText } from './badges.tsx';
import type { RailDropHint } from './rail-drop-target.ts';
import type { RailDragSource } from './rail-items.ts';
import { RailTile } from './RailTile.tsx';
import { ServerPicture } from './ServerPicture.tsx';
import { ServerTooltip } from './ServerTooltip.tsx';

interface ServerTileProps {
  server: Server;
  /**
   * Changes the kind of drop target from 'server' to 'inner'. As the source of a drag, the tile is
   * a 'server' in both cases.
   */
  inFolder?: boolean;
  active: boolean;
  unread: boolean;
  /** Mentions, and messages that I am told of. */
  mentions: number;
  /** Some of them call me. */
  calls: boolean;
  inVoice: boolean;
  dragging: boolean;
  hint?: RailDropHint['mode'];
  /**
   * Takes the id as an argument, so the rail can give one function to all its tiles instead of a
   * new closure for each.
   */
  onMenu(event: MouseEvent, serverId: Id): void;
  onPress(event: PointerEvent<HTMLElement>, source: RailDragSource): void;
}

/** One server of the rail. Its callbacks must stay the same, so that it is drawn only when something changed. */
export const ServerTile = memo(function ServerTile({
  server,
  inFolder = false,
  active,
  unread,
  mentions,
  calls,
  inVoice,
  dragging,
  hint,
  onMenu,
  onPress,
}: ServerTileProps) {
  // Mentions take the place of the plain unread text: with 3 mentions and unread messages, just
  // the notices are read out. The pill ranks differently, since being active hides unread there.
  return (
    <RailTile
      label={server.name}
      tip={<ServerTooltip server={server} />}
      description={[
        mentions > 0 ? unreadNoticesText(mentions) : unread && translate('okunmamış mesajlar var'),
        inVoice && translate('Bu sunucuda sestesin'),
      ]
        .filter(Boolean)
        .join(', ')}
      active={active}
      pill={active ? 'active' : unread ? 'unread' : 'none'}
      tile={{ kind: inFolder ? 'inner' : 'server', id: server.id }}
      dragging={dragging}
      hint={hint}
      onClick={() => void ClientStore.getState().selectServer(server.id)}
      onContextMenu={(event) => onMenu(event, server.id)}
      onPointerDown={(event) => onPress(event, { kind: 'server', id: server.id })}
    >
      <ServerPicture server={server} />
      {mentions > 0 && <PoppingBadge count={mentions} quiet={!calls} label={unreadNoticesText(mentions)} />}
      {inVoice && <InVoiceBadge shifted={mentions > 0} />}
    </RailTile>
  );
});
