/** The menus of servers and people. */
import { lazyWithRetry } from '../../core/lazy.ts';

const soon = { soon: true };

export const ServerMenu = lazyWithRetry(async () => (await import('./ServerMenu.tsx')).ServerMenu, soon);
export const UserMenu = lazyWithRetry(async () => (await import('./UserMenu.tsx')).UserMenu, soon);
export const StatusMenu = lazyWithRetry(async () => (await import('./StatusMenu.tsx')).StatusMenu, soon);
