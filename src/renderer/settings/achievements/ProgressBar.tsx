/*
 * Draws a bar filled to the achievement's percentage, as mere decoration or, given a label, as a
 * progressbar for assistive technology.
 */
import type { AchievementItem } from '../../../domain/records.ts';
import { achievementPercent } from '../../core/api/index.ts';
import './achievements.css';

interface Props {
  item: AchievementItem;
  /** Without one it only adorns the text beside it. */
  label?: string;
}

export function ProgressBar({ item, label }: Props) {
  const fill = <i style={{ width: `${achievementPercent(item)}%` }} />;
  if (!label) {
    return (
      <span aria-hidden className="achievement-progress">
        {fill}
      </span>
    );
  }
  // Here the raw counts are given, such as 2 of 5, while the width uses the percentage.
  return (
    <span
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={item.target}
      aria-valuenow={item.progress}
      className="achievement-progress"
    >
      {fill}
    </span>
  );
}
