import type { AchievementItem, Id } from '../../../domain/records.ts';
import { translate } from '../translate.ts';
import { ask } from './ask.ts';

export const achievementsApi = {
  list: (userId: Id) => ask('GET /api/users/:user/achievements', { user: userId }),
  /** At most three, in the order in which they are shown. */
  showcase: (ids: Id[]) => ask('PUT /api/me/achievements/showcase', {}, { ids }),
  /** Earned, but not shown to me yet. */
  pending: () => ask('GET /api/me/achievements/pending'),
  ack: (ids: Id[]) => ask('POST /api/me/achievements/ack', {}, { ids }),
};

type Progress = Pick<AchievementItem, 'progress' | 'target' | 'unit'>;

export const achievementPercent = ({ progress, target }: Progress): number =>
  target > 0 ? Math.min(100, Math.max(0, (progress / target) * 100)) : 0;

/** "1.5 / 10 saat". Hours and minutes are counted in seconds. */
export function achievementProgressText({ progress, target, unit }: Progress): string {
  switch (unit) {
    case 'hours':
      return translate('{done} / {goal} saat', {
        done: short(Math.floor(progress / 360) / 10),
        goal: short(target / 3600),
      });
    case 'seconds':
      return translate('{done} / {goal} dk', {
        done: Math.floor(progress / 60),
        goal: Math.ceil(target / 60),
      });
    case 'days':
      return translate('{done} / {goal} gün', { done: short(progress), goal: short(target) });
    default:
      return `${short(progress)} / ${short(target)}`;
  }
}

const short = (value: number) => (Number.isInteger(value) ? String(value) : value.toFixed(1));

const FAMILIES_WITH_TIERS = new Set(['chatter', 'voice', 'butterfly', 'gamer', 'versatile', 'loyal']);

/** The picture of an achievement; one that isn't revealed, or that this page doesn't know, is a mystery. */
export function achievementArtPath(family: string, small: boolean, tier: number): string {
  const name = /^[a-z_]+$/.test(family) ? family : 'mystery';
  const step = FAMILIES_WITH_TIERS.has(family) && (tier === 2 || tier === 3) ? `_${tier}` : '';
  return `./achievements/${name}${step}${small ? '-small' : ''}.webp`;
}

export const achievementsListeners = new Set<(userId: Id) => void>();

/** After someone's showcase was saved, or something new was earned. */
export function emitAchievementsRefresh(userId: Id): void {
  for (const listener of achievementsListeners) listener(userId);
}
