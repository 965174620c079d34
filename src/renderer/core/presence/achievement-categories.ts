/*
 * Pairs each filter value with its label, translated once at loading; 'all' is added to the
 * record's own categories and stands for no filter.
 */
import type { AchievementItem } from '../../../domain/records.ts';
import { translate } from '../translate.ts';

/** The filters of the achievements panel. */
export const ACHIEVEMENT_CATEGORIES: readonly {
  value: 'all' | AchievementItem['category'];
  label: string;
}[] = [
  { value: 'all', label: translate('Tümü') },
  { value: 'social', label: translate('Sosyal') },
  { value: 'game', label: translate('Oyun') },
  { value: 'loyalty', label: translate('Sadakat') },
  { value: 'secret', label: translate('Gizli') },
];
