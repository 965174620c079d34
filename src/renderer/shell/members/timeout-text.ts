/*
 * Puts a timeout's end into words, joining the formatted end time with what is left, rounded to a
 * single unit.
 */
import type { Time } from '../../../domain/records.ts';
import { serverNow } from '../../core/server-time.ts';
import { formatTimestamp } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';

/**
 * An end that has passed counts as 0 seconds.
 */
export function timeoutLeftText(end: Time, now = serverNow()): string {
  const seconds = Math.max(0, Math.round((Date.parse(end) - now) / 1000));
  if (seconds < 60) return translate('1 dakikadan az');
  // Minutes round up, so 61 seconds give 2; hours and days go to the nearest.
  if (seconds < 3600) return translate('{n} dakika', { n: Math.ceil(seconds / 60) });
  if (seconds < 86_400) return translate('{n} saat', { n: Math.round(seconds / 3600) });
  return translate('{n} gün', { n: Math.round(seconds / 86_400) });
}

/** When a timeout ends, and how long that is. */
export const timeoutEndsText = (end: Time): string =>
  translate('{time} bitiyor · {left} kaldı', { time: formatTimestamp(end), left: timeoutLeftText(end) });
