/** The menus of servers and people. They register themselves, so that every place of the window can open them. */
import { lazyWithRetry } from '../../core/lazy.ts';
import { registerSlots } from '../slots.tsx';

const soon = { soon: true };

registerSlots({
  serverMenu: lazyWithRetry(async () => (await import('./ServerMenu.tsx')).ServerMenu, soon),
  userMenu: lazyWithRetry(async () => (await import('./UserMenu.tsx')).UserMenu, soon),
  statusMenu: lazyWithRetry(async () => (await import('./StatusMenu.tsx')).StatusMenu, soon),
});
