import { invalid } from './errors.ts';
import type { Fields } from './input.ts';

const segmenter = new Intl.Segmenter('tr', { granularity: 'grapheme' });

/** Characters as people count them: an emoji of several code points is one. */
export const visibleLength = (text: string): number => [...segmenter.segment(text)].length;

/** Signs without a shape of their own. Emojis of several parts need some of them. */
const INVISIBLE = /[\p{DI}\p{Cf}\p{Cc}\p{Z}\p{M}\u2800]/gu;

/** Whether there is anything to see in a text. */
export const isSeen = (text: string): boolean => text.replace(INVISIBLE, '') !== '';

/**
 * Signs without a shape do nothing behind these letters but make a second name that looks the same. Elsewhere some
 * join letters and the parts of an emoji.
 */
const UNSEEN =
  /(?<=^|[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\p{Nd}\s])\p{DI}+(?!\u20e3)|(?!\p{Join_C}|\p{VS}|[\u{e0020}-\u{e007f}])\p{DI}/gu;

/** A name on one line, without blanks at its ends, or signs that turn the text around it; empty when there is nothing to see. */
export function cleanName(text: string): string {
  const name = text
    .normalize()
    .replace(UNSEEN, '')
    // A letter with a hundred marks would cover the lines around it.
    .replace(/(?<=\p{M}{4})\p{M}+/gu, '')
    .replace(/[\u202a-\u202e\u2066-\u2069]/g, '')
    .replace(/[\s\p{Cc}]+/gu, ' ')
    .trim();
  return isSeen(name) ? name : '';
}

/** At most so many visible characters. */
export function readName(fields: Fields, field: string, most: number, message: string): string {
  const name = cleanName(fields.text(field, { max: most * 8, message }));
  if (!name || visibleLength(name) > most) throw invalid(message);
  return name;
}
