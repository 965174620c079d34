/*
 * Follows message links against a running server, with accounts, conversations and posts made
 * through its API. Changes reach `ClientStore` on their own time, so the tests poll it before they
 * go on. A link then either moves the client to its channel or brings up a toast that says why
 * not. `openChat` has to come before each test and `leaveChat` after it, since the tests start
 * from its account and channel.
 */
import { cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { as, signUp } from '../../../../tests/pages.ts';
import type { Channel, DmChannel, ForumPost, Message } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { toast, ToastHost } from '../../shell/kit/index.ts';
import { type Chat, leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { messageLink, openMessageLink, openMessageLinkWhenReady, parseMessageLink } from './message-links.ts';

let chat: Chat;
/**
 * Reads the store afresh at each call; a kept snapshot would never change while polling.
 */
const state = () => ClientStore.getState();

beforeEach(async () => {
  chat = await openChat();
  render(<ToastHost />);
});
afterEach(async () => {
  toast.dismiss();
  // Or the next test's host would show it once more.
  await expect.poll(() => document.querySelector('[data-sonner-toast]')).toBeNull();
  // The toast has to be gone before its host is unmounted, hence after the poll.
  cleanup();
  await leaveChat();
});

test('a link into a closed conversation opens it again', async () => {
  const { me } = chat;
  const veli = await signUp('veli');
  await as(me.token, 'POST /api/friends', { username: veli.user.username });
  // The two become friends before the conversation is opened.
  await as(veli.token, `POST /api/friends/${me.user.id}/accept`);
  const dm = (await as(me.token, 'POST /api/dms', { user_ids: [veli.user.id] })) as DmChannel;
  const { id } = (await as(me.token, `POST /api/channels/${dm.id}/messages`, {
    content: 'selam',
  })) as Message;
  // Has to arrive first, or the later wait for its absence would succeed at once.
  await expect.poll(() => state().dms[dm.id]).toBeDefined();
  const link = parseMessageLink(messageLink(dm.id, id))!;
  expect(link).toEqual({ serverId: '@me', channelId: dm.id, messageId: id });

  await as(me.token, `DELETE /api/dms/${dm.id}`);
  // While the conversation is still in the store, `findConversation` returns early and nothing
  // would be reopened.
  await expect.poll(() => state().dms[dm.id]).toBeUndefined();
  await openMessageLink(link);
  expect(state().homeView).toBe(dm.id);
  expect(state().messages[dm.id]!.items.map((message) => message.id)).toContain(id);
});

test('a link into a forum post leads there, also when the page has not met the post', async () => {
  const { me, channel } = chat;
  const forum = (await as(me.token, `POST /api/servers/${channel.server_id}/channels`, {
    name: 'yardım',
    kind: 'forum',
  })) as Channel;
  const post = (await as(me.token, `POST /api/channels/${forum.id}/posts`, {
    title: 'Ses yok',
    content: 'Neden?',
  })) as ForumPost;
  // Waits for the news of the post, which could otherwise fill `knownChannels` again after it is
  // emptied.
  await expect.poll(() => state().knownChannels[post.id]).toBeDefined();
  // Now the post is unknown here, and `findChannel` has to ask for it through `probePost`.
  ClientStore.setState({ knownChannels: {} });
  await openMessageLink({
    serverId: channel.server_id,
    channelId: post.id,
    messageId: post.last_message_id!,
  });
  expect(state().lastChannel[channel.server_id]).toBe(post.id);
});

test.each([
  ['a server that I am not in', () => ({ serverId: 'x' }), 'Bu mesaja erişimin yok'],
  ['a channel that I can’t see', () => ({ channelId: 'x' }), 'Bu mesaja erişimin yok'],
  ['somebody else’s conversation', () => ({ serverId: '@me', channelId: 'x' }), 'Bu mesaja erişimin yok'],
  ['a deleted message', () => ({}), 'Bu mesaj artık yok ya da göremiyorsun.'],
])('a link to %s says why it leads nowhere', async (_, change, text) => {
  const { id, server_id } = chat.channel;
  await openMessageLink({ serverId: server_id, channelId: id, messageId: 'x', ...change() });
  await screen.findByText(text);
});

test('a link that comes while the page starts waits for it', async () => {
  const { id, server_id } = chat.channel;
  // Makes the page look as if it were still starting, so the link is held by a subscription to the
  // store.
  ClientStore.setState({ readStatesLoaded: false });
  openMessageLinkWhenReady({ serverId: server_id, channelId: id, messageId: 'x' });
  // Time for a toast that comes too early to show itself.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(screen.queryByText(/^Bu mesaj/)).toBeNull();
  // This change wakes the subscription. The message doesn't exist, so the toast proves that the
  // link was followed.
  ClientStore.setState({ readStatesLoaded: true });
  await screen.findByText(/^Bu mesaj/);
});
