import { useLatched } from '../../core/lazy.ts';
import { uiStore } from '../../core/stores/index.ts';
import { latePopup } from '../../shell/kit/index.ts';

const LazyChannelSettingsScreen = latePopup(
  async () => (await import('./ChannelSettingsScreen.tsx')).ChannelSettingsScreen,
);

/** Shows the settings of a channel or a category whenever they are asked for. The app root mounts it once. */
export const ChannelSettingsMount = () =>
  useLatched(uiStore(({ channelSettings }) => channelSettings !== null)) ? (
    <LazyChannelSettingsScreen />
  ) : null;
