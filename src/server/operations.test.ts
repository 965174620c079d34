/** The operations, once by somebody who may not and once by somebody who may, in one long story. */
import { beforeAll, expect, test } from 'vitest';
import type { BotListing, Category, Channel, Emoji, Invite, Server } from '../domain/records.ts';
import { areas } from './areas.ts';
import { png, startServer, type Person } from './testing.ts';

const korva = await startServer();
const people: Record<string, Person> = {};
/** What the story has made so far, by the name that stands in the addresses. */
const made: Record<string, string> = {};

beforeAll(async () => {
  // Ayşe owns the server, Can is a member without any role, Derya has never been there.
  for (const name of ['ayse', 'can', 'derya']) people[name] = await korva.person(name);
  const server = await people.ayse!.ask<Server>('POST /api/servers', {
    name: 'Kulüp',
    template: 'community',
  });
  const { channels, categories } = await people.ayse!.ask<{ channels: Channel[]; categories: Category[] }>(
    `GET /api/servers/${server.id}`,
  );
  const { code } = await people.ayse!.ask<{ code: string }>(`POST /api/servers/${server.id}/invites`, {});
  await people.can!.ask(`POST /api/invites/${code}`);
  for (const kind of ['text', 'voice', 'forum', 'announcement'] as const) {
    made[kind] = channels.find((channel) => channel.kind === kind)!.id;
  }
  const dm = await people.ayse!.ask<{ id: string }>('POST /api/dms', { user_ids: [people.can!.id] });
  const { bot } = await people.ayse!.ask<{ bot: BotListing }>('POST /api/bots', { name: 'Zar' });
  const picture = { name: 'benim', data: PICTURE };
  const emoji = await people.ayse!.ask<Emoji>('POST /api/users/@me/emojis', picture);
  Object.assign(made, { dm: dm.id, bot: bot.bot.id, ownEmoji: emoji.id });
  Object.assign(made, { server: server.id, category: categories[0]!.id, code });
  Object.assign(made, { ayse: people.ayse!.id, can: people.can!.id, derya: people.derya!.id });
});

interface Step {
  /** Who is refused, and with which status. */
  not: [name: string, status: number];
  /** Who is allowed; Ayşe when missing. */
  by?: string;
  body?: object;
  /** Remembers the id of the answer under this name. */
  makes?: string;
}

const stranger: Step['not'] = ['derya', 404];
const member: Step['not'] = ['can', 403];
const EVERYONE = 3936;
const PICTURE = png(100, 100).toString('base64');
const SOUND = Buffer.from('OggS and so on').toString('base64');

