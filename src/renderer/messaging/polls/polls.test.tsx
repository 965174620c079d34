/*
 * Runs the poll dialog and the poll card in a browser against a server, with votes from real other
 * accounts. Before each test a fresh chat is opened and the last message's poll is rendered beside
 * the dialogs and toasts; afterwards the page is unmounted and the chat left. Polls are mostly
 * made by a direct request, and the tests then wait for the card to appear before they touch it.
 * What the page shows is compared with the client's store, and where votes race, with what the
 * server answers.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, cutConnections, makeTrouble, signUp } from '../../../../tests/pages.ts';
import type { Invite, Message, Poll } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { serverNow } from '../../core/server-time.ts';
import { ClientStore } from '../../core/store/index.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { ChatDialogs } from '../ChatDialogs.tsx';
import { type Chat, leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { slowModeStore } from '../composer/slow-mode.ts';
import { openChatDialog } from '../shared/chat-dialog-store.ts';
import { PollCard } from './PollCard.tsx';

let chat: Chat;

const press = (keys: string) => userEvent.keyboard(keys);
const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name });
const option = (name: string) => screen.getByRole('checkbox', { name: new RegExp(`^${name}`) });
/**
 * Throws as long as the channel has no message or the last one has no poll, so wait for the card
 * first.
 */
const shownPoll = () => ClientStore.getState().messages[chat.channel.id]!.items.at(-1)!.poll!;

/** The last message's poll, as its row shows it. */
function LastPoll() {
  // Nothing is drawn until a message with a poll has come into the store.
  const message = ClientStore(({ messages }) => messages[chat.channel.id]?.items.at(-1));
  return message?.poll ? <PollCard message={message} poll={message.poll} /> : null;
}

/**
 * Posts the poll as me without going through the dialog. `more` is spread last, so it can replace
 * a default, as `duration: 1` does.
 */
const ask = (texts: string[], more: object = {}) =>
  as(chat.me.token, `POST /api/channels/${chat.channel.id}/messages`, {
    content: '',
    poll: {
      question: 'Ne oynuyoruz?',
      options: texts.map((text) => ({ text, emoji: null })),
      multi: true,
      duration: 24,
      ...more,
    },
  }) as Promise<Message>;

beforeEach(async () => {
  chat = await openChat();
  await page.viewport(1000, 800);
  render(
    <>
      <LastPoll />
      <ChatDialogs />
      <ToastHost />
    </>,
  );
});

afterEach(() => {
  cleanup();
  leaveChat();
});

test('a poll is made with the keys alone, and stays written while it can’t be sent', async () => {
  openChatDialog({ kind: 'poll', channel: chat.channel, slowmode: 30 });
  await screen.findByRole('dialog', { name: 'Anket oluştur' });
  const field = (name: string) => screen.getByRole('textbox', { name });
  await expect.poll(() => document.activeElement === field('Soru 0/300')).toBe(true);
  await press(' Ne içiyoruz? ');
  await userEvent.click(field('Seçenek 1'));
  // Enter moves on to option 2, where “çay” differs from “ÇAY” only in case and so counts as the
  // same. Backspace leaves “ça”, which is different enough to go on.
  await press('ÇAY{Enter}çay');
  await screen.findByText('Seçenekler birbirinden farklı olmalı.');
  expect(button('Anketi gönder').disabled).toBe(true);
  await press('{Backspace}{Enter}kahve{Enter}');
  // Options 1 to 3 are filled and the third Enter has led to an empty fourth. That one is missing
  // from the poll that is sent.
  expect(document.activeElement).toBe(field('Seçenek 4'));

  // A message sent just now, with a slow mode of 30, keeps the poll from going out. Clearing
  // `sentAt` lets the second click send it, with nothing typed again.
  slowModeStore.setState({ sentAt: { [chat.channel.id]: Date.now() } });
  await userEvent.click(button('Anketi gönder'));
  await screen.findByText(/^Yavaş mod açık/);
  slowModeStore.setState({ sentAt: {} });
  await userEvent.click(button('Anketi gönder'));
  await screen.findByRole('region', { name: 'Anket: Ne içiyoruz?' });
  const { options, multi } = shownPoll();
  expect([options.map(({ text }) => text), multi]).toEqual([['ÇAY', 'ça', 'kahve'], false]);

  // My only choice again takes the vote back.
  const tea = screen.getByRole('radio', { name: 'ÇAY' });
  await userEvent.click(tea);
  // Read right after the click, without polling: the vote has to be in the store by then. One vote
  // of one voter makes 100 percent.
  expect([shownPoll().voters, tea.textContent]).toEqual([1, expect.stringContaining('%100')]);
  await userEvent.click(tea);
  expect([shownPoll().voters, tea.textContent]).toEqual([0, 'ÇAY']);
});

