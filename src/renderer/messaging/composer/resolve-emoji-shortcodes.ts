/** Custom emoji as people type them, ":kedi:", become the tokens that name them exactly. */
import type { Emoji, Id } from '../../../domain/records.ts';
import { customEmojiStore } from '../../core/caches/index.ts';
import { emptyOnSignOut } from '../../core/stores/index.ts';
import { emojiToken, outsideCode } from '../../core/tokens/index.ts';

const SHORTCODE = /(?<![\w<]):([A-Za-z0-9_]{2,32}):/g;

/** The emoji that were picked, by name: several may have the same one. */
const emojiHints = new Map<string, Id>();
emptyOnSignOut(() => emojiHints.clear());

export const rememberPickedEmoji = ({ name, id }: Pick<Emoji, 'name' | 'id'>): void =>
  void emojiHints.set(name, id);

/** `hints`: which emoji a name stands for, where that is known. */
export function resolveEmojiShortcodes(
  text: string,
  serverId: Id | null | undefined,
  hints: ReadonlyMap<string, Id> = emojiHints,
): string {
  const { list } = customEmojiStore.getState();
  if (!list.length || !text.includes(':')) return text;
  const distance = ({ server_id, owner_id }: Emoji) =>
    server_id && server_id === serverId ? 0 : owner_id ? 1 : 2;
  const nearest = list.toSorted((a, b) => distance(a) - distance(b));
  return outsideCode(text, (stretch) =>
    stretch.replace(SHORTCODE, (typed, name: string) => {
      const emoji =
        nearest.find((known) => known.id === hints.get(name) && known.name === name) ??
        nearest.find((known) => known.name === name) ??
        nearest.find((known) => known.name.toLowerCase() === name.toLowerCase());
      return emoji ? emojiToken(emoji) : typed;
    }),
  );
}
