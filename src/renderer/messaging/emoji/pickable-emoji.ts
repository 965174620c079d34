/** What the picker's grid holds, for a search and for what was used last. */
import { foldForSearch } from '../../../domain/fold.ts';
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

export const emojiOf = ({ emojis, label }: CustomEmojiGroup): PickableEmoji[] =>
  emojis.map((emoji) => ({ value: emojiToken(emoji), name: emoji.name, group: label }));

/** Custom emoji whose name begins with the words, those that contain them, then standard ones. */
export function searchEmoji(
  words: string,
  groups: readonly CustomEmojiGroup[],
  skinTone: number,
): PickableEmoji[] {
  const typed = foldForSearch(words);
  const placeIn = ({ name = '' }: PickableEmoji) => foldForSearch(name).indexOf(typed);
  const custom = groups.flatMap(emojiOf);
  return [
    ...custom.filter((emoji) => placeIn(emoji) === 0),
    ...custom.filter((emoji) => placeIn(emoji) > 0),
    ...searchEmojiByName(words, MOST_STANDARD).map(({ name, emoji }) => ({
      name,
      value: applySkinTone(emoji, skinTone),
    })),
  ];
}

/** Custom emoji under the names that they have now; without those that I can't use any more. */
export function usableEmoji(values: readonly string[], groups: readonly CustomEmojiGroup[]): PickableEmoji[] {
  const custom = groups.flatMap(emojiOf);
  return values.flatMap((value) => {
    const token = parseEmojiToken(value);
    return token ? (custom.find((emoji) => emoji.value.includes(token.id)) ?? []) : { value };
  });
}
