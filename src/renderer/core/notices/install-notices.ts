import { registerStoreHooks } from '../store/index.ts';
import { emptyOnSignOut } from '../stores/index.ts';
import { voiceSessionStore } from '../voice/index.ts';
import {
  clearPendingNotices,
  closeAllNotices,
  closeNoticesFor,
  showDesktopNotice,
} from './desktop-notices.ts';
import { messagePreviewText } from './message-preview.ts';
import { notifyStore } from './notify-store.ts';

/** Lets the central store show notices, and takes them off the screen when others begin to see it. */
export function installNotices(): () => void {
  registerStoreHooks({ showDesktopNotice, closeNoticesFor, clearPendingNotices, messagePreviewText });
  const ends = [
    emptyOnSignOut(closeAllNotices),
    voiceSessionStore.subscribe((now, before) => {
      if (now.sharing && !before.sharing && notifyStore.getState().hideWhileSharing) closeAllNotices();
    }),
  ];
  return () => ends.forEach((end) => end());
}
