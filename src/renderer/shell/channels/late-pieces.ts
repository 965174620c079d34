/** Menus and dialogs of the channel list: nobody needs them to see it. */
import { latePopup } from '../kit/index.ts';

const soon = { soon: true };

/**
 * Only a function is handed over, so this import starts when `latePopup` calls it. It resolves to
 * the component itself, not to the module around it.
 */
export const CategoryMenu = latePopup(async () => (await import('./CategoryMenu.tsx')).CategoryMenu, soon);
export const ChannelMenu = latePopup(async () => (await import('./ChannelMenu.tsx')).ChannelMenu, soon);
export const HeaderMenu = latePopup(async () => (await import('./HeaderMenu.tsx')).HeaderMenu, soon);
export const StreamPreviewPopover = latePopup(
  async () => (await import('./StreamPreviewPopover.tsx')).StreamPreviewPopover,
  soon,
);
/**
 * Goes without the `soon` option that the popups above share.
 */
export const VoiceStatusDialog = latePopup(
  async () => (await import('./VoiceStatusDialog.tsx')).VoiceStatusDialog,
);
