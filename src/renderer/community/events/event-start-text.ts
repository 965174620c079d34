/*
 * Puts an event's start into words that get coarser with distance: minutes, then today or
 * tomorrow, then a weekday, then a date.
 */
import type { ScheduledEvent } from '../../../domain/records.ts';
import {
  DAY_MONTH_FORMAT,
  daysAgo,
  formatClock,
  FULL_DATE_FORMAT,
  WEEKDAY_FORMAT,
} from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';

/** When it begins, as one would say it now. */
export function eventStartText(
  { status, starts_at }: Pick<ScheduledEvent, 'status' | 'starts_at'>,
  now: number,
): string {
  if (status === 'active') return translate('Şimdi');
  const start = new Date(starts_at);
  // Rounded, so 20 seconds ahead gives 0 and reads as about to begin, while 59.5 minutes gives 60
  // and moves on to the clock time.
  const minutes = Math.round((start.getTime() - now) / 60_000);
  if (minutes <= 0) return translate('Başlamak üzere');
  if (minutes < 60) return translate('{n} dk sonra', { n: minutes });

  const time = formatClock(starts_at);
  const days = -daysAgo(starts_at, now);
  if (days === 0) return translate('Bugün {time}', { time });
  if (days === 1) return translate('Yarın {time}', { time });
  const isThisYear = start.getFullYear() === new Date(now).getFullYear();
  // Seven days ahead falls on today's weekday again, so from there on a date is needed.
  const day = days < 7 ? WEEKDAY_FORMAT : isThisYear ? DAY_MONTH_FORMAT : FULL_DATE_FORMAT;
  return `${day.format(start)} ${time}`;
}
