import { emptyOnSignOut } from '../stores/sign-out.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { installBadgeSync } from './badge.ts';
import { closeAllNotices } from './desktop-notices.ts';
import { notifyStore } from './notify-store.ts';
import { setupTellingWindow } from './telling-window.ts';

/** Keeps the badge current, and takes notices off the screen when others begin to see it. Returns what ends that. */
export function setupNotices(): () => void {
  const ends = [
    installBadgeSync(),
    setupTellingWindow(),
    emptyOnSignOut(closeAllNotices),
    voiceSessionStore.subscribe((now, before) => {
      if (now.sharing && !before.sharing && notifyStore.getState().hideWhileSharing) closeAllNotices();
    }),
  ];
  return () => ends.forEach((end) => end());
}
