/** Menus and dialogs of the channel list: nobody needs them to see it. */
import { lazyWithRetry } from '../../core/lazy.ts';

const soon = { soon: true };

export const CategoryMenu = lazyWithRetry(
  async () => (await import('./CategoryMenu.tsx')).CategoryMenu,
  soon,
);
export const ChannelMenu = lazyWithRetry(async () => (await import('./ChannelMenu.tsx')).ChannelMenu, soon);
export const HeaderMenu = lazyWithRetry(async () => (await import('./HeaderMenu.tsx')).HeaderMenu, soon);
export const StreamPreviewPopover = lazyWithRetry(
  async () => (await import('./StreamPreviewPopover.tsx')).StreamPreviewPopover,
  soon,
);
export const VoiceStatusDialog = lazyWithRetry(
  async () => (await import('./VoiceStatusDialog.tsx')).VoiceStatusDialog,
);
