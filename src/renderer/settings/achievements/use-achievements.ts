import { useEffect } from 'react';
import type { AchievementList, Id } from '../../../domain/records.ts';
import { achievementsApi, achievementsListeners } from '../../core/api/index.ts';
import { answerCache, type Known } from '../../core/caches/index.ts';

const REFRESH_MS = 30_000;

const lists = answerCache((userId: Id) => achievementsApi.list(userId), { maxAge: REFRESH_MS / 3 });
achievementsListeners.add(lists.refresh);

/** What somebody has earned. It stays current while it is shown, and is kept when asking again fails. */
export function useAchievements(userId: Id): Known<AchievementList> {
  useEffect(() => {
    const timer = setInterval(() => document.visibilityState === 'visible' && lists.load(userId), REFRESH_MS);
    return () => clearInterval(timer);
  }, [userId]);
  return lists.useAnswer(userId);
}
