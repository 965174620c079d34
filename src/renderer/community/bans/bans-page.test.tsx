/*
 * Drives the ban settings in the browser against a server that can be told to fail. The first test
 * finds a ban by handle, lets lifting it fail once and then succeed; the second makes loading fail
 * once and tries again.
 */
import { cleanup, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { makeTrouble, signUp } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, manage } from '../server-settings/manager-for-tests.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

test('bans are found by handle and lifted; one that can’t be lifted stays', async () => {
  const { order, serverId, me } = await manage('general', P.BAN_MEMBERS);
  const [first, second] = [await signUp('ilk'), await signUp('ikinci')];
  for (const { user } of [first, second]) {
    await order(`PUT /api/servers/${serverId}/bans/${user.id}`, { reason: 'Reklam' });
  }
  await click('button', 'Yasaklar');
  await screen.findByRole('heading', { name: 'Yasaklar (2)' });
  // The confirm button of the question has the same name as those in the rows. The first match is
  // a row's, and the last one, while the question is open, is the question's.
  const lifts = () => screen.getAllByRole('button', { name: 'Yasağı kaldır' });
  await userEvent.fill(
    screen.getByRole('searchbox', { name: 'Yasaklı ara' }),
    `@${first.user.username}#${first.user.tag}`,
  );
  await vi.waitFor(() => expect(lifts()).toHaveLength(1));

  // Only the first attempt fails, so the second click on confirm goes through.
  await makeTrouble(me, { on: `DELETE /api/servers/${serverId}/bans`, status: 503, times: 1 });
  await userEvent.click(lifts()[0]!);
  await screen.findByText(`${first.user.display_name} için yasak kaldırılsın mı?`);
  await userEvent.click(lifts().at(-1)!);
  await vi.waitFor(() => expect(document.querySelector('[data-type="error"]')).toBeTruthy());
  // The count covers all bans whatever the search, so 2 shows that the failed attempt removed
  // nothing.
  expect(screen.queryByText('Yasaklar (2)')).toBeTruthy();
  await userEvent.click(lifts().at(-1)!);
  await screen.findByText(`${first.user.display_name} için yasak kaldırıldı`);
  await screen.findByText('Yasaklar (1)');
  // Asks the server too, since the page only shortens its own list.
  expect(await order(`GET /api/servers/${serverId}/bans`)).toHaveLength(1);
});

test('bans that can’t be loaded don’t pass for none', async () => {
  const { order, serverId, me } = await manage('general', P.BAN_MEMBERS);
  const { user } = await signUp('yasakli');
  await order(`PUT /api/servers/${serverId}/bans/${user.id}`, {});
  await makeTrouble(me, { on: `GET /api/servers/${serverId}/bans`, status: 503, times: 1 });
  await click('button', 'Yasaklar');
  await screen.findByText('Yasaklar yüklenemedi.');
  // A failed load must not look like an empty list.
  expect(screen.queryByText('Yasaklı kimse yok')).toBeNull();
  await click('button', 'Tekrar dene');
  await screen.findByText('Yasaklar (1)');
});
