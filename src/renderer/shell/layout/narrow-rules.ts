import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { isNarrowLayout, narrowMediaQuery } from '../kit/index.ts';
import { navDrawerStore } from './nav-drawer-store.ts';
import { viewedPlace } from './viewed-place.ts';

let isInstalled = false;

/** Keeps drawers and panels out of the way of what the user turns to in a narrow window. */
export function setupNarrowLayout(): void {
  if (isInstalled) return;
  isInstalled = true;

  const becomeNarrow = () => {
    if (!isNarrowLayout()) return;
    uiStore.setState({ showMembers: false });
    navDrawerStore.getState().setOpen(false);
  };
  becomeNarrow();
  narrowMediaQuery.addEventListener('change', becomeNarrow);

  uiStore.subscribe((now, before) => {
    const opened = (['settings', 'serverSettings', 'channelSettings', 'botDirectory'] as const).some(
      (screen) => now[screen] && !before[screen],
    );
    if (opened && isNarrowLayout()) navDrawerStore.getState().setOpen(false);
  });

  let last = viewedPlace();
  ClientStore.subscribe(() => {
    const now = viewedPlace();
    if (now.server === last.server && now.place === last.place) return;
    last = now;
    if (!isNarrowLayout()) return;
    const { showMembers, search, closeSearch } = uiStore.getState();
    if (showMembers) uiStore.setState({ showMembers: false });
    if (search) closeSearch();
  });
}
