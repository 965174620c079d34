/*
 * Bans a member who wrote more than one portion of messages and restarts the server before their
 * deletion is done. The replaced nextTurn holds back "deleted history", so part of it must still
 * be there after the ban. Once isOver is set, the restarted server has to delete the rest from
 * what the first one stored.
 */
import { expect, test, vi } from 'vitest';
import type { Invite, Server, ServerPayload } from '../../domain/records.ts';
import { startServer, temporaryFolder } from '../testing.ts';

/** Keeps the first server from ever getting to what it does later. */
const turns = vi.hoisted(() => ({ isOver: false }));
vi.mock(import('../core/turns.ts'), async (load) => {
  const real = await load();
  const never = new Promise<void>(() => {});
  // isOver is read at each call, so the same replacement lets later turns through.
  const isStopped = (who: string) => who === 'deleted history' && !turns.isOver;
  return { ...real, nextTurn: (who: string) => (isStopped(who) ? never : real.nextTurn(who)) };
});

const folder = temporaryFolder();
const korva = await startServer({ folder });

test('a long history that is being deleted goes on going after a restart', async () => {
  const [ayse, can] = [await korva.person('ayse'), await korva.person('can')];
  const { id } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const { code } = await ayse.ask<Invite>(`POST /api/servers/${id}/invites`, {});
  await can.ask(`POST /api/invites/${code}`);
  const { channels } = await ayse.ask<ServerPayload>(`GET /api/servers/${id}`);
  const place = `/api/channels/${channels.find(({ kind }) => kind === 'text')!.id}/messages`;
  // 110 is more than PORTION, so deleteHistory has to store the last 10 ids for later.
  for (let count = 0; count < 110; count++) await can.ask(`POST ${place}`, { content: 'reklam' });
  await ayse.ask(`POST ${place}`, { content: 'Bu kalır' });
  const found = async () => (await ayse.ask<{ total: number }>(`GET /api/search?server_id=${id}`)).total;

  await ayse.ask(`PUT /api/servers/${id}/bans/${can.id}`, { delete_message_seconds: 3600 });
  expect(await found()).toBeGreaterThan(1);
  turns.isOver = true;
  await korva.restart();
  await expect.poll(found).toBe(1);
});
