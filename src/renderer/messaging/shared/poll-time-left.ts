/*
 * Words how long a poll still runs, in ever coarser units.
 */
import type { Time } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';

const MINUTE = 60_000;

export function pollTimeLeftText(end: Time, now: number): string {
  const left = Date.parse(end) - now;
  if (left <= MINUTE) return translate('birazdan bitiyor');
  const minutes = Math.round(left / MINUTE);
  if (minutes < 60) return translate('{n} dk kaldı', { n: minutes });
  // Made from the rounded minutes: 59.6 of them are 60 by now, which gives 1 hour, not 60 minutes.
  const hours = Math.round(minutes / 60);
  if (hours < 48) return translate('{n} sa kaldı', { n: hours });
  return translate('{n} gün kaldı', { n: Math.round(hours / 24) });
}
