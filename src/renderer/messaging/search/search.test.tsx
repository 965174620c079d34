/*
 * Drives the search box and the results panel in a real browser page, mostly by keyboard and
 * clicks. Each test gets a fresh chat, writes its messages through the API, and waits for the
 * results by polling, since they arrive later. Where paging and the order of answers matter,
 * `restApi.search` is mocked instead.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, makeTrouble } from '../../../../tests/pages.ts';
import type { Channel, ForumPost, Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { setBlockedList } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { message } from '../../core/store/records-for-tests.ts';
import { composerStore, uiStore } from '../../core/stores/index.ts';
import '../../shell/theme/theme.css';
import { type Chat, leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { SearchResultsPanel } from '../late.ts';
import { useOpenSearch } from './requests.ts';
import { ServerSearchBox } from './SearchBox.tsx';

let chat: Chat;

/**
 * Sends as the signed-in user and resolves with the stored message, whose id a test can look for
 * later.
 */
const say = (content: string) =>
  as(chat.me.token, `POST /api/channels/${chat.channel.id}/messages`, { content }) as Promise<Message>;
const press = (keys: string) => userEvent.keyboard(keys);
const field = () => screen.getByRole<HTMLInputElement>('combobox');
const button = (name: string | RegExp) => screen.getByRole('button', { name });
/**
 * The texts of the results in the order in which they are shown.
 */
const hits = () =>
  [...document.querySelectorAll('.search-hit > .text')].map(({ textContent }) => textContent);

/**
 * The box and the panel share only the store: the panel is there while a search is open for this
 * server, and goes when it is closed.
 */
function Window() {
  const search = useOpenSearch({ kind: 'server', id: chat.channel.server_id });
  return (
    <>
      <ServerSearchBox serverId={chat.channel.server_id} />
      {search && <SearchResultsPanel request={search} />}
    </>
  );
}

// The chat has to be open before rendering, because `Window` reads its server id from it.
beforeEach(async () => {
  chat = await openChat();
  await page.viewport(1200, 700);
  render(<Window />);
});

// The page is unmounted while the chat still exists. The blocked list would otherwise outlive the
// test.
afterEach(() => {
  cleanup();
  setBlockedList([]);
  leaveChat();
});

test('words and filters, with the keys alone', async () => {
  await say('**Kampçılar** uyuyor');
  const { id } = await say('kamp yeri: https://a.test');
  await userEvent.click(field());
  // Only "bağlantı" begins with "b", so the arrow selects it, and this Enter completes the word
  // instead of searching.
  await press('kamp içerir:b{ArrowUp}{Enter}');
  expect(field().value).toBe('kamp içerir:bağlantı ');
  await press('{Enter}');
  await expect.poll(hits).toEqual(['kamp yeri: https://a.test']);
  // Once searched, the filter has left the field and only the words remain.
  expect(field().value).toBe('kamp');

  // The filter is a chip now, and outlives the next words.
  await press('{Control>}a{/Control}kampç{Enter}');
  // The one message with "kampç" has no link, so the filter that was kept excludes it. Clicking
  // its chip takes the filter away.
  await screen.findByText('Sonuç yok');
  await userEvent.click(button('Bağlantı'));
  await expect.poll(hits).toEqual(['Kampçılar uyuyor']);
  // The whole word is marked, though only its beginning was typed.
  expect(document.querySelector('mark')?.textContent).toBe('Kampçılar');

  await userEvent.fill(field(), 'yeri');
  await press('{Enter}');
  await expect.poll(hits).toEqual(['kamp yeri: https://a.test']);
  await userEvent.click(button(/yeri/));
  await expect.poll(() => composerStore.getState().focus?.messageId).toBe(id);

  await userEvent.click(field());
  // The suggestions, the words, the results
  await press('{Escape}{Escape}{Escape}');
  expect(uiStore.getState().search).toBeNull();
});

