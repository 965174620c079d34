/** The profiles that cards show, kept for a moment so that opening a card again asks nobody. */
import type { Id, UserProfile } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { answerCache } from './answer-cache.ts';

const PROFILE_CACHE_MS = 60_000;
/** A failure is forgotten sooner. */
const FAILURE_KEPT_MS = 5000;

const profiles = answerCache((userId: Id) => restApi.profile(userId), {
  maxAge: PROFILE_CACHE_MS,
  failureAge: FAILURE_KEPT_MS,
});
const listeners = new Set<(userId: Id) => void>();

/** Null when it can't be had. */
export const fetchProfileCached = (userId: Id): Promise<UserProfile | null> =>
  profiles.get(userId).catch(() => null);

/** After anything in it changed, my private note on the person included. */
export function invalidateProfile(userId: Id): void {
  profiles.forget(userId);
  for (const listener of listeners) listener(userId);
}

export function onProfileInvalidated(listener: (userId: Id) => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