const story: [words: string, step: Step][] = [
  ['GET /api/servers/{server}', { not: stranger, by: 'can' }],
  ['PATCH /api/servers/{server}', { not: member, body: { name: 'Yeni ad', system_channel_id: '{text}' } }],
  ['POST /api/servers/{server}/banner', { not: member, body: { data: PICTURE } }],
  ['DELETE /api/servers/{server}/banner', { not: member }],
  ['GET /api/servers/{server}/rules', { not: stranger, by: 'can' }],
  [
    'PUT /api/servers/{server}/rules',
    { not: member, body: { message: null, rules: ['Nazik ol'], required: true } },
  ],
  ['POST /api/servers/{server}/rules/accept', { not: stranger, by: 'can' }],
  ['PUT /api/servers/{server}/entry-sound', { not: stranger, by: 'can', body: { sound_id: null } }],
  ['GET /api/servers/{server}/game-stats', { not: stranger, by: 'can' }],
  ['POST /api/servers/{server}/ack', { not: stranger, by: 'can' }],

  [
    'POST /api/servers/{server}/emojis',
    { not: member, body: { name: 'kedi', data: PICTURE }, makes: 'emoji' },
  ],
  ['PATCH /api/emojis/{emoji}', { not: member, body: { name: 'pisi' } }],
  ['DELETE /api/emojis/{emoji}', { not: member }],
  ['POST /api/servers/{server}/sounds', { not: member, body: { name: 'Zil', data: SOUND }, makes: 'sound' }],
  ['GET /api/servers/{server}/sounds', { not: stranger, by: 'can' }],
  ['PATCH /api/sounds/{sound}', { not: member, body: { volume: 0.5 } }],
  ['DELETE /api/sounds/{sound}', { not: member }],

  ['PATCH /api/servers/{server}/members/@me/profile', { not: stranger, by: 'can', body: { bio: 'Merhaba' } }],
  ['PATCH /api/servers/{server}/members/@me', { not: stranger, by: 'can', body: { nick: 'Cano' } }],
  ['PATCH /api/servers/{server}/members/{ayse}', { not: member, by: 'ayse', body: { nick: null } }],
  ['POST /api/servers/{server}/roles', { not: member, body: { name: 'Üye' }, makes: 'role' }],
  ['POST /api/servers/{server}/roles', { not: member, body: {}, makes: 'role2' }],
  ['PATCH /api/roles/{role}', { not: member, body: { color: '#4dA3ff', permissions: EVERYONE } }],
  ['PATCH /api/roles/{server}', { not: member, body: { permissions: EVERYONE } }],
  ['POST /api/roles/{role}/move', { not: member, body: { direction: 'up' } }],
  ['PUT /api/servers/{server}/members/{can}/roles', { not: member, body: { roles: ['{role}'] } }],
  ['DELETE /api/roles/{role2}', { not: member }],

  ['POST /api/servers/{server}/categories', { not: member, body: { name: 'Oyunlar' }, makes: 'category2' }],
  ['PATCH /api/categories/{category2}', { not: member, body: { name: '🎮 Oyunlar' } }],
  [
    'PUT /api/categories/{category2}/overwrites/{role}',
    { not: member, body: { kind: 'role', allow: 64, deny: 0 } },
  ],
  [
    'POST /api/servers/{server}/channels',
    { not: member, body: { name: 'satranç', kind: 'text', category_id: '{category2}' }, makes: 'channel' },
  ],
  ['PATCH /api/channels/{channel}', { not: member, body: { topic: 'Açılışlar', slowmode: 30 } }],
  [
    'PUT /api/channels/{channel}/overwrites/{can}',
    { not: member, body: { kind: 'member', allow: 0, deny: 64 } },
  ],
  ['DELETE /api/channels/{channel}/overwrites/{can}', { not: member }],
  [
    'PATCH /api/servers/{server}/layout',
    {
      not: member,
      body: { categories: [], channels: [{ id: '{channel}', category_id: null, position: 3 }] },
    },
  ],
  ['DELETE /api/categories/{category2}', { not: member }],

  ['GET /api/channels/{forum}/tags', { not: stranger, by: 'can' }],
  ['PUT /api/channels/{forum}/tags', { not: member, body: { tags: [{ name: 'Soru', emoji: '❓' }] } }],
  [
    'POST /api/channels/{forum}/posts',
    { not: stranger, by: 'can', body: { title: 'Ses yok', content: 'Neden?', tag_ids: [] }, makes: 'post' },
  ],
  ['GET /api/channels/{forum}/posts', { not: stranger, by: 'can' }],
  ['GET /api/forum-posts/{post}', { not: stranger, by: 'can' }],
  ['PATCH /api/forum-posts/{post}', { not: stranger, by: 'can', body: { closed: true } }],
  ['PATCH /api/forum-posts/{post}', { not: member, body: { locked: true } }],
  ['DELETE /api/channels/{post}', { not: stranger, by: 'can' }],

  ['POST /api/channels/{announcement}/followers', { not: member, body: { channel_id: '{channel}' } }],
  ['GET /api/channels/{announcement}/followers', { not: member }],
  ['GET /api/channels/{channel}/follows', { not: member }],
  [
    'POST /api/channels/{announcement}/messages',
    { not: member, body: { content: 'Duyuru' }, makes: 'message' },
  ],
  ['POST /api/messages/{message}/publish', { not: member }],
  ['DELETE /api/channels/{channel}/follows/{announcement}', { not: member }],
  ['DELETE /api/channels/{channel}', { not: member }],

  [
    'POST /api/servers/{server}/events',
    {
      not: member,
      makes: 'event',
      body: {
        name: 'Turnuva',
        description: '',
        starts_at: '2099-01-01T18:00:00Z',
        ends_at: null,
        channel_id: '{voice}',
        location: null,
        cover: null,
      },
    },
  ],
  ['GET /api/servers/{server}/events', { not: stranger, by: 'can' }],
  ['PUT /api/events/{event}/interested', { not: stranger, by: 'can' }],
  ['GET /api/events/{event}/interested', { not: stranger, by: 'can' }],
  ['DELETE /api/events/{event}/interested', { not: stranger, by: 'can' }],
  ['PATCH /api/events/{event}', { not: member, body: { status: 'active' } }],
  ['DELETE /api/events/{event}', { not: member }],

  ['POST /api/servers/{server}/invites', { not: stranger, by: 'can', body: { max_age: 0, max_uses: 1 } }],
  ['GET /api/servers/{server}/invites', { not: stranger, by: 'can' }],
  ['DELETE /api/invites/{code}', { not: member }],

  ['GET /api/servers/{server}/audit-log', { not: member }],
  ['GET /api/servers/{server}/storage', { not: member }],
  ['PATCH /api/servers/{server}/storage', { not: member, body: { retention_days: 90 } }],
  ['PUT /api/servers/{server}/members/{can}/timeout', { not: member, body: { seconds: 60 } }],
  ['PUT /api/servers/{server}/members/{can}/timeout', { not: member, body: { seconds: 0 } }],
  // Nobody is in voice, and there are no files: here it counts that members get no further.
  ['POST /api/servers/{server}/members/{ayse}/move', { not: member, by: '' }],
  ['DELETE /api/channels/{voice}/voice-status', { not: member, by: '' }],
  ['DELETE /api/servers/{server}/storage/attachments/{server}', { not: member, by: '' }],
  ['POST /api/servers/{server}/transfer', { not: member, by: '', body: { user_id: '{can}' } }],
  ['POST /api/servers/{server}/members/{can}/kick?reason=reklam', { not: member }],
  ['PUT /api/servers/{server}/bans/{derya}', { not: ['can', 404], body: { delete_message_seconds: 3600 } }],
  ['GET /api/servers/{server}/bans', { not: stranger }],
  ['DELETE /api/servers/{server}/bans/{derya}', { not: stranger }],
  ['POST /api/servers/{server}/leave', { not: ['ayse', 403], by: '' }],
  ['DELETE /api/servers/{server}', { not: stranger }],
];

