/** Calendar days, as the user's own clock counts them. */
import type { ScheduledEvent, Time } from '../../../domain/records.ts';
import { uiLocale } from '../translate.ts';
import { serverNow } from '../server-time.ts';

/** A point in time: an ISO text or milliseconds. */
export type Moment = Time | number;

const DAY_MS = 86_400_000;

export const WEEKDAY_FORMAT = new Intl.DateTimeFormat(uiLocale, { weekday: 'long' });
export const DAY_MONTH_FORMAT = new Intl.DateTimeFormat(uiLocale, { day: 'numeric', month: 'long' });
/** "31 Ocak 2025" */
export const FULL_DATE_FORMAT = new Intl.DateTimeFormat(uiLocale, {
  day: 'numeric',
  month: 'long',
  year: 'numeric',
});
const SHORT_DATE_FORMAT = new Intl.DateTimeFormat(uiLocale, {
  day: 'numeric',
  month: 'short',
  year: 'numeric',
});
const WEEK_FORMAT = new Intl.DateTimeFormat(uiLocale, { weekday: 'long', day: 'numeric', month: 'long' });

/** "31 Oca 2025" */
export const formatShortDate = (moment: Moment): string => SHORT_DATE_FORMAT.format(new Date(moment));

/** Midnight before it, in milliseconds. */
export const startOfDay = (moment: Moment | Date): number => new Date(moment).setHours(0, 0, 0, 0);

/** How many days ago: 0 is today, 1 yesterday, -1 tomorrow. Rounded, for some days have 23 or 25 hours. */
export const daysAgo = (moment: Moment, now: Moment = serverNow()): number =>
  Math.round((startOfDay(now) - startOfDay(moment)) / DAY_MS);

export const isSameDay = (a: Moment, b: Moment): boolean => startOfDay(a) === startOfDay(b);

/** The day of an event that starts within a week, with its weekday; null for a later one. */
export const eventWeekLabel = (
  event: Pick<ScheduledEvent, 'starts_at'>,
  now: Moment = serverNow(),
): string | null =>
  daysAgo(event.starts_at, now) > -7 ? WEEK_FORMAT.format(new Date(event.starts_at)) : null;
