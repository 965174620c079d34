/** The width that the channel list and the home sidebar share. The main view always keeps its room. */
import { createStore } from '../../core/create-store.ts';
import { readLocalText, writeLocalText } from '../../core/stores/local-data.ts';

export const SIDEBAR_MIN_WIDTH = 216;
const SIDEBAR_MAX_WIDTH = 340;
export const SIDEBAR_DEFAULT_WIDTH = 248;
/** Pixels that the server rail and the main view need beside the sidebar. */
const SIDEBAR_RAIL_ALLOWANCE = 88;
const SIDEBAR_CHAT_MIN_WIDTH = 620;

const KEY = 'korva.sidebarWidth';
const OTHERS = SIDEBAR_RAIL_ALLOWANCE + SIDEBAR_CHAT_MIN_WIDTH;

/** A narrow window shows less than what is stored, and the stored width comes back with the room. */
export const SIDEBAR_WIDTH_CSS = `min(var(--side-w, ${SIDEBAR_DEFAULT_WIDTH}px), max(${SIDEBAR_MIN_WIDTH}px, 100vw - ${OTHERS}px))`;

export const clampRound = (value: number, min: number, max: number): number =>
  Math.round(Math.max(min, Math.min(max, value)));

export const sidebarMaxWidth = (windowWidth: number): number =>
  clampRound(windowWidth - OTHERS, SIDEBAR_MIN_WIDTH, SIDEBAR_MAX_WIDTH);

export function loadSidebarWidth(): number {
  const stored = Number(readLocalText(KEY) ?? Number.NaN);
  return Number.isFinite(stored) && stored > 0
    ? clampRound(stored, SIDEBAR_MIN_WIDTH, SIDEBAR_MAX_WIDTH)
    : SIDEBAR_DEFAULT_WIDTH;
}

export const sidebarWidthStore = createStore<{ width: number }>(() => ({ width: loadSidebarWidth() }));

/** Shows a width without keeping it, as during a drag. */
export const applySidebarWidth = (width: number): void =>
  document.documentElement.style.setProperty('--side-w', `${width}px`);

export function setSidebarWidth(width: number): void {
  sidebarWidthStore.setState({ width });
  applySidebarWidth(width);
  writeLocalText(KEY, String(width));
}