test.each(story)('%s', async (words, { not: [refused, status], by = 'ayse', body, makes }) => {
  const address = fill(words);
  const filled = body && (JSON.parse(fill(JSON.stringify(body))) as object);
  expect(await people[refused]!.status(address, filled)).toBe(status);
  if (!by) return;
  const ask = () =>
    people[by]!.ask<{ id: string } | null>(address, makes ? { ...filled, nonce: makes } : filled);
  const answer = await ask();
  if (!makes) return;
  made[makes] = answer!.id;
  // Sent again because the answer was lost, it is made once.
  expect(await ask()).toEqual(answer);
});

const fill = (text: string): string => text.replace(/\{(\w+)\}/g, (_, name: string) => made[name]!);

test('a nonce is its maker’s own; told again, a new bot has the token that was lost, but not for ever', async () => {
  const make = (name: string, nonce: string) =>
    people[name]!.ask<{ bot: BotListing; token: string }>('POST /api/bots', { name: 'Taş', nonce });
  const first = await make('ayse', 'taş');
  const again = await make('ayse', 'taş');
  expect(again).toEqual(first);
  expect(await korva.as(`Bot ${again.token}`)('GET /api/me')).toBeTruthy();
  const others = [await make('can', 'taş'), await make('ayse', 'taş 2')];
  korva.later(601);
  others.push(await make('ayse', 'taş'));
  expect(new Set([first, ...others].map(({ bot }) => bot.bot.id)).size).toBe(4);
});

test('what answers nothing takes a nonce too', async () => {
  const { ayse, can } = people;
  const { id } = await ayse!.ask<Server>('POST /api/servers', { name: 'Kısa', template: 'blank' });
  const { code } = await ayse!.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await can!.ask('POST /api/servers/join', { invite_code: code });
  const leave = () => can!.status(`POST /api/servers/${id}/leave`, { nonce: 'hoşça kal' });
  expect([await leave(), await leave()]).toEqual([204, 204]);
});

test.each([
  'GET /api/channels/{dm}/messages',
  'POST /api/channels/{dm}/ack',
  'POST /api/voice/token',
  'PATCH /api/dms/{dm}',
  'PUT /api/dms/{dm}/recipients/{derya}',
  'DELETE /api/dms/{dm}/recipients/{can}',
  'POST /api/dms/{dm}/open',
  'POST /api/dms/{dm}/accept',
  'POST /api/dms/{dm}/ignore',
  'DELETE /api/dms/{dm}',
  'PATCH /api/emojis/{ownEmoji}',
  'DELETE /api/emojis/{ownEmoji}',
  'PATCH /api/bots/{bot}',
  'POST /api/bots/{bot}/token',
  'GET /api/bots/{bot}/servers',
  'DELETE /api/bots/{bot}/servers/{server}',
  'DELETE /api/bots/{bot}',
])('what belongs to others is not there: %s', async (words) => {
  const body = words.startsWith('GET') ? undefined : { channel_id: made.dm };
  expect(await people.derya!.status(fill(words), body)).toBe(404);
});

test('without a session there is only what signing in, invites and pictures need', async () => {
  const open: string[] = [];
  for (const { method, path } of areas.flatMap((area) => area.routes ?? [])) {
    const { status } = await fetch(korva.url + path.replace(/:\w+/g, 'x'), { method });
    if (status !== 401) open.push(`${method} ${path}`);
  }
  expect(open.toSorted()).toEqual([
    'GET /api/art/:art',
    'GET /api/auth/verify/:token',
    'GET /api/emojis/:emoji',
    'GET /api/files/:file/:name',
    'GET /api/health',
    'GET /api/invites/:code',
    'GET /api/sounds/:sound/audio',
    'GET /api/thumbs/:file',
    'POST /api/auth/forgot',
    'POST /api/auth/login',
    'POST /api/auth/mfa',
    'POST /api/auth/register',
    'POST /api/auth/reset',
    'POST /api/auth/reset-email',
    'POST /api/auth/reset-email/check',
    'POST /api/auth/verify-resend',
  ]);
});
