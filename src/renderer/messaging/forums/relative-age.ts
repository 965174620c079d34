import type { Time } from '../../../domain/records.ts';
import { formatShortDate } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';

/** How long ago something was, as one would say it; a date after a month. */
export function relativeAge(time: Time, now: number): string {
  const seconds = Math.max(0, Math.round((now - Date.parse(time)) / 1000));
  if (seconds < 60) return translate('şimdi');
  const minutes = Math.floor(seconds / 60);
  if (minutes < 60) return translate('{n} dk önce', { n: minutes });
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return translate('{n} sa önce', { n: hours });
  const days = Math.floor(hours / 24);
  return days < 30 ? translate('{n} gün önce', { n: days }) : formatShortDate(time);
}
