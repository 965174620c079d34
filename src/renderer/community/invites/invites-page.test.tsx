/*
 * Runs the invites page in a browser against real API calls, first as a member who may only
 * invite, then as one who manages the server. It is one long story: each step builds on the
 * invites and permissions left by the one before.
 */
import { cleanup, screen, within } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { Invite } from '../../../domain/records.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, manage } from '../server-settings/manager-for-tests.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

/**
 * The first row holds the headings. Without a table the result is empty, not an error.
 */
const rows = () => screen.queryAllByRole('row').slice(1);

test('who may only invite sees and revokes their own; who manages the server, all', async () => {
  const { order, serverId, me, mine } = await manage('general', P.CREATE_INVITE);
  const { code } = (await as(me.token, `POST /api/servers/${serverId}/invites`, { max_uses: 5 })) as Invite;
  await click('button', 'Davetler');
  await vi.waitFor(() => expect(rows()).toHaveLength(1));
  within(rows()[0]!).getByText('0 / 5');
  await click('button', 'Daveti iptal et');
  await click('button', 'İptal et');
  await screen.findByText('Geçerli davet yok.');
  // The keys go on in the page, though the button that they were on is gone.
  await vi.waitFor(() => expect(document.activeElement?.querySelector('h2')?.textContent).toBe('Davetler'));
  // The row could vanish in the page alone; this asks the server whether the code is really gone.
  await expect(as(me.token, `GET /api/invites/${code}`)).rejects.toThrow('404');

  // Opening the dialog is enough to make an invite, so Escape leaves one new row.
  await click('button', 'Davet oluştur');
  await screen.findByText(/^Süresi 7 gün sonra dolar/);
  await userEvent.keyboard('{Escape}');
  await vi.waitFor(() => expect(rows()).toHaveLength(1));

  // This replaces CREATE_INVITE, hence no button for a new one.
  await order(`PATCH /api/roles/${mine.id}`, { permissions: P.MANAGE_SERVER });
  await screen.findByText(/^Sunucunun geçerli bütün davetleri/);
  expect(screen.queryByRole('button', { name: 'Davet oluştur' })).toBeNull();
  await click('button', 'Genel');
  await click('button', 'Davetler');
  await vi.waitFor(() => expect(rows()).toHaveLength(2));
});
