/*
 * Checks catalog lookup, plural choice, placeholder filling and the wrapping of right-to-left
 * names. The catalog is module state shared by the tests, so it is emptied after each one; an
 * empty catalog then gives back the keys themselves.
 */
import { renderToStaticMarkup } from 'react-dom/server';
import { afterEach, expect, test } from 'vitest';
import type { TextKey } from '../catalog/index.ts';
import {
  installCatalog,
  translate,
  translateRich,
  translateText,
  translateWithContext,
} from './translate.ts';

const key = (text: string) => text as TextKey;

afterEach(() => installCatalog({}));

test('without a catalog the Turkish text is shown, its placeholders filled', () => {
  expect(translate(key('{n} gün, {x}'), { n: 1 })).toBe('1 gün, {x}');
  expect(translateWithContext('izin', key('Yasakla'))).toBe('Yasakla');
});

test('English: plurals by the number n, contexts, and texts that nobody translated', () => {
  installCatalog({ '{n} gün': { one: '{n} day', other: '{n} days' }, 'izin|Yasakla': 'Ban members' });
  expect([0, 1, 2].map((n) => translate(key('{n} gün'), { n }))).toEqual(['0 days', '1 day', '2 days']);
  // Only a number chooses the plural form. The string '1' is filled in but counts as no number, so
  // the other form is taken.
  expect(translate(key('{n} gün'), { n: '1' })).toBe('1 days');
  expect(translateWithContext('izin', key('Yasakla'))).toBe('Ban members');
  expect(translate(key('Yasakla'))).toBe('Yasakla');
  expect(translateText('constructor')).toBe('constructor');
});

test('rich texts keep elements in place of their placeholders', () => {
  installCatalog({ '{count} mesaj': { one: '{count} message', other: '{count} messages' } });
  const pieces = translateRich(key('{count} mesaj'), { count: 'X', n: 2 });
  // Splitting at the placeholder gives an empty text, the element and the rest. The plural follows
  // n, which is 2, not count.
  expect(pieces).toHaveLength(3);
  expect(pieces[2]).toBe(' messages');
});

test('a name from right to left leaves the words and numbers around it where they are', () => {
  const names = { old: 'علي', new: 'דנה 2' };
  const sentence = '\u2068علي\u2069 → \u2068דנה 2\u2069';
  expect(translate(key('{old} → {new}'), names)).toBe(sentence);
  // Fragments add no markup, so both ways give the same string.
  expect(renderToStaticMarkup(translateRich(key('{old} → {new}'), names))).toBe(sentence);
});
