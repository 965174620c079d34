/*
 * Checks that unread counts survive a restart that cuts off a running series of rights changes.
 * Leyla loses sight of a channel, a message is written meanwhile, and the server restarts just
 * after the channel is opened again, before that news is out. What she may find unread is only
 * what was written after the restart.
 */
import { expect, test } from 'vitest';
import { PERMISSIONS } from '../../domain/permissions.ts';
import type { Channel, Invite, Server } from '../../domain/records.ts';
import { startServer, temporaryFolder } from '../testing.ts';

const folder = temporaryFolder();
const korva = await startServer({ folder });
const { VIEW_CHANNEL } = PERMISSIONS;

test('a server that ends before it has told who sees a channel leaves nobody with a pile of old messages', async () => {
  const [kaya, leyla] = [await korva.person('kaya'), await korva.person('leyla')];
  const { id } = await kaya.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await kaya.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await leyla.ask(`POST /api/invites/${code}`);
  const channel = await kaya.ask<Channel>(`POST /api/servers/${id}/channels`, { name: 'ekip', kind: 'text' });
  const change = (deny: number) =>
    kaya.ask(`PUT /api/channels/${channel.id}/overwrites/${id}`, { kind: 'role', allow: 0, deny });
  const write = (content: string) => kaya.ask(`POST /api/channels/${channel.id}/messages`, { content });
  await change(VIEW_CHANNEL);
  // Lets the hiding be told first, so that the opening below begins a series of its own.
  korva.later(1);
  await write('Önceki');
  await change(0);
  // No time passes after the opening: its series lived in memory and is gone, while its rows in
  // `untold_channels` remain for the next start.
  await korva.restart();
  await write('Yeni');
  const { read_states } = (await leyla.connect()).ready;
  // 'Yeni' counts and 'Önceki' doesn't; without the catching up at the start both could.
  expect(read_states!.find((state) => state.channel_id === channel.id)).toMatchObject({ unread_count: 1 });
});
