/*
 * Runs the search field's text handling through tables of input and expected output: typed text
 * into filters, the word being typed into suggestions, day keys into a readable range, and
 * Markdown into bare text. The same two people serve both the parser and the suggestions.
 */
import { expect, test } from 'vitest';
import { user } from '../../core/store/records-for-tests.ts';
import { addDays, toDayKey } from '../../core/local-time.ts';
import { parseSearchQuery } from './parse-query.ts';
import { searchHints } from './search-hints.ts';
import { dateRangeText, stripMarkdown } from './search-texts.tsx';

/**
 * Both usernames begin with "selin", so an exact name and a mere beginning lead to different
 * people.
 */
const people = [
  user('1', { username: 'selinay', display_name: 'Ay' }),
  user('2', { username: 'selin', display_name: 'Işıl' }),
];
const today = toDayKey(new Date());

// When `author` is given twice the last one counts: "from:ISIL" finds 2, then "from:sel" fits both
// and takes the first in the list, 1.
test.each([
  ['kimden:@SELIN kamp', { author: '2', q: 'kamp' }],
  ['from:ISIL from:sel', { author: '1', q: '' }],
  ['kimden:bora kimden:@ kamp', { q: 'kimden:bora kimden:@ kamp' }],
  ['önce:10.05.2025 before:2025-5-1', { until: '2025-05-01', q: '' }],
  ['sonra:10/5/2025', { from: '2025-05-11', q: '' }],
  ['TARİH:bugün', { from: today, until: addDays(today, 1), q: '' }],
  ['tarih:31.02.2025', { q: 'tarih:31.02.2025' }],
  ['içerir:görsel has:sabit', { has: 'image', pinned: true, q: '' }],
  ['bahseden:ben  iki   kelime', { mentions: true, q: 'iki kelime' }],
  ['http://a.test constructor:x has:constructor', { q: 'http://a.test constructor:x has:constructor' }],
])('%s', (text, filters) => expect(parseSearchQuery(text, people)).toEqual(filters));

// `undefined` stands for the hint that shows the date format and can't be inserted.
test.each([
  ['kamp iç', ['içerir:']],
  ['kimden:ay', ['kimden:selinay ']],
  ['from:', ['from:selinay ', 'from:selin ']],
  ['sonra:d', ['sonra:dün ', undefined]],
  ['sonra:01.02.2025', []],
  ['http:', []],
])('suggestions for “%s”', (text, inserted) =>
  expect(searchHints(text, people).map(({ insert }) => insert)).toEqual(inserted),
);

// `until` is left out of the range, so the 10th until the 11th is a single day.
test.each([
  ['2025-05-10', '2025-05-11', '10 Mayıs 2025'],
  ['2025-05-10', '2025-06-01', '10 Mayıs – 31 Mayıs 2025'],
  ['2024-12-31', '2025-01-02', '31 Aralık 2024 – 1 Ocak 2025'],
  [undefined, '2025-05-10', '10 Mayıs 2025 öncesi'],
  ['2025-05-11', undefined, '10 Mayıs 2025 sonrası'],
  [undefined, undefined, null],
])('the days from %s until %s', (from, until, text) => expect(dateRangeText(from, until)).toBe(text));

test('formatting isn’t shown', () =>
  expect(stripMarkdown('## Liste\n - **kamp** ~~yarın~~\n* [yer](<https://a.test/x>) 2 * 3')).toBe(
    'Liste\n • kamp yarın\n• yer 2 * 3',
  ));
