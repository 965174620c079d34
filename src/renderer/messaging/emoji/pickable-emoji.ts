/** What the picker's grid holds, for a search and for what was used last. */
import type { Emoji } from '../../../domain/records.ts';
import { foldForSearch } from '../../core/text.ts';
import { emojiToken, parseEmojiToken } from '../../core/tokens/index.ts';
import { searchEmojiByName } from '../composer/emoji-shortcodes.ts';
import { applySkinTone } from '../reactions/skin-tone.ts';
import type { CustomEmojiGroup } from './custom-emoji-groups.ts';

export interface PickableEmoji {
  /** A standard emoji or the token of a custom one. */
  value: string;
  name?: string;
  /** The label of the group that it comes from. */
  group?: string;
}

const MOST_STANDARD = 48;

export const toPickable = (emoji: Emoji, { label }: CustomEmojiGroup): PickableEmoji => ({
  value: emojiToken(emoji),
  name: emoji.name,
  group: label,
});

const allCustom = (groups: readonly CustomEmojiGroup[]) =>
  groups.flatMap((group) => group.emojis.map((emoji) => ({ emoji, group })));

/** Custom emoji whose name begins with the words, those that contain them, then standard ones. */
export function searchEmoji(
  words: string,
  groups: readonly CustomEmojiGroup[],
  skinTone: number,
): PickableEmoji[] {
  const typed = foldForSearch(words);
  const found = allCustom(groups)
    .map(({ emoji, group }) => ({ emoji, group, place: foldForSearch(emoji.name).indexOf(typed) }))
    .filter(({ place }) => place >= 0);
  return [...found.filter(({ place }) => place === 0), ...found.filter(({ place }) => place > 0)]
    .map(({ emoji, group }) => toPickable(emoji, group))
    .concat(
      searchEmojiByName(words, MOST_STANDARD).map(({ name, emoji }) => ({
        name,
        value: applySkinTone(emoji, skinTone),
      })),
    );
}

/** Custom emoji under the names that they have now; without those that I can't use any more. */
export function usableEmoji(values: readonly string[], groups: readonly CustomEmojiGroup[]): PickableEmoji[] {
  const custom = allCustom(groups);
  return values.flatMap((value) => {
    const token = parseEmojiToken(value);
    if (!token) return { value };
    const known = custom.find(({ emoji }) => emoji.id === token.id);
    return known ? toPickable(known.emoji, known.group) : [];
  });
}
