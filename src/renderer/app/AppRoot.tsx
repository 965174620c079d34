/*
 * Chooses between three screens by what ClientStore says: the boot screen while `booting` holds,
 * then the main layout or the sign-in screen, depending on `me`. Dialogs, toasts and settings are
 * mounted after that screen in the same column. Those under `isSignedIn` are unmounted at sign-out
 * and lose their component state; the rest stay mounted across all three screens.
 */
import {
  BotDirectoryMount,
  ChannelSettingsMount,
  CommunityDialogs,
  ServerSettingsMount,
} from '../community/index.ts';
import { lazyWithRetry } from '../core/lazy.ts';
import { ClientStore } from '../core/store/index.ts';
import { ChatDialogs } from '../messaging/index.ts';
import {
  AchievementToasts,
  OnboardingHost,
  ProfileModalHost,
  ServerNotifyMount,
  SettingsMount,
  ShortcutsDialogHost,
} from '../settings/index.ts';
import { ConfirmDialogHost, ToastHost } from '../shell/kit/index.ts';
import { QuickSwitcherMount } from '../shell/switcher/index.ts';
import { TitleBar } from '../shell/titlebar/index.ts';
import { IncomingCallPopup, VoiceMounts } from '../voice/index.ts';
import { BootScreen } from './BootScreen.tsx';
import { MainLayout } from './MainLayout.tsx';

/**
 * A dynamic import keeps the sign-in code out of this module's static imports; the named export is
 * picked out for the lazy wrapper.
 */
const LazyAuthScreen = lazyWithRetry(async () => (await import('./sign-in/AuthScreen.tsx')).AuthScreen);

/** The whole page: what is shown now, and what can open over it. */
export function AppRoot() {
  const isBooting = ClientStore((state) => state.booting);
  // A `me` that is set while booting still counts as not signed in, so nothing meant for a
  // signed-in user mounts beside the boot screen.
  const isSignedIn = ClientStore((state) => state.me !== null && !state.booting);

  return (
    <div className="flex h-dvh flex-col overflow-hidden">
      <TitleBar />
      {isBooting ? <BootScreen /> : isSignedIn ? <MainLayout /> : <LazyAuthScreen />}
      <SettingsMount />
      {isSignedIn && <ServerSettingsMount />}
      {isSignedIn && <ChannelSettingsMount />}
      {isSignedIn && <BotDirectoryMount />}
      {isSignedIn && <ServerNotifyMount />}
      <OnboardingHost />
      <ShortcutsDialogHost />
      <CommunityDialogs />
      <ChatDialogs />
      <ProfileModalHost />
      {isSignedIn && <QuickSwitcherMount />}
      {isSignedIn && <IncomingCallPopup />}
      {isSignedIn && <VoiceMounts />}
      {isSignedIn && <AchievementToasts />}
      <ConfirmDialogHost />
      <ToastHost />
    </div>
  );
}