test('what I choose shows at once, and adds up with the votes of twenty others', async () => {
  const path = `POST /api/servers/${chat.channel.server_id}/invites`;
  const { code } = (await as(chat.me.token, path, {})) as Invite;
  const others = await Promise.all(Array.from({ length: 20 }, () => signUp('oy')));
  for (const { token } of others) await as(token, `POST /api/invites/${code}`);
  const { id } = await ask(Array.from({ length: 10 }, (_, place) => `s${place}`));
  await screen.findByRole('region', { name: /^Anket/ });

  const vote = vi.spyOn(restApi, 'vote');
  const votes = Promise.all(
    others.map(({ token }, n) =>
      as(token, `PUT /api/messages/${id}/poll/votes`, { options: [n % 10, (n * 3 + 1) % 10] }),
    ),
  );
  // The second click on s3 takes back the first, so s1 and s7 remain.
  for (const name of ['s3', 's1', 's7', 's3']) {
    const wasMine = option(name).getAttribute('aria-checked');
    // Its name tells the votes, and they go on coming.
    await userEvent.click(page.getByRole('checkbox', { name: new RegExp(`^${name}`) }));
    expect(option(name).getAttribute('aria-checked')).not.toBe(wasMine);
  }
  await votes;
  // Whatever was sent in between, the last request has to carry the final choices, in ascending
  // order.
  await expect.poll(() => vote.mock.lastCall).toEqual([id, [1, 7]]);
  const [told] = (await as(
    chat.me.token,
    `GET /api/channels/${chat.channel.id}/messages?limit=1`,
  )) as Message[];
  // Twenty others and me. The store has to arrive at the same poll, with no vote lost or counted
  // twice.
  expect(told!.poll!.voters).toBe(21);
  await expect.poll(shownPoll).toEqual(told!.poll);
});

test('a refused vote goes, and the others stay', async () => {
  const { id } = await ask(['evet', 'hayır']);
  await screen.findByRole('region', { name: /^Anket/ });
  await userEvent.click(option('evet'));
  // The server must have the first vote before the trouble starts, or that request could be
  // refused as well.
  await expect.poll(async () => (await restApi.messages(chat.channel.id)).at(-1)!.poll!.voters).toBe(1);
  await makeTrouble(chat.me, { on: `PUT /api/messages/${id}/poll/votes`, status: 503 });
  await userEvent.click(option('hayır'));
  // Only “hayır” is taken back; “evet” was accepted earlier and stays mine.
  await expect
    .poll(() => shownPoll().options.map(({ votes, me }) => [votes, me]))
    .toEqual([
      [1, true],
      [0, false],
    ]);
});

test('on a computer whose clock runs ahead a poll ends when it ends for everybody', async () => {
  await ask(['okey', 'tavla'], { duration: 1 });
  await screen.findByText('1 sa kaldı');
  cleanup();
  // Bound before the spy is set, since the mock calls the real clock and would otherwise call
  // itself.
  const now = performance.now.bind(performance);
  // Two hours ahead, while the poll lasts one: by this clock alone it would be over.
  vi.spyOn(performance, 'now').mockImplementation(() => now() + 2 * 3_600_000);
  await cutConnections(chat.me);
  // `Date.now()` isn't mocked and serves as the true time. The card is rendered only once
  // `serverNow()` is less than a minute ahead of it again.
  await expect.poll(() => serverNow() - Date.now()).toBeLessThan(60_000);
  render(<LastPoll />);
  await screen.findByText('1 sa kaldı');
});

test('an ended poll names the best and never opens again', async () => {
  const { id, poll } = await ask(['evet', 'hayır', 'belki']);
  await screen.findByRole('region', { name: /^Anket/ });
  // Each update starts from the poll as it was posted, so changes don't add up from one call to
  // the next.
  const update = (change: Partial<Poll>) =>
    ClientStore.getState().handle({
      t: 'poll_update',
      d: {
        channel_id: chat.channel.id,
        message_id: id,
        poll: { ...poll!, ...change },
        user_id: null,
        choices: null,
      },
    });
  // Its time is over, though nobody has said so yet.
  update({ expires_at: '2025-01-31T09:05:00.000Z' });
  // The card goes by `expires_at` here. The best are not named until the poll is marked as ended.
  await screen.findByText('Anket bitti');
  expect(screen.queryByRole('img', { name: 'En çok oy alan' })).toBeNull();

  // The first two options get 2 votes and the third gets 1, so two share the first place.
  const options = poll!.options.map((one, place) => ({ ...one, votes: place < 2 ? 2 : 1 }));
  update({ ended: true, options, voters: 5 });
  expect(await screen.findAllByRole('img', { name: 'En çok oy alan' })).toHaveLength(2);
  // This one lacks `ended: true`, like news that comes late. The store has to ignore it whole, so
  // `voters` stays 5.
  update({ voters: 4 });
  expect(shownPoll()).toMatchObject({ ended: true, voters: 5 });
});
