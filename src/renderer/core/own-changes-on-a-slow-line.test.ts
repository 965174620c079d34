/*
 * Makes two changes in a row to the same thing on a test server whose gateway is slowed down, so
 * that news of the first can arrive when the second already shows. One account, server, channel
 * and message are set up once and shared by the rows, which therefore run in their order and start
 * from what earlier ones left. Each row goes through the real stores and actions, while a spy on
 * `fetch` tells when each request has been answered.
 */
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { as, serverUrl, signUp, slowDownGateway } from '../../../tests/pages.ts';
import type { Message, Role, Session } from '../../domain/records.ts';
import { toggleReaction } from '../messaging/reactions/toggle-reaction.ts';
import { moveChannel } from '../shell/channels/channel-order.ts';
import { currentOrder, saveChannelLayout } from '../shell/channels/layout-changes.ts';
import { savedStore } from '../shell/inbox/index.ts';
import { toggleSavedMessage } from '../shell/inbox/saved-actions.ts';
import { editMemberRoles } from '../shell/menus/member-roles.ts';
import { apiConfig } from './api/index.ts';
import { setMyStatus } from './presence/index.ts';
import { ClientStore } from './store/index.ts';

apiConfig.baseUrl = serverUrl;

const state = () => ClientStore.getState();

let me: Session;
let serverId: string;
let channelId: string;
let messageId: string;
let roleId: string;

beforeAll(async () => {
  me = await signUp();
  const { id } = (await as(me.token, 'POST /api/servers', { name: 'Masa', template: 'friends' })) as {
    id: string;
  };
  serverId = id;
  roleId = ((await as(me.token, `POST /api/servers/${id}/roles`, {})) as Role).id;
  await state().signIn(me.token, me.user);
  await state().selectServer(id);
  await vi.waitFor(() => expect(state().readStatesLoaded).toBe(true));
  channelId = state().lastChannel[id]!;
  messageId = ((await as(me.token, `POST /api/channels/${channelId}/messages`, { content: 'a' })) as Message)
    .id;
  // The rows read the message from the store with `!`, so it has to be there before the first one
  // runs.
  await vi.waitFor(() => expect(message()).toBeTruthy());
  // Comes last, so that the waits above don't go over the slow gateway.
  await slowDownGateway(me, 150);
});
afterAll(() => state().signOut());

const message = () => state().messages[channelId]!.items.find(({ id }) => id === messageId)!;
const lastChannel = () => [...currentOrder(serverId).lists.values()].flat().at(-1)!.name;
/**
 * Sends the first channel of the last category to its end, so `lastChannel` gives another name
 * after each call. That needs at least two channels there: with one, nothing would be seen to
 * change.
 */
const moveFirst = () => {
  const order = currentOrder(serverId);
  const [category, list] = [...order.lists].at(-1)!;
  return saveChannelLayout(serverId, moveChannel(order, list[0]!.id, category, list.length - 1));
};

/** What is shown, and two ways to change it. */
const changes: [string, () => unknown, () => unknown, () => unknown][] = [
  [
    'status',
    () => state().myPresence.status,
    () => setMyStatus({ status: 'idle' }),
    () => setMyStatus({ status: 'invisible' }),
  ],
  [
    'reaction',
    () =>
      message()
        .reactions?.map(({ count }) => count)
        .join(),
    () => toggleReaction(message(), '🔥'),
    () => toggleReaction(message(), '🔥'),
  ],
  // Before the roles: mine have the page load the server again.
  ['order of channels', lastChannel, moveFirst, moveFirst],
  [
    'roles',
    () => state().details[serverId]!.members[0]!.roles.length,
    () => editMemberRoles(serverId, me.user.id, () => [roleId], ''),
    () => editMemberRoles(serverId, me.user.id, () => [], ''),
  ],
  [
    'saved message',
    () => Boolean(savedStore.getState().saved[messageId]),
    () => toggleSavedMessage(message()),
    () => toggleSavedMessage(message()),
  ],
];

test.each(changes)(
  '%s: news of an older change of mine undoes no newer one',
  async (_, shown, first, second) => {
    const answers = changesSent();
    const seen: unknown[] = [];
    // Notes a value only when it differs from the last one noted, since the stores also report
    // changes that have nothing to do with the row.
    const look = () => seen.at(-1) !== shown() && seen.push(shown());
    const stops = [ClientStore, savedStore].map((store) => store.subscribe(look));
    first();
    // The request starts a moment after the change shows, so there may be no answer to await yet.
    await vi.waitUntil(() => answers[0]);
    await answers[0];
    second();
    // Read at once, before any news can come in: this is the second change as the page itself
    // shows it.
    const after = shown();
    await vi.waitUntil(() => answers[1]);
    await answers[1];
    // Both pieces of news are here when the answer to a later change is.
    await setMyStatus({ custom_status: null });
    stops.forEach((stop) => stop());
    // For the status that is idle, then invisible. Falling back to the older value even briefly
    // would add a third entry, which a look at the end alone would miss.
    expect(seen).toHaveLength(2);
    expect(shown()).toBe(after);
  },
);

/** The answers to the changes that are sent from now on, in their order. The page may load something meanwhile. */
function changesSent(): Promise<Response>[] {
  const answers: Promise<Response>[] = [];
  // Taken before the spy is in place; the mock would otherwise call itself.
  const { fetch } = window;
  const spy = vi.spyOn(window, 'fetch').mockImplementation((address, options) => {
    const answer = fetch(address, options);
    if (options?.method !== 'GET' && options?.method !== 'POST') answers.push(answer);
    return answer;
  });
  // Without this the next row would take the spied `fetch` for the real one.
  onTestFinished(() => void spy.mockRestore());
  return answers;
}
