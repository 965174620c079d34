/** Custom emoji inside message text: `<:name:id>`, or `<a:name:id>` for an animated one. */
import { EMOJI_NAME_MAX } from '../../../domain/limits.ts';
import type { Emoji, Id } from '../../../domain/records.ts';

type EmojiToken = Pick<Emoji, 'animated' | 'name' | 'id'>;

/** Captures the animated mark, the name and the id. */
export const EMOJI_TOKEN_SOURCE = '<(a?):([A-Za-z0-9_]{2,32}):([0-9a-f]{32})>';
const EMOJI_TOKEN_PATTERN = new RegExp(EMOJI_TOKEN_SOURCE, 'g');
export const EMOJI_NAME_PATTERN = /^[A-Za-z0-9_]{2,32}$/;

const JUMBO_TEXT_MAX = 2000;

const WHOLE_TOKEN = new RegExp(`^${EMOJI_TOKEN_SOURCE}$`);
/** Pictures, and what only changes or joins them: skin tones, flag letters, tags, joiner, selector, keycap. */
const ONLY_EMOJI =
  /^(?:[\s\p{Extended_Pictographic}\u{1F3FB}-\u{1F3FF}\u{1F1E6}-\u{1F1FF}\u{E0020}-\u{E007F}]|\u200D|\uFE0F|\u20E3)*$/u;

export function parseEmojiToken(text: string): EmojiToken | null {
  const [, mark, name, id] = WHOLE_TOKEN.exec(text) ?? [];
  return name && id ? { animated: mark === 'a', name, id } : null;
}

export const emojiToken = ({ animated, name, id }: EmojiToken): string =>
  `<${animated ? 'a' : ''}:${name}:${id}>`;

/** As people type them, for a message that is opened for editing. */
export const emojiTokensToShortcodes = (text: string): string =>
  text.replace(EMOJI_TOKEN_PATTERN, (_, _mark, name: string) => `:${name}:`);

/** The ids behind the names in a text; of two emoji with one name the later. */
export const emojiTokenIds = (text: string): Map<string, Id> =>
  new Map(Array.from(text.matchAll(EMOJI_TOKEN_PATTERN), ([, , name, id]) => [name!, id!]));

/** "Çılgın kedi!.png" becomes "Cilgin_kedi". */
export function emojiNameFromFile(filename: string): string {
  const name = filename
    .replace(/\.[^.]+$/, '')
    .replaceAll('ı', 'i')
    .replaceAll('İ', 'I')
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^A-Za-z0-9_]+/g, '_')
    .replace(/^_+|_+$/g, '')
    .slice(0, EMOJI_NAME_MAX);
  return name.length < 2 ? 'emoji' : name;
}

/** How many emoji a message has that consists of nothing else; otherwise 0. Such messages are shown large. */
export function countJumboEmoji(text: string): number {
  if (text.length > JUMBO_TEXT_MAX) return 0;
  const rest = text.replace(EMOJI_TOKEN_PATTERN, '');
  if (!ONLY_EMOJI.test(rest)) return 0;
  const custom = text.match(EMOJI_TOKEN_PATTERN)?.length ?? 0;
  return custom + (rest.match(/\p{Extended_Pictographic}/gu)?.length ?? 0);
}
