/** Who hears of which change. */
import { beforeAll, expect, test } from 'vitest';
import { PERMISSIONS } from '../domain/permissions.ts';
import type { Channel, Invite, Role, Server, ServerPayload } from '../domain/records.ts';
import { png, startServer, type Line, type Person } from './testing.ts';

const korva = await startServer();
/** Ayşe owns the server, Can is a member, Derya one who doesn't see the hidden channel, Efe a stranger. */
const names = ['ayse', 'can', 'derya', 'efe'] as const;
type Name = (typeof names)[number];
/**
 * Empty until beforeAll has run, hence the cast. Tests may read it freely, while code at the top
 * of the module may not.
 */
const people = {} as Record<Name, Person>;
const lines = {} as Record<Name, Line>;
/**
 * Ids by a short name, which fill puts wherever a row of the table says {name}. The invite's code
 * lies here too, as {code}.
 */
const made: Record<string, string> = {};

// Builds everything the table touches, one request after the other, since later ones need ids that
// earlier ones gave.
beforeAll(async () => {
  for (const name of names) people[name] = await korva.person(name);
  const { ayse, can, derya } = people;
  const { id } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'friends' });
  const { code } = await ayse.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  for (const person of [can, derya]) await person.ask('POST /api/servers/join', { invite_code: code });
  const { channels } = await ayse.ask<ServerPayload>(`GET /api/servers/${id}`);
  // The first channel of each kind from the template, kept under the kind itself: made.text and
  // made.voice.
  for (const kind of ['text', 'voice']) made[kind] = channels.find((channel) => channel.kind === kind)!.id;
  const hidden = await ayse.ask<Channel>(`POST /api/servers/${id}/channels`, { name: 'gizli', kind: 'text' });
  // This one denial makes Derya differ from Can, and with it seers from all.
  await ayse.ask(`PUT /api/channels/${hidden.id}/overwrites/${derya.id}`, {
    kind: 'member',
    allow: 0,
    deny: PERMISSIONS.VIEW_CHANNEL,
  });
  // Creates something as the owner and keeps its id under the given name. The calls below must be
  // awaited in turn: the event reads made.voice and the post made.forum, which would still be
  // undefined otherwise.
  const make = async (name: string, words: string, body: object) => {
    made[name] = (await ayse.ask<{ id: string }>(`POST /api/${words}`, body)).id;
  };
  const picture = png(100, 100).toString('base64');
  await make('category', `servers/${id}/categories`, { name: 'Eski' });
  await make('emoji', `servers/${id}/emojis`, { name: 'kedi', data: picture });
  await make('sound', `servers/${id}/sounds`, {
    name: 'Zil',
    data: Buffer.from('OggS...').toString('base64'),
  });
  await make('event', `servers/${id}/events`, {
    name: 'Turnuva',
    description: '',
    starts_at: '2099-01-01T18:00:00Z',
    ends_at: null,
    channel_id: made.voice,
  });
  await make('forum', `servers/${id}/channels`, { name: 'forum', kind: 'forum' });
  // A post is addressed as a channel, which is why the table deletes it through
  // /api/channels/{post}.
  await make('post', `channels/${made.forum}/posts`, { title: 'Soru', content: 'Nasıl?' });
  const role = await ayse.ask<Role>(`POST /api/servers/${id}/roles`, { name: 'Üye' });
  // The ids that didn't come through make, under the names the table uses.
  Object.assign(made, { server: id, hidden: hidden.id, role: role.id, can: can.id, derya: derya.id, code });
  // The news of the hidden channel is still under way.
  korva.later(1);
  // The lines open last, when everyone is already in the server or, like Efe, outside it.
  for (const name of names) lines[name] = await people[name].connect();
});

/**
 * Everyone in the server hears the same types in the same order. Efe's list stays empty, so a
 * change that leaks to strangers fails the row.
 */
const all = (...types: string[]) => ({ ayse: types, can: types, derya: types, efe: [] });
/**
 * As all, but with Derya's list emptied by the later key: seers('channel_update') expects it of
 * Ayşe and Can alone. It also fits the last rows, where Derya is banned.
 */
const seers = (...types: string[]) => ({ ...all(...types), derya: [] });
/**
 * The computed key comes last and replaces that person's empty list.
 */
const only = (name: Name, ...types: string[]) => ({ ayse: [], can: [], derya: [], efe: [], [name]: types });

/**
 * The rows share one server and build on each other, so their order matters. Rules exist before
 * Can accepts them, the hidden channel gets its message before it is deleted, and Derya is kicked,
 * comes back by the invite and is then banned. The transfer makes Can the owner, who deletes the
 * server in the last row. A new row belongs before whatever removes the things it needs.
 */
