import { useLatched } from '../../core/lazy.ts';
import { uiStore } from '../../core/stores/index.ts';
import { latePopup } from '../../shell/kit/index.ts';

const LazyServerSettingsScreen = latePopup(
  async () => (await import('./ServerSettingsScreen.tsx')).ServerSettingsScreen,
);

/** Shows the settings of a server whenever they are asked for. The app root mounts it once. */
export const ServerSettingsMount = () =>
  useLatched(uiStore(({ serverSettings }) => serverSettings !== null)) ? <LazyServerSettingsScreen /> : null;
