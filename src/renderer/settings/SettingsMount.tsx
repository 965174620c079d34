import { useLatched } from '../core/lazy.ts';
import { uiStore } from '../core/stores/index.ts';
import { latePopup } from '../shell/kit/index.ts';

const LazySettingsScreen = latePopup(async () => (await import('./SettingsScreen.tsx')).SettingsScreen, {
  soon: true,
});

/** Shows the user settings whenever they are asked for, also before anybody is signed in. The app root mounts it once. */
export function SettingsMount() {
  // It stays, closed: its search text is still there the next time.
  return useLatched(uiStore(({ settings }) => settings !== null)) ? <LazySettingsScreen /> : null;
}
