/** The inbox of somebody whose friend has been writing, against the real server. */
import { cleanup, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, makeTrouble, serverUrl, signUp } from '../../../../tests/pages.ts';
import type { Channel, Message, SavedEntry, Server, Session } from '../../../domain/records.ts';
import { apiConfig, ApiError, restApi } from '../../core/api/index.ts';
import { notifyStore } from '../../core/notices/index.ts';
import { ClientStore, registerStoreHooks } from '../../core/store/index.ts';
import { message } from '../../core/store/records-for-tests.ts';
import { ToastHost } from '../kit/index.ts';
import { registerSlots } from '../slots.tsx';
import '../theme/theme.css';
import { TitleBar } from '../titlebar/index.ts';
import { keepDismissedMentions } from './dismissed-mentions.ts';
import { savedStore } from './index.ts';
import { removeReminder, toggleSavedMessage } from './saved-actions.ts';
import { listReminders } from './saved-lists.ts';

// Set before any test runs, so that the components' own requests reach the test server too.
apiConfig.baseUrl = serverUrl;
// Passes the text on unchanged, so that the tests can look for the words that were written.
registerSlots({ previewText: ({ text }) => text });
/**
 * Takes the place of the hook that useGoTo calls last when it leads to a message, so a jump shows
 * in its arguments.
 */
const openMessageLinkLater = vi.fn();
registerStoreHooks({ openMessageLinkLater });

let me: Session;
let friend: Session;
let server: Server;
const state = () => ClientStore.getState();
/**
 * The words are method and path, as in "POST /api/servers". The answer's type is only claimed by
 * the cast, not checked.
 */
const ask = <Answer,>(who: Session, words: string, body?: object) =>
  as(who.token, words, body) as Promise<Answer>;
const write = (channelId: string, content: string) =>
  ask<Message>(friend, `POST /api/channels/${channelId}/messages`, { content });
const makeChannel = (name: string, kind: string) =>
  ask<Channel>(friend, `POST /api/servers/${server.id}/channels`, { name, kind });

beforeEach(async () => {
  await page.viewport(1024, 700);
  [me, friend] = [await signUp('ali'), await signUp('veli')];
  server = await ask(friend, 'POST /api/servers', { name: 'Masa', template: 'blank' });
  const invite = await ask<{ code: string }>(friend, `POST /api/servers/${server.id}/invites`, {
    max_age: 0,
    max_uses: 0,
    reuse: false,
  });
  await ask(me, `POST /api/invites/${invite.code}`);
});

// The components go before the sign-out changes the store under them. The hook's mock lives as
// long as the module, so its calls are cleared here, and localStorage would carry the chosen tab
// into the next test.
afterEach(() => {
  cleanup();
  state().signOut();
  notifyStore.setState({ channels: {}, servers: {} });
  openMessageLinkLater.mockClear();
  vi.restoreAllMocks();
  localStorage.clear();
});

/** Signs in with another server open, and opens the inbox. */
async function openInbox(tab?: string): Promise<void> {
  await state().signIn(me.token, me.user);
  // What is unread can't be told before the read states are there, so the inbox waits for them.
  await expect.poll(() => state().readStatesLoaded).toBe(true);
  render(
    <>
      <TitleBar />
      <ToastHost />
    </>,
  );
  await userEvent.click(screen.getByRole('button', { name: /^Gelen kutusu/ }));
  await screen.findByRole('dialog', { name: 'Gelen kutusu' });
  if (tab) await userEvent.click(screen.getByRole('tab', { name: tab }));
}

/**
 * getByRole wants exactly one match, so a button that several cards have must be looked for within
 * one of them.
 */
const press = (name: string, where = screen) => userEvent.click(where.getByRole('button', { name }));

