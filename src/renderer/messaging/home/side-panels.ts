/** What stands beside a conversation: who is in a group, or the other person's profile. */
import { useState, useSyncExternalStore } from 'react';
import { readLocalText, writeLocalText } from '../../core/stores/local-data.ts';
import { isNarrowLayout, useNarrowLayout } from '../../shell/kit/index.ts';
import type { SidePanel } from '../search/side-panel.ts';

/** In a narrow window it would cover the conversation, so there it opens only when it is asked for. */
export function useMembersPanel(): SidePanel {
  const [isOpen, setOpen] = useState(!isNarrowLayout());
  const isNarrow = useNarrowLayout();
  const [wasNarrow, setWasNarrow] = useState(isNarrow);
  if (isNarrow !== wasNarrow) {
    setWasNarrow(isNarrow);
    if (isNarrow) setOpen(false);
  }
  return { isOpen, toggle: () => setOpen(!isOpen) };
}

const PROFILE_KEY = 'korva.dm.profile';

/** Open until it is closed. Nothing where the window has no room for it. */
export function useProfilePanel(): SidePanel | undefined {
  const isWide = useWideLayout();
  const [isOpen, setOpen] = useState(readDmProfileOpen);
  const toggle = () => {
    setOpen(!isOpen);
    writeLocalText(PROFILE_KEY, isOpen ? '0' : '1');
  };
  return isWide ? { isOpen, toggle } : undefined;
}

const readDmProfileOpen = (): boolean => readLocalText(PROFILE_KEY) !== '0';

const wideMediaQuery = window.matchMedia('(min-width: 1100px)');
const useWideLayout = (): boolean => useSyncExternalStore(followWidth, () => wideMediaQuery.matches);

function followWidth(listener: () => void): () => void {
  wideMediaQuery.addEventListener('change', listener);
  return () => wideMediaQuery.removeEventListener('change', listener);
}
