/** What the search field suggests for the word that is being typed. */
import { foldForSearch } from '../../../domain/fold.ts';
import type { User } from '../../../domain/records.ts';
import { compareByDisplayName } from '../../core/store/index.ts';
import { currentLanguage, translate } from '../../core/translate.ts';
import { parseSearchDate, splitOperator } from './parse-query.ts';

/**
 * One row of the list of suggestions.
 */
export interface SearchHint {
  label: string;
  sub?: string;
  /** Takes the place of the word; what has none can only be read. */
  insert?: string;
  user?: User;
}

/** Not in the catalog: each language has its own words for filters, and the search understands them all. */
const WORDS = {
  tr: {
    filters: [
      ['kimden:', 'kişi'],
      ['içerir:', 'dosya, resim, bağlantı, sabit'],
      ['bahseden:ben', 'benden bahsedenler'],
      ['önce:', 'bu günden önce'],
      ['sonra:', 'bu günden sonra'],
      ['tarih:', 'bu günde'],
    ],
    kinds: ['dosya', 'resim', 'bağlantı', 'sabit'],
    me: ['ben'],
    days: ['bugün', 'dün'],
  },
  en: {
    filters: [
      ['from:', 'person'],
      ['has:', 'file, image, link, pinned'],
      ['mentions:me', 'messages that mention me'],
      ['before:', 'before this day'],
      ['after:', 'after this day'],
      ['during:', 'on this day'],
    ],
    kinds: ['file', 'image', 'link', 'pinned'],
    me: ['me'],
    days: ['today', 'yesterday'],
  },
}[currentLanguage];

/**
 * Limits the people only; the other lists are short and fixed.
 */
const MOST = 6;

/**
 * Matches even at the end of an empty text or after a space, where it gives an empty word, so the
 * result is never null.
 */
const wordBeingTyped = (text: string): string => /\S*$/.exec(text)![0];

/**
 * Looks at the last word alone. Before its colon the names of filters are suggested, after it the
 * values that this filter takes.
 */
export function searchHints(text: string, people: readonly User[]): SearchHint[] {
  const word = wordBeingTyped(text);
  if (!word.includes(':')) {
    // An empty word fits every filter. A label that ends in a colon still waits for its value;
    // "bahseden:ben" is complete, so a space follows it.
    return WORDS.filters
      .filter(([label]) => foldForSearch(label!).startsWith(foldForSearch(word)))
      .map(([label = '', sub]) => ({ label, sub, insert: label.endsWith(':') ? label : `${label} ` }));
  }
  const { typed, operator, value } = splitOperator(word);
  // Keeps the operator as it was typed and changes only the value: "içerir:b" becomes
  // "içerir:bağlantı ".
  const hintsOf = (words: readonly string[]): SearchHint[] =>
    words
      .filter((one) => foldForSearch(one).startsWith(value))
      .map((one) => ({ label: one, insert: `${typed}:${one} ` }));

  switch (operator) {
    case undefined:
      return [];
    case 'author':
      // A username must begin with the value, a display name may have it anywhere. The list is
      // sorted before it is cut, so the first six by name remain, not the first six found.
      return people
        .filter(
          ({ username, display_name }) =>
            foldForSearch(username).startsWith(value) || foldForSearch(display_name).includes(value),
        )
        .map((user) => ({ user }))
        .toSorted(compareByDisplayName)
        .slice(0, MOST)
        .map(({ user }) => ({
          user,
          label: user.display_name,
          sub: `@${user.username}`,
          insert: `${typed}:${user.username} `,
        }));
    case 'has':
      return hintsOf(WORDS.kinds);
    case 'mentions':
      return hintsOf(WORDS.me);
    default:
      // A date that can be read needs no more help. Until then the fitting day words are offered,
      // and below them the format, which has no `insert`.
      return parseSearchDate(value)
        ? []
        : [...hintsOf(WORDS.days), { label: translate('GG.AA.YYYY'), sub: translate('ya da YYYY-AA-GG') }];
  }
}
