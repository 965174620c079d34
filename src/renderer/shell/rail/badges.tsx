import { useState } from 'react';
import { joinClassNames } from '../../core/classes.ts';
import { translate } from '../../core/translate.ts';
import { MentionBadge } from '../kit/index.ts';

/** A count at the corner of a tile. It pops whenever it grows; quiet, nobody calls me. */
export function PoppingBadge({ count, label, quiet }: { count: number; label: string; quiet?: boolean }) {
  const [seen, setSeen] = useState({ count, pops: 0 });
  if (count !== seen.count) setSeen({ count, pops: seen.pops + (count > seen.count ? 1 : 0) });
  return (
    <MentionBadge
      key={seen.pops}
      count={count}
      label={label}
      className={joinClassNames('rail-mark', quiet && 'quiet', seen.pops > 0 && 'animate-pop')}
    />
  );
}

export const unreadNoticesText = (n: number): string => translate('{n} okunmamış bildirim', { n });

/** I am in voice here. It makes room for a count. */
export const InVoiceBadge = ({ shifted }: { shifted: boolean }) => (
  <span
    role="img"
    aria-label={translate('Bu sunucuda sestesin')}
    className={joinClassNames('rail-mark in-voice', shifted && 'shifted')}
  >
    <svg
      width="12"
      height="12"
      viewBox="0 0 24 24"
      stroke="currentColor"
      strokeWidth="3"
      strokeLinecap="round"
    >
      <path d="M5 10v4M12 5v14M19 8v8" />
    </svg>
  </span>
);
