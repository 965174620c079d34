/*
 * Tests the channel settings screen in a browser, together with the store and the requests behind
 * it. open() signs in with chosen rights, makes a channel, waits until the store has it and
 * renders the screen. From there a test acts on two sides: clicks and keys go through the screen,
 * while order() sends requests past it, as if others made changes. makeTrouble() holds or fails a
 * chosen request, so that something can happen in between. As changes reach the screen with a
 * delay, the tests wait for what they expect to see.
 */
import { cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, cutConnections, makeTrouble } from '../../../../tests/pages.ts';
import { PERMISSIONS as P } from '../../../domain/permissions.ts';
import type {
  Category,
  Channel,
  ChannelKind,
  ForumTag,
  Id,
  Role,
  ServerPayload,
} from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { setupForums } from '../../core/forums/index.ts';
import { gateway } from '../../core/gateway/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { leaveChat } from '../../messaging/composer/chat-for-tests.ts';
import { ConfirmDialogHost, ToastHost } from '../../shell/kit/index.ts';
import { click, type Managed, signInAsManager } from '../server-settings/manager-for-tests.tsx';
import { ChannelSettingsScreen } from './ChannelSettingsScreen.tsx';

afterEach(() => {
  cleanup();
  leaveChat();
});

/**
 * Reads what the client knows at this moment, without asking the server.
 */
const places = (serverId: Id): (Channel | Category)[] => {
  const { channels, categories } = ClientStore.getState().details[serverId]!;
  return [...channels, ...categories];
};

interface Opened extends Managed {
  place: Channel;
  /**
   * Asks the server anew at each call, so it shows what was really saved and not what the screen
   * believes.
   */
  stored: () => Promise<Channel>;
}

/** Opens the settings of a new channel, as somebody who has only these rights. */
async function open(tab: string, permissions: number, kind: ChannelKind = 'text'): Promise<Opened> {
  // The right to view is added for every test, so each names just the rights that it is about.
  const managed = await signInAsManager(permissions | P.VIEW_CHANNEL);
  const { order, serverId } = managed;
  const place = (await order(`POST /api/servers/${serverId}/channels`, { name: 'plan', kind })) as Channel;
  // The request can be answered before the store knows the channel, and the settings are opened by
  // its id.
  await vi.waitUntil(() => places(serverId).some(({ id }) => id === place.id));
  uiStore.getState().openChannelSettings(place.id, tab);
  render(
    <>
      <ChannelSettingsScreen />
      <ConfirmDialogHost />
      <ToastHost />
    </>,
  );
  const stored = async () => {
    const { channels } = (await order(`GET /api/servers/${serverId}`)) as ServerPayload;
    return channels.find(({ id }) => id === place.id)!;
  };
  return { ...managed, place, stored };
}

const isClosed = () => vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
const field = (name: string) => screen.findByRole<HTMLInputElement>('textbox', { name });
/**
 * Every permission has the same choices, so the radio button has to be looked up within its own
 * group.
 */
const toggle = async (permission: string, choice: string) =>
  within(await screen.findByRole('radiogroup', { name: permission })).getByRole<HTMLButtonElement>('radio', {
    name: choice,
  });
/**
 * Names can also stand in the access list, so the search is limited to the list of targets.
 */
const chooseTarget = async (name: string | RegExp) =>
  userEvent.click(
    within(await screen.findByRole('region', { name: 'İzin hedefleri' })).getByRole('button', { name }),
  );
const addTarget = async (name: string) => {
  // While the place is private there are two buttons with this name. The last one belongs to the
  // detailed permissions and is there in both cases.
  await userEvent.click(screen.getAllByRole('button', { name: 'Rol ya da üye ekle' }).at(-1)!);
  // The picker ignores the "@" when it compares role names, and Enter then takes the first match.
  await userEvent.fill(await screen.findByRole('searchbox'), `@${name}`);
  await userEvent.keyboard('{Enter}');
};

