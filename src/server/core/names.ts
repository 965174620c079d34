import { invalid } from './errors.ts';
import type { Fields } from './input.ts';

const segmenter = new Intl.Segmenter('tr', { granularity: 'grapheme' });

/** Characters as people count them: an emoji of several code points is one. */
export const visibleLength = (text: string): number => [...segmenter.segment(text)].length;

/** A name on one line, without blanks at its ends; at most so many visible characters. */
export function readName(fields: Fields, field: string, most: number, message: string): string {
  const name = fields
    .text(field, { max: most * 8, message })
    .replace(/\s+/g, ' ')
    .trim();
  if (!name || visibleLength(name) > most) throw invalid(message);
  return name;
}
