/**
 * What keeps the place that is shown from being seen: a screen of settings over it, the drawer of a narrow window, or
 * that the user is on the way elsewhere. Nothing is read behind it, and whoever goes somewhere closes it.
 */
import { useEffectEvent, useLayoutEffect } from 'react';
import { createStore } from '../create-store.ts';
import { emptyOnSignOut } from './sign-out.ts';

/** Closes it. False when something unsaved keeps it open, which it then says itself. */
type Close = () => boolean | void;

/** The uppermost last. */
export const coverStore = createStore<{ covers: readonly Close[] }>(() => ({ covers: [] }));

/** For what lies over the place as long as it is mounted. */
export function useCover(onClose: Close): void {
  const close = useEffectEvent(onClose);
  useLayoutEffect(() => addCover(() => close()), []);
}

/** What is passed on a way isn't seen. Call what this gives on arrival, and where the way leads nowhere. */
export const beginWay = (): (() => void) => addCover(() => {});

/** False when one of them stays. */
export const closeCovers = (): boolean =>
  coverStore
    .getState()
    .covers.toReversed()
    .every((close) => close() !== false);

function addCover(close: Close): () => void {
  coverStore.setState(({ covers }) => ({ covers: [...covers, close] }));
  return () => coverStore.setState(({ covers }) => ({ covers: covers.filter((cover) => cover !== close) }));
}

emptyOnSignOut(() => coverStore.setState({ covers: [] }));
