/** The queue against the real server: whatever the network does, each message arrives once and in its place. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { as, cutConnections, makeTrouble, signUp } from '../../../../tests/pages.ts';
import type { Message, Session } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { dropPending, outboxStore } from './outbox-store.ts';
import { pendingRows } from './server-copies.ts';
import { queueMessage, retryQueued } from './send-queue.ts';

let ali: Session;
let channelId: string;

/**
 * Reads the store anew at each call, so a check that is repeated sees the latest state.
 */
const state = () => ClientStore.getState();
const say = (content: string) => queueMessage({ channelId, content });
const pending = () => outboxStore.getState().items[channelId] ?? [];
const failed = () => pending().filter(({ status }) => status === 'failed');
/** The next message of mine meets this. */
const trouble = (rule: { status?: number; hold?: boolean; drop?: boolean }) =>
  makeTrouble(ali, { on: `POST /api/channels/${channelId}/messages`, times: 1, ...rule });
const until = (check: () => void) => vi.waitFor(check);

/** What the list shows, the waiting messages last. */
const shown = () => {
  // Rows come from pendingRows, not straight from the outbox: a pending message whose copy is
  // stored already shows once, not twice.
  const stored = state().messages[channelId]?.items ?? [];
  return texts([...stored, ...pendingRows(pending(), stored, state().me).map(({ message }) => message)]);
};
const onServer = async () =>
  texts((await as(ali.token, `GET /api/channels/${channelId}/messages?limit=50`)) as Message[]);
const texts = (messages: Message[]) =>
  messages.filter(({ kind }) => kind === 'default').map(({ content }) => content);

/**
 * The outbox has to be empty first; only then must list and server agree. Called without texts, it
 * expects both to be empty.
 */
async function expectEverywhere(...contents: string[]): Promise<void> {
  await until(() => expect(pending()).toEqual([]));
  expect(shown()).toEqual(contents);
  expect(await onServer()).toEqual(contents);
}

beforeEach(async () => {
  const { me, channel } = await openChat();
  [ali, channelId] = [me, channel.id];
});

afterEach(leaveChat);

test('messages show at once and arrive in their order, past one that fails', async () => {
  await trouble({ status: 503 });
  // Each trouble takes one message: "bir" gets the 503 and "iki" is held, while "üç" waits in the
  // channel's chain.
  const answer = await trouble({ hold: true });
  ['bir', 'iki', 'üç'].forEach(say);
  expect(shown()).toEqual(['bir', 'iki', 'üç']);
  await answer.met();
  expect(await onServer()).toEqual(['iki']);
  await answer.end();
  await until(() => expect(pending()).toHaveLength(1));
  // Pending rows follow the stored ones, so the failed "bir" has moved from first to last.
  expect(shown()).toEqual(['iki', 'üç', 'bir']);

  void retryQueued(channelId, failed()[0]!.nonce);
  await expectEverywhere('iki', 'üç', 'bir');
});

test('a lost answer is made good by the copy that the gateway brings', async () => {
  await trouble({ drop: true });
  say('selam');
  // The same text twice: if a copy were credited wrongly, one would stay pending or a third would
  // reach the server.
  say('selam');
  await expectEverywhere('selam', 'selam');
});

test('what was deleted before its answer came doesn’t come back with it', async () => {
  const answer = await trouble({ hold: true });
  say('yasak');
  await answer.met();
  const stored = () => state().messages[channelId]!.items.find(({ content }) => content === 'yasak');
  // The copy has to come through the gateway and go again while the answer is held, for the queue
  // looks only at deletions recorded during the request.
  await until(() => expect(stored()).toBeDefined());
  await as(ali.token, `DELETE /api/messages/${stored()!.id}`);
  await until(() => expect(stored()).toBeUndefined());
  await answer.end();
  await expectEverywhere();
});