test('only what was changed is sent, and Enter sends nothing that can’t be saved', async () => {
  // The spy records the calls but still lets them through, so the saving below is real.
  const send = vi.spyOn(restApi, 'updateChannel');
  const { order, place } = await open('general', P.MANAGE_CHANNELS);
  const name = await screen.findByRole<HTMLInputElement>('combobox', { name: 'Kanal adı' });
  const topic = await field('Kanal konusu');
  // One character more than the 1024 that are allowed.
  await userEvent.fill(topic, 'x'.repeat(1025));
  await screen.findByText(/En çok 1024 karakter\./);
  await userEvent.type(name, '{Enter}');
  // The new channel has no topic, so emptying the field brings back the stored state and there is
  // nothing to send.
  await userEvent.fill(topic, '');
  await userEvent.type(name, '{Enter}');
  expect(send).not.toHaveBeenCalled();

  await userEvent.fill(topic, ' Cuma akşamı ');
  await userEvent.fill(name, 'Kamp planı');
  await userEvent.keyboard('{Enter}');
  await screen.findByText('Kanal güncellendi');
  // The second argument holds the changes. The name goes out in the form for channels and the
  // topic without the spaces around it.
  expect(send.mock.lastCall![1]).toEqual({ name: 'kamp-planı', topic: 'Cuma akşamı' });
  // After saving, the fields show the stored form and not what was typed.
  await vi.waitFor(() => expect([name.value, topic.value]).toEqual(['kamp-planı', 'Cuma akşamı']));

  // Others change the name while I write a topic: each field follows by itself.
  await userEvent.fill(topic, '  ');
  // The topic holds unsaved spaces at this point. The name wasn't touched, so it must follow the
  // server and stay out of the next request, while the spaces are sent as null.
  await order(`PATCH /api/channels/${place.id}`, { name: 'rota' });
  await vi.waitFor(() => expect(name.value).toBe('rota'));
  await click('button', 'Değişiklikleri kaydet');
  await vi.waitFor(() => expect(send.mock.lastCall![1]).toEqual({ topic: null }));
});

test('an answer that comes late undoes nothing that others have changed since', async () => {
  const { me, order, place } = await open('general', P.MANAGE_CHANNELS);
  const name = await screen.findByRole<HTMLInputElement>('combobox', { name: 'Kanal adı' });
  const change = `PATCH /api/channels/${place.id}`;
  // Holds the request of this user until end(). The same request sent by order() has to pass, as
  // it is awaited before that.
  const trouble = await makeTrouble(me, { on: change, hold: true });
  await userEvent.fill(await field('Kanal konusu'), 'Cuma akşamı');
  await click('button', 'Değişiklikleri kaydet');
  // Renaming must wait until the held request is under way, or the two wouldn't overlap.
  await trouble.met();
  await order(change, { name: 'rota' });
  await vi.waitFor(() => expect(name.value).toBe('rota'));
  await trouble.end();
  // The toast shows that the late answer has been dealt with; before that, the check of the name
  // would prove nothing.
  await screen.findByText('Kanal güncellendi');
  expect(name.value).toBe('rota');
});

test('what is being changed outlives a lost connection', async () => {
  // setupForums() returns the function that undoes it, which runs when the test ends.
  onTestFinished(setupForums());
  const { me } = await open('general', P.MANAGE_CHANNELS, 'forum');
  await click('button', 'Etiket ekle');
  // Typed without a click, as adding a tag puts the focus in its name field.
  await userEvent.keyboard('Oyun');
  await userEvent.fill(await field('Kanal konusu'), 'yarım');
  const isConnected = () => ClientStore.getState().gatewayStatus === 'open';
  await cutConnections(me);
  // Waits for the loss first; otherwise the next line could be satisfied by the old connection.
  await vi.waitUntil(() => !isConnected());
  await vi.waitUntil(isConnected);
  await gateway.caughtUp();
  // Neither the tag nor the topic was saved, so both can only come from what the screen has kept.
  expect((await field('1. etiketin adı')).value).toBe('Oyun');
  expect((await field('Kanal konusu')).value).toBe('yarım');
});

