/** How folders of the rail look, and what the user can do with them besides dragging. */
import { FOLDER_NAME_MAX } from '../../../domain/limits.ts';
import type { Id, Server } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import {
  buildRailEntries,
  moveRailItem,
  type RailDragSource,
  railEntriesToItems,
  type RailFolder,
  type RailMoveTarget,
} from './rail-items.ts';
import { railLayoutStore, setFolderOpen, setRailItems } from './rail-layout-store.ts';

/** Stands for "no colour chosen" and is never stored. */
export const DEFAULT_FOLDER_COLOR = '#8a91a3';

/**
 * The first entry carries the default colour, so picking it goes through editFolder as "none" and
 * is stored as null. The labels are translated once, when this module loads.
 */
export const FOLDER_COLORS: readonly { color: string; label: string }[] = [
  { color: DEFAULT_FOLDER_COLOR, label: translate('Grafit') },
  { color: '#5fb3ff', label: translate('Gök') },
  { color: '#7c86f2', label: translate('Çivit') },
  { color: '#ad85f2', label: translate('Mor') },
  { color: '#ec74b4', label: translate('Pembe') },
  { color: '#e8738a', label: translate('Gül') },
  { color: '#48c2d6', label: translate('Su') },
  { color: '#c7a676', label: translate('Kum') },
];

export const folderColor = (folder: Pick<RailFolder, 'color'>): string =>
  folder.color ?? DEFAULT_FOLDER_COLOR;

/**
 * A folder without a name of its own is called by its servers, in the order the caller passes
 * them: "A, B".
 */
export const folderName = (
  folder: Pick<RailFolder, 'name'>,
  servers: readonly Pick<Server, 'name'>[],
): string => folder.name ?? servers.map(({ name }) => name).join(', ');

/** What every change starts from: only servers that are there, each once. */
const normalizedRailItems = (servers: readonly Server[]) =>
  railEntriesToItems(buildRailEntries(railLayoutStore.getState().items, servers));

/** Says whether anything changed. */
export function moveRailItemAndSave(
  servers: readonly Server[],
  dragged: RailDragSource,
  target: RailMoveTarget,
): boolean {
  const items = normalizedRailItems(servers);
  // moveRailItem hands back the very list it was given when nothing changes, so comparing
  // references is enough. On false nothing is stored, not even the normalized order.
  const moved = moveRailItem(items, dragged, target);
  if (moved === items) return false;
  setRailItems(moved);
  return true;
}

/** Its servers take its place. */
export function dissolveFolder(servers: readonly Server[], folderId: Id): void {
  setRailItems(
    normalizedRailItems(servers).flatMap((item) =>
      item.kind === 'folder' && item.id === folderId
        ? item.servers.map((id) => ({ kind: 'server' as const, id }))
        : [item],
    ),
  );
  // The open mark is kept on the device under the folder's id, so it has to be dropped here or it
  // would outlive the folder.
  setFolderOpen(folderId, false);
}

export function editFolder(
  servers: readonly Server[],
  folderId: Id,
  { name, color }: { name: string; color: string | null },
): void {
  // Trimming comes before cutting, so spaces at the front don't use up the length. A name of only
  // spaces becomes null, and folderName then falls back to the servers. An empty colour becomes
  // null as well.
  const look = {
    name: name.trim().slice(0, FOLDER_NAME_MAX) || null,
    color: color === DEFAULT_FOLDER_COLOR ? null : color || null,
  };
  setRailItems(
    normalizedRailItems(servers).map((item) =>
      item.kind === 'folder' && item.id === folderId ? { ...item, ...look } : item,
    ),
  );
}

/** The server then stands right after its folder. */
export function removeFromFolder(servers: readonly Server[], serverId: Id): void {
  const items = normalizedRailItems(servers);
  const place = items.findIndex((item) => item.kind === 'folder' && item.servers.includes(serverId));
  // A server that stands in no folder has nothing to leave.
  if (place < 0) return;
  // The gap before the folder's neighbour is the one right after the folder; null, when the folder
  // is last, means the end. Taking c out of "f(c d) a" gives "f(d) c a". From "f(c) a" it gives "c
  // a", as moveRailItem drops the emptied folder.
  const beforeId = items[place + 1]?.id ?? null;
  moveRailItemAndSave(servers, { kind: 'server', id: serverId }, { type: 'gap', folderId: null, beforeId });
}
