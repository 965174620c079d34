/*
 * Words the time of a reminder as seen from a given now: the day by name when it is near,
 * otherwise by date, followed by the clock time.
 */
import {
  DAY_MONTH_FORMAT,
  daysAgo,
  formatClock,
  FULL_DATE_FORMAT,
  type Moment,
  WEEKDAY_FORMAT,
} from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { serverNow } from '../../core/server-time.ts';

/** When a reminder comes: "Yarın 09:00", "Cuma 09:00" within a week, else the date. */
export function reminderLabel(moment: Moment, now: Moment = serverNow()): string {
  const time = formatClock(moment);
  // daysAgo counts backwards; negated, tomorrow is 1 and yesterday -1.
  const daysAhead = -daysAgo(moment, now);
  if (daysAhead === 0) return translate('Bugün {time}', { time });
  if (daysAhead === 1) return translate('Yarın {time}', { time });
  if (daysAhead === -1) return translate('Dün {time}', { time });
  return `${dayFormat(moment, now, daysAhead).format(new Date(moment))} ${time}`;
}

function dayFormat(moment: Moment, now: Moment, daysAhead: number): Intl.DateTimeFormat {
  // Ends at 6, because 7 days ahead has the same weekday name as today.
  if (daysAhead > 1 && daysAhead < 7) return WEEKDAY_FORMAT;
  const isThisYear = new Date(moment).getFullYear() === new Date(now).getFullYear();
  return isThisYear ? DAY_MONTH_FORMAT : FULL_DATE_FORMAT;
}
