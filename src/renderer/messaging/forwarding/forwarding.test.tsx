import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble } from '../../../../tests/pages.ts';
import type { Channel, Message } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { ChatDialogs } from '../ChatDialogs.tsx';
import { leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { openChatDialog } from '../shared/chat-dialog-store.ts';
import { forwardTargets } from './forward-targets.ts';

afterEach(() => {
  cleanup();
  leaveChat();
});

test('a message goes to at most five places, with a note', async () => {
  const { me, channel } = await openChat();
  const make = (kind: string, name: string) =>
    as(me.token, `POST /api/servers/${channel.server_id}/channels`, { kind, name }) as Promise<Channel>;
  const rooms = [];
  for (const name of ['bir', 'iki', 'üç', 'dört', 'beş', 'altı']) rooms.push(await make('text', name));
  await make('forum', 'forum');
  const path = `POST /api/channels/${channel.id}/messages`;
  const message = (await as(me.token, path, { content: 'Selam' })) as Message;
  await expect.poll(() => forwardTargets(ClientStore.getState()).map(({ name }) => name)).toContain('altı');
  expect(forwardTargets(ClientStore.getState()).map(({ name }) => name)).not.toContain('forum');

  render(
    <>
      <ChatDialogs />
      <ToastHost />
    </>,
  );
  openChatDialog({ kind: 'forward', message });
  await screen.findByText('0/5 seçili');
  const place = (name: string) => screen.getByRole('checkbox', { name: new RegExp(`^${name}`) });
  for (const { name } of rooms.slice(0, 5)) await userEvent.click(place(name));
  place('altı').click();
  expect(place('altı').getAttribute('aria-checked')).toBe('false');
  await userEvent.click(place('üç'));
  await userEvent.click(place('altı'));
  screen.getByText('5/5 seçili');

  // Enter in the search doesn't send yet.
  await userEvent.fill(screen.getByRole('searchbox', { name: 'Hedef ara' }), 'masa');
  await userEvent.keyboard('{Enter}');
  expect(screen.getAllByRole('checkbox').length).toBeGreaterThan(5);
  // The first Escape belongs to the search.
  await userEvent.keyboard('{Escape}');
  expect(screen.getByRole('searchbox', { name: 'Hedef ara' })).toHaveValue('');
  await userEvent.fill(screen.getByRole('textbox', { name: 'Not' }), ' bakın ');
  // It does arrive, though nobody is told.
  await makeTrouble(me, { on: 'POST /api/messages', drop: true, times: 1 });
  await userEvent.keyboard('{Enter}');
  await screen.findByText(/^Sunucuya ulaşılamadı/);
  await userEvent.keyboard('{Enter}');
  await screen.findByText('Mesaj 5 yere iletildi');
  const read = async ({ id }: Channel) =>
    ((await as(me.token, `GET /api/channels/${id}/messages`)) as Message[]).map(({ content }) => content);
  expect([await read(rooms[0]!), await read(rooms[2]!)]).toEqual([['Selam', 'bakın'], []]);
});
