/*
 * Draws a folder as a rail button with the tiles of its servers in a group underneath. While the
 * folder is closed, the button carries the marks of everything inside: the pill, the badge, the
 * voice sign and the words read out for them. Once it is open those marks are left to the server
 * tiles, so nothing is told twice. The open state lives in the rail layout store, which a click
 * updates.
 */
import { Folder } from 'lucide-react';
import type { CSSProperties, MouseEvent, PointerEvent, ReactNode } from 'react';
import type { Server } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { InVoiceBadge, PoppingBadge, unreadNoticesText } from './badges.tsx';
import { folderColor, folderName } from './folders.ts';
import type { RailDropHint } from './rail-drop-target.ts';
import type { RailFolder } from './rail-items.ts';
import { setFolderOpen } from './rail-layout-store.ts';
import { RailTile } from './RailTile.tsx';
import { ServerPicture } from './ServerPicture.tsx';

interface FolderTileProps {
  folder: RailFolder;
  /**
   * The server records, for the count, the name and the small icons; folder.servers holds ids.
   */
  servers: readonly Server[];
  open: boolean;
  /**
   * Whether the server that is selected now is one of those in the folder.
   */
  containsCurrent: boolean;
  unread: boolean;
  /** Of all its servers. */
  mentions: number;
  /** Some of them call me. */
  calls: boolean;
  inVoice: boolean;
  dragging: boolean;
  /**
   * Just 'into' is passed on to the button. A line before or after the folder belongs to the slot
   * around it, which also spans the open servers.
   */
  hint?: RailDropHint['mode'];
  onPointerDown(event: PointerEvent<HTMLElement>): void;
  onContextMenu(event: MouseEvent): void;
  /** The tiles of its servers. */
  children: ReactNode;
}

/** A folder's button, and its servers below it while it's open. Closed, it speaks for all of them. */
export function FolderTile({
  folder,
  servers,
  open,
  mentions,
  calls,
  inVoice,
  children,
  ...props
}: FolderTileProps) {
  const name = folderName(folder, servers);
  // A closed folder with the current server shows 'active' even when another of its servers has
  // something unread; the description still mentions the unread messages.
  const pill = open ? 'none' : props.containsCurrent ? 'active' : props.unread ? 'unread' : 'none';
  const description = [
    translate('{n} sunucu', { n: servers.length }),
    !open && mentions > 0 && unreadNoticesText(mentions),
    !open && props.unread && translate('okunmamış mesajlar var'),
    !open && inVoice && translate('içindeki bir sunucuda sestesin'),
  ];

  return (
    <div
      className="rail-folder"
      data-open={open || undefined}
      data-dragging={props.dragging || undefined}
      style={{ '--folder': folderColor(folder) } as CSSProperties}
    >
      <RailTile
        label={translate('{name} klasörü', { name })}
        tip={name}
        pill={pill}
        description={description.filter(Boolean).join(', ')}
        expanded={open}
        className="folder"
        tile={{ kind: 'folder', id: folder.id }}
        hint={props.hint === 'into' ? 'into' : undefined}
        onClick={() => setFolderOpen(folder.id, !open)}
        onContextMenu={props.onContextMenu}
        onPointerDown={props.onPointerDown}
      >
        <FolderMiniIcons servers={servers} />
        <Folder size={24} className="glyph" aria-hidden />
        {!open && mentions > 0 && (
          <PoppingBadge count={mentions} quiet={!calls} label={unreadNoticesText(mentions)} />
        )}
        {!open && inVoice && <InVoiceBadge shifted={mentions > 0} />}
      </RailTile>
      <div role="group" aria-label={name} inert={!open} className="servers">
        <div>{children}</div>
      </div>
    </div>
  );
}

/**
 * Servers past the fourth are left out of the small picture, but they still count in the
 * description.
 */
const MINI_ICONS = 4;

export const FolderMiniIcons = ({ servers }: { servers: readonly Server[] }) => (
  <span className="rail-minis">
    {servers.slice(0, MINI_ICONS).map((server) => (
      <ServerPicture key={server.id} server={server} short />
    ))}
  </span>
);
