/*
 * Draws an achievement's picture at a given size, with an icon in its place when loading fails and
 * a numeral when there is more than one tier.
 */
import { Orbit } from 'lucide-react';
import type { CSSProperties } from 'react';
import type { AchievementItem } from '../../../domain/records.ts';
import { achievementArtPath } from '../../core/api/index.ts';
import { useFailedPicture } from '../../core/failed-picture.ts';
import './achievements.css';

/**
 * Indexed by tier - 1, so tier 2 gives 'II'.
 */
export const TIER_NUMERALS = ['I', 'II', 'III'];

interface Props {
  item: Pick<AchievementItem, 'family' | 'tier' | 'tiers'>;
  /** In pixels. */
  size?: number;
  locked?: boolean;
}

/** The picture of an achievement; its name stands beside it. */
export function AchievementBadge({ item: { family, tier, tiers }, size = 80, locked = false }: Props) {
  // Up to 88 pixels the second argument is true, as for the default 80; the 144 of the detail
  // dialog makes it false.
  const picture = achievementArtPath(family, size <= 88, tier);
  // The comparison below is with the failed path, not a mere flag, so a badge whose path changes
  // tries the new picture.
  const [failed, setFailed] = useFailedPicture();
  return (
    <span
      aria-hidden
      className="achievement-badge"
      data-tier={tier}
      data-locked={locked}
      style={{ '--size': `${size}px` } as CSSProperties}
    >
      {picture === failed ? (
        <Orbit size={size / 2} />
      ) : (
        <img
          src={picture}
          alt=""
          loading="lazy"
          decoding="async"
          draggable={false}
          onError={() => setFailed(picture)}
        />
      )}
      {tiers > 1 && <b>{TIER_NUMERALS[tier - 1]}</b>}
    </span>
  );
}