test('the last text channel can’t be deleted; settings close with what they are about', async () => {
  const { order, serverId, place } = await open('general', P.MANAGE_CHANNELS);
  const { channels } = (await order(`GET /api/servers/${serverId}`)) as ServerPayload;
  // The button has to be there first, or its absence later would say nothing.
  await screen.findByRole('button', { name: 'Kanalı sil' });
  // Deletes the other text channels past the screen, so the open one becomes the last.
  for (const { id, kind } of channels)
    if (kind === 'text' && id !== place.id) await order(`DELETE /api/channels/${id}`);
  await vi.waitFor(() => expect(screen.queryByRole('button', { name: 'Kanalı sil' })).toBeNull());

  const category = (await order(`POST /api/servers/${serverId}/categories`, { name: 'Oyun' })) as Category;
  await vi.waitUntil(() => places(serverId).some(({ id }) => id === category.id));
  uiStore.getState().openChannelSettings(category.id);
  await click('button', 'Kategoriyi sil');
  await userEvent.click(
    within(await screen.findByRole('dialog', { name: /silinsin mi/ })).getByRole('button', {
      name: 'Kategoriyi sil',
    }),
  );
  // The settings must close by themselves, as the category they were about is gone.
  await isClosed();
  expect(uiStore.getState().channelSettings).toBeNull();
});

test('tags can’t be saved over those that couldn’t be loaded, nor over those that others make', async () => {
  // Opens on another tab, so the tags aren't requested before the failure is set up.
  const { order, place, me } = await open('permissions', P.MANAGE_CHANNELS | P.MANAGE_ROLES, 'forum');
  const path = `/api/channels/${place.id}/tags`;
  const [sound] = (await order(`PUT ${path}`, { tags: [{ name: 'Ses', emoji: '🎧' }] })) as ForumTag[];
  const trouble = await makeTrouble(me, { on: `GET ${path}`, status: 500 });
  await click('button', 'Genel');
  await screen.findByRole('button', { name: 'Tekrar dene' });
  // Without the form there is no way to save an empty list over tags that exist.
  expect(screen.queryByRole('button', { name: 'Etiket ekle' })).toBeNull();
  await trouble.end();
  await click('button', 'Tekrar dene');
  onTestFinished(setupForums());

  await click('button', 'Etiket ekle');
  // The new tag has no name yet, so this must be stopped before a request is sent.
  await click('button', 'Etiketleri kaydet');
  await screen.findByText('Her etiketin bir adı olmalı.');
  await userEvent.fill(await field('2. etiketin adı'), ' Oyun ');
  // Somebody else renames the first tag and adds one while "Oyun" is still unsaved.
  await order(`PUT ${path}`, {
    tags: [
      { ...sound, name: 'Müzik' },
      { name: 'Film', emoji: null },
    ],
  });
  // Rows of the draft come first and tags added by others after them, so "Film" is the third.
  await vi.waitFor(async () => expect((await field('3. etiketin adı')).value).toBe('Film'));
  // The row wasn't edited before, so it already has its new name. Removing the emoji now makes it
  // an edited row, based on "Müzik".
  (await screen.findByRole('button', { name: /^1\. etiketin emojisi/ })).focus();
  await userEvent.keyboard('{Delete}');
  await click('button', 'Etiketleri kaydet');
  await screen.findByText('Etiketler kaydedildi');
  // The rename by the other person, the removed emoji, the trimmed new tag and the added one must
  // all have survived.
  expect(await order(`GET ${path}`)).toMatchObject([
    { id: sound!.id, name: 'Müzik', emoji: null },
    { name: 'Oyun', emoji: null },
    { name: 'Film', emoji: null },
  ]);
});

