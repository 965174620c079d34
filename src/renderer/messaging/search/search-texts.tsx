/** How a search and what it finds are written. */
import type { ReactNode } from 'react';
import { BETWEEN_WORDS, foldForSearch, WORDS } from '../../../domain/fold.ts';
import { DAY_MONTH_FORMAT, FULL_DATE_FORMAT } from '../../core/tokens/index.ts';
import { translate } from '../../core/translate.ts';
import { addDays, parseDayKey } from '../../core/local-time.ts';

/** The chosen days, `until` the first one left out. */
export function dateRangeText(from?: string, until?: string): string | null {
  if (!until) return from ? translate('{date} sonrası', { date: fullDate(addDays(from, -1)) }) : null;
  if (!from) return translate('{date} öncesi', { date: fullDate(until) });
  const last = addDays(until, -1);
  if (last === from) return fullDate(from);
  const isSameYear = from.slice(0, 4) === last.slice(0, 4);
  return `${isSameYear ? DAY_MONTH_FORMAT.format(parseDayKey(from)) : fullDate(from)} – ${fullDate(last)}`;
}

const fullDate = (day: string) => FULL_DATE_FORMAT.format(parseDayKey(day));

/** The words of a search as `HighlightTerms` takes them. */
export const searchTerms = (words: string): string[] => (words.match(WORDS) ?? []).map(foldForSearch);

/** Marks the words that begin with one of the terms. */
export function HighlightTerms({ text, terms }: { text: string; terms: readonly string[] }): ReactNode {
  if (!terms.length) return text;
  return text.split(BETWEEN_WORDS).map((piece, place) => {
    const word = place % 2 ? foldForSearch(piece) : '';
    // The pieces of a text have no other name than their place.
    // oxlint-disable-next-line react/no-array-index-key
    return word && terms.some((term) => word.startsWith(term)) ? <mark key={place}>{piece}</mark> : piece;
  });
}

/** A text without its formatting, but with its lines. */
export const stripMarkdown = (text: string): string =>
  text
    .replace(/^#{1,3} (?=.)/gm, '')
    .replace(/^(\s*)[-*] /gm, '$1• ')
    .replace(/\*\*(.+?)\*\*/g, '$1')
    .replace(/__(.+?)__/g, '$1')
    .replace(/~~(.+?)~~/g, '$1')
    .replace(/\[([^\]\n]+)\]\(<?https?:\/\/[^\s)>]+>?\)/g, '$1');
