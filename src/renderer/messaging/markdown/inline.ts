/** What can stand within a line of message text. */
import { WRITTEN_MENTION } from '../../../domain/mentions.ts';
import type { Id } from '../../../domain/records.ts';
import { EMOJI_TOKEN_SOURCE, parseEmojiToken } from '../../core/tokens/index.ts';

export type InlinePart =
  | string
  | { kind: 'code' | 'spoiler' | 'bold' | 'underline' | 'strike' | 'italic'; text: string }
  | { kind: 'emoji'; id: Id; name: string }
  | { kind: 'role' | 'channel'; id: Id }
  | { kind: 'user'; name: string }
  /** Without a label the address itself is shown. */
  | { kind: 'link'; address: string; label?: string };

/** Signs that turn the text behind them round: it would read as another address. */
const TURNS = '\\u202a-\\u202e\\u2066-\\u2069';
const PAIR = `\\([^\\s<()${TURNS}]*\\)`;
/** An address ends before punctuation that belongs to the sentence. Parentheses in pairs are its own. */
export const BARE_LINK = new RegExp(
  `https?://(?:${PAIR}|(?!${PAIR})[^\\s<${TURNS}])*(?:${PAIR}|(?!${PAIR})[^\\s<.,;:!?)"'\\]${TURNS}])`,
);
const WHOLE_BARE_LINK = new RegExp(`^${BARE_LINK.source}$`);

/** The first that fits counts. Parentheses are part of a labelled address only in pairs. */
const FORMS = [
  /`(?<code>[^`\n]+)`/,
  new RegExp(`(?<emoji>${EMOJI_TOKEN_SOURCE})`),
  /\|\|(?<spoiler>[^]+?)\|\|/,
  /\*\*(?<bold>[^*\n]+)\*\*/,
  /__(?<underline>(?:(?!__)[^\n])+)__/,
  /~~(?<strike>[^~\n]+)~~/,
  /\*(?<italic>[^*\s][^*\n]*)\*/,
  /<@&(?<role>[0-9a-f-]{36})>/,
  /<#(?<channel>[0-9a-f-]{36})>/,
  WRITTEN_MENTION,
  /\[(?<label>[^[\]\n]{1,256})\]\(<?(?<target>https?:\/\/[^\s<>()]+(?:\([^\s<>()]*\)[^\s<>()]*)*)>?\)/,
  /<(?<quiet>https?:\/\/[^\s<>]+)>/,
  new RegExp(`(?<address>${BARE_LINK.source})`),
];
const INLINE_TOKEN_PATTERN = new RegExp(FORMS.map(({ source }) => source).join('|'), 'g');

const STYLES = ['code', 'spoiler', 'bold', 'underline', 'strike', 'italic'] as const;

/** More than anybody needs in a message; one that is full of them holds up everybody who opens the channel. */
const MOST_PARTS = 200;

/** Where a text has become too much to draw as it was meant: its end, if it hasn't. */
export function endOfParts(text: string): number {
  let count = 0;
  // Each takes some room.
  if (text.length > 2 * MOST_PARTS)
    for (const { index } of text.matchAll(INLINE_TOKEN_PATTERN)) if (++count > MOST_PARTS) return index;
  return text.length;
}

/** Cuts a text into plain stretches and what is more than text. What is inside a style isn't cut further. */
export function parseInline(text: string): InlinePart[] {
  const parts: InlinePart[] = [];
  let end = 0;
  for (const match of text.matchAll(INLINE_TOKEN_PATTERN)) {
    if (match.index > end) parts.push(text.slice(end, match.index));
    parts.push(partOf(match[0], match.groups!));
    end = match.index + match[0].length;
  }
  if (end < text.length) parts.push(text.slice(end));
  return parts;
}

function partOf(written: string, found: Partial<Record<string, string>>): InlinePart {
  const { emoji, role, channel, user, label, target, quiet, address } = found;
  const style = STYLES.find((name) => found[name] !== undefined);
  if (style) return { kind: style, text: found[style]! };
  if (emoji) {
    const { id, name } = parseEmojiToken(emoji)!;
    return { kind: 'emoji', id, name };
  }
  if (role) return { kind: 'role', id: role };
  if (channel) return { kind: 'channel', id: channel };
  if (user) return { kind: 'user', name: user };
  if (target) return { kind: 'link', address: target, label };
  const link = quiet ?? address!;
  return WHOLE_BARE_LINK.test(link) ? { kind: 'link', address: link } : written;
}