const changes: [words: string, body: object | undefined, heard: Record<Name, string[]>, by?: Name][] = [
  ['PATCH /api/servers/{server}', { name: 'Ad' }, all('server_update')],
  [
    'PUT /api/servers/{server}/rules',
    { message: 'Selam', rules: [], required: false },
    all('server_rules_update'),
  ],
  ['POST /api/servers/{server}/rules/accept', undefined, only('can', 'rules_accepted'), 'can'],
  ['PATCH /api/servers/{server}/members/@me', { nick: 'Cano' }, all('member_update'), 'can'],
  ['PUT /api/servers/{server}/members/{can}/roles', { roles: ['{role}'] }, all('member_update')],
  ['PATCH /api/roles/{role}', { name: 'Eski üye' }, all('roles_update')],
  // It may be about to become private.
  ['POST /api/servers/{server}/categories', { name: 'Kategori' }, only('ayse', 'category_update')],
  ['DELETE /api/categories/{category}', undefined, all('category_delete')],
  ['POST /api/servers/{server}/channels', { name: 'Yeni oda', kind: 'voice' }, all('channel_create')],
  ['PATCH /api/emojis/{emoji}', { name: 'pisi' }, all('emoji_update')],
  ['DELETE /api/emojis/{emoji}', undefined, all('emoji_delete')],
  ['PATCH /api/sounds/{sound}', { name: 'Çan' }, all('sound_update')],
  ['DELETE /api/sounds/{sound}', undefined, all('sound_delete')],
  ['PUT /api/events/{event}/interested', undefined, all('event_interest'), 'can'],
  ['DELETE /api/events/{event}', undefined, all('event_delete')],
  ['PUT /api/channels/{forum}/tags', { tags: [{ name: 'Soru' }] }, all('forum_tags_update')],
  ['DELETE /api/channels/{post}', undefined, all('forum_post_delete')],
  ['PATCH /api/channels/{hidden}', { topic: 'Sır' }, seers('channel_update')],
  ['POST /api/channels/{hidden}/messages', { content: 'Sır' }, seers('message_create')],
  [
    'PATCH /api/servers/{server}/layout',
    { categories: [], channels: [{ id: '{text}', category_id: null, position: 0 }] },
    all('layout_update'),
  ],
  ['PUT /api/servers/{server}/members/{can}/timeout', { seconds: 60 }, all('member_update')],
  ['DELETE /api/channels/{hidden}', undefined, seers('channel_delete')],
  [
    'POST /api/servers/{server}/members/{derya}/kick',
    undefined,
    { ayse: ['member_leave'], can: ['member_leave'], derya: ['server_remove'], efe: [] },
  ],
  [
    'POST /api/invites/{code}',
    undefined,
    {
      ...all('member_join', 'message_create'),
      derya: ['server_add', 'member_join', 'message_create'],
    },
    'derya',
  ],
  [
    'PUT /api/servers/{server}/bans/{derya}',
    { delete_message_seconds: 3600 },
    {
      ayse: ['member_leave', 'message_delete_bulk'],
      can: ['member_leave', 'message_delete_bulk'],
      derya: ['server_remove'],
      efe: [],
    },
  ],
  [
    'POST /api/servers/{server}/transfer',
    { user_id: '{can}' },
    { ...seers('server_update'), ayse: ['rules_accepted', 'server_update'] },
  ],
  ['DELETE /api/servers/{server}', undefined, seers('server_remove'), 'can'],
];

// The words of the request name the test. Ayşe makes the change unless the row ends with another
// name.
test.each(changes)('%s', async (words, body, heard, by = 'ayse') => {
  korva.later(0);
  // Reads away what earlier rows and the setup still sent, so that the lists below hold this
  // change alone.
  for (const name of names) await lines[name].events();
  // Placeholders can stand anywhere in a body, so it is filled as JSON text and parsed again. A
  // row without a body passes undefined on.
  await people[by].ask(fill(words), body && (JSON.parse(fill(JSON.stringify(body))) as object));
  const types = async (name: Name) => {
    // Who shares a server with somebody hears more of them, which isn't meant here.
    const events = (await lines[name].events()).filter(({ t }) => !/^(presence|read)/.test(t));
    return [name, events.map(({ t }) => t)];
  };
  // Compares all four people at once, with the order of the types. One event too many fails as
  // surely as a missing one.
  expect(Object.fromEntries(await Promise.all(names.map(types)))).toEqual(heard);
});

/**
 * Turns {server} into made.server and leaves the braces of JSON alone, since a quote follows
 * those. A name that made lacks would end up as the word "undefined" in the request.
 */
const fill = (text: string): string => text.replace(/\{(\w+)\}/g, (_, name: string) => made[name]!);
