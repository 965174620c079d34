import { useSyncExternalStore } from 'react';
import { readLocalText } from '../../core/stores/local-data.ts';

/** Pixels. */
export const DM_PROFILE_WIDTH = 340;
/** People in a group, me included. */
export const MAX_GROUP_DM = 10;

/** Whether the profile shows beside a conversation: until it is closed. */
export const readDmProfileOpen = (): boolean => readLocalText('korva.dm.profile') !== '0';

/** Whether the window has room for a profile beside the conversation. */
export const useWideLayout = (): boolean => useSyncExternalStore(subscribe, () => wideMediaQuery.matches);

const wideMediaQuery = window.matchMedia('(min-width: 1100px)');

function subscribe(listener: () => void): () => void {
  wideMediaQuery.addEventListener('change', listener);
  return () => wideMediaQuery.removeEventListener('change', listener);
}
