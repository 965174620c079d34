import { cleanup, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { serverUrl } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { Attachment, Channel, ServerPayload, StorageOverview } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, manage } from '../server-settings/manager-for-tests.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

test('files that I see are listed and deleted; only keeping them for ever needs no question', async () => {
  const { order, serverId, owner } = await manage('general', P.MANAGE_SERVER | P.VIEW_CHANNEL);
  const { channels, roles = [] } = (await order(`GET /api/servers/${serverId}`)) as ServerPayload;
  const hidden = (await order(`POST /api/servers/${serverId}/channels`, {
    name: 'gizli',
    kind: 'text',
  })) as Channel;
  for (const { id } of roles) {
    const rights = { kind: 'role', allow: 0, deny: P.VIEW_CHANNEL };
    await order(`PUT /api/channels/${hidden.id}/overwrites/${id}`, rights);
  }
  const send = async (name: string, channelId: string) => {
    const response = await fetch(`${serverUrl}/api/attachments?filename=${name}&channel_id=${channelId}`, {
      method: 'POST',
      headers: { authorization: `Bearer ${owner.token}`, 'content-type': 'text/plain' },
      body: name.repeat(100),
    });
    const { id } = (await response.json()) as Attachment;
    await order(`POST /api/channels/${channelId}/messages`, { content: '', attachment_ids: [id] });
  };
  await send('acik.txt', channels.find(({ kind }) => kind === 'text')!.id);
  await send('gizli.txt', hidden.id);

  await click('button', 'Depolama');
  await screen.findByRole('link', { name: 'acik.txt' });
  expect(screen.queryByRole('link', { name: 'gizli.txt' })).toBeNull();
  await click('button', 'Sil');
  await screen.findByText('Dosya silinsin mi?');
  screen.getAllByRole('button', { name: 'Sil' }).at(-1)!.click();
  await screen.findByText('Henüz dosya yok');
  await screen.findByText('1 dosya');

  const kept = async () =>
    ((await order(`GET /api/servers/${serverId}/storage`)) as StorageOverview).retention_days;
  screen.getByRole('radio', { name: /^90 gün/ }).click();
  await screen.findByText('Eski ekler 90 gün sonra silinsin mi?');
  expect(await kept()).toBe(0);
  await click('button', 'Aç');
  await vi.waitFor(async () => expect(await kept()).toBe(90));
  await vi.waitFor(() => expect(screen.queryByRole('button', { name: 'Aç' })).toBeNull());
  screen.getByRole('radio', { name: /^Kapalı/ }).click();
  await vi.waitFor(async () => expect(await kept()).toBe(0));
});

test.each([
  [{ used: 1, quota: 10_000 }, '%0 dolu', '1%'],
  [{ used: 8_000, quota: 10_000 }, '%80 dolu · Dolmak üzere.', '80%'],
  [{ used: 20_000, quota: 10_000 }, '%100 dolu · Dolu sayılır: yeni dosya gönderilemeyebilir.', '100%'],
])('the meter of %o', async (sums, text, width) => {
  const overview = { file_count: 1, retention_days: 30, retention_choices: [0, 30], files: [], ...sums };
  vi.spyOn(restApi, 'storage').mockResolvedValue(overview);
  await manage('storage', P.MANAGE_SERVER);
  await screen.findByText(text);
  expect(screen.getByRole('meter').querySelector('i')!.style.width).toBe(width);
  screen.getByRole('radio', { name: '30 gün' });
});
