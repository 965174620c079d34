/*
 * Checks over HTTP that a deleted channel can't be reached at once, while its stored file goes
 * later. The one test fills a channel with a message and an attachment, asks for them by the same
 * helper before and after the deletion, then deletes the server too. At the end it moves the
 * server's time ahead and looks into the folder until it is empty.
 */
import { readdirSync } from 'node:fs';
import path from 'node:path';
import { expect, test } from 'vitest';
import type { Attachment, Channel, Message, Server } from '../../domain/records.ts';
import { startServer, temporaryFolder } from '../testing.ts';

const folder = temporaryFolder();
const korva = await startServer({ folder });

test('a deleted channel is out of reach at once; what was said there goes little by little', async () => {
  const ayse = await korva.person('ayse');
  const { id: server } = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const channel = await ayse.ask<Channel>(`POST /api/servers/${server}/channels`, {
    name: 'eski',
    kind: 'text',
  });
  const response = await fetch(`${korva.url}/api/attachments?filename=not.txt&channel_id=${channel.id}`, {
    method: 'POST',
    headers: { authorization: `Bearer ${ayse.token}` },
    body: 'sır',
  });
  const file = (await response.json()) as Attachment;
  const draft = { content: 'Bunu unutalım', attachment_ids: [file.id] };
  const message = await ayse.ask<Message>(`POST /api/channels/${channel.id}/messages`, draft);
  await ayse.ask(`PUT /api/users/@me/saved/${message.id}`);
  // The requests run one after another as written: the search has to come before the edit, which
  // replaces the word searched for.
  const reached = async () => ({
    file: (await fetch(korva.url + file.url)).status,
    found: (await ayse.ask<{ total: number }>('GET /api/search?all=1&q=unutalim')).total,
    saved: (await ayse.ask<{ items: unknown[] }>('GET /api/users/@me/saved')).items.length,
    edited: await ayse.status(`PATCH /api/messages/${message.id}`, { content: 'Yine ben' }),
  });
  expect(await reached()).toEqual({ file: 200, found: 1, saved: 1, edited: 200 });
  await ayse.ask(`DELETE /api/channels/${channel.id}`);
  expect(await reached()).toEqual({ file: 404, found: 0, saved: 0, edited: 404 });

  await ayse.ask(`DELETE /api/servers/${server}`);
  const { servers } = await ayse.ask<{ servers: Server[] }>('GET /api/me');
  expect(servers.map(({ id }) => id)).not.toContain(server);
  expect(await ayse.status(`GET /api/servers/${server}`)).toBe(404);

  const files = () => {
    korva.trouble.tick();
    return readdirSync(path.join(folder, 'files'));
  };
  // The file is still on disk although its address already answers 404.
  expect(files()).toHaveLength(1);
  korva.later(2 * 3600);
  await expect.poll(files).toEqual([]);
});
