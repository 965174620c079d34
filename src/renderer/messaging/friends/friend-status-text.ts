/*
 * Chooses the single line told under a friend's name by going down a fixed ranking: request,
 * offline, game, music, voice, custom status, plain status. The first that applies returns, so
 * later lines can rely on the friend being accepted and online.
 */
import type { FriendEntry, Presence } from '../../../domain/records.ts';
import { formatElapsed } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { STATUS_LABELS } from '../../shell/kit/index.ts';

/** The line under a friend's name: the first of these things that there is to tell, without its picture. */
export function friendStatusText(
  { status, online, activity, listening, voice, presence: told }: FriendEntry,
  now: number,
  presence: Presence | undefined = told,
): string {
  if (status === 'incoming') return translate('Gelen arkadaşlık isteği');
  if (status === 'outgoing') return translate('Giden arkadaşlık isteği');
  if (!online) return translate('Çevrimdışı');
  if (activity) {
    // Started at 10:40 and seen at 12:00, a game reads 'Tavla oynuyor · 1 sa 20 dk'.
    return joined(
      translate('{name} oynuyor', activity as { name: string }),
      formatElapsed(activity.started_at, now),
    );
  }
  if (listening) return joined(listening.title, listening.artist);
  if (voice) {
    const doing = voice.streaming ? translate('Ekranını paylaşıyor') : translate('Sesli sohbette');
    return joined(doing, voice.channel_name);
  }
  const { emoji, text } = presence?.custom_status ?? {};
  // An emoji without text gives an empty line, not the status label.
  if (emoji || text) return text ?? '';
  return presence?.status === 'dnd' || presence?.status === 'idle'
    ? STATUS_LABELS[presence.status]
    : STATUS_LABELS.online;
}

/**
 * Empty parts are dropped, so a song without an artist ends without a stray dot.
 */
const joined = (...parts: string[]): string => parts.filter(Boolean).join(' · ');
