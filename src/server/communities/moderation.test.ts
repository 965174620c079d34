import { expect, test } from 'vitest';
import { ALL_PERMISSIONS } from '../../domain/permissions.ts';
import type { AuditEntry, Invite, Message, Role, Server, ServerPayload } from '../../domain/records.ts';
import { startServer } from '../testing.ts';

const korva = await startServer();

test('neither leaving nor a new invite undoes a time-out or a ban', async () => {
  const [ayse, can] = [await korva.person('ayse'), await korva.person('can')];
  const server = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await ayse.ask<Invite>(`POST /api/servers/${server.id}/invites`, { max_uses: 0 });
  await can.ask(`POST /api/invites/${code}`);
  const write = () =>
    can.status(`POST /api/channels/${server.system_channel_id}/messages`, { content: 'Reklam!' });
  expect(await write()).toBe(200);

  await ayse.ask(`PUT /api/servers/${server.id}/members/${can.id}/timeout`, {
    seconds: 600,
    reason: 'Reklam',
  });
  expect(await write()).toBe(403);
  await can.ask(`POST /api/servers/${server.id}/leave`);
  await can.ask(`POST /api/invites/${code}`);
  expect(await write()).toBe(403);

  const ban = { reason: 'Yine reklam', delete_message_seconds: 3600 };
  // The two notices of his joining, and what he wrote.
  expect(await ayse.ask(`PUT /api/servers/${server.id}/bans/${can.id}`, ban)).toEqual({
    deleted_messages: 3,
  });
  await expect(can.ask(`POST /api/invites/${code}`)).rejects.toThrow(
    '403 forbidden: Bu sunucudan yasaklandın.',
  );
  const left = await ayse.ask<Message[]>(`GET /api/channels/${server.system_channel_id}/messages`);
  expect(left.map((message) => message.author.username)).toEqual(['ayse']);
  expect(await ayse.ask(`GET /api/servers/${server.id}/bans`)).toMatchObject([
    { user: { username: 'can' }, reason: 'Yine reklam', banned_by: { username: 'ayse' } },
  ]);
  const log = await ayse.ask<AuditEntry[]>(`GET /api/servers/${server.id}/audit-log`);
  expect(log.map((entry) => [entry.action, entry.reason, entry.details])).toEqual([
    ['member_ban', 'Yine reklam', { deleted_messages: 3 }],
    ['member_timeout', 'Reklam', { seconds: 600 }],
    ['invite_create', null, null],
  ]);
});

test('an invite is good for as many people as it says', async () => {
  const [derya, efe, fatma] = [
    await korva.person('derya'),
    await korva.person('efe'),
    await korva.person('fatma'),
  ];
  const { id } = await derya.ask<Server>('POST /api/servers', { name: 'Oyun', template: 'gaming' });
  const options = { max_age: 3600, max_uses: 1, reuse: true };
  const invite = await derya.ask<Invite>(`POST /api/servers/${id}/invites`, options);
  expect(await derya.ask(`POST /api/servers/${id}/invites`, options)).toEqual(invite);
  await derya.connect();
  expect(await korva.ask(`GET /api/invites/${invite.code}`)).toMatchObject({
    server: { name: 'Oyun' },
    member_count: 1,
    online_count: 1,
  });
  expect(await derya.ask<Server>(`POST /api/invites/${invite.code}`)).toMatchObject({ id });
  await efe.ask(`POST /api/invites/${invite.code.toLowerCase()}`);
  expect(await fatma.status(`POST /api/invites/${invite.code}`)).toBe(404);
  const { members } = await derya.ask<ServerPayload>(`GET /api/servers/${id}`);
  expect(members.map((member) => member.user.username)).toEqual(['derya', 'efe']);
});

test('an invite that ends soon isn’t handed out again', async () => {
  const gaye = await korva.person('gaye');
  const { id } = await gaye.ask<Server>('POST /api/servers', { name: 'Oyun', template: 'gaming' });
  const invite = () => gaye.ask<Invite>(`POST /api/servers/${id}/invites`, { max_age: 3600, reuse: true });
  const { code } = await invite();
  korva.later(1700);
  expect((await invite()).code).toBe(code);
  korva.later(200);
  expect((await invite()).code).not.toBe(code);
});

test('no way of writing their id makes the owner somebody else', async () => {
  const [gul, hakan] = [await korva.person('gul'), await korva.person('hakan')];
  const server = await gul.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await gul.ask<Invite>(`POST /api/servers/${server.id}/invites`, {});
  await hakan.ask(`POST /api/invites/${code}`);
  const role = await gul.ask<Role>(`POST /api/servers/${server.id}/roles`, { permissions: ALL_PERMISSIONS });
  await gul.ask(`PUT /api/servers/${server.id}/members/${hakan.id}/roles`, { roles: [role.id] });

  const owner = `/api/servers/${server.id}/members/${gul.id}`;
  for (const [ending, status] of [
    ['', 403],
    ['%00', 404],
    ['%00x', 404],
  ] as const) {
    expect(await hakan.status(`POST ${owner}${ending}/kick`)).toBe(status);
    expect(await hakan.status(`PUT ${owner}${ending}/timeout`, { seconds: 60 })).toBe(status);
    expect(await hakan.status(`PATCH ${owner}${ending}`, { nick: 'Eski sahip' })).toBe(status);
  }
});
