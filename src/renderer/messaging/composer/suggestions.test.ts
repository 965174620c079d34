/*
 * Checks the way from a typed word to what replaces it: findQuery recognises the word, the suggest
 * functions order what fits, and resolveEmojiShortcodes turns typed names into tokens. The suggest
 * functions get their lists as arguments. resolveEmojiShortcodes reads customEmojiStore, so its
 * test fills that store before each row. Expected lists are compared in order, since the order is
 * much of what is being tested.
 */
import { expect, test } from 'vitest';
import type { Emoji, Role, User } from '../../../domain/records.ts';
import { customEmojiStore } from '../../core/caches/index.ts';
import { EMOJI_SHORTCODES } from './emoji-shortcodes.ts';
import { findQuery } from './find-query.ts';
import { resolveEmojiShortcodes } from './resolve-emoji-shortcodes.ts';
import { suggestEmoji, suggestMentions } from './suggestions.ts';

test.each([
  ['@', { trigger: '@', start: 0, q: '' }],
  ['selam @al', { trigger: '@', start: 6, q: 'al' }],
  ['a@al', undefined],
  ['@al ', undefined],
  [`@${'a'.repeat(32)}`, { q: 'a'.repeat(32) }],
  [`@${'a'.repeat(33)}`, undefined],
  [':k', undefined],
  [':gül', { trigger: ':', q: 'gül' }],
  ['saat 12:30', undefined],
])('asks for suggestions: %s', (text, expected) => {
  // The caret stands at the end of the text. toMatchObject lets a row name only the fields it is
  // about: the one with 32 letters checks q alone.
  if (expected) expect(findQuery(text, text.length)).toMatchObject(expected);
  else expect(findQuery(text, text.length)).toBeUndefined();
});

const user = (username: string, display_name: string) => ({ id: username, username, display_name }) as User;
const role = (name: string, position = 1) => ({ id: name, name, position, mentionable: true }) as Role;
const labels = (items: { label: string }[]) => items.map(({ label }) => label);

test('names that begin with the word come first, and roles have their share', () => {
  const people = [user('zehra', 'Ayla'), user('ayse', 'Zeynep'), user('can', 'Can'), user('ayhan', 'Ayhan')];
  // Two usernames begin with "ay", those of Ayhan and Zeynep, and they are sorted by display name.
  // Ayla fits only by display name and so comes after them, though the alphabet would put her
  // before Zeynep.
  expect(labels(suggestMentions('ay', people, []))).toEqual(['Ayhan', 'Zeynep', 'Ayla']);

  // Display names run against the usernames, ali0 being "Ali 9", so the order of the input can't
  // pass for a sorted one.
  const many = Array.from({ length: 10 }, (_, n) => user(`ali${n}`, `Ali ${9 - n}`));
  const roles = ['Ali 1', 'Ali 2', 'Ali 3'].map((name) => role(name));
  expect(labels(suggestMentions('ali', many, [role('everyone ali', 0), ...roles]))).toEqual([
    ...[0, 1, 2, 3, 4, 5].map((n) => `Ali ${n}`),
    '@Ali 1',
    '@Ali 2',
  ]);
});

test.each([
  ['ka', 'kalkan kamera kahkaha kalp kahve kar kurukafa kirik_kalp'],
  ['kural', 'kural'],
  ['gül', 'gulme gulumse triangular_flag'],
  // A face, and no name begins so.
  ['pp', ''],
])('emoji for "%s"', (typed, names) => {
  // Labels carry colons, so each expected name is wrapped in them; the empty string stays empty
  // and stands for no suggestions.
  expect(labels(suggestEmoji(typed, [], [], null)).join(' ')).toBe(names.replace(/\w+/g, ':$&:'));
});

test('every emoji name is there once', () => {
  // A repeated name makes the set smaller than the list. The number has to change with every name
  // added or removed.
  expect(new Set(EMOJI_SHORTCODES.map(({ name }) => name)).size).toBe(454);
});

test.each([
  ['selam :kedi:!', 'selam <:kedi:2>!'],
  [':KEDI: `:kedi:` <:kedi:9> 12:kedi:', '<:kedi:2> `:kedi:` <:kedi:9> 12:kedi:'],
  [':yok: :kopek:', ':yok: <a:kopek:4>'],
])('custom emoji in "%s"', (text, expected) => {
  const emoji = (id: string, name: string, fields: Partial<Emoji>) =>
    ({ id, name, animated: false, server_id: null, owner_id: null, ...fields }) as Emoji;
  // For "burası" the second kedi is nearest, before the one with an owner. Both kopek are equally
  // far, so only the hint makes it 4; without it the earlier 3 would win.
  customEmojiStore.setState({
    list: [
      emoji('1', 'kedi', { owner_id: 'ben' }),
      emoji('2', 'kedi', { server_id: 'burası' }),
      emoji('3', 'kopek', { server_id: 'başka yer' }),
      emoji('4', 'kopek', { server_id: 'başka yer', animated: true }),
    ],
  });
  expect(resolveEmojiShortcodes(text, 'burası', new Map([['kopek', '4']]))).toBe(expected);
});
