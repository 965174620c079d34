/*
 * Lets a member with the right to read the audit log compare it with what the owner sees. One
 * channel stays open and the other is hidden after a few entries about it exist, and then both are
 * deleted. The entries must follow who may see the channel, not when they were written.
 */
import { expect, test } from 'vitest';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { AuditEntry, Channel, Invite, Message, Role, Server } from '../../domain/records.ts';
import { startServer } from '../testing.ts';

const korva = await startServer();

test('the log names a private channel only to those who see it, also once it is gone', async () => {
  const [ayse, can] = [await korva.person('ayse'), await korva.person('can')];
  const { id } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await ayse.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await can.ask(`POST /api/invites/${code}`);
  const role = await ayse.ask<Role>(`POST /api/servers/${id}/roles`, {
    permissions: PERMISSIONS.VIEW_AUDIT_LOG,
  });
  await ayse.ask(`PUT /api/servers/${id}/members/${can.id}/roles`, { roles: [role.id] });
  const make = (name: string) =>
    ayse.ask<Channel>(`POST /api/servers/${id}/channels`, { name, kind: 'text' });
  const [open, hidden] = [await make('sohbet'), await make('sürpriz')];
  const message = await can.ask<Message>(`POST /api/channels/${hidden.id}/messages`, { content: 'Ne bu?' });
  await ayse.ask(`DELETE /api/messages/${message.id}`);
  // The server's own id stands for the role here. The denial reaches Can through it, while the
  // owner still sees the channel.
  await ayse.ask(`PUT /api/channels/${hidden.id}/overwrites/${id}`, {
    kind: 'role',
    allow: 0,
    deny: PERMISSIONS.VIEW_CHANNEL,
  });

  // Every mention of either channel in the log, in its order and with repeats.
  const names = async (person: typeof can) => {
    const log = await person.ask<AuditEntry[]>(`GET /api/servers/${id}/audit-log`);
    return JSON.stringify(log).match(/sohbet|sürpriz/g);
  };
  // Newest first: the overwrite, the deleted message and the creation of "sürpriz", then the
  // creation of "sohbet".
  const all = ['sürpriz', 'sürpriz', 'sürpriz', 'sohbet'];
  expect([await names(can), await names(ayse)]).toEqual([['sohbet'], all]);
  for (const channel of [open, hidden]) await ayse.ask(`DELETE /api/channels/${channel.id}`);
  // Each deletion adds one entry at the front. Can gets the one for "sohbet" and still nothing of
  // the hidden channel.
  expect([await names(can), await names(ayse)]).toEqual([
    ['sohbet', 'sohbet'],
    ['sürpriz', 'sohbet', ...all],
  ]);
});
