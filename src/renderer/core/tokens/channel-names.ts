/** How channels are called, by their kind. */
import type { ChannelKind } from '../../../domain/records.ts';
import type { TextKey } from '../../catalog/index.ts';
import { countLeadingEmoji, graphemes, isNameSeparator } from '../text.ts';
import { currentLanguage, type Language } from '../translate.ts';

/** To be translated where they are shown. */
export const CHANNEL_KIND_LABELS: Readonly<Record<ChannelKind, TextKey>> = {
  text: 'Metin kanalı',
  voice: 'Ses kanalı',
  announcement: 'Duyuru kanalı',
  forum: 'Forum kanalı',
  forum_post: 'Gönderi',
};

/** The kinds whose names are written in lower case with dashes, and shown after "#". */
export const isHashKind = (kind: string): boolean =>
  kind === 'text' || kind === 'announcement' || kind === 'forum';

export const channelNamePrefix = (kind: string): '#' | '' => (isHashKind(kind) ? '#' : '');

export const normalizeChannelName = (name: string, kind: string): string =>
  isHashKind(kind) ? slugifyChannelName(name) : name.replace(/\s+/g, ' ').trim();

/**
 * "🎮 Oyun Odası" becomes "🎮oyun-odası": a dash for each blank, but none beside decoration. `live` keeps a
 * blank at the end, for a name that is still being typed.
 */
export function slugifyChannelName(name: string, live = false, language: Language = currentLanguage): string {
  const lowered = name
    .replace(/\s+/g, ' ')
    .replace(/^ /, '')
    .toLocaleLowerCase(language)
    // English gives İ a second dot.
    .replaceAll('i\u0307', 'i');
  const all = graphemes(lowered);
  const leadingEmoji = countLeadingEmoji(all);
  let written = '';
  let last = '';
  for (const [place, grapheme] of all.entries()) {
    if (grapheme !== ' ') {
      written += grapheme;
      last = grapheme;
      continue;
    }
    const next = all[place + 1];
    const isAtEnd = next === undefined;
    const needsNoDash =
      (leadingEmoji > 0 && place === leadingEmoji) ||
      isNameSeparator(last) ||
      (!isAtEnd && isNameSeparator(next));
    if (isAtEnd) return live ? written + (needsNoDash ? ' ' : '-') : written;
    if (needsNoDash) continue;
    written += '-';
    last = '-';
  }
  return written;
}
