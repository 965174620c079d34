/** A message text as one line, for replies and previews. Tokens have been turned into names before. */
import { emojiTokensToShortcodes } from '../../core/tokens/index.ts';
import { FENCED_CODE_PATTERN } from './blocks.ts';

/** Stands for hidden text. */
export const SPOILER = Symbol('spoiler');

/** What of the dialect goes, in this order. */
const MARKS: readonly (readonly [RegExp, string])[] = [
  [/`([^`\n]+)`/g, '$1'],
  [/\*\*([^*]+)\*\*/g, '$1'],
  [/__([^_]+)__/g, '$1'],
  [/\[([^\]\n]+)\]\(<?https?:\/\/[^\s)>]+>?\)/g, '$1'],
  [/~~([^~]+)~~/g, '$1'],
  [/\*([^*\s][^*]*)\*/g, '$1'],
  [/<(https?:\/\/[^\s>]+)>/g, '$1'],
];

/** The server sends the beginning of a text, which may end within a token for an emoji, a role or a channel. */
export const withWholeTokens = (text: string): string =>
  text.replace(/(?<=^[^]{130,})<(?:a?:|@&|#)[\w:-]*$/, '…');

type Piece = string | typeof SPOILER;

/** Nobody sees the end of what was hidden without an end: all after a single "||" is hidden. */
export function flattenForPreview(text: string): Piece[] {
  const line = text
    .replace(FENCED_CODE_PATTERN, ' $2 ')
    .replaceAll('```', ' ')
    .split('\n')
    .map(withoutBlockMark)
    .join(' ');
  const pieces = line.split('||').map((piece, place): Piece => {
    if (place % 2 === 0) return plain(piece);
    return piece.trim() ? SPOILER : '';
  });
  const shown = pieces.filter((piece) => piece !== '');
  if (typeof shown[0] === 'string') shown[0] = shown[0].trimStart();
  const last = shown.at(-1);
  if (typeof last === 'string') shown[shown.length - 1] = last.trimEnd();
  return shown.filter((piece) => piece !== '');
}

const withoutBlockMark = (line: string): string =>
  line === '>'
    ? ''
    : line
        .replace(/^(?:>>>|>) /, '')
        .replace(/^#{1,3} (?=\S)/, '')
        .replace(/^[ \t]*[-*] (?=\S)/, '• ');

const plain = (text: string): string =>
  emojiTokensToShortcodes(
    MARKS.reduce((changed, [pattern, kept]) => changed.replace(pattern, kept), text),
  ).replace(/\s+/g, ' ');
