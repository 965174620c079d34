/** Where windows open: pure rules over rectangles, and the files that remember them. */
import { readFileSync, writeFileSync } from 'node:fs';
import { userFile } from '../machine.ts';

export interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A remembered window; without a position it opens where the system puts it. */
export interface SavedBounds {
  x?: number;
  y?: number;
  width: number;
  height: number;
}

export type Size = Pick<Area, 'width' | 'height'>;

/** At most as large as the area, but never below the least size. */
export const fitted = (size: Size, area: Size, least: Size): Size => ({
  width: Math.max(least.width, Math.min(size.width, area.width)),
  height: Math.max(least.height, Math.min(size.height, area.height)),
});

/** The window moved so that it lies inside the area; its title stays reachable when it is too large. */
export const inside = (window: Area, area: Area): Area => ({
  ...window,
  x: Math.max(area.x, Math.min(window.x, area.x + area.width - window.width)),
  y: Math.max(area.y, Math.min(window.y, area.y + area.height - window.height)),
});

export const hasPosition = (saved: SavedBounds): saved is Area =>
  saved.x !== undefined && saved.y !== undefined;

/** The bounds in a file, and the file's other fields; nothing when it can't be used. */
export function readBounds(file: string): (SavedBounds & { rest: Record<string, unknown> }) | undefined {
  try {
    const { x, y, width, height, ...rest } = JSON.parse(readFileSync(userFile(file), 'utf8'));
    if (!Number.isFinite(width) || !Number.isFinite(height)) return undefined;
    const position = Number.isFinite(x) && Number.isFinite(y) ? { x: Math.round(x), y: Math.round(y) } : {};
    return { ...position, width: Math.round(width), height: Math.round(height), rest };
  } catch {
    return undefined;
  }
}

export function writeBounds(file: string, record: object): void {
  try {
    writeFileSync(userFile(file), JSON.stringify(record));
  } catch {}
}

/** Calls `save` once a window has rested for half a second; returns what saves at once. */
export function saveAfterRest(save: () => void): { soon: () => void; now: () => void } {
  let timer: NodeJS.Timeout | undefined;
  const now = () => {
    clearTimeout(timer);
    save();
  };
  return {
    now,
    soon() {
      clearTimeout(timer);
      timer = setTimeout(now, 500);
    },
  };
}
