/** The people whom I blocked, and whom I don't hear in voice. */
import { useMemo } from 'react';
import type { BlockedEntry, Id } from '../../../domain/records.ts';
import { createStore } from '../create-store.ts';
import { audioStore } from '../stores/audio-store.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { peopleFinder } from './find-people.ts';

/**
 * Keyed by the id of the blocked person, so nobody is in it twice.
 */
type Blocked = Record<Id, BlockedEntry>;

export const blockedStore = createStore<{ blocked: Blocked }>(() => ({ blocked: {} }));

emptyOnSignOut(() => setBlockedList([]));

/** Takes the whole list. With the same people as before it changes nothing. */
export function setBlockedList(entries: readonly BlockedEntry[]): void {
  // Equal counts and every new id among the old ones mean the same people. The old object then
  // stays, and nobody who listens is called; a changed name or `since` alone isn't taken over.
  const { blocked } = blockedStore.getState();
  const next: Blocked = Object.fromEntries(entries.map((entry) => [entry.user.id, entry]));
  const ids = Object.keys(next);
  if (ids.length === Object.keys(blocked).length && ids.every((id) => id in blocked)) return;
  blockedStore.setState({ blocked: next });
}

export function addBlocked(entry: BlockedEntry): void {
  const { blocked } = blockedStore.getState();
  // Who is blocked already keeps the earlier entry and its `since`.
  if (!(entry.user.id in blocked)) blockedStore.setState({ blocked: { ...blocked, [entry.user.id]: entry } });
}

export function removeBlocked(userId: Id): void {
  // Copies all but this one into a new object, as the state is replaced and not changed in place.
  const { [userId]: entry, ...others } = blockedStore.getState().blocked;
  if (entry) blockedStore.setState({ blocked: others });
}

type MaybeId = Id | null | undefined;

/**
 * No id counts as not blocked, so callers needn't check for null first.
 */
const isIn = (blocked: Blocked, userId: MaybeId): boolean => Boolean(userId && blocked[userId]);

export const isBlocked = (userId: MaybeId): boolean => isIn(blockedStore.getState().blocked, userId);
/**
 * Selects a boolean, so a component renders again only when this person is blocked or unblocked,
 * not with every change to the list.
 */
export const useIsBlocked = (userId: MaybeId): boolean =>
  blockedStore(({ blocked }) => isIn(blocked, userId));

/** Muted for me alone: by hand, or because I blocked them. */
export const isLocallyMuted = (userId: Id): boolean =>
  Boolean(audioStore.getState().localMutes[userId]) || isBlockedMuted(userId);

export function useLocallyMuted(userId: Id): boolean {
  // Both hooks run before the `||`. Joined in one expression, the second would be skipped for
  // somebody muted by hand, and the order of hooks would change between renders.
  const byHand = audioStore(({ localMutes }) => Boolean(localMutes[userId]));
  const asBlocked = useBlockedMuted(userId);
  return byHand || asBlocked;
}

/** Muted because I blocked them. */
export const isBlockedMuted = (userId: Id): boolean => audioStore.getState().muteBlocked && isBlocked(userId);

export function useBlockedMuted(userId: Id): boolean {
  // Asked for first for the same reason: behind the `&&` it would run only while `muteBlocked` is
  // on.
  const blocked = useIsBlocked(userId);
  return audioStore(({ muteBlocked }) => muteBlocked) && blocked;
}

/** Those whose name contains the words, the last blocked first. */
export function useBlockedList(query: string): BlockedEntry[] {
  // Takes the whole record and filters in the memo, since a selector that builds a new array would
  // never give the same result twice.
  const blocked = blockedStore((state) => state.blocked);
  return useMemo(() => {
    const isFound = peopleFinder(query);
    return Object.values(blocked)
      .filter(({ user }) => isFound(user))
      .toSorted((a, b) => (a.since < b.since ? 1 : a.since > b.since ? -1 : 0));
  }, [blocked, query]);
}
