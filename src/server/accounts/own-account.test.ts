/*
 * Runs one started server and asks it as two people, to check profile changes, notes, settings and
 * feedback from the answers and from the events on their connections; only readLink is called
 * directly. Both people are shared, so what one test stores is there for the next, and events()
 * hands out what came since the last call.
 */
import { expect, test } from 'vitest';
import type { User, UserProfile } from '../../domain/records.ts';
import { startServer } from '../testing.ts';
import { readLink } from './profile-links.ts';

const korva = await startServer();
const ayse = await korva.person('ayse');
/**
 * The two share a server from the start, as mutual_servers shows further down, so each hears of
 * the other's changes.
 */
const can = await korva.person('can');

// 'toString' is a property that plain objects inherit, so looking up a link type by name must not
// find it. '0000' has four digits but lies below the range.
test.each([
  [{ display_name: '  ' }, 'Görünen ad 1–32 karakter olmalı.'],
  [{ avatar_color: 'red' }, 'Renk #RRGGBB biçiminde olmalı.'],
  [{ avatar_animated: 'a1' }, 'Hareketli avatarla birlikte ilk karesi (avatar) da gönderilmeli.'],
  [{ pronouns: 'x'.repeat(41) }, 'Zamirler en çok 40 karakter olabilir.'],
  [{ theme_colors: ['#112233'] }, 'Profil teması iki renkten oluşmalı.'],
  [{ connections: [{ type: 'toString', value: 'x' }] }, 'Bilinmeyen bağlantı türü.'],
  [{ connections: [{ type: 'x', value: '' }] }, 'Bağlantı boş ya da çok uzun.'],
  [{ connections: [{ type: 'x', value: 'a'.repeat(201) }] }, 'Bağlantı çok uzun.'],
  [
    {
      connections: [
        { type: 'x', value: 'a' },
        { type: 'x', value: 'b' },
      ],
    },
    'Her servisten yalnızca bir bağlantı ekleyebilirsin.',
  ],
  [{ tag: '0000' }, 'Etiket 0001 ile 9999 arasında 4 rakam olmalı.'],
])('%j is refused: %s', async (change, message) => {
  await expect(ayse.ask('PATCH /api/me', change)).rejects.toThrow(`400 invalid: ${message}`);
});

test('what others see everywhere reaches them; the rest waits in the profile', async () => {
  const [hers, his] = [await ayse.connect(), await can.connect()];
  // Takes away what came before, can's arrival among it, so that only the update is left to
  // compare.
  await hers.events();
  const changed = await ayse.ask<User>('PATCH /api/me', {
    display_name: 'Ayşe',
    avatar: 'a1',
    avatar_animated: 'a2',
  });
  expect(changed).toMatchObject({ display_name: 'Ayşe', avatar: 'a1', avatar_animated: 'a2' });
  expect(await hers.events()).toEqual([{ t: 'user_update', d: changed }]);
  expect(await his.events()).toEqual([{ t: 'user_update', d: changed }]);

  // None of these fields is part of a User, so updateAccount sees no difference and nobody gets an
  // event, though the profile shows them at once.
  const colors = { banner_color: '#aaBBcc', theme_colors: ['#112233', '#445566'] };
  await ayse.ask('PATCH /api/me', {
    bio: 'Merhaba',
    ...colors,
    connections: [{ type: 'x', value: '@ayse' }],
  });
  expect(await his.events()).toEqual([]);
  expect(await can.ask<UserProfile>(`GET /api/users/${ayse.id}/profile`)).toMatchObject({
    user: changed,
    presence: { status: 'online' },
    bio: 'Merhaba',
    ...colors,
    connections: [{ type: 'x', handle: '@ayse', url: 'https://x.com/ayse' }],
    badges: ['early', 'founder'],
    mutual_servers: [{ nick: null }],
    mutual_friends: [],
  });
});

test('nobody shares both name and tag: a wanted tag is refused, a clash by name gets another', async () => {
  const [one, other] = [await korva.person('bir'), await korva.person('iki')];
  const tag = one.user.tag === '0042' ? '0043' : '0042';
  await one.ask('PATCH /api/me', { display_name: 'Deniz', tag });
  // Allowed, since the names still differ: only name and tag together have to be unique.
  await other.ask('PATCH /api/me', { tag });
  // No tag is sent here, so the clash is solved with another one; the next request insists on the
  // tag and gets the conflict.
  const renamed = await other.ask<User>('PATCH /api/me', { display_name: 'Deniz' });
  expect(renamed.tag).not.toBe(tag);
  await expect(other.ask('PATCH /api/me', { tag })).rejects.toThrow('409');
});

