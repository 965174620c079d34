/** The menus of servers and people. */
import { latePopup } from '../kit/index.ts';

const soon = { soon: true };

/**
 * The import stands inside the callback, so a menu's module is fetched only when latePopup runs
 * it.
 */
export const ServerMenu = latePopup(async () => (await import('./ServerMenu.tsx')).ServerMenu, soon);
export const UserMenu = latePopup(async () => (await import('./UserMenu.tsx')).UserMenu, soon);
export const StatusMenu = latePopup(async () => (await import('./StatusMenu.tsx')).StatusMenu, soon);
