import { useEffect, useState } from 'react';
import type { Id, UserProfile } from '../../../domain/records.ts';
import { fetchProfileCached, onProfileInvalidated } from '../../core/caches/index.ts';

/** Undefined while it is loading, null when it can't be had. After a change it stays until the new one is there. */
export function useUserProfile(userId: Id): UserProfile | null | undefined {
  const [known, setKnown] = useState<{ userId: Id; profile: UserProfile | null }>();
  useEffect(() => {
    let request = 0;
    const load = async () => {
      const own = ++request;
      const profile = await fetchProfileCached(userId);
      // Somebody else is shown by now, or it has changed again.
      if (own !== request) return;
      setKnown((before) => ({
        userId,
        profile: profile ?? (before?.userId === userId ? before.profile : null),
      }));
    };
    void load();
    const unfollow = onProfileInvalidated((changed) => changed === userId && void load());
    return () => {
      request = -1;
      unfollow();
    };
  }, [userId]);
  return known?.userId === userId ? known.profile : undefined;
}