test('a result in a forum post that nobody has looked at is headed with its title, and leads there', async () => {
  const { me, channel } = chat;
  const forum = (await as(me.token, `POST /api/servers/${channel.server_id}/channels`, {
    name: 'yardım',
    kind: 'forum',
  })) as Channel;
  const draft = { title: 'Ses yok', content: 'Hoparlör bozuk' };
  const post = (await as(me.token, `POST /api/channels/${forum.id}/posts`, draft)) as ForumPost;
  // The new post must have reached the store first. If it came after the removal below, it would
  // be known again and the test would prove nothing.
  await expect.poll(() => ClientStore.getState().knownChannels[post.id]).toBeDefined();
  // As after a reload.
  const { [post.id]: _, ...knownChannels } = ClientStore.getState().knownChannels;
  ClientStore.setState({ knownChannels });
  await userEvent.click(field());
  await press('hoparlör{Enter}');
  await screen.findByRole('heading', { name: 'Ses yok' });
  await userEvent.click(button(/Hoparlör bozuk/));
  // Opening the result makes the post the server's last channel, although the store no longer knew
  // it.
  await expect.poll(() => ClientStore.getState().lastChannel[channel.server_id]).toBe(post.id);
});

test('Tab goes on while nothing is typed', async () => {
  await userEvent.click(field());
  await screen.findByRole('listbox', { name: 'Arama süzgeçleri' });
  await press('{Tab}');
  expect([field().value, document.activeElement === field()]).toEqual(['', false]);
  expect(screen.queryByRole('listbox')).toBeNull();
});

test('pages follow each other though the list moves; an answer to an older question is dropped', async () => {
  // Newest first, from 60 down to 1. The mock reads `all` at each call, so the list can grow
  // between two pages.
  let all = Array.from({ length: 60 }, (_, n) => message(60 - n, { content: `${60 - n}` }));
  const search = vi.spyOn(restApi, 'search').mockImplementation(async ({ offset = 0 }) => ({
    messages: all.slice(offset, offset + 25),
    total: all.length,
  }));
  await userEvent.click(field());
  await press('a{Enter}');
  await expect.poll(() => hits().length).toBe(25);
  // Two new messages push the others down by two. The second page, from offset 25, holds 37 to 13,
  // of which 37 and 36 are shown already: 25 + 25 - 2 = 48.
  all = [message(62), message(61), ...all];
  await userEvent.click(button('Daha fazla göster'));
  await expect.poll(() => hits().length).toBe(48);
  await userEvent.click(button('Daha fazla göster'));
  // The last page holds 12 to 1. The two newcomers stay out, as they stand before the first
  // offset, and with all 62 places passed there is nothing more to load.
  await expect.poll(hits).toEqual(Array.from({ length: 60 }, (_, n) => `${60 - n}`));
  expect(screen.queryByText('Daha fazla göster')).toBeNull();

  // Holds back the answer to the first of two questions until the second has been answered.
  let answerLate = () => {};
  search.mockReturnValueOnce(
    new Promise((resolve) => {
      answerLate = () => resolve({ messages: [message(2, { content: 'eski' })], total: 1 });
    }),
  );
  await userEvent.click(button('Dosya'));
  search.mockResolvedValueOnce({ messages: [message(1, { content: 'yeni' })], total: 1500 });
  await userEvent.click(button('Resim'));
  await screen.findByText('1000+ sonuç');
  answerLate();
  // The second to last call is the held one. Its answer has to arrive before the check, or its
  // being dropped wouldn't be tested.
  await search.mock.results.at(-2)!.value;
  expect(hits()).toEqual(['yeni']);
});

test('a failure says why, and a blocked person’s words are shown on request', async () => {
  // Searches fail with 503 until `end` is called.
  const trouble = await makeTrouble(chat.me, { on: 'GET /api/search', status: 503 });
  await userEvent.click(field());
  await press('selam{Enter}');
  expect((await screen.findByRole('alert')).textContent).toBeTruthy();
  // A failed search must not look like one that found nothing.
  expect(screen.queryByText('Sonuç yok')).toBeNull();
  await trouble.end();

  await say('selam millet');
  setBlockedList([{ user: chat.me.user, since: '2025-01-31T09:05:00.000Z' }]);
  // Another sort order is a new request, so the search runs again, now without the trouble.
  await userEvent.click(button(/En yeni/));
  await userEvent.click(await screen.findByText('En eski önce'));
  await userEvent.click(await screen.findByRole('button', { name: 'Engellenen kullanıcının mesajı' }));
  expect(hits()).toEqual(['selam millet']);
});
