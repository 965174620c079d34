/** Where the main window opens, and the file that keeps it. */
import { screen, type BrowserWindow } from 'electron';
import {
  fitted,
  hasPosition,
  inside,
  readBounds,
  saveAfterRest,
  writeBounds,
  type Area,
  type SavedBounds,
} from './bounds.ts';

const FILE = 'window.json';
const DEFAULT = { width: 1280, height: 820 };
export const LEAST = { width: 960, height: 580 };
/** The strip at the top by which a window can be moved, and how much of it must be in sight. */
const TITLE_HEIGHT = 40;
const LEAST_TITLE_IN_SIGHT = 160 * TITLE_HEIGHT;

export interface Place {
  bounds: SavedBounds;
  isMaximized: boolean;
}

export function initialBounds(): Place {
  const areas = screen.getAllDisplays().map(({ workArea }) => workArea);
  const saved = readBounds(FILE);
  return {
    bounds: placeMainWindow(saved, areas, screen.getPrimaryDisplay().workArea),
    isMaximized: saved?.rest.maximized === true,
  };
}

/** The last place, unless its display is gone: then the last size on the primary display. */
export function placeMainWindow(saved: SavedBounds | undefined, areas: Area[], primary: Area): SavedBounds {
  if (!saved) return fitted(DEFAULT, primary, LEAST);
  if (hasPosition(saved)) {
    const title = { x: saved.x, y: saved.y, width: saved.width, height: TITLE_HEIGHT };
    const area = areas.find((candidate) => overlap(title, candidate) >= LEAST_TITLE_IN_SIGHT);
    if (area) return inside({ ...title, ...fitted(saved, area, LEAST) }, area);
  }
  return fitted(saved, primary, LEAST);
}

/** Keeps the file current. `isMaximized` is what it says so far. */
export function trackWindow(window: BrowserWindow, isMaximized: boolean): void {
  let normal = window.getNormalBounds();
  const save = saveAfterRest(() => {
    if (window.isDestroyed()) return;
    const isNormal = !window.isMaximized() && !window.isMinimized() && !window.isFullScreen();
    if (isNormal) normal = window.getBounds();
    // In the tray or minimised it can't be maximised, but it will come back as it was.
    if (window.isVisible() && !window.isMinimized()) isMaximized = window.isMaximized();
    writeBounds(FILE, { ...normal, maximized: isMaximized });
  });
  window.on('move', save.soon);
  window.on('resize', save.soon);
  window.on('maximize', save.now);
  window.on('unmaximize', save.now);
  window.on('close', save.now);
}

function overlap(a: Area, b: Area): number {
  const width = Math.min(a.x + a.width, b.x + b.width) - Math.max(a.x, b.x);
  const height = Math.min(a.y + a.height, b.y + b.height) - Math.max(a.y, b.y);
  return Math.max(0, width) * Math.max(0, height);
}
