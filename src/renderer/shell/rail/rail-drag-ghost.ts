/*
 * Builds a copy of a rail tile at the size it has on screen and appends it to the body. The caller
 * gets the element back and has to move and remove it, since nothing here does.
 */
import type { RailDragSource, RailEntry } from './rail-items.ts';
import { folderColor } from './folders.ts';

/** The copy of a tile that follows the pointer. */
export function railDragGhost(
  tile: HTMLElement,
  source: RailDragSource,
  entries: readonly RailEntry[],
): HTMLElement {
  const { width, height } = tile.getBoundingClientRect();
  const copy = tile.cloneNode(true) as HTMLElement;
  for (const name of ['aria-label', 'data-rail-btn', 'data-tile', 'data-pill', 'data-dragging', 'id'])
    copy.removeAttribute(name);

  const ghost = document.createElement('div');
  ghost.className = 'rail-ghost';
  ghost.ariaHidden = 'true';
  ghost.append(copy);
  Object.assign(ghost.style, { width: `${width}px`, height: `${height}px` });
  // The rail may be drawn larger or smaller than its tiles say.
  copy.style.zoom = String(width / tile.offsetWidth);
  if (source.kind === 'folder') {
    // The colour is looked up by the folder's id, with the default when it has none. Without a
    // matching entry the ghost goes without folder styling.
    const entry = entries.find((other) => other.kind === 'folder' && other.folder.id === source.id);
    if (entry?.kind === 'folder') {
      ghost.style.setProperty('--folder', folderColor(entry.folder));
      ghost.dataset.folder = '';
    }
  }
  document.body.append(ghost);
  return ghost;
}