test('a lost answer is no reason to send twice', async () => {
  // With no gateway no copy can turn up by itself, so the message stays failed until the retry
  // looks for it.
  await makeTrouble(ali, { on: 'POST /api/gateway', status: 503 });
  await cutConnections(ali);
  await until(() => expect(state().gatewayStatus).not.toBe('open'));
  await trouble({ drop: true });
  say('orada mısın?');
  await until(() => expect(failed()).toHaveLength(1));
  // More than a page, before anybody looks.
  for (let n = 0; n < 55; n++)
    await as(ali.token, `POST /api/channels/${channelId}/messages`, { content: `${n}` });

  await retryQueued(channelId, failed()[0]!.nonce);
  // No waiting here: a copy that was found is settled before retryQueued resolves, whereas a
  // second send would still be pending.
  expect(pending()).toEqual([]);
  const found = (await as(ali.token, `GET /api/search?channel_id=${channelId}&q=orada`)) as { total: number };
  expect(found.total).toBe(1);
});

test('a message that failed is not taken for sent because the same text arrives', async () => {
  await trouble({ status: 503 });
  say('tamam');
  await until(() => expect(failed()).toHaveLength(1));
  say('tamam');
  // The second has been answered and is gone; the failed first stays, since the copy is claimed
  // for the second before the list shows it.
  await until(() => expect(pending()).toHaveLength(1));
  await expect.poll(onServer).toEqual(['tamam']);
  expect(failed()).toHaveLength(1);
  expect(shown()).toEqual(['tamam', 'tamam']);

  dropPending(channelId, failed()[0]!.nonce);
  await expectEverywhere('tamam');
});

test('what is overtaken on its way still stands in its place', async () => {
  ['bir', 'iki'].forEach(say);
  await expectEverywhere('bir', 'iki');
  // Replays the frames of "bir" so that it comes after "iki": the list goes from both to "iki"
  // alone, and then has to put "bir" back in front.
  const [first] = state().messages[channelId]!.items.slice(-2);
  state().handle({ t: 'message_delete', d: { id: first!.id, channel_id: channelId } });
  state().handle({ t: 'message_create', d: first! });
  expect(shown()).toEqual(['bir', 'iki']);
});

test('of two alike, the one that never arrived isn’t forgotten for the one whose answer was lost', async () => {
  await trouble({ status: 503 });
  await trouble({ drop: true });
  say('tamam');
  say('tamam');
  // The only copy is the second's, but it goes to the oldest message that it fits, the first. The
  // second is left as failed, and sending it again makes two, as written.
  await until(() => expect(pending().map(({ status }) => status)).toEqual(['failed']));
  expect(await onServer()).toEqual(['tamam']);
  await retryQueued(channelId, failed()[0]!.nonce);
  await expectEverywhere('tamam', 'tamam');
});

test('nothing of one account reaches the next', async () => {
  const veli = await signUp('veli');
  const answer = await trouble({ hold: true });
  say('gizli');
  say('daha gizli');
  await answer.met();
  state().signOut();
  // Signing out empties the outbox within the same call. "daha gizli" then finds nothing pending
  // when its turn comes, which is why the server has only "gizli" below.
  expect(outboxStore.getState().items).toEqual({});
  await state().signIn(veli.token, veli.user);
  // Set up after the sign-in, so that only calls made from here on count.
  const handle = vi.spyOn(state(), 'handle');
  await answer.end();
  // What follows the answer has followed by then.
  expect(await onServer()).toEqual(['gizli']);
  expect(handle).not.toHaveBeenCalled();
});

test('what is sent while the history can’t be had stays to be seen', async () => {
  const { messages } = state();
  const { [channelId]: _, ...others } = messages;
  // Without its window the channel has to load its history anew, and that load meets the 503.
  ClientStore.setState({ messages: others });
  const lost = await makeTrouble(ali, { on: `GET /api/channels/${channelId}/messages`, status: 503 });
  await state().loadMessages(channelId);
  say('bir');
  // With the history in error the answer isn't put in the list: the message becomes "sent", its
  // row stays, and another load begins, which fails as well.
  await until(() => expect(pending()[0]?.status).toBe('sent'));
  await until(() => expect(state().messages[channelId]?.loading).toBe(false));
  expect(shown()).toEqual(['bir']);
  await lost.end();
  // Now the page brings the copy, and the change of the list takes the "sent" message out of the
  // outbox.
  await state().loadMessages(channelId);
  await expectEverywhere('bir');
});
