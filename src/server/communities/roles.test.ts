import { expect, test } from 'vitest';
import { ALL_PERMISSIONS, PERMISSIONS as P } from '../../domain/permissions.ts';
import type {
  AuditEntry,
  Channel,
  Invite,
  Member,
  Role,
  Server,
  ServerPayload,
} from '../../domain/records.ts';
import { startServer } from '../testing.ts';

const korva = await startServer();

test('rank and own rights bound what a manager of roles can do', async () => {
  const [ayse, can, derya] = [
    await korva.person('ayse'),
    await korva.person('can'),
    await korva.person('derya'),
  ];
  const { id } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await ayse.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  for (const person of [can, derya]) await person.ask(`POST /api/invites/${code}`);
  const make = (role: Partial<Role>) => ayse.ask<Role>(`POST /api/servers/${id}/roles`, role);
  const rolesOf = (person: typeof can, roles: string[], by = can) =>
    by.ask<Member>(`PUT /api/servers/${id}/members/${person.id}/roles`, { roles });

  // New roles come in below the others, so the first one made is the highest.
  const chief = await make({ name: 'Başkan' });
  const manager = await make({ name: 'Yönetici', permissions: P.MANAGE_ROLES | P.KICK_MEMBERS });
  const low = await make({ name: 'Üye' });
  await rolesOf(can, [manager.id], ayse);
  await rolesOf(derya, [low.id, chief.id], ayse);
  expect(await can.status(`PUT /api/servers/${id}/members/${derya.id}/roles`, { roles: [] })).toBe(403);

  // Ayşe takes the high role away; Can's old list, which still has it, must not give it back.
  await rolesOf(derya, [low.id], ayse);
  await expect(rolesOf(derya, [low.id, chief.id])).rejects.toThrow('403');
  expect((await rolesOf(derya, [])).roles).toEqual([]);
  await expect(rolesOf(can, [])).rejects.toThrow('403');

  // He grants only what he holds, and what he doesn't hold stays as it was.
  const his = await can.ask<Role>(`POST /api/servers/${id}/roles`, { permissions: ALL_PERMISSIONS });
  expect(his.permissions & (P.KICK_MEMBERS | P.BAN_MEMBERS | P.ADMINISTRATOR)).toBe(P.KICK_MEMBERS);
  await ayse.ask(`PATCH /api/roles/${low.id}`, { permissions: P.BAN_MEMBERS });
  await can.ask(`PATCH /api/roles/${low.id}`, { permissions: P.KICK_MEMBERS, color: '#AbCdEf' });
  for (const role of [manager, chief]) {
    expect(await can.status(`PATCH /api/roles/${role.id}`, { name: 'x' })).toBe(403);
  }
  expect(await can.status(`POST /api/roles/${low.id}/move`, { direction: 'up' })).toBe(403);

  const { roles } = await can.ask<ServerPayload>(`GET /api/servers/${id}`);
  expect(roles!.map((role) => role.name)).toEqual(['Başkan', 'Yönetici', 'Üye', 'yeni rol', '@everyone']);
  expect(roles![2]).toMatchObject({ permissions: P.BAN_MEMBERS | P.KICK_MEMBERS, color: '#AbCdEf' });

  const [newest] = await ayse.ask<AuditEntry[]>(
    `GET /api/servers/${id}/audit-log?action=role_update&limit=1`,
  );
  expect(newest).toMatchObject({
    actor: { username: 'can' },
    target_name: 'Üye',
    details: { color: [null, '#AbCdEf'], permissions: [P.BAN_MEMBERS, P.BAN_MEMBERS | P.KICK_MEMBERS] },
  });
});

test('a channel of a category keeps what only somebody higher can change in it', async () => {
  const [efe, fatma] = [await korva.person('efe'), await korva.person('fatma')];
  const { id } = await efe.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await efe.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await fatma.ask(`POST /api/invites/${code}`);
  const manager = await efe.ask<Role>(`POST /api/servers/${id}/roles`, { permissions: P.MANAGE_ROLES });
  await efe.ask(`PUT /api/servers/${id}/members/${fatma.id}/roles`, { roles: [manager.id] });
  const { channels, categories } = await efe.ask<ServerPayload>(`GET /api/servers/${id}`);
  const text = channels.find((channel) => channel.kind === 'text')!;
  const put = (by: typeof efe, address: string, allow: number, deny: number) =>
    by.status(`PUT /api/${address}/overwrites/${id}`, { kind: 'role', allow, deny });

  await put(efe, `channels/${text.id}`, 0, P.MANAGE_MESSAGES);
  expect(await put(fatma, `categories/${categories![0]!.id}`, P.MANAGE_MESSAGES, 0)).toBe(403);
  expect(await put(fatma, `categories/${categories![0]!.id}`, 0, P.SEND_MESSAGES)).toBe(200);
  const { channels: after } = await efe.ask<ServerPayload>(`GET /api/servers/${id}`);
  expect(after.find((channel) => channel.id === text.id)!.overwrites).toMatchObject([
    { target_id: id, allow: 0, deny: P.MANAGE_MESSAGES | P.SEND_MESSAGES },
  ]);

  // Nor does a category open its hidden channels to who can't see them.
  const secret = await efe.ask<Channel>(`POST /api/servers/${id}/channels`, {
    name: 'gizli',
    kind: 'text',
    category_id: text.category_id,
  });
  await put(efe, `channels/${secret.id}`, 0, P.VIEW_CHANNEL);
  const letIn = { kind: 'member', allow: P.VIEW_CHANNEL, deny: 0 };
  await fatma.ask(`PUT /api/categories/${text.category_id}/overwrites/${fatma.id}`, letIn);
  expect(await fatma.status(`GET /api/channels/${secret.id}/messages`)).toBe(404);

  // What was denied to somebody who has left can still be taken away, and nothing else.
  const left = `/api/channels/${text.id}/overwrites/${fatma.id}`;
  await efe.ask(`PUT ${left}`, { kind: 'member', allow: 0, deny: P.SEND_MESSAGES });
  await fatma.ask(`POST /api/servers/${id}/leave`);
  expect(await efe.status(`PUT ${left}`, letIn)).toBe(404);
  expect(await efe.status(`DELETE ${left}`)).toBe(204);
});

test.each([
  ['👑', 200],
  [null, 200],
  ['👑👑', 400],
  ['Kral', 400],
  [`<:yok:${'0'.repeat(32)}>`, 403],
])('a role with %j for its icon: %i', async (icon, status) => {
  const owner = await korva.person(`r${crypto.randomUUID().slice(0, 8)}`);
  const { id } = await owner.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  expect(await owner.status(`POST /api/servers/${id}/roles`, { icon })).toBe(status);
});
