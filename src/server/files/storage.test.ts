/*
 * Runs a real server on a temporary folder and drives it over HTTP as one member. Three files go
 * out in messages, are summed up and listed, one is removed by hand, and the clock then moves past
 * the retention period. What is left shows that a pin saves a file, and that an expired file
 * leaves its message standing.
 */
import { expect, test } from 'vitest';
import type { Attachment, Message, Server, StorageOverview } from '../../domain/records.ts';
import { startServer, temporaryFolder } from '../testing.ts';

const folder = temporaryFolder();
const korva = await startServer({ folder });

test('old files go, but for those of pinned messages; their messages stay', async () => {
  const ayse = await korva.person('ayse');
  const server = await ayse.ask<Server>('POST /api/servers', { name: 'Kulüp', template: 'blank' });
  const channel = server.system_channel_id!;
  const send = async (filename: string, size: number) => {
    const response = await fetch(`${korva.url}/api/attachments?filename=${filename}&channel_id=${channel}`, {
      method: 'POST',
      headers: { authorization: `Bearer ${ayse.token}` },
      body: Buffer.alloc(size, 'x'),
    });
    const { id } = (await response.json()) as Attachment;
    return ayse.ask<Message>(`POST /api/channels/${channel}/messages`, { content: '', attachment_ids: [id] });
  };
  const small = await send('not.txt', 10);
  const large = await send('kayit.txt', 1000);
  await send('silinecek.txt', 100);
  await ayse.ask(`PUT /api/messages/${large.id}/pin`);

  const overview = () => ayse.ask<StorageOverview>(`GET /api/servers/${server.id}/storage`);
  const { files, ...sums } = await overview();
  expect(sums).toMatchObject({ used: 1110, file_count: 3, quota: 0, retention_days: 0 });
  // Largest first, 1000, 100 and 10 bytes, so `files[1]` below is `silinecek.txt`.
  expect(files.map((file) => file.filename)).toEqual(['kayit.txt', 'silinecek.txt', 'not.txt']);
  // Nothing is left of this message without its file.
  await ayse.ask(`DELETE /api/servers/${server.id}/storage/attachments/${files[1]!.id}`);
  await ayse.ask(`PATCH /api/servers/${server.id}/storage`, { retention_days: 90 });

  korva.later(91 * 86_400);
  // Files expire in a background job and not in a request, so the list is asked for until the job
  // has run.
  await expect.poll(async () => (await overview()).files.map((file) => file.filename)).toEqual(['kayit.txt']);
  const messages = await ayse.ask<Message[]>(`GET /api/channels/${channel}/messages`);
  // The channel's first message is none of those sent here.
  expect(messages.slice(1).map(({ id, attachments }) => [id, attachments[0]!.expired])).toEqual([
    [small.id, true],
    [large.id, false],
  ]);
});
