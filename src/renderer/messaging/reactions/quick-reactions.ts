/*
 * Works out the short row of reactions on offer from the preferences, the recent emojis and the
 * known custom ones.
 */
import { useMemo } from 'react';
import { customEmojiStore } from '../../core/caches/index.ts';
import { DEFAULT_PREFS, prefsStore } from '../../core/stores/index.ts';
import { parseEmojiToken } from '../../core/tokens/index.ts';
import { recentEmojiStore } from './recent-emoji.ts';
import { applySkinTone } from './skin-tone.ts';

/** The reactions that are one click away: the chosen ones, or those that the user took last. */
export function useQuickReactions(): string[] {
  const { quickAuto, quickReactions, skinTone } = prefsStore();
  const recent = recentEmojiStore(({ list }) => list);
  const custom = customEmojiStore(({ list }) => list);
  return useMemo(() => {
    const isUsable = (emoji: string) => {
      // A plain emoji has no token and passes; a custom one needs its id in the list.
      const token = parseEmojiToken(emoji);
      return !token || custom.some(({ id }) => id === token.id);
    };
    // The defaults fill up what the recent ones leave free.
    const wanted = quickAuto ? [...recent.filter(isUsable), ...DEFAULT_PREFS.quickReactions] : quickReactions;
    // A `Set` keeps the first of equals, so a recent 👍 takes the place of the default one.
    return [...new Set(wanted.map((emoji) => applySkinTone(emoji, skinTone)))].slice(
      0,
      DEFAULT_PREFS.quickReactions.length,
    );
  }, [quickAuto, quickReactions, skinTone, recent, custom]);
}
