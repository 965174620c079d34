/*
 * Draws one button that sums up a user's achievements: points, unlocked out of total, and the
 * showcased badges with their names as tooltips. A click on it calls onOpen.
 */
import { Trophy } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { translate, translateRich, translateText } from '../../core/translate.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import { AchievementBadge } from './AchievementBadge.tsx';
import './achievements.css';
import { useAchievements } from './use-achievements.ts';

interface Props {
  userId: Id;
  /**
   * Badges of 32 pixels instead of 64.
   */
  compact?: boolean;
  onOpen(): void;
}

/** On somebody's card: their points, the badges that they show, and the way to the rest. */
export function AchievementProfileLink({ userId, compact = false, onOpen }: Props) {
  const { answer: list } = useAchievements(userId);
  // Covers both the wait for the first answer and a failure without one: the card then has no such
  // button.
  if (!list) return null;
  // An empty array adds nothing to flatMap, so an id whose item is absent or not unlocked is
  // dropped and the showcase order kept: b, x, a with x locked gives b, a.
  const shown = list.showcase.flatMap(
    (id) => list.items.find((item) => item.id === id && item.unlocked_at) ?? [],
  );
  return (
    <button
      type="button"
      aria-label={translate('Başarımları göster')}
      className="achievement-link"
      onClick={onOpen}
    >
      <span>
        <Trophy size={16} aria-hidden />
        <span className="grow">{translateRich('{points} puan', { points: <b>{list.points}</b> })}</span>
        {list.unlocked}/{list.total}
      </span>
      {shown.length > 0 && (
        <span>
          {shown.map((item) => (
            <Tooltip key={item.id} label={translateText(item.name)}>
              <span>
                <AchievementBadge item={item} size={compact ? 32 : 64} />
              </span>
            </Tooltip>
          ))}
        </span>
      )}
    </button>
  );
}