// Rows with a null url have to be refused. '%ff' can't be decoded as UTF-8, and must end in the
// same message and not in a URIError.
test.each([
  ['steam', 'adim', 'adim', 'https://steamcommunity.com/id/adim'],
  ['steam', 'https://steamcommunity.com/profiles/7656/', '7656', 'https://steamcommunity.com/profiles/7656'],
  ['twitch', 'twitch.tv/adim', 'adim', 'https://twitch.tv/adim'],
  ['youtube', '@kanalım', '@kanalım', 'https://www.youtube.com/@kanal%C4%B1m'],
  ['x', 'http://twitter.com/adim?s=20', '@adim', 'https://twitter.com/adim'],
  ['website', 'ornek.com/ben', 'ornek.com/ben', 'https://ornek.com/ben'],
  ['github', 'https://baska.com/adim', null, null],
  ['github', 'iki/parça', null, null],
  ['github', 'github.com/%ff', null, null],
  ['website', 'vbscript://ornek.com/x', null, null],
  ['website', 'https://bir@ornek.com', null, null],
])('a %s link typed as %s', (type, typed, handle, url) => {
  if (!url) return expect(() => readLink(type, typed)).toThrow('Bağlantı geçersiz.');
  const link = readLink(type, typed);
  expect(link).toEqual({ type, handle, url });
  // The editor shows the stored address and sends it again.
  expect(readLink(type, link.url)).toEqual(link);
});

test("notes are one's own; an absent field stays", async () => {
  const line = await ayse.connect();
  const words = `PUT /api/users/@me/notes/${can.id}`;
  await ayse.ask(words, { note: 'okuldan' });
  const record = { user_id: can.id, note: 'okuldan', nickname: 'Cano' };
  // The note comes back although only the nickname is sent, because noteOn supplies the stored
  // one.
  expect(await ayse.ask(words, { nickname: 'Cano' })).toEqual(record);
  expect((await line.events()).at(-1)).toEqual({ t: 'user_note_update', d: record });
  expect(await ayse.ask('GET /api/users/@me/notes')).toEqual([record]);
  expect(await ayse.ask(`GET /api/users/${can.id}/profile`)).toMatchObject({ note: 'okuldan' });
  // can looks at the same profile and finds no note, as the note is ayse's alone.
  expect(await can.ask(`GET /api/users/${can.id}/profile`)).toMatchObject({ note: '' });
  // Both '' and null empty a field, and a row with neither drops out of the list.
  await ayse.ask(words, { note: '', nickname: null });
  expect(await ayse.ask('GET /api/users/@me/notes')).toEqual([]);
  await expect(ayse.ask(words.replace(can.id, ayse.id), { note: 'x' })).rejects.toThrow(
    'Kendine not ekleyemezsin.',
  );
  await expect(ayse.ask(words, { nickname: 'x'.repeat(33) })).rejects.toThrow('Takma ad en fazla 32');
});

test('settings: groups replace groups, and other devices hear of the changed ones', async () => {
  const line = await ayse.connect();
  const put = (values: object) => ayse.ask('PUT /api/users/@me/settings', { values });
  expect(await ayse.ask('GET /api/users/@me/settings')).toEqual({ values: {}, rev: 0, updated_at: null });
  await put({ 'korva.prefs': { theme: 'oled', zoom: 1 }, 'korva.audio': { volume: 1 } });
  // 'zoom' is gone since a group is replaced whole, while 'korva.audio', not named here, stays.
  // Each put raises rev by one.
  expect(await put({ 'korva.prefs': { theme: 'soft' } })).toMatchObject({ rev: 2 });
  const values = { 'korva.prefs': { theme: 'soft' }, 'korva.audio': { volume: 1 } };
  expect(await ayse.ask('GET /api/users/@me/settings')).toMatchObject({ values, rev: 2 });
  expect((await line.events()).at(-1)).toMatchObject({
    t: 'user_settings_update',
    d: { values: { 'korva.prefs': { theme: 'soft' } }, rev: 2 },
  });
  // 'ş' takes two bytes in UTF-8: 33,000 characters make 66,000 bytes.
  await expect(put({ 'korva.notify': { text: 'ş'.repeat(33_000) } })).rejects.toThrow('413 too_large');
  await expect(put({ 'korva.notify': [] })).rejects.toThrow('400');
  let nested = {};
  // Each level adds 11 characters of JSON, so 3000 levels are about 33,000 bytes: half of the text
  // above, and refused with 400 for the depth, not with 413 for the size.
  for (let level = 0; level < 3000; level++) nested = { nested };
  await expect(put({ 'korva.notify': nested })).rejects.toThrow('400');

  const items = [
    { kind: 'folder', id: 'k1', name: null, color: '#112233', servers: ['s1'] },
    { kind: 'server', id: 's2' },
  ];
  expect(line.ready.server_layout).toEqual({ items: [], rev: 0 });
  expect(await ayse.ask('PUT /api/users/@me/settings/server-layout', { items })).toEqual({ items, rev: 1 });
  // The single event also shows that the refused puts above told nobody.
  expect(await line.events()).toEqual([{ t: 'server_layout_update', d: { items, rev: 1 } }]);
  expect((await ayse.connect()).ready.server_layout).toEqual({ items, rev: 1 });
});

// The last message is long enough, so its kind alone gets it refused. Success answers 204, as the
// route returns nothing.
test.each([
  [{ kind: 'bug', message: ' 123456789 ' }, 400],
  [{ kind: 'idea', message: '🙂'.repeat(10) }, 204],
  [{ kind: 'praise', message: 'çok güzel olmuş' }, 400],
])('feedback %j: %i', async (report, status) => {
  expect(await ayse.status('POST /api/feedback', report)).toBe(status);
});
