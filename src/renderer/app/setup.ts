import { setupCommunity } from '../community/index.ts';
import { setupEmojiSync } from '../core/caches/index.ts';
import { tellBoxesOnScreen } from '../core/boxes-on-screen.ts';
import { setupCalls } from '../core/calls/index.ts';
import { setupEmailStatusSync } from '../core/email/index.ts';
import { setupForums } from '../core/forums/index.ts';
import { setupGameTableSync } from '../core/games/index.ts';
import { setupGlobalHotkeys } from '../core/hotkeys/index.ts';
import { setupLateSections } from '../core/lazy.ts';
import { setupNotices } from '../core/notices/index.ts';
import { setupAimedClicks } from '../core/aimed-clicks.ts';
import { endAutoDndForSignOut, setupPresence } from '../core/presence/index.ts';
import { sendLastChanges, setupSettingsSync } from '../core/settings-sync/index.ts';
import { ClientStore, registerStoreHooks } from '../core/store/index.ts';
import { setupDeviceWatch } from '../core/stores/index.ts';
import { trackRecentPlaces } from '../core/stores/track-recent-places.ts';
import { voiceFacade, voiceSessionStore } from '../core/voice/index.ts';
import { setupGames } from '../games/index.ts';
import { setupMessaging } from '../messaging/index.ts';
import { setupProfiles } from '../settings/index.ts';
import { SectionErrorBoundary } from '../shell/kit/index.ts';
import { setupLayout } from '../shell/layout/index.ts';
import { installAppearance, redrawWhereThingsVanish } from '../shell/theme/index.ts';
import { setupVoice } from '../voice/index.ts';
import { setupDeepLinks } from './deep-links.ts';
import { setupGlobalKeys } from './global-keys.ts';
import { signOutWithOtherTabs } from './other-tabs.ts';
import { setupOverlayFeed } from './overlay-feed.ts';

/**
 * Everything that starts with the page: a line for each subject. Called once, before anything is drawn.
 *
 * Importing a file starts nothing. It may declare what a store keeps up with: the frames it follows, the stores it
 * watches, how it is emptied (`emptyOnSignOut`). That works in any order. What acts by itself, or gives others
 * something to draw or to call, belongs into the `setup…()` of its subject.
 */
export function setup(): Promise<void> {
  tellBoxesOnScreen();
  installAppearance();
  redrawWhereThingsVanish();
  setupAimedClicks();
  setupLayout();
  setupLateSections(SectionErrorBoundary);

  setupMessaging();
  setupCommunity();
  setupProfiles();
  setupVoice();
  setupGames();
  setupCalls();
  setupNotices();
  setupPresence();
  setupEmojiSync();
  setupForums();
  setupGameTableSync();
  setupEmailStatusSync();
  setupSettingsSync();
  setupGlobalHotkeys();
  setupGlobalKeys();
  setupDeepLinks();
  setupDeviceWatch();
  trackRecentPlaces();
  setupOverlayFeed();
  signOutWithOtherTabs();
  registerStoreHooks({ signedOut });

  // Last: by now everybody listens.
  return ClientStore.getState().boot();
}

function signedOut(): void {
  endAutoDndForSignOut();
  sendLastChanges();
  // Only to leave, the voice engine isn't loaded.
  if (voiceSessionStore.getState().status !== 'idle') voiceFacade.leave(false).catch(() => {});
}
