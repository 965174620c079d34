/*
 * Tests the rules for text and caret while a name is typed. A "|" in the strings stands for the
 * caret: `read` takes it out and notes its offset before a call, and `mark` puts it back into the
 * result for comparing.
 */
import { expect, test } from 'vitest';
import { findShortcode, insertEmoji, typeName } from './name-typing.ts';

/** The caret is written as "|". */
const read = (marked: string) => ({ text: marked.replace('|', ''), caret: marked.indexOf('|') });
const mark = ({ text, caret }: { text: string; caret: number }) =>
  `${text.slice(0, caret)}|${text.slice(caret)}`;

// In the last case the leading blank goes and 20 letters plus 12 family emoji remain, 32
// characters as seen, although each such emoji is eight UTF-16 units long.
test.each([
  ['text', 'Genel |', 'genel-|'],
  ['text', '  Genel| Sohbet', 'genel|-sohbet'],
  ['text', '🎮 |', '🎮 |'],
  ['text', '🎮 Oyun |Odası', '🎮oyun-|odası'],
  ['text', 'oyun ┃ |sohbet', 'oyun┃|sohbet'],
  ['voice', '🎮 Oyun  |Odası', '🎮 Oyun |Odası'],
  ['category', ` ${'ş'.repeat(20)}|${'👨‍👩‍👧'.repeat(20)}`, `${'ş'.repeat(20)}|${'👨‍👩‍👧'.repeat(12)}`],
] as const)('%s: typing %j shows %j', (kind, typed, shown) => {
  expect(mark(typeName(read(typed), kind))).toBe(shown);
});

// Only what stands before the caret counts, a letter before the colon rules a shortcode out, and
// one letter after it is too few.
test.each([
  ['oyun-:kal|', ':kal'],
  [':kal|p', ':kal'],
  ['a:ka|', undefined],
  [':k|', undefined],
  [':kal |', undefined],
])('%j asks for the emoji %j', (marked, asked) => {
  const { text, caret } = read(marked);
  const query = findShortcode(text, caret);
  expect(query && text.slice(query.start, caret)).toBe(asked);
});

// Offsets are UTF-16 units, so 0 to 2 covers the one emoji at the front. No second blank is added
// where one follows already.
test.each([
  ['', 0, 0, '🎲 |'],
  ['oyun', 0, 0, '🎲 |oyun'],
  ['🎮 oyun', 0, 2, '🎲| oyun'],
  ['oyun :zar gecesi', 5, 9, 'oyun 🎲| gecesi'],
])('an emoji goes into %j', (name, start, end, expected) => {
  expect(mark(insertEmoji(name, '🎲', start, end))).toBe(expected);
});
