import { useLatched } from '../../core/lazy.ts';
import { uiStore } from '../../core/stores/index.ts';
import { latePopup } from '../../shell/kit/index.ts';

const LazyBotDirectory = latePopup(async () => (await import('./BotDirectory.tsx')).BotDirectory);

/** Shows the bots that can be added whenever they are asked for. The app root mounts it once. */
export const BotDirectoryMount = () =>
  useLatched(uiStore(({ botDirectory }) => botDirectory)) ? <LazyBotDirectory /> : null;
