/** Slow mode: the pause that a channel wants between two messages of one person. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { steadyNow } from '../../core/server-time.ts';

/** When I last wrote in a channel, in milliseconds. A reload forgets it; the server doesn't. */
export const slowModeStore = createStore<{ sentAt: Record<Id, number | undefined> }>(() => ({ sentAt: {} }));

// The times belong to whoever was signed in; kept, they would make the next account wait for
// messages it never sent.
emptyOnSignOut(() => slowModeStore.setState({ sentAt: {} }));

/**
 * Builds a new record instead of changing the old one, so that a comparison by reference notices
 * it. Other channels keep their times.
 */
export const recordSlowModeSend = (channelId: Id, at = steadyNow()): void =>
  slowModeStore.setState(({ sentAt }) => ({ sentAt: { ...sentAt, [channelId]: at } }));

/** Whole seconds until I may write again. */
export function slowModeRemaining(channelId: Id, slowmode: number, now = steadyNow()): number {
  const sentAt = slowModeStore.getState().sentAt[channelId];
  // Rounded up, so that the wait never reads 0 while part of a second is left: sent at 100000 with
  // a pause of 30, at 112500 there are 17.5 seconds left, given as 18. No pause or no known
  // message gives 0.
  return slowmode && sentAt ? Math.max(0, Math.ceil((sentAt + slowmode * 1000 - now) / 1000)) : 0;
}

/** "1:05" */
export const formatCountdown = (seconds: number): string =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;

export function slowModeLabel(seconds: number): string {
  if (!seconds) return translate('Kapalı');
  if (seconds < 60) return translate('{n} saniye', { n: seconds });
  // The quotient isn't rounded: 300 gives 5, but 90 would give 1.5. Exactly 3600 falls through to
  // the hours and gives 1.
  if (seconds < 3600) return translate('{n} dakika', { n: seconds / 60 });
  return translate('{n} saat', { n: seconds / 3600 });
}

export function slowModeDescription(seconds: number): string {
  if (!seconds) return translate('Herkes istediği sıklıkta yazabilir.');
  // The same limits as in slowModeLabel, so both name a pause in the same unit; change them
  // together.
  const pace =
    seconds < 60
      ? translate('Herkes {n} saniyede bir mesaj gönderebilir.', { n: seconds })
      : seconds < 3600
        ? translate('Herkes {n} dakikada bir mesaj gönderebilir.', { n: seconds / 60 })
        : translate('Herkes {n} saatte bir mesaj gönderebilir.', { n: seconds / 3600 });
  const exempt = translate('Kanalı ya da mesajları yönetebilenler etkilenmez.');
  return `${pace} ${exempt}`;
}
