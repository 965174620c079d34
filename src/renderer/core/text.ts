/** Names and search terms, character by character as people see them. */
import { CHANNEL_NAME_MAX } from '../../domain/limits.ts';
import { uiLocale } from './translate.ts';

/** Channel and category names are cut here. */
export const NAME_MAX_GRAPHEMES = CHANNEL_NAME_MAX;

/** Characters that people put into channel names as decoration. */
const NAME_SEPARATORS = new Set(
  '\\-_.|¦·•‧∙⋅・･/~│┃║╎╏┆┇┊┋︱︲⌇丨✦✧★☆⋆✶✷✸✹✺✩✪✫✬✭✮✯✰⟡◆◇❖⊹✿❀˚°⁺‿»«›‹〢『』「」【】〔〕〘〙꒰꒱╭╰︴',
);
const MAX_LEADING_EMOJI = 3;
const EMOJI = /\p{Extended_Pictographic}|\p{Regional_Indicator}|\u20e3/u;

/** Of these letters and signs each is a character by itself. */
const PLAIN = /^[ -~\u00a0-\u02ff]*$/;

/** Costs the start several milliseconds, and most names do without. */
let segmenter: Intl.Segmenter | undefined;

export function graphemes(text: string): string[] {
  if (PLAIN.test(text)) return text.split('');
  segmenter ??= new Intl.Segmenter('tr', { granularity: 'grapheme' });
  return Array.from(segmenter.segment(text), ({ segment }) => segment);
}

export const graphemeCount = (text: string): number => graphemes(text).length;

export function clampGraphemes(text: string, max = NAME_MAX_GRAPHEMES): string {
  const all = graphemes(text);
  return all.length > max ? all.slice(0, max).join('') : text;
}

/** For ids and times, which have an order as they are written. Names have a collator. */
export const compareTexts = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0);

export const isNameSeparator = (grapheme: string): boolean =>
  NAME_SEPARATORS.has(grapheme.replace('\ufe0f', ''));

const isEmojiGrapheme = (grapheme: string): boolean => EMOJI.test(grapheme) && !isNameSeparator(grapheme);

/** How many of the first graphemes are emoji. */
export function countLeadingEmoji(all: readonly string[], max = all.length): number {
  const end = all.findIndex((grapheme) => !isEmojiGrapheme(grapheme));
  return Math.min(max, end < 0 ? all.length : end);
}

/** At most three leading emoji and the rest; a name made only of emoji is its own text. */
export function splitLeadingEmoji(name: string): { emoji: string; rest: string } {
  const all = graphemes(name);
  const count = countLeadingEmoji(all, MAX_LEADING_EMOJI);
  const rest = all.slice(count).join('').trimStart();
  return count && rest ? { emoji: all.slice(0, count).join(''), rest } : { emoji: '', rest: name };
}

/** The first two characters of a single word, or the first of each of the first two words. */
export function initials(name: string, locale = uiLocale): string {
  const words = name.trim().split(/\s+/).filter(Boolean);
  const [first, second] = words.map(graphemes);
  if (!first) return '?';
  const letters = second ? [first[0], second[0]] : first.slice(0, 2);
  return letters.join('').toLocaleUpperCase(locale);
}
