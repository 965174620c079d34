/*
 * Puts together the whole rail: home, unread conversations, servers and folders, and the actions
 * below them. The saved layout and the server list are merged into entries, and the drag hook, the
 * tiles and the menus all work from these. Marks such as unread, mentions and calls come as
 * lookups by server id; a server tile reads its own, and a folder combines those of its servers.
 * Menus and the settings dialog remember just an id, which is looked up again at each render.
 */
import { Compass, FolderMinus, MessageSquarePlus, Plus } from 'lucide-react';
import {
  type MouseEvent,
  type PointerEvent,
  type ReactNode,
  useCallback,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { Id, Server } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { openDialog, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import {
  AppLogo,
  IconButton,
  latePopup,
  type Point,
  useCurrentInView,
  useNarrowLayout,
  useOneTabStop,
} from '../kit/index.ts';
import { ServerMenu } from '../menus/index.ts';
import { RailInboxButton } from '../titlebar/index.ts';
import { PoppingBadge } from './badges.tsx';
import { removeFromFolder } from './folders.ts';
import { FolderTile } from './FolderTile.tsx';
import type { RailDropHint } from './rail-drop-target.ts';
import { buildRailEntries, entryId, type RailEntry } from './rail-items.ts';
import { railLayoutStore } from './rail-layout-store.ts';
import './rail.css';
import { RailTile } from './RailTile.tsx';
import {
  useCallingServers,
  useHomeBadgeCount,
  useServerBadgeCounts,
  useUnreadServers,
} from './server-marks.ts';
import { ServerTile } from './ServerTile.tsx';
import { UnreadDmTiles } from './UnreadDmTiles.tsx';
import { useRailDrag } from './use-rail-drag.ts';

/**
 * Imported dynamically, so that neither this menu nor the dialog below is a static dependency of
 * the rail.
 */
const FolderMenu = latePopup(async () => (await import('./FolderMenu.tsx')).FolderMenu, { soon: true });
const FolderSettingsDialog = latePopup(
  async () => (await import('./FolderSettingsDialog.tsx')).FolderSettingsDialog,
);

/** What a right click opened. */
interface OpenMenu {
  /**
   * A server's id or a folder's, depending on which of the two useMenu states holds it.
   */
  id: Id;
  at: Point;
}

export function ServerRail() {
  const rail = useRef<HTMLElement>(null);
  const servers = ClientStore((state) => state.servers);
  const current = ClientStore((state) => state.currentServerId);
  const items = railLayoutStore((state) => state.items);
  const open = railLayoutStore((state) => state.open);
  const voiceServer = voiceSessionStore((session) => session.serverId);
  const unread = useUnreadServers();
  const mentions = useServerBadgeCounts();
  const calling = useCallingServers();

  // Rebuilt when the layout or the server list changes, but not for a new message or a drag, which
  // also redraw the rail.
  const entries = useMemo(() => buildRailEntries(items, servers), [items, servers]);
  // The drag hook works on the same entries that are drawn, so what it hints at matches what is on
  // the screen.
  const { drag, press } = useRailDrag(rail, entries, servers);
  useCurrentInView(rail, current);
  useOneTabStop(rail);
  const [serverMenu, openServerMenu] = useMenu();
  const [folderMenu, openFolderMenu] = useMenu();
  // Kept apart from the folder menu's state, so the dialog can stay open after the menu has
  // closed.
  const [editedFolder, setEditedFolder] = useState<Id | null>(null);

  // Keeps its identity between renders, because openServerMenu does. An inline function here would
  // make every memoized ServerTile draw again with the rail.
  const openMenuOf = useCallback(
    (event: MouseEvent, serverId: Id) => {
      // Read at the time of the click instead of being selected, so the callback doesn't depend on
      // the details. A failed load is swallowed, and the menu stays with what it has.
      const { details, loadServer } = ClientStore.getState();
      // The menu opens with what is known, and grows when the rest is there.
      if (!details[serverId]) loadServer(serverId).catch(() => {});
      openServerMenu(event, serverId);
    },
    [openServerMenu],
  );

  // With no id, or with one that is no longer among the entries, this gives undefined, and the
  // menu or dialog that asked isn't drawn. The second check of the kind is for the type, which
  // find doesn't narrow.
  const folderOf = (id: Id | null | undefined) => {
    const entry = entries.find((other) => other.kind === 'folder' && other.folder.id === id);
    return entry?.kind === 'folder' ? entry : undefined;
  };
  // A drag carries one hint at a time, so at most the tile or slot with that id gets a mode.
  const hintOf = (id: Id) => (drag?.hint?.id === id ? drag.hint.mode : undefined);
  const isDragged = (id: Id) => drag?.src.id === id;
  // Used for servers at the top level and for those in folders, so both get their marks in the
  // same way. A server without an entry in the lookups counts as read, with 0 mentions and no
  // call.
  const serverTile = (server: Server, inFolder: boolean) => (
    <ServerTile
      key={server.id}
      server={server}
      inFolder={inFolder}
      active={server.id === current}
      unread={Boolean(unread[server.id])}
      mentions={mentions[server.id] ?? 0}
      calls={Boolean(calling[server.id])}
      inVoice={server.id === voiceServer}
      dragging={isDragged(server.id)}
      hint={hintOf(server.id)}
      onMenu={openMenuOf}
      onPress={press}
    />
  );

  const menuServer = servers.find(({ id }) => id === serverMenu.open?.id);
  const menuFolder = folderOf(folderMenu.open?.id);
  // The dialog gets the folder as it is now, not as it was when it opened. That is how it notices
  // a change of name or colour, and why it disappears once the folder is dissolved.
  const edited = folderOf(editedFolder);

  return (
    <nav ref={rail} aria-label={translate('Sunucular')} className="rail">
      <HomeTile active={current === null} />
      <UnreadDmTiles />
      <hr />
      {entries.map((entry) => {
        const id = entryId(entry);
        // For a folder the same hint goes to the slot and to the tile: the slot shows 'before' and
        // 'after', the tile shows 'into'. A server tile asks for its hint by itself.
        const hint = hintOf(id);
        // A folder's marks are derived from its servers here: with 2, none and 3 mentions it gets
        // 5, and a single unread or calling server is enough to set the flag for the folder.
        return (
          <RailSlot key={id} id={id} kind={entry.kind} hint={hint}>
            {entry.kind === 'server' ? (
              serverTile(entry.server, false)
            ) : (
              <FolderTile
                folder={entry.folder}
                servers={entry.servers}
                open={Boolean(open[id])}
                containsCurrent={entry.folder.servers.includes(current ?? '')}
                unread={entry.folder.servers.some((serverId) => unread[serverId])}
                mentions={entry.folder.servers.reduce((sum, serverId) => sum + (mentions[serverId] ?? 0), 0)}
                calls={entry.folder.servers.some((serverId) => calling[serverId])}
                inVoice={entry.folder.servers.includes(voiceServer ?? '')}
                dragging={isDragged(id)}
                hint={hint}
                onPointerDown={(event: PointerEvent<HTMLElement>) => press(event, { kind: 'folder', id })}
                onContextMenu={(event) => openFolderMenu(event, id)}
              >
                {entry.servers.map((server) => serverTile(server, true))}
              </FolderTile>
            )}
          </RailSlot>
        );
      })}
      <RailActions />

      {menuServer && serverMenu.open && (
        <RailServerMenu
          server={menuServer}
          inFolder={entries.some(
            (entry) => entry.kind === 'folder' && entry.folder.servers.includes(menuServer.id),
          )}
          anchor={serverMenu.open.at}
          onClose={serverMenu.close}
        />
      )}
      {menuFolder && folderMenu.open && (
        <FolderMenu
          {...menuFolder}
          anchor={folderMenu.open.at}
          onClose={folderMenu.close}
          onEdit={() => setEditedFolder(menuFolder.folder.id)}
        />
      )}
      {edited && <FolderSettingsDialog {...edited} onClose={() => setEditedFolder(null)} />}
    </nav>
  );
}

interface RailSlotProps {
  id: Id;
  /**
   * Becomes data-top, which tells a lone server from a folder. Servers inside a folder have no
   * slot of their own.
   */
  kind: RailEntry['kind'];
  hint?: RailDropHint['mode'];
  children: ReactNode;
}

/** The place of a server or a whole folder; a line before or after it shows where something would land. */
const RailSlot = ({ id, kind, hint, children }: RailSlotProps) => (
  <div
    className="rail-slot"
    data-top={kind}
    data-id={id}
    data-drop={hint === 'before' || hint === 'after' ? hint : undefined}
  >
    {children}
  </div>
);

interface RailServerMenuProps {
  server: Server;
  /**
   * Adds the entry that takes the server out of its folder; otherwise the extra list holds just
   * false.
   */
  inFolder: boolean;
  anchor: Point;
  onClose(): void;
}

const RailServerMenu = ({ server, inFolder, anchor, onClose }: RailServerMenuProps) => (
  <ServerMenu
    server={server}
    anchor={anchor}
    width={240}
    onClose={onClose}
    extra={[
      inFolder && {
        label: translate('Klasörden çıkar'),
        icon: <FolderMinus size={16} />,
        // Starts from the server list as it is at the click, which may have changed since the menu
        // was opened.
        onSelect: () => removeFromFolder(ClientStore.getState().servers, server.id),
      },
    ]}
  />
);

/**
 * Active while no server is selected, which the store expresses as a currentServerId of null.
 */
function HomeTile({ active }: { active: boolean }) {
  const count = useHomeBadgeCount();
  return (
    <RailTile
      label={translate('Arkadaşlar')}
      active={active}
      className="home"
      onClick={() => ClientStore.getState().goHome()}
    >
      <AppLogo size={28} />
      {count > 0 && <PoppingBadge count={count} label={translate('{n} okunmamış bildirim', { n: count })} />}
    </RailTile>
  );
}

/** What stands below the servers. */
function RailActions() {
  // The inbox button has a place in the rail in the narrow layout alone.
  const isNarrow = useNarrowLayout();
  return (
    <>
      <RailTile
        label={translate('Sunucu ekle')}
        className="plain"
        onClick={() => openDialog({ kind: 'server' })}
      >
        <Plus size={20} aria-hidden />
      </RailTile>
      <RailTile
        label={translate('Botları keşfet')}
        className="plain"
        onClick={() => uiStore.getState().openBotDirectory(true)}
      >
        <Compass size={20} aria-hidden />
      </RailTile>
      <FeedbackButton />
      {isNarrow && (
        <div className="rail-foot">
          <RailInboxButton />
        </div>
      )}
    </>
  );
}

/**
 * An IconButton instead of a RailTile, so it has to set data-rail-btn itself to carry the same
 * mark as the tiles.
 */
const FeedbackButton = () => (
  <div className="mt-auto">
    <IconButton
      label={translate('Geri bildirim gönder')}
      tooltipSide="right"
      className="size-9"
      data-rail-btn
      onClick={() => uiStore.getState().openSettings('feedback')}
    >
      <MessageSquarePlus size={18} aria-hidden />
    </IconButton>
  </div>
);

/** A menu at the pointer. None opens while something is dragged. */
function useMenu() {
  const [open, setOpen] = useState<OpenMenu | null>(null);
  // Without dependencies, show and close stay the same for as long as the rail is mounted.
  // openMenuOf relies on this, and through it the memoized server tiles.
  const show = useCallback((event: MouseEvent, id: Id) => {
    // Comes before the check, so the browser's own menu stays away during a drag too.
    event.preventDefault();
    // Read from the document when the event arrives, so this callback needn't change whenever a
    // drag starts or ends.
    const isDragging = document.documentElement.classList.contains('rail-dragging');
    if (!isDragging) setOpen({ id, at: { x: event.clientX, y: event.clientY } });
  }, []);
  const close = useCallback(() => setOpen(null), []);
  // As a constant tuple, each place keeps its own type; a plain array would mix the two.
  return [{ open, close }, show] as const;
}
