/*
 * Checks how written names become id tokens and how tokens read as names again, for roles,
 * channels and custom emoji, and how emoji and channel names are cleaned. The role tests share one
 * list whose ids come from a digit. Tables of input and expected output cover the remaining text
 * rules.
 */
import { expect, test } from 'vitest';
import type { Role } from '../../../domain/records.ts';
import {
  channelTokensToText,
  countJumboEmoji,
  emojiNameFromFile,
  emojiTokenIds,
  emojiTokensToShortcodes,
  encodeChannelMentions,
  encodeRoleMentions,
  mentionsMyRoles,
  mentionsName,
  normalizeChannelName,
  parseEmojiToken,
  roleTokensToText,
  slugifyChannelName,
} from './index.ts';

/**
 * One digit only: n from 0 to 9 keeps the last group at twelve characters.
 */
const uuid = (n: number) => `00000000-0000-4000-8000-00000000000${n}`;
const role = (n: number, name: string, fields: Partial<Role> = {}): Role => ({
  id: uuid(n),
  name,
  color: null,
  secondary_color: null,
  permissions: 0,
  position: n,
  hoist: false,
  mentionable: true,
  icon: null,
  ...fields,
});
/**
 * Mod also begins two longer names, so the longest match has to win. C++ (TR) and A$&B hold
 * characters special to patterns and replacements; İdare and YAYINCI need Turkish case rules.
 */
const roles = [
  role(0, 'everyone'),
  role(1, 'Mod'),
  role(2, 'Mod Ekibi'),
  role(3, 'Moderatör'),
  role(4, 'C++ (TR)'),
  role(5, 'A$&B'),
  role(6, 'Sessiz', { mentionable: false }),
  role(7, 'İdare'),
  role(8, 'YAYINCI'),
];
const token = (n: number) => `<@&${uuid(n)}>`;

// An @ after a letter, inside code or touching a code span stays text, and so do everyone and a
// role that isn't mentionable.
test.each([
  ['selam @moderatör!', `selam ${token(3)}!`],
  ['@Mod Ekibi @mod', `${token(2)} ${token(1)}`],
  ['@C++ (TR) ve @A$&B', `${token(4)} ve ${token(5)}`],
  ['e-posta@Mod, @everyone, @Sessiz', 'e-posta@Mod, @everyone, @Sessiz'],
  ["@idare’ye, @yayıncı'ya", `${token(7)}’ye, ${token(8)}'ya`],
  ['`@Mod` @Mod', `\`@Mod\` ${token(1)}`],
  ['```\n@Mod\n```\n@Mod', `\`\`\`\n@Mod\n\`\`\`\n${token(1)}`],
  ['`kod`@Mod ve @Mod`kod`', '`kod`@Mod ve @Mod`kod`'],
])('roles named in "%s"', (text, encoded) => {
  expect(encodeRoleMentions(text, roles)).toBe(encoded);
});

test('tokens read as names again, whatever stands in the name', () => {
  // As a replacement string, $& would insert the matched token instead of itself. No role has id
  // 9.
  expect(roleTokensToText(`${token(5)} ${token(9)}`, roles)).toBe('@A$&B @silinmiş rol');
  const channels = [{ id: uuid(1), name: 'genel' }];
  const text = encodeChannelMentions('#genel, #Genel', channels);
  expect(text).toBe(`<#${uuid(1)}>, #Genel`);
  expect(channelTokensToText(`${text} <#${uuid(2)}>`, (id) => channels.find((c) => c.id === id)?.name)).toBe(
    '#genel, #Genel #gizli-kanal',
  );
});

test('who is mentioned', () => {
  expect(['@Ali selam', 'selam @ali!', '@alican', 'x@ali', ''].map((t) => mentionsName(t, 'ali'))).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
  expect(mentionsName('@', '')).toBe(false);
  // Names may begin like mine, and end with a dot.
  expect(mentionsName('(@ali bakar mısın) @ali.veli', 'ali')).toBe(true);
  expect(mentionsName('@ali.veli geldi', 'ali')).toBe(false);
  // The callback knows a user named with the dot, so the dot belongs to that name and doesn't end
  // a sentence.
  expect(mentionsName('sor @ali.', 'ali', (username) => username === 'ali.')).toBe(false);
  expect(mentionsMyRoles(`${token(6)} ${token(1)}`, [uuid(1)], roles)).toBe(true);
  // Holding role 6 isn't enough, because it can't be mentioned.
  expect(mentionsMyRoles(`${token(6)} ${token(1)}`, [uuid(6)], roles)).toBe(false);
});

const id = '0123456789abcdef'.repeat(2);

test('custom emoji tokens', () => {
  expect(parseEmojiToken(`<a:party_cat:${id}>`)).toEqual({ animated: true, name: 'party_cat', id });
  expect(parseEmojiToken(`<:kedi:${id.toUpperCase()}>`)).toBeNull();
  expect(emojiTokensToShortcodes(`bak <:kedi:${id}>`)).toBe('bak :kedi:');
  expect(emojiTokenIds(`<:kedi:${'0'.repeat(32)}> <:kedi:${id}>`)).toEqual(new Map([['kedi', id]]));
});

// A skin tone belongs to its emoji, but a joined family counts each of its three people. Other
// text beside the emoji, or 1001 of them, gives 0.
test.each([
  ['👍 👍🏽 👍', 3],
  [`<:kedi:${id}>`, 1],
  ['👨‍👩‍👧', 3],
  ['🇹🇷', 0],
  ['ok 👍', 0],
  ['', 0],
  ['👍'.repeat(1001), 0],
])('%s counts as %i large emoji', (text, count) => expect(countJumboEmoji(text)).toBe(count));

test.each([
  ['Çılgın kedi!.png', 'Cilgin_kedi'],
  ['..png', 'emoji'],
  [`${'a'.repeat(40)}.gif`, 'a'.repeat(32)],
])('the emoji of %s', (file, name) => expect(emojiNameFromFile(file)).toBe(name));

// The live form keeps a trailing separator that the final one drops: iki-kelime- against
// iki-kelime.
test.each([
  ['🎮 Oyun ODASI', '🎮oyun-odası', '🎮oyun-odası'],
  ['iki  kelime ', 'iki-kelime', 'iki-kelime-'],
  ['a - b', 'a-b', 'a-b'],
  ['★ Işık ★ ', '★ışık★', '★ışık★ '],
])('a text channel called "%s"', (name, slug, live) => {
  expect(normalizeChannelName(name, 'text')).toBe(slug);
  expect(slugifyChannelName(name, true, 'tr')).toBe(live);
});

test('a voice channel keeps its letters', () => {
  expect(normalizeChannelName('  Oyun   Odası ', 'voice')).toBe('Oyun Odası');
});
