/*
 * Checks through the API how servers are made, joined and handed on. All tests share one running
 * server and its database, and they build on their order: the first one needs to register the very
 * first account, so a test that makes a person can't be put before it.
 */
import { expect, test } from 'vitest';
import type { Invite, Server, ServerPayload, ServerTemplate, Session } from '../../domain/records.ts';
import { PASSWORD, startServer } from '../testing.ts';

const korva = await startServer();

test('who registers first in English finds a community with an English name', async () => {
  const account = { username: 'liam', password: PASSWORD, lang: 'en' };
  const { token } = await korva.ask<Session>('POST /api/auth/register', account);
  const me = await korva.as(`Bearer ${token}`)('GET /api/me');
  expect(me).toMatchObject({ servers: [{ name: 'Our Place' }] });
});

test('what a template brings is named in the language of whoever makes the server', async () => {
  const ann = await korva.person('ann');
  const namesOf = async (template: ServerTemplate) => {
    const { id } = await ann.ask<Server>('POST /api/servers', { name: 'Club', template });
    const { categories, channels, roles } = await ann.ask<ServerPayload>(`GET /api/servers/${id}`);
    return [...categories!, ...channels, ...roles!].map(({ name }) => name);
  };
  const templates: ServerTemplate[] = ['friends', 'gaming', 'community', 'blank'];
  const turkish = new Set((await Promise.all(templates.map(namesOf))).flat());
  expect(turkish).toContain('Oturma Odası');
  await ann.ask('PATCH /api/me', { lang: 'en', tz_offset: 0 });
  const english = (await Promise.all(templates.map(namesOf))).flat();
  expect(english).toContain('Living Room');
  expect(english.filter((name) => turkish.has(name))).toEqual(Array(templates.length).fill('@everyone'));
});

test('nobody is in more servers than their connections can begin with', async () => {
  const cem = await korva.person('cem');
  const make = () => cem.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  // The first account's community counts too.
  const [first] = await Promise.all(Array.from({ length: 199 }, make));
  // The 199 new servers and the one they were already in make 200, so one more is refused.
  // Deleting one frees a place, since deleted servers aren't counted.
  await expect(make()).rejects.toThrow('En çok 200 sunucuda olabilirsin.');
  await cem.ask(`DELETE /api/servers/${first!.id}`);
  await make();
});

test('whoever hands a server on needn’t accept their own rules', async () => {
  const [deniz, efe] = [await korva.person('deniz'), await korva.person('efe')];
  const { id } = await deniz.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await deniz.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await efe.ask(`POST /api/invites/${code}`);
  await deniz.ask(`PUT /api/servers/${id}/rules`, { message: null, rules: ['Saygılı ol'], required: true });
  const { system_channel_id } = await deniz.ask<Server>(`POST /api/servers/${id}/transfer`, {
    user_id: efe.id,
  });
  // Goes through only because the transfer notes the former owner as having accepted the rules,
  // which they never did themselves.
  await deniz.ask(`POST /api/channels/${system_channel_id}/messages`, { content: 'Artık sende' });
});
