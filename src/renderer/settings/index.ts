/** What people choose for themselves, and who they are: the user settings, with a file for each page, and profiles. */
import { lazyWithRetry } from '../core/lazy.ts';
import { latePopup } from '../shell/kit/index.ts';
import { registerSlots } from '../shell/slots.tsx';

export { OnboardingHost } from './first-run/OnboardingHost.tsx';
export { ShortcutsDialogHost } from './keys/ShortcutsDialogHost.tsx';
export { ProfileModalHost } from './profile/ProfileModalHost.tsx';
export { ServerNotifyMount } from './server-notify/ServerNotifyMount.tsx';
export { SettingsMount } from './SettingsMount.tsx';

export const AchievementToasts = lazyWithRetry(
  async () => (await import('./achievements/AchievementToasts.tsx')).AchievementToasts,
  { isQuiet: true },
);

export const setupProfiles = (): void =>
  registerSlots({
    dmProfile: lazyWithRetry(async () => (await import('./profile/DmProfilePanel.tsx')).DmProfilePanel, {
      soon: true,
    }),
    profilePopover: latePopup(async () => (await import('./profile/ProfilePopover.tsx')).ProfilePopover, {
      soon: true,
    }),
  });
