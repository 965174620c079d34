/*
 * Checks that copies of an announcement left undone when a server ends are made after its restart,
 * and that no follower gets two. A mocked nextTurn holds up the copying for as long as the shared
 * flag turns.isOver is false. The flag has to change before the restart, because the new server
 * takes up the remaining copies as it starts.
 */
import { expect, test, vi } from 'vitest';
import type { Channel, Message, Server } from '../../domain/records.ts';
import { startServer, temporaryFolder } from '../testing.ts';

/** Keeps the first server from ever getting to what it does later. */
const turns = vi.hoisted(() => ({ isOver: false }));
vi.mock(import('../core/turns.ts'), async (load) => {
  const real = await load();
  const never = new Promise<void>(() => {});
  const isStopped = (who: string) => who === 'crossposts' && !turns.isOver;
  // The flag is read at each call, but a wait that was already given the endless promise stays
  // stuck even after the flag changes.
  return { ...real, nextTurn: (who: string) => (isStopped(who) ? never : real.nextTurn(who)) };
});

const folder = temporaryFolder();
const korva = await startServer({ folder });

test('an announcement reaches every follower once, though the server ends while it is being copied', async () => {
  const ayse = await korva.person('ayse');
  const { id } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const make = (name: string, kind: Channel['kind']) =>
    ayse.ask<Channel>(`POST /api/servers/${id}/channels`, { name, kind });
  const source = await make('duyurular', 'announcement');
  const followers: Channel[] = [];
  for (let count = 0; count < 7; count++) followers.push(await make('haber', 'text'));
  for (const { id: channel_id } of followers) {
    await ayse.ask(`POST /api/channels/${source.id}/followers`, { channel_id });
  }
  const words = `POST /api/channels/${source.id}/messages`;
  const message = await ayse.ask<Message>(words, { content: 'Turnuva var!' });
  await ayse.ask(`POST /api/messages/${message.id}/publish`);

  const copies = async () => {
    const lists = followers.map((one) => ayse.ask<Message[]>(`GET /api/channels/${one.id}/messages`));
    // One text per follower: a second copy would show as "Turnuva var!,Turnuva var!" and fail the
    // comparison.
    return (await Promise.all(lists)).map((list) => list.map(({ content }) => content).join()).toSorted();
  };
  // Of seven followers five are served at once, so exactly two are still without a copy, and
  // sorting puts them first.
  expect((await copies()).slice(0, 3)).toEqual(['', '', 'Turnuva var!']);
  turns.isOver = true;
  await korva.restart();
  await expect.poll(copies).toEqual(followers.map(() => 'Turnuva var!'));
});