// "eski" is acked beforehand, which leaves five unread messages: three as rows, and 5 - 3 = 2 in
// the button above them.
test('an unread channel is read from here, up to what was shown', async () => {
  const { id } = await makeChannel('klipler', 'text');
  const read = await write(id, 'eski');
  await ask(me, `POST /api/channels/${id}/ack`, { message_id: read.id });
  const news: Message[] = [];
  // Written one after the other, because the order of the rows is checked below.
  for (const text of ['bir', 'iki', 'üç', 'dört', 'beş']) news.push(await write(id, text));
  await openInbox();

  const card = within(await screen.findByRole('article', { name: 'klipler' }));
  await card.findByText('2 yeni mesaj daha · baştan oku');
  expect(card.getAllByRole('button', { name: /^Mesaja git/ }).map((row) => row.textContent)).toEqual([
    expect.stringContaining('üç'),
    expect.stringContaining('dört'),
    expect.stringContaining('beş'),
  ]);
  await press('Okundu say', card as typeof screen);
  // Needs no waiting: the messages were loaded already, and the store changes before the server
  // has answered the ack.
  expect(screen.queryByRole('article', { name: 'klipler' })).toBeNull();
  expect(state().readStates[id]).toBe(news.at(-1)!.id);

  // What comes now waits for the next opening.
  await write((await makeChannel('yeni', 'text')).id, 'selam');
  // The store has to know of the new message first; otherwise the missing card would prove
  // nothing.
  await expect.poll(() => Object.keys(state().unread).length).toBeGreaterThan(0);
  expect(screen.queryByRole('article', { name: 'yeni' })).toBeNull();
  cleanup();
  state().signOut();
  await openInbox();
  await screen.findByRole('article', { name: 'yeni' });
  expect(screen.queryByRole('article', { name: 'klipler' })).toBeNull();
});

// The card has loaded only "bir" when "iki" arrives. Marking read moves the marker to "bir" and
// leaves max(1, 2 - 1) = 1 unread message and min(1, 1) = 1 mention.
test('what comes while its channel is shown here is not read with the rest', async () => {
  const { id } = await makeChannel('klipler', 'text');
  await write(id, 'bir');
  await openInbox();
  // Looked up on each use, because the moved marker mounts a new card and an element held from
  // before would be detached.
  const card = () => within(screen.getByRole('article', { name: 'klipler' }));
  // Were "iki" written before this, the loaded list could hold both, and both would be read at
  // once.
  await screen.findByText('bir');
  await write(id, `@${me.user.username} iki`);
  // markChannelRead must find something newer than its list; if "iki" weren't known yet, it would
  // clear all marks of the channel.
  await expect.poll(() => state().mentions[id]).toBe(1);
  await press('Okundu say', card() as typeof screen);
  await screen.findByText(/iki$/);
  expect(screen.queryByText('bir')).toBeNull();
  expect([state().unreadCount[id], state().mentions[id]]).toEqual([1, 1]);
  // The list is now "iki" alone and nothing newer is known, so the marks go entirely and the inbox
  // is empty.
  await press('Okundu say', card() as typeof screen);
  await screen.findByText('Hepsini okudun');
});

// The card's own request is held back, and only that one (times: 1). Pressing the button then
// makes markRead load the messages itself, which is how it learns the id to send.
test('a channel that is read before its messages are shown is read on the server too', async () => {
  const { id } = await makeChannel('klipler', 'text');
  const news = await write(id, 'selam');
  const preview = await makeTrouble(me, { on: `GET /api/channels/${id}/messages`, hold: true, times: 1 });
  await openInbox();
  // The held request must be the card's; pressing sooner might let the trouble hit the one made by
  // markRead.
  await preview.met();
  await press('Okundu say', within(screen.getByRole('article', { name: 'klipler' })) as typeof screen);
  await screen.findByText('Hepsini okudun');
  expect(state().readStates[id]).toBe(news.id);
  await preview.end();
});

