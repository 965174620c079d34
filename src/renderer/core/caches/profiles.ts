/** The profiles that cards show, kept for a moment so that opening a card again asks nobody. */
import type { Id, UserProfile } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';

const PROFILE_CACHE_MS = 60_000;
/** A failure is forgotten sooner. */
const FAILURE_KEPT_MS = 5000;

interface Entry {
  until: number;
  p: Promise<UserProfile | null>;
}

const profiles = new Map<Id, Entry>();
const listeners = new Set<(userId: Id) => void>();

/** Null when it can't be had. */
export function fetchProfileCached(userId: Id): Promise<UserProfile | null> {
  const known = profiles.get(userId);
  if (known && Date.now() < known.until) return known.p;
  const entry: Entry = {
    until: Date.now() + PROFILE_CACHE_MS,
    p: restApi.profile(userId).catch(() => {
      entry.until = Date.now() + FAILURE_KEPT_MS;
      return null;
    }),
  };
  profiles.set(userId, entry);
  return entry.p;
}

/** After anything in it changed, my private note on the person included. */
export function invalidateProfile(userId: Id): void {
  profiles.delete(userId);
  for (const listener of listeners) listener(userId);
}

export function onProfileInvalidated(listener: (userId: Id) => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

// Profiles hold private notes, which the next account must not see.
emptyOnSignOut(() => profiles.clear());
