/** What somebody types into the search field: words, and filters like "kimden:ayse" or "before:31.01.2025". */
import { foldForSearch } from '../../../domain/fold.ts';
import type { User } from '../../../domain/records.ts';
import type { SearchRequest } from '../../core/stores/index.ts';
import { addDays, toDayKey } from '../../core/local-time.ts';

/**
 * Without the place and the sort order, which can't be typed as words.
 */
type Filters = Omit<SearchRequest, 'scope' | 'oldest'>;
type Operator = 'author' | 'has' | 'mentions' | 'before' | 'after' | 'day';

/** By what stands before the colon, folded. */
const OPERATORS: Partial<Record<string, Operator>> = {
  kimden: 'author',
  from: 'author',
  icerir: 'has',
  has: 'has',
  bahseden: 'mentions',
  mentions: 'mentions',
  once: 'before',
  before: 'before',
  sonra: 'after',
  after: 'after',
  tarih: 'day',
  during: 'day',
  on: 'day',
};

/**
 * The keys are folded, as the values are before they are looked up. "pinned" isn't a kind of
 * content: it sets a flag of its own.
 */
const HAS_VALUE_ALIASES: Partial<Record<string, 'file' | 'image' | 'link' | 'pinned'>> = {
  dosya: 'file',
  file: 'file',
  resim: 'image',
  gorsel: 'image',
  image: 'image',
  baglanti: 'link',
  link: 'link',
  sabit: 'pinned',
  pinned: 'pinned',
};

/** What isn't understood stays among the words. */
export function parseSearchQuery(text: string, people: readonly User[]): Filters {
  // The filter callback below also fills this object, word by word from left to right. A word is
  // dropped from the text only when it has been turned into a filter.
  const filters: Filters = { q: '' };
  const words = text.split(/\s+/).filter((word) => {
    const { operator, value } = splitOperator(word);
    return !operator || !value || !applyFilter(filters, operator, value, people);
  });
  return { ...filters, q: words.join(' ').trim() };
}

/** `typed` is what stands before the colon, `value` what comes after it, folded. */
export function splitOperator(word: string): { typed: string; operator?: Operator; value: string } {
  // Only the first colon counts. Without one `indexOf` gives -1, so `typed` is empty and `value`
  // is the whole word.
  const colon = word.indexOf(':');
  const typed = word.slice(0, Math.max(0, colon));
  // Looked up with `hasOwn`, or "constructor:x" would find what every object inherits and pass for
  // a filter.
  const key = foldForSearch(typed);
  return {
    typed,
    operator: Object.hasOwn(OPERATORS, key) ? OPERATORS[key] : undefined,
    value: foldForSearch(word.slice(colon + 1)).replace(/^@/, ''),
  };
}

/** Adds a filter such as `kimden:ayse`; false when nothing has this value. */
function applyFilter(filters: Filters, operator: Operator, value: string, people: readonly User[]): boolean {
  // An unknown name returns false and leaves the filter as it was, so "kimden:bora" is searched
  // for as text.
  if (operator === 'author') {
    const author = findAuthor(value, people);
    if (author) filters.author = author.id;
    return author !== undefined;
  }
  if (operator === 'has') {
    const kind = Object.hasOwn(HAS_VALUE_ALIASES, value) ? HAS_VALUE_ALIASES[value] : undefined;
    // Pinned goes together with a kind: "has:image has:pinned" sets both. A second kind replaces
    // the first.
    if (kind === 'pinned') filters.pinned = true;
    else if (kind) filters.has = kind;
    return kind !== undefined;
  }
  if (operator === 'mentions') {
    const isMe = value === 'ben' || value === 'me';
    if (isMe) filters.mentions = true;
    return isMe;
  }
  const day = parseSearchDate(value);
  if (!day) return false;
  // Of several "before" days the earliest holds: 10.05.2025 and then 2025-5-1 give 2025-05-01. Day
  // keys can be compared as text.
  if (operator === 'before') {
    if (!filters.until || day < filters.until) filters.until = day;
  } else {
    // `from` is included and `until` is not. "after" therefore starts a day later, 10/5/2025
    // giving 2025-05-11, and a single day ends where the next begins.
    filters.from = operator === 'day' ? day : addDays(day, 1);
    if (operator === 'day') filters.until = addDays(day, 1);
  }
  return true;
}

function findAuthor(name: string, people: readonly User[]): User | undefined {
  const named = people.map((user) => ({
    user,
    names: [foldForSearch(user.username), foldForSearch(user.display_name)],
  }));
  // The whole list is searched for an exact name first. Otherwise "selin" would find "selinay"
  // when she comes earlier in the list.
  const exact = named.find(({ names }) => names.includes(name));
  return (exact ?? named.find(({ names }) => names.some((full) => full.startsWith(name))))?.user;
}

/** "31.01.2025", "31/1/2025", "2025-01-31", "bugün", "yesterday"; null for anything else, the 31st of February too. */
export function parseSearchDate(text: string, now = new Date()): string | null {
  const folded = foldForSearch(text);
  const today = toDayKey(now);
  if (folded === 'bugun' || folded === 'today') return today;
  if (folded === 'dun' || folded === 'yesterday') return addDays(today, -1);
  const parts =
    /^(?<day>\d\d?)[./](?<month>\d\d?)[./](?<year>\d{4})$/.exec(folded) ??
    /^(?<year>\d{4})-(?<month>\d\d?)-(?<day>\d\d?)$/.exec(folded);
  if (!parts?.groups) return null;
  const [year, month, day] = ['year', 'month', 'day'].map((part) => Number(parts.groups![part]));
  // `Date` rolls over what doesn't exist: 31.02.2025 becomes 3 March. Comparing the parts with
  // what was typed catches that.
  const date = new Date(year!, month! - 1, day);
  const isThere = date.getFullYear() === year && date.getMonth() === month! - 1 && date.getDate() === day;
  return isThere ? toDayKey(date) : null;
}
