import { useState } from 'react';
import type { Time } from '../../../domain/records.ts';
import { useNow } from '../../core/now.ts';
import { prefsStore } from '../../core/stores/index.ts';
import {
  formatClock,
  formatFullDateTime,
  formatRelative,
  formatTimestamp,
  RELATIVE_TIME_LIMIT_MS,
} from '../../core/tokens/index.ts';
import { Tooltip } from '../../shell/kit/index.ts';
import { useToday } from './use-today.ts';

interface TimestampProps {
  iso: Time;
  /** "time" is the clock alone; "stamp" has the day too, or how long ago it was if the user likes that. */
  kind?: 'time' | 'stamp';
  className?: string;
}

/** When a message was written. */
export function Timestamp({ iso, kind = 'stamp', className }: TimestampProps) {
  // The texts follow the clock preference and the calendar.
  useToday();
  prefsStore(({ clock }) => clock);
  const wantsRelative = prefsStore(({ relativeTime }) => relativeTime) && kind === 'stamp';
  const isYoung = (now: number) => now - Date.parse(iso) < RELATIVE_TIME_LIMIT_MS;
  const [firstShown] = useState(Date.now);
  const now = useNow(30_000, wantsRelative && isYoung(firstShown));
  const isRelative = now > 0 && isYoung(now);
  return (
    <Tooltip label={<FullTime iso={iso} />}>
      <time dateTime={iso} className={className}>
        {kind === 'time' ? formatClock(iso) : isRelative ? formatRelative(iso, now) : formatTimestamp(iso)}
      </time>
    </Tooltip>
  );
}

/** A component, so that the long text is only made when the tooltip shows. */
const FullTime = ({ iso }: Pick<TimestampProps, 'iso'>) => formatFullDateTime(iso);
