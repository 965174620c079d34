/*
 * Runs the general page of the server settings in a browser, with requests to an API behind it,
 * and checks what a member with given permissions can see and change there. Each test opens the
 * page through manage, which also hands out order for requests made beside the page. Such requests
 * play the part of other people, so the tests then wait until the page shows the change before
 * they go on.
 */
import { cleanup, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type { Channel, Server, ServerPayload } from '../../../domain/records.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { click, type Managed, manage } from '../server-settings/manager-for-tests.tsx';

// The page is taken down first, then the chat state is left, so that the next test starts without
// either.
afterEach(() => {
  cleanup();
  leaveChat();
});

/**
 * Asks the API and not the store of the page, so it proves that a change was really saved.
 */
const storedServer = async ({ order, serverId }: Managed): Promise<Server> =>
  ((await order(`GET /api/servers/${serverId}`)) as ServerPayload).server;
const nameField = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Sunucu adı' });
const headings = () => screen.getAllByRole('heading', { level: 3 }).map(({ textContent }) => textContent);

test('who doesn’t manage the server only sees what it is', async () => {
  const { order, mine } = await manage('general', P.CREATE_INVITE);
  expect((await nameField()).disabled).toBe(true);
  await screen.findByText(/^Sunucunun adını yalnızca/);
  expect(screen.queryAllByRole('heading', { level: 3 })).toEqual([]);

  // The right is given while the page is open; the sections have to appear without opening it
  // again.
  await order(`PATCH /api/roles/${mine.id}`, { permissions: P.MANAGE_SERVER });
  await screen.findByRole('heading', { name: 'AFK' });
  // The owner's alone
  expect(headings()).not.toContain('Tehlikeli bölge');
});

test('a name is saved without its blanks, and outlives what others call the server meanwhile', async () => {
  const managed = await manage('general', P.MANAGE_SERVER);
  const field = await nameField();
  // Several sections have a button of this name; the one for the server's name is the first. It is
  // looked up at each call, so its current state is read.
  const save = () => screen.getAllByRole<HTMLButtonElement>('button', { name: 'Kaydet' })[0]!;
  // Without its blanks this is the name the server already has, so there is nothing to save.
  await userEvent.fill(field, ' Kulüp ');
  expect(save().disabled).toBe(true);
  await userEvent.fill(field, ' Yeni Kulüp ');
  await userEvent.keyboard('{Enter}');
  await screen.findByText('Sunucu adı güncellendi');
  // The field has to lose the blanks as well: after saving it shows the stored name again, not the
  // draft.
  expect([field.value, (await storedServer(managed)).name]).toEqual(['Yeni Kulüp', 'Yeni Kulüp']);

  const rename = (name: string) => managed.order(`PATCH /api/servers/${managed.serverId}`, { name });
  // Nothing is being typed now, so the field has to follow a name given by somebody else.
  await rename('Başka');
  await vi.waitFor(() => expect(field.value).toBe('Başka'));
  await userEvent.fill(field, 'yarım');
  await rename('Bambaşka');
  // Only once the heading shows the new name has the change reached the page. Without this wait
  // the next check could pass merely because nothing had arrived yet.
  await screen.findByRole('heading', { name: 'Bambaşka' });
  expect(field.value).toBe('yarım');
});

test('a greeting takes variables where the caret stands, and shows what a new member reads', async () => {
  const { order, serverId, me } = await manage('general', P.MANAGE_SERVER | P.VIEW_CHANNEL);
  const { channels } = (await order(`GET /api/servers/${serverId}`)) as ServerPayload;
  const text = channels.find(({ kind }) => kind === 'text')!;
  // The text field stays disabled until the server has a system channel, and the page learns of it
  // from outside.
  await order(`PATCH /api/servers/${serverId}`, { system_channel_id: text.id });
  const field = await screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Hoş geldin yazısı' });
  await vi.waitFor(() => expect(field.disabled).toBe(false));

  await userEvent.fill(field, 'Selam !');
  // Between the blank and the '!', so that inserting at the caret differs from adding at the end.
  field.setSelectionRange(6, 6);
  await click('button', '{kullanıcı}');
  expect([field.value, field.selectionStart]).toEqual(['Selam {kullanıcı}!', 17]);
  await screen.findByText(`Selam ${me.user.display_name}!`);
  // 295 characters leave room for 5 of the variable within the limit of 300, so '{üye_' is what
  // remains of it.
  await userEvent.fill(field, 'a'.repeat(295));
  await click('button', '{üye_sayısı}');
  expect(field.value).toBe(`${'a'.repeat(295)}{üye_`);

  // The English spelling is filled in too, although the buttons offer the Turkish one. The 3 is
  // the two members there are and the one who would join.
  await userEvent.fill(field, '{members}. üye');
  await screen.findByText('3. üye');
});

test('the server isn’t pointed at a channel that its manager doesn’t see', async () => {
  const { order, serverId, me } = await manage('general', P.MANAGE_SERVER | P.VIEW_CHANNEL);
  // Uses roles, which is declared further down; that works because the first call comes after it
  // has been read.
  const makeHidden = async () => {
    const { id } = (await order(`POST /api/servers/${serverId}/channels`, {
      name: 'Gizli',
      kind: 'voice',
    })) as Channel;
    const rights = { kind: 'role', allow: 0, deny: P.VIEW_CHANNEL };
    // Denied to each role of the server, so that no role the manager has lets them see the
    // channel.
    for (const { id: role } of roles) await order(`PUT /api/channels/${id}/overwrites/${role}`, rights);
    return id;
  };
  const { roles = [] } = (await order(`GET /api/servers/${serverId}`)) as ServerPayload;
  const [chosen, other] = [await makeHidden(), await makeHidden()];
  await order(`PATCH /api/servers/${serverId}`, { afk_channel_id: chosen });
  await screen.findByRole('button', { name: 'AFK kanalı: Göremediğin bir kanal' });
  // Sent with the manager's own token, since the rule under test depends on who asks.
  const point = (id: string) => as(me.token, `PATCH /api/servers/${serverId}`, { afk_channel_id: id });
  await expect(point(other)).rejects.toThrow('400');
  // What its owner has chosen may stay.
  await point(chosen);
});
