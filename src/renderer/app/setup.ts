import { setupCommunity } from '../community/index.ts';
import { setupEmojiSync } from '../core/caches/index.ts';
import { setupCalls } from '../core/calls/index.ts';
import { setupEmailStatusSync } from '../core/email/index.ts';
import { setupGameTableSync } from '../core/games/index.ts';
import { setupGlobalHotkeys } from '../core/hotkeys/index.ts';
import { loadWhatIsNeededSoon, setSectionBoundary } from '../core/lazy.ts';
import { endAutoDndForSignOut, setupActivityReporting, setupPresenceAuto } from '../core/presence/index.ts';
import { setupSettingsSync } from '../core/settings-sync/index.ts';
import { ClientStore, registerStoreHooks } from '../core/store/index.ts';
import { setupDeviceWatch } from '../core/stores/index.ts';
import { trackRecentPlaces } from '../core/stores/track-recent-places.ts';
import { loadVoiceEngineWhenIdle, syncPopouts, voiceFacade, voiceSessionStore } from '../core/voice/index.ts';
import { SectionErrorBoundary } from '../shell/kit/index.ts';
import { installLongPressMenu, setupNarrowLayout } from '../shell/layout/index.ts';
import '../shell/inbox/index.ts';
import { setupNotices } from '../core/notices/index.ts';
import { installAppearance } from '../shell/theme/index.ts';
import { signOutWithOtherTabs } from './other-tabs.ts';
import { setupOverlayFeed } from './overlay-feed.ts';

/** What has to listen before the first frame of the server arrives. Called once, before anything is drawn. */
export function prepare(): void {
  installAppearance();
  setupNotices();
  setSectionBoundary(SectionErrorBoundary);
  setupCommunity();
  setupCalls();
  setupGameTableSync();
  setupEmailStatusSync();
  signOutWithOtherTabs();
  registerStoreHooks({
    signedOut() {
      endAutoDndForSignOut();
      // Only to leave, the voice engine isn't loaded.
      if (voiceSessionStore.getState().status !== 'idle') voiceFacade.leave(false).catch(() => {});
    },
  });
}

let hasStarted = false;

/** Starts the session, then every service that works in the background, once and in this order. */
export function start(): void {
  // React mounts twice in development.
  if (hasStarted) return;
  hasStarted = true;
  void ClientStore.getState().boot();
  setupActivityReporting();
  setupPresenceAuto();
  setupOverlayFeed();
  setupSettingsSync();
  setupEmojiSync();
  setupGlobalHotkeys();
  setupDeviceWatch();
  syncPopouts();
  trackRecentPlaces();
  setupNarrowLayout();
  installLongPressMenu();
  loadVoiceEngineWhenIdle();
  setTimeout(loadWhatIsNeededSoon, FIRST_SCREEN_MS);
}

/** By then the first screen stands, and nothing takes its place on the way from the server. */
const FIRST_SCREEN_MS = 1500;
