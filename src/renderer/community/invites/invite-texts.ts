/*
 * Puts the limits of invites into words: the choices for a new one, and what is left of an
 * existing one. The option labels are translated once, when the module loads, the other texts at
 * each call. Both functions count from serverNow() unless they are given a time.
 */
import { DEFAULT_INVITE_AGE, type INVITE_AGES, INVITE_USES } from '../../../domain/limits.ts';
import type { Invite, Time } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { serverNow } from '../../core/server-time.ts';

/** In seconds; 0 never ends. */
export const INVITE_EXPIRY_OPTIONS: readonly { value: (typeof INVITE_AGES)[number]; label: string }[] = [
  { value: 1800, label: translate('{n} dakika', { n: 30 }) },
  { value: 3600, label: translate('{n} saat', { n: 1 }) },
  { value: 21_600, label: translate('{n} saat', { n: 6 }) },
  { value: 43_200, label: translate('{n} saat', { n: 12 }) },
  { value: 86_400, label: translate('{n} gün', { n: 1 }) },
  { value: DEFAULT_INVITE_AGE, label: translate('{n} gün', { n: 7 }) },
  { value: 0, label: translate('Süresiz') },
];

/**
 * 0 stands for no limit, here as in the ages above.
 */
export const INVITE_USE_OPTIONS: readonly { value: number; label: string }[] = INVITE_USES.map((n) => ({
  value: n,
  label: n ? translate('{n} kullanım', { n }) : translate('Sınırsız'),
}));

/**
 * Rounds at each step, so 90 minutes read as 2 hours and 23.5 hours as 1 day. The last 20 seconds
 * would round to 0 minutes and are raised to 1.
 */
export function inviteExpiryText(end: Time | null, now = serverNow()): string {
  if (!end) return translate('süresiz');
  const left = Date.parse(end) - now;
  if (left <= 0) return translate('süresi doldu');
  const minutes = Math.round(left / 60_000);
  if (minutes < 60) return translate('{n} dakika sonra', { n: Math.max(1, minutes) });
  const hours = Math.round(minutes / 60);
  return hours < 24
    ? translate('{n} saat sonra', { n: hours })
    : translate('{n} gün sonra', { n: Math.round(hours / 24) });
}

/** "Süresi 7 gün sonra dolar · kullanım sınırı yok." */
export function inviteSummaryText({ expires_at, max_uses, uses }: Invite, now = serverNow()): string {
  const end = expires_at
    ? translate('Süresi {when} dolar', { when: inviteExpiryText(expires_at, now) })
    : translate('Süresi dolmaz');
  // With 2 of 5 uses gone, 3 are left.
  const left = max_uses
    ? translate('{n} kullanım kaldı', { n: max_uses - uses })
    : translate('kullanım sınırı yok');
  return `${end} · ${left}.`;
}
