/** Where a dragged server or folder would land, and what shows it. */
import type { Id } from '../../../domain/records.ts';
import { entryId, type RailDragSource, type RailEntry, type RailMoveTarget } from './rail-items.ts';

export interface RailDropHint {
  /** The thing that shows it. */
  id: Id;
  mode: 'before' | 'after' | 'combine' | 'into';
}

export interface RailDrop {
  target: RailMoveTarget;
  hint: RailDropHint;
}

/** Where something of the rail stands, from top to bottom of the window. */
export interface RailBox {
  /** "inner": a server in an open folder. */
  kind: 'server' | 'folder' | 'inner';
  id: Id;
  top: number;
  bottom: number;
}

export interface RailBoxes {
  /** Servers and whole folders, as they stand in the rail. */
  items: readonly RailBox[];
  /** What can be pointed at: servers, and the buttons of folders. */
  tiles: readonly RailBox[];
}

/** How far below the last item the end of the rail begins. */
const BELOW_LAST = 2;

export function railDropTarget(
  { items, tiles }: RailBoxes,
  source: RailDragSource,
  y: number,
  entries: readonly RailEntry[],
  openFolders: Readonly<Record<Id, true>>,
): RailDrop | null {
  const beside = (id: Id, mode: 'before' | 'after'): RailDrop | null => {
    const place = entries.findIndex((entry) => entryId(entry) === id);
    const next = entries[mode === 'before' ? place : place + 1];
    if (place < 0) return null;
    return {
      target: { type: 'gap', folderId: null, beforeId: next ? entryId(next) : null },
      hint: { id, mode },
    };
  };

  if (source.kind === 'folder') {
    const item = nearest(items, y);
    return item && item.id !== source.id ? beside(item.id, share(item, y) < 0.5 ? 'before' : 'after') : null;
  }

  const last = items.at(-1);
  if (last && y > last.bottom + BELOW_LAST) return last.id === source.id ? null : beside(last.id, 'after');

  const tile = nearest(tiles, y);
  if (!tile || tile.id === source.id) return null;
  const part = share(tile, y);
  if (tile.kind === 'inner') return besideInner(tile.id, part < 0.5 ? 'before' : 'after', entries);
  if (part < 0.25) return beside(tile.id, 'before');
  if (tile.kind === 'server') {
    if (part > 0.75) return beside(tile.id, 'after');
    return { target: { type: 'combine', serverId: tile.id }, hint: { id: tile.id, mode: 'combine' } };
  }

  const hint = { id: tile.id, mode: 'into' } as const;
  if (!openFolders[tile.id]) {
    return part > 0.75 ? beside(tile.id, 'after') : { target: { type: 'folder', folderId: tile.id }, hint };
  }
  // An open folder's servers begin right below its button.
  const folder = entries.find((entry) => entry.kind === 'folder' && entry.folder.id === tile.id);
  const first = folder?.kind === 'folder' ? folder.servers[0] : undefined;
  return { target: { type: 'gap', folderId: tile.id, beforeId: first?.id ?? null }, hint };
}

function besideInner(id: Id, mode: 'before' | 'after', entries: readonly RailEntry[]): RailDrop | null {
  for (const entry of entries) {
    if (entry.kind === 'server') continue;
    const ids = entry.folder.servers;
    const place = ids.indexOf(id);
    if (place < 0) continue;
    const beforeId = mode === 'before' ? id : (ids[place + 1] ?? null);
    return { target: { type: 'gap', folderId: entry.folder.id, beforeId }, hint: { id, mode } };
  }
  return null;
}

/** 0 at the top of the box, 1 at its bottom; beyond them outside of it. */
const share = ({ top, bottom }: RailBox, y: number): number => (y - top) / (bottom - top);

function nearest(boxes: readonly RailBox[], y: number): RailBox | undefined {
  const distance = ({ top, bottom }: RailBox) => Math.max(top - y, y - bottom, 0);
  let best: RailBox | undefined;
  for (const box of boxes) if (!best || distance(box) < distance(best)) best = box;
  return best;
}

const RAIL_EDGE_SCROLL_PX = 40;
const MAX_STEP = 14;

/** How far the rail scrolls in the next frame while something is dragged near its edges. */
export function railScrollStep({ top, bottom }: Pick<DOMRect, 'top' | 'bottom'>, y: number): number {
  const above = top + RAIL_EDGE_SCROLL_PX - y;
  const below = y - (bottom - RAIL_EDGE_SCROLL_PX);
  if (above > 0) return -Math.min(MAX_STEP, Math.ceil(above / 4));
  return below > 0 ? Math.min(MAX_STEP, Math.ceil(below / 4)) : 0;
}