test('a row leads to its message, and the keys come back to the button', async () => {
  const { id } = await makeChannel('klipler', 'text');
  const first = await write(id, 'selam');
  await openInbox();
  const button = screen.getByRole('button', { name: /^Gelen kutusu/ });
  await userEvent.keyboard('{Escape}');
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(document.activeElement).toBe(button);

  // Goes to whatever has the focus, so the inbox opens again only because the focus came back to
  // the button.
  await userEvent.keyboard('{Enter}');
  const card = within(await screen.findByRole('article', { name: 'klipler' }));
  await userEvent.click(await card.findByRole('button', { name: /^Mesaja git/ }));
  expect(screen.queryByRole('dialog')).toBeNull();
  // The server's id is the one in knownChannels; DM_SCOPE would stand here if the channel weren't
  // known.
  expect(openMessageLinkLater).toHaveBeenCalledWith({
    serverId: server.id,
    channelId: id,
    messageId: first.id,
  });
});

// A post is a channel of its own: its title names the card, and the forum's name stands below it.
test('a forum shows its unread posts, and is read with the last of them', async () => {
  const forum = await makeChannel('yardım', 'forum');
  const draft = { title: 'Ses gelmiyor', content: 'Bakar mısın?', tag_ids: [] };
  await ask(friend, `POST /api/channels/${forum.id}/posts`, draft);
  await openInbox();
  const card = within(await screen.findByRole('article', { name: 'Ses gelmiyor' }));
  await card.findByText('Bakar mısın?');
  expect(card.getByText('#yardım')).toBeTruthy();
  // The spy still calls the real method; it is there to collect the promises that are awaited
  // below.
  const ack = vi.spyOn(restApi, 'ack');
  await press('Okundu say', card as typeof screen);
  // The post was the last unread one of its forum, so readForumOf acks the forum along with it.
  await expect.poll(() => state().unread[forum.id]).toBeUndefined();

  // It stays read, though its server was never opened here.
  await Promise.all(ack.mock.results.map(({ value }) => value));
  // Signing in before the acks are answered could bring back read states from before them.
  state().signOut();
  await state().signIn(me.token, me.user);
  await expect.poll(() => state().readStatesLoaded).toBe(true);
  expect(state().unread[forum.id]).toBeUndefined();

  for (const title of ['Birinci', 'İkinci']) {
    await ask(friend, `POST /api/channels/${forum.id}/posts`, { ...draft, title });
  }
  // Three, because the forum itself is unread besides its two new posts.
  await expect.poll(() => Object.keys(state().unread)).toHaveLength(3);
  cleanup();
  render(<TitleBar />);
  await press('Gelen kutusu');
  const titles = () => screen.getAllByRole('article').map((post) => post.getAttribute('aria-label'));
  // The post written last comes first.
  await vi.waitFor(() => expect(titles()).toEqual(['İkinci', 'Birinci']));
});

test('mentions stay until they are put away, also after a restart', async () => {
  const { id } = await makeChannel('klipler', 'text');
  await write(id, `@${me.user.username} gel`);
  await openInbox('Bahsedilmeler');
  expect(await screen.findByText(/gel$/)).toBeTruthy();
  await press('Gelen kutusundan kaldır');
  await screen.findByText('Senden bahseden yok');

  cleanup();
  // No tab is named here: the one chosen last has to be remembered.
  await openInbox();
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Bahsedilmeler');
  await screen.findByText('Senden bahseden yok');

  cleanup();
  // Only the next search fails. The inbox then shows its own words for a 400, not the "Olmaz" of
  // the error.
  const search = vi.spyOn(restApi, 'search').mockRejectedValueOnce(new ApiError('invalid', 'Olmaz', 400));
  await openInbox();
  await screen.findByText('Sunucu güncellenince bahsedilmeler burada görünecek.');
  search.mockRestore();
  await press('Yeniden dene');
  await screen.findByText('Senden bahseden yok');
});

