/** The queue against the real server: whatever the network does, each message arrives once and in its place. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { as, cutConnections, makeTrouble, signUp } from '../../../../tests/pages.ts';
import type { Message, Session } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { dropPending, outboxStore, pendingRows, queueMessage, retryQueued } from './index.ts';

let ali: Session;
let channelId: string;
let POST: string;

const state = () => ClientStore.getState();
const say = (content: string) => queueMessage({ channelId, content });
const pending = () => outboxStore.getState().items[channelId] ?? [];
const failed = () => pending().filter(({ status }) => status === 'failed');
const until = (check: () => void) => vi.waitFor(check, { timeout: 5000 });

/** What the list shows, the waiting messages last. */
const shown = () => {
  const stored = state().messages[channelId]?.items ?? [];
  return texts([...stored, ...pendingRows(pending(), stored, state().me).map(({ message }) => message)]);
};
const onServer = async () =>
  texts((await as(ali.token, `GET /api/channels/${channelId}/messages?limit=50`)) as Message[]);
const texts = (messages: Message[]) =>
  messages.filter(({ kind }) => kind === 'default').map(({ content }) => content);

/** The server gets the next message, and the page never hears of it. */
function loseNextAnswer(): void {
  const ask = window.fetch;
  vi.spyOn(window, 'fetch').mockImplementation(async (address, options) => {
    const answer = await ask(address, options);
    if (options?.method !== 'POST' || !String(address).endsWith('/messages')) return answer;
    vi.restoreAllMocks();
    throw new TypeError('Failed to fetch');
  });
}

async function expectEverywhere(...contents: string[]): Promise<void> {
  await until(() => expect(pending()).toEqual([]));
  expect(shown()).toEqual(contents);
  expect(await onServer()).toEqual(contents);
}

beforeEach(async () => {
  const { me, channel } = await openChat();
  [ali, channelId] = [me, channel.id];
  POST = `POST /api/channels/${channelId}`;
});

afterEach(leaveChat);

test('messages show at once and arrive in their order, past one that fails', async () => {
  await makeTrouble({ on: POST, status: 503, times: 1 });
  await makeTrouble({ on: POST, delay: 100, times: 1 });
  ['bir', 'iki', 'üç'].forEach(say);
  expect(shown()).toEqual(['bir', 'iki', 'üç']);
  await until(() => expect(pending()).toHaveLength(1));
  expect(shown()).toEqual(['iki', 'üç', 'bir']);

  void retryQueued(channelId, failed()[0]!.nonce);
  await expectEverywhere('iki', 'üç', 'bir');
});

test('a lost answer is made good by the copy that the gateway brings', async () => {
  loseNextAnswer();
  say('selam');
  say('selam');
  await expectEverywhere('selam', 'selam');
});

test('a lost answer is no reason to send twice', async () => {
  await makeTrouble({ on: 'POST /api/gateway/ticket', status: 503 });
  await cutConnections(ali.user.id);
  await until(() => expect(state().gatewayStatus).not.toBe('open'));
  loseNextAnswer();
  say('orada mısın?');
  await until(() => expect(failed()).toHaveLength(1));
  // More than a page, before anybody looks.
  for (let n = 0; n < 55; n++) await as(ali.token, `${POST}/messages`, { content: `${n}` });

  await retryQueued(channelId, failed()[0]!.nonce);
  expect(pending()).toEqual([]);
  const found = (await as(ali.token, `GET /api/search?channel_id=${channelId}&q=orada`)) as { total: number };
  expect(found.total).toBe(1);
});

test('a message that failed is not taken for sent because the same text arrives', async () => {
  await makeTrouble({ on: POST, status: 503, times: 1 });
  say('tamam');
  await until(() => expect(failed()).toHaveLength(1));
  say('tamam');
  await until(() => expect(pending()).toHaveLength(1));
  await vi.waitFor(async () => expect(await onServer()).toEqual(['tamam']));
  expect(failed()).toHaveLength(1);
  expect(shown()).toEqual(['tamam', 'tamam']);

  dropPending(channelId, failed()[0]!.nonce);
  await expectEverywhere('tamam');
});

test('nothing of one account reaches the next', async () => {
  const veli = await signUp('veli');
  await makeTrouble({ on: POST, delay: 300, times: 1 });
  say('gizli');
  say('daha gizli');
  await new Promise((resolve) => setTimeout(resolve, 100));
  state().signOut();
  expect(outboxStore.getState().items).toEqual({});
  await state().signIn(veli.token, veli.user);
  const handle = vi.spyOn(state(), 'handle');
  await new Promise((resolve) => setTimeout(resolve, 400));
  expect(handle).not.toHaveBeenCalled();
  expect(await onServer()).toEqual(['gizli']);
});
