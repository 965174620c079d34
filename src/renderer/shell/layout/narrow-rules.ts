import { ClientStore, viewedPlace } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { isNarrowLayout, narrowMediaQuery } from '../kit/index.ts';
import { navDrawerStore } from './nav-drawer-store.ts';

/** Between the channels and the members there would be no room for a conversation. */
const crampedMediaQuery = window.matchMedia('(width < 1152px)');

/** Keeps drawers and panels out of the way of what the user turns to in a narrow window. */
export function setupNarrowLayout(): void {
  const makeRoom = () => {
    if (crampedMediaQuery.matches) uiStore.setState({ showMembers: false });
    if (isNarrowLayout()) navDrawerStore.getState().setOpen(false);
  };
  makeRoom();
  crampedMediaQuery.addEventListener('change', makeRoom);
  narrowMediaQuery.addEventListener('change', makeRoom);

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