// The first page holds 27 to 3. Two new messages then move everything, so a second page from
// offset 25 holds 4, 3, 2 and 1. The first two of these are shown already, which makes 25 + 2 = 27
// rows.
test('older mentions end where they end, also when new ones have moved them', async () => {
  let all = Array.from({ length: 27 }, (_, n) => message(27 - n));
  vi.spyOn(restApi, 'search').mockImplementation(async ({ offset = 0 }) => ({
    messages: all.slice(offset, offset + 25),
    total: all.length,
  }));
  await openInbox('Bahsedilmeler');
  await screen.findByText('Daha eskileri göster');
  all = [message(29), message(28), ...all];
  await press('Daha eskileri göster');
  await expect.poll(() => screen.getAllByRole('article').length).toBe(27);
  expect(screen.queryByText('Daha eskileri göster')).toBeNull();

  // They wait behind those that are put away.
  cleanup();
  // Puts away 29 to 5, a whole page. The way to older ones must still be offered, and leads to the
  // four that are left.
  keepDismissedMentions(new Set(all.slice(0, 25).map(({ id }) => id)));
  await openInbox('Bahsedilmeler');
  await press('Daha eskileri göster');
  await expect.poll(() => screen.getAllByRole('article').length).toBe(4);
});

test('a due reminder opens its tab; done, the message is still saved', async () => {
  const { id } = await makeChannel('klipler', 'text');
  const { id: messageId } = await write(id, 'unutma');
  await ask(me, `PUT /api/users/@me/saved/${messageId}`);
  // The server takes none for the past: on a busy computer it may have become that on the way.
  await vi.waitFor(() => {
    // Worked out anew on each try, since a time from the first try would only get older.
    const remind_at = new Date(Date.now() + 500).toISOString();
    return ask(me, `PUT /api/users/@me/reminders/${messageId}`, { remind_at });
  });
  localStorage.setItem('korva.inbox.tab', 'saved');
  await state().signIn(me.token, me.user);
  // Only the server sets reminded_at, so this waits until it has called the reminder due.
  await expect.poll(() => savedStore.getState().saved[messageId]?.reminded_at).toBeTruthy();
  await openInbox();
  // The due reminder wins over the stored tab, but doesn't overwrite it.
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Hatırlatmalar');
  expect(localStorage.getItem('korva.inbox.tab')).toBe('saved');

  await userEvent.hover(screen.getByRole('article'));
  await press('Tamamlandı');
  await screen.findByText('Hatırlatıcı yok');
  await userEvent.click(screen.getByRole('tab', { name: /İşaretler/ }));
  // Being done clears only the reminder; the store keeps an entry as long as it is still saved.
  expect(screen.getByText('unutma')).toBeTruthy();
});

// The entry is put straight into the store and the request is mocked, so this runs without an
// account.
test('what the server refuses to forget comes back', async () => {
  const entry: SavedEntry = {
    message: message(1),
    server_id: null,
    saved: true,
    saved_at: '2025-01-31T09:05:00.000Z',
    remind_at: null,
    reminded_at: null,
  };
  savedStore.setState({ saved: { 1: entry } });
  render(<ToastHost />);
  vi.spyOn(restApi, 'unsave').mockRejectedValue(new Error());
  const unsaving = toggleSavedMessage(entry.message);
  // Checked before the promise is awaited: the entry goes at once, and only the refusal brings it
  // back.
  expect(savedStore.getState().saved).toEqual({});
  await unsaving;
  expect(savedStore.getState().saved).toEqual({ 1: entry });
  await screen.findByText('İşlem yapılamadı.');

  // Removing a reminder that was never set must leave the saved half of the entry alone.
  vi.spyOn(restApi, 'unremind').mockResolvedValue();
  await removeReminder('1');
  expect(savedStore.getState().saved[1]?.saved).toBe(true);
});

// Due are 10 and 11, turned round to 11, 10; then come 12 and 13, the soonest first.
test('reminders: the due ones first, the latest on top, then the soonest', () => {
  const at = (hour: number, isDue: boolean): SavedEntry => ({
    message: message(hour),
    server_id: null,
    saved: false,
    saved_at: null,
    remind_at: `2025-01-31T${hour}:00:00.000Z`,
    reminded_at: isDue ? '2025-01-31T11:30:00.000Z' : null,
  });
  const list = listReminders([at(13, false), at(10, true), at(12, false), at(11, true)]);
  expect(list.map((entry) => entry.message.id)).toEqual(['11', '10', '12', '13']);
});