test('a manager changes only rights of their own, for roles below theirs', async () => {
  const { order, place, mine, lower, stored } = await open('permissions', P.MANAGE_ROLES | P.SEND_MESSAGES);
  const path = `PUT /api/channels/${place.id}/overwrites`;
  // Both roles get an overwrite, since a role without one isn't listed as a target.
  await order(`${path}/${mine.id}`, { kind: 'role', allow: P.SEND_MESSAGES, deny: 0 });
  await order(`${path}/${lower.id}`, { kind: 'role', allow: P.MANAGE_MESSAGES, deny: P.SEND_MESSAGES });

  // Tried again until it works, as the new overwrites take a moment to reach the list.
  await vi.waitFor(() => chooseTarget(/^Kaptan/));
  await screen.findByText(/^Bu rol senin en üst rolünle aynı/);
  expect((await toggle('Mesaj gönder', 'Yasakla')).disabled).toBe(true);
  expect(screen.queryByRole('button', { name: 'Kaldır' })).toBeNull();

  await chooseTarget(/^Üye/);
  // The role stands below the manager's, but the manager doesn't hold this right, so it stays
  // locked.
  expect((await toggle('Mesajları yönet', 'Yasakla')).disabled).toBe(true);
  // Clears the denied right to send, which the manager holds. The allowed right to manage messages
  // isn't theirs to clear.
  await click('button', 'Kaldır');
  // Meanwhile somebody else hides the channel from the same role.
  await order(`${path}/${lower.id}`, { kind: 'role', allow: 0, deny: P.SEND_MESSAGES | P.VIEW_CHANNEL });
  await vi.waitFor(async () =>
    expect((await toggle('Kanalı görüntüle', 'Yasakla')).ariaChecked).toBe('true'),
  );
  await click('button', 'Değişiklikleri kaydet');
  await screen.findByText('Kanal izinleri kaydedildi');
  // Both changes have to be merged: the server had sending and viewing denied, the manager's edit
  // takes away sending, and viewing is left.
  expect((await stored()).overwrites.find(({ target_id }) => target_id === lower.id)).toMatchObject({
    allow: 0,
    deny: P.VIEW_CHANNEL,
  });
  await vi.waitFor(() => expect(screen.queryByRole('status')).toBeNull());

  // Without the right to manage roles there is nothing left to edit, so the settings close.
  await order(`PATCH /api/roles/${mine.id}`, { permissions: P.VIEW_CHANNEL });
  await isClosed();
});

test.each([
  { added: 'me', staysIn: true },
  { added: 'Üye', staysIn: false },
])('a channel that becomes private never leaves those who stay in: $added', async ({ added, staysIn }) => {
  const { me, order, place, serverId, stored } = await open('permissions', P.MANAGE_ROLES);
  const guest = (await order(`POST /api/servers/${serverId}/roles`, { name: 'Misafir' })) as Role;
  // Hiding the channel would shut out the manager as well, so the editor gives them an overwrite.
  // That is why their name can be removed below.
  await click('switch', 'Özel kanal');
  if (added !== 'me') {
    await click('button', `${me.user.display_name}: erişimi kaldır`);
    await addTarget(added);
  }
  // A role that goes meanwhile doesn't stand in the way.
  await addTarget('Misafir');
  // The role goes after it was added but before anything is saved, so the edits still refer to it.
  await order(`DELETE /api/roles/${guest.id}`);
  await vi.waitFor(() => expect(screen.queryByText('Misafir')).toBeNull());
  const isListed = () => places(serverId).some(({ id }) => id === place.id);

  // Holds just the first overwrite request; those that follow go through.
  const first = await makeTrouble(me, {
    on: `PUT /api/channels/${place.id}/overwrites`,
    hold: true,
    times: 1,
  });
  await click('button', 'Değişiklikleri kaydet');
  await first.met();
  // Between the steps nobody who stays is shut out.
  await as(me.token, `GET /api/channels/${place.id}/messages`);
  await first.end();
  await screen.findByText('Kanal izinleri kaydedildi');
  expect((await stored()).overwrites).toHaveLength(2);
  // Here the manager's own overwrite was kept, so the channel remains in their list.
  if (staysIn) return expect(isListed()).toBe(true);
  // What I don't see isn't brought back by the answer to my own request.
  await isClosed();
  expect(isListed()).toBe(false);
});
