import { useSyncExternalStore } from 'react';

/** Below this width drawers replace the side columns, and menus come up as sheets. */
const NARROW_QUERY = '(width < 768px)';

export const narrowMediaQuery = window.matchMedia(NARROW_QUERY);

export const isNarrowLayout = (): boolean => narrowMediaQuery.matches;

export const useNarrowLayout = (): boolean => useSyncExternalStore(subscribe, isNarrowLayout);

function subscribe(listener: () => void): () => void {
  narrowMediaQuery.addEventListener('change', listener);
  return () => narrowMediaQuery.removeEventListener('change', listener);
}
