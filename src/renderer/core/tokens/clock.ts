/** Times as texts, in the user's locale and clock format. */
import { translate, uiLocale } from '../translate.ts';
import { serverNow } from '../server-time.ts';
import { daysAgo, FULL_DATE_FORMAT, type Moment } from './dates.ts';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;

/** Messages younger than this may show how long ago they were written. */
export const RELATIVE_TIME_LIMIT_MS = 6 * HOUR_MS;

let is12h = false;
let formats = makeFormats();

/** The page begins with the 24-hour clock. */
export function setClock12h(on: boolean): void {
  if (on === is12h) return;
  is12h = on;
  formats = makeFormats();
}

/** "09:05" or "9:05 am" */
export const formatClock = (moment: Moment): string => formats.clock.format(new Date(moment));

/** The whole date and the time, for tooltips. */
export const formatFullDateTime = (moment: Moment): string => formats.full.format(new Date(moment));

/** "Bugün 09:05", "Dün 09:05" or "31 Ocak 2025 09:05" */
export function formatTimestamp(moment: Moment): string {
  const time = formatClock(moment);
  const days = daysAgo(moment);
  if (days === 0) return translate('Bugün {time}', { time });
  if (days === 1) return translate('Dün {time}', { time });
  return translate('{date} {time}', { date: longDate(moment), time });
}

export function formatDayLabel(moment: Moment): string {
  const days = daysAgo(moment);
  return days === 0 ? translate('Bugün') : days === 1 ? translate('Dün') : longDate(moment);
}

/** How long something has lasted: "1 dk", "1 sa", "1 sa 1 dk". */
export function formatElapsed(start: Moment, now = serverNow()): string {
  const minutes = Math.max(1, Math.floor(since(start, now) / MINUTE_MS));
  if (minutes < 60) return translate('{n} dk', { n: minutes });
  const hours = Math.floor(minutes / 60);
  const rest = minutes % 60;
  return rest ? translate('{h} sa {m} dk', { h: hours, m: rest }) : translate('{n} sa', { n: hours });
}

/** How long ago; after six hours the time itself. */
export function formatRelative(moment: Moment, now = serverNow()): string {
  const age = since(moment, now);
  if (age < MINUTE_MS) return translate('Az önce');
  if (age < HOUR_MS) return translate('{n} dk önce', { n: Math.floor(age / MINUTE_MS) });
  if (age < RELATIVE_TIME_LIMIT_MS) return translate('{n} sa önce', { n: Math.floor(age / HOUR_MS) });
  return formatTimestamp(moment);
}

/** What someone listens to. Music in a browser tab has no program of its own to name. */
export const listeningLabel = (app: string): string =>
  translate('{app} dinliyor', { app: app === 'Tarayıcı' ? translate('Müzik') : app });

const since = (moment: Moment, now: number) => now - new Date(moment).getTime();
const longDate = (moment: Moment) => FULL_DATE_FORMAT.format(new Date(moment));

function makeFormats() {
  // Not `hour12`: with it, midnight is "24:00" in some locales and engines.
  const hourCycle = is12h ? 'h12' : 'h23';
  return {
    clock: new Intl.DateTimeFormat(uiLocale, {
      hour: is12h ? 'numeric' : '2-digit',
      minute: '2-digit',
      hourCycle,
    }),
    full: new Intl.DateTimeFormat(uiLocale, { dateStyle: 'full', timeStyle: 'short', hourCycle }),
  };
}
