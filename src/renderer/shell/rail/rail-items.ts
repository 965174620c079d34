/**
 * The user's own order of servers and folders: what the rail shows of it, and how one thing is moved. The order
 * may name servers that the user has left, and lacks those joined since.
 */
import type { Id, RailLayoutItem, Server } from '../../../domain/records.ts';

export type RailFolder = Extract<RailLayoutItem, { kind: 'folder' }>;

/** What the rail draws. A folder's `servers` list holds only those that are there. */
export type RailEntry =
  | { kind: 'server'; server: Server }
  | { kind: 'folder'; folder: RailFolder; servers: Server[] };

/** The thing that is moved. */
export interface RailDragSource {
  kind: 'server' | 'folder';
  id: Id;
}

export type RailMoveTarget =
  /** Between two things, in a folder or (null) at the top level; before null is the end. */
  | { type: 'gap'; folderId: Id | null; beforeId: Id | null }
  /** At the end of a folder. */
  | { type: 'folder'; folderId: Id }
  /** Onto a server that is in no folder: the two make a new one. */
  | { type: 'combine'; serverId: Id };

/** Every server once: in its place, or at the end when it has none. Empty folders are left out. */
export function buildRailEntries(items: readonly RailLayoutItem[], servers: readonly Server[]): RailEntry[] {
  const waiting = new Map(servers.map((server) => [server.id, server]));
  const take = (id: Id): Server[] => {
    const server = waiting.get(id);
    waiting.delete(id);
    return server ? [server] : [];
  };

  const placed = items.flatMap((item): RailEntry[] => {
    if (item.kind === 'server') return take(item.id).map((server) => ({ kind: 'server', server }));
    const inside = item.servers.flatMap(take);
    if (!inside.length) return [];
    return [{ kind: 'folder', folder: { ...item, servers: inside.map(({ id }) => id) }, servers: inside }];
  });
  return [...placed, ...Array.from(waiting.values(), (server): RailEntry => ({ kind: 'server', server }))];
}

export const railEntriesToItems = (entries: readonly RailEntry[]): RailLayoutItem[] =>
  entries.map((entry) => (entry.kind === 'server' ? { kind: 'server', id: entry.server.id } : entry.folder));

export const entryId = (entry: RailEntry): Id =>
  entry.kind === 'server' ? entry.server.id : entry.folder.id;

/** The order after a move; the very same list when the move makes no sense or changes nothing. */
export function moveRailItem(
  items: readonly RailLayoutItem[],
  dragged: RailDragSource,
  target: RailMoveTarget,
): readonly RailLayoutItem[] {
  const isTopGap = target.type === 'gap' && target.folderId === null;
  if (dragged.kind === 'folder' && !isTopGap) return items;
  if (target.type === 'combine' && target.serverId === dragged.id) return items;

  const anchor = target.type === 'gap' ? anchorBeside(items, dragged.id, target) : null;
  const next = items.map((item) => (item.kind === 'folder' ? { ...item, servers: [...item.servers] } : item));
  const moved = takeOut(next, dragged);
  if (!moved || !putIn(next, moved, target, anchor)) return items;

  // Only now: the last server of a folder, dropped beside it, takes the folder's place.
  const kept = next.filter((item) => item.kind === 'server' || item.servers.length > 0);
  return JSON.stringify(kept) === JSON.stringify(items) ? items : kept;
}

/** "f" and random letters and digits, at most 16 characters. */
const newFolderId = (): Id =>
  `f${Array.from(crypto.getRandomValues(new Uint32Array(2)), (part) => part.toString(36)).join('')}`.slice(
    0,
    16,
  );

/** A gap before the dragged thing itself is the gap before what follows it. */
function anchorBeside(
  items: readonly RailLayoutItem[],
  draggedId: Id,
  { folderId, beforeId }: Extract<RailMoveTarget, { type: 'gap' }>,
): Id | null {
  if (beforeId !== draggedId) return beforeId;
  const ids = folderId === null ? items.map(({ id }) => id) : (findFolder(items, folderId)?.servers ?? []);
  return ids[ids.indexOf(draggedId) + 1] ?? null;
}

/** Removes the dragged thing from the list and gives it as an item of its own. */
function takeOut(items: RailLayoutItem[], { kind, id }: RailDragSource): RailLayoutItem | undefined {
  const place = items.findIndex((item) => item.kind === kind && item.id === id);
  if (place >= 0) return items.splice(place, 1)[0];
  const folder = items.find((item) => item.kind === 'folder' && item.servers.includes(id)) as
    | RailFolder
    | undefined;
  if (kind === 'folder' || !folder) return undefined;
  folder.servers.splice(folder.servers.indexOf(id), 1);
  return { kind: 'server', id };
}

/** False when the place doesn't exist. */
function putIn(
  items: RailLayoutItem[],
  moved: RailLayoutItem,
  target: RailMoveTarget,
  anchor: Id | null,
): boolean {
  if (target.type === 'combine') {
    const place = items.findIndex((item) => item.kind === 'server' && item.id === target.serverId);
    if (place < 0) return false;
    const servers = [target.serverId, moved.id];
    items[place] = { kind: 'folder', id: newFolderId(), name: null, color: null, servers };
    return true;
  }
  if (target.folderId === null) {
    insertBefore(
      items,
      moved,
      items.findIndex((item) => item.id === anchor),
    );
    return true;
  }
  const folder = findFolder(items, target.folderId);
  if (!folder) return false;
  insertBefore(folder.servers, moved.id, anchor === null ? -1 : folder.servers.indexOf(anchor));
  return true;
}

const findFolder = (items: readonly RailLayoutItem[], id: Id): RailFolder | undefined =>
  items.find((item): item is RailFolder => item.kind === 'folder' && item.id === id);

/** At the end for a place below 0. */
function insertBefore<Item>(list: Item[], item: Item, place: number): void {
  list.splice(place < 0 ? list.length : place, 0, item);
}
