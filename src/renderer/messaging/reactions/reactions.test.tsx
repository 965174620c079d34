/*
 * Checks the wording, the skin tones and the quick reactions on their own, and then the reaction
 * bar against a server. The later tests call `showMessage` first, which opens a chat, posts one
 * message and renders its bar from the store. Reactions then come from two sides: clicks on the
 * page, which have to show at once, and direct requests through `react`, which reach the page as
 * news from the server. Refusals are brought about with `makeTrouble`.
 */
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { as, makeTrouble, signUp } from '../../../../tests/pages.ts';
import type { Id, Invite, Message, Reactor } from '../../../domain/records.ts';
import { addBlocked, removeBlocked } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { DEFAULT_PREFS, prefsStore } from '../../core/stores/index.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import { type Chat, leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { useQuickReactions } from './quick-reactions.ts';
import { reactorNamesText } from './reaction-texts.ts';
import { ReactionBar } from './ReactionBar.tsx';
import { pushRecentEmoji } from './recent-emoji.ts';
import { applySkinTone } from './skin-tone.ts';
import { toggleReaction } from './toggle-reaction.ts';

/**
 * Holds only the fields that the wording reads, hence the cast.
 */
const reactor = (name: string, nick: string | null = null) =>
  ({ user: { id: name, display_name: name }, nick }) as Reactor;

// In each case “ben” is me, while “kem” and “kötü” are blocked. Five people give two names and 3
// more; me between the two blocked gives “Sen” and 2 more.
test.each([
  ['a b', 2, 'a ve b tepki verdi'],
  ['a b c', 3, 'a, b ve c tepki verdi'],
  ['a b c d e', 5, 'a, b ve 3 kişi daha tepki verdi'],
  ['ben', 1, 'Sen tepki verdin'],
  ['a ben', 2, 'Sen ve a tepki verdiniz'],
  ['kem ben kötü', 3, 'Sen ve 2 kişi daha tepki verdiniz'],
  ['kem', 1, '1 kişi tepki verdi'],
])('%s of %i', (names, count, text) => {
  for (const name of ['kem', 'kötü']) addBlocked({ user: reactor(name).user, since: '' });
  expect(
    reactorNamesText(
      names.split(' ').map((name) => reactor(name)),
      count,
      'ben',
    ),
  ).toBe(text);
  // The blocked people are shared state, so they are removed again for the tests that follow.
  for (const name of ['kem', 'kötü']) removeBlocked(name);
});

test('skin tones are for hands', () => {
  // The first three get tone 3. The heart has no skin and stays as it is, and tone 0 leaves the
  // last thumb plain.
  expect(['👍', '✌️', '❤️', '👍'].map((emoji, place) => applySkinTone(emoji, place === 3 ? 0 : 3))).toEqual([
    '👍🏽',
    '✌🏽',
    '❤️',
    '👍',
  ]);
});

test('quick reactions follow what was used last, if that can still be used', () => {
  // The last one pushed comes first, so 👍 leads and 🎉 follows. The custom emoji between them isn't
  // among the known ones and is left out.
  pushRecentEmoji('🎉');
  pushRecentEmoji(`<:gitti:${'0'.repeat(32)}>`);
  pushRecentEmoji('👍');
  prefsStore.getState().set({ quickAuto: true, skinTone: 1 });
  // The default 👍 doesn't appear a second time, and the other defaults fill the remaining places.
  expect(renderHook(useQuickReactions).result.current).toEqual(['👍🏻', '🎉', '❤️', '😂', '😮', '😢']);
  prefsStore.getState().set({ quickAuto: false, skinTone: 0 });
  expect(renderHook(useQuickReactions).result.current).toEqual(DEFAULT_PREFS.quickReactions);
  cleanup();
});

let chat: Chat;
let messageId: Id;

const Bar = () => {
  const message = ClientStore((state) =>
    state.messages[chat.channel.id]?.items.find(({ id }) => id === messageId),
  );
  return message ? <ReactionBar message={message} /> : null;
};
/**
 * Goes straight to the server, as whoever owns the token. The emoji is part of the path and has to
 * be encoded.
 */
const react = (token: string, emoji: string, method = 'PUT') =>
  as(token, `${method} /api/messages/${messageId}/reactions/${encodeURIComponent(emoji)}`);

async function showMessage(): Promise<void> {
  chat = await openChat();
  const path = `/api/channels/${chat.channel.id}/messages`;
  messageId = ((await as(chat.me.token, `POST ${path}`, { content: 'selam' })) as Message).id;
  // The message may not be in the store yet, and until then `Bar` draws nothing. Tests have to
  // wait for what they need.
  render(
    <>
      <Bar />
      <ToastHost />
    </>,
  );
}

beforeEach(() => cleanup());
afterEach(async () => {
  cleanup();
  // The first tests open no chat, so there may be none to leave.
  if (chat) await leaveChat();
});

test('my reaction shows at once, counts once, and goes again when the server refuses', async () => {
  await showMessage();
  const ece = await signUp('ece');
  const { code } = (await as(
    chat.me.token,
    `POST /api/servers/${chat.channel.server_id}/invites`,
    {},
  )) as Invite;
  await as(ece.token, `POST /api/invites/${code}`);
  await react(ece.token, '🔥');
  const chip = await screen.findByRole('button', { name: /^🔥/ });
  expect(chip.textContent).toBe('🔥1');

  fireEvent.click(chip);
  // Nothing is awaited after the click, so only a change made before the server's answer can pass.
  expect(chip.textContent).toBe('🔥2');
  await react(ece.token, '👏');
  // The server's own word of my reaction came before this one.
  await screen.findByRole('button', { name: /^👏/ });
  // Still 2: the server's news of my reaction must not be added to what the page had already
  // counted.
  expect(chip.textContent).toBe('🔥2');

  // From here on taking my reaction back is refused: the chip is released at once, then pressed
  // again when the refusal arrives.
  await makeTrouble(chat.me, { on: `DELETE /api/messages/${messageId}`, status: 500 });
  fireEvent.click(chip);
  expect(chip.getAttribute('aria-pressed')).toBe('false');
  await vi.waitFor(() => expect(chip.getAttribute('aria-pressed')).toBe('true'));
  expect(chip.textContent).toBe('🔥2');
});

test('when two fast clicks are refused, the page shows what the server has', async () => {
  await showMessage();
  const message = () =>
    ClientStore.getState().messages[chat.channel.id]!.items.find(({ id }) => id === messageId)!;
  await vi.waitUntil(message);
  await makeTrouble(chat.me, { on: `PUT /api/messages/${messageId}/reactions`, status: 503 });
  // The second call reads the message after the first has begun, so it may start from a reaction
  // that the server never accepted. Undoing it must not bring that one back.
  await Promise.all([toggleReaction(message(), '🔥'), toggleReaction(message(), '🔥')]);
  expect(message().reactions).toEqual([]);
});

test('the list of who reacted has a tab for each emoji, and goes with the last reaction', async () => {
  await showMessage();
  await react(chat.me.token, '🔥');
  await react(chat.me.token, '👏');
  // The right click on 👏 has to select that tab.
  fireEvent.contextMenu(await screen.findByRole('button', { name: /^👏/ }));
  const tab = () => screen.getByRole('tab', { selected: true }).textContent;
  await screen.findByText(`@${chat.me.user.username}`);
  expect(tab()).toBe('👏1');
  act(() => screen.getByRole('tab', { selected: true }).focus());
  // With two tabs one arrow press leads to the other, and a tab is selected as soon as it has the
  // focus.
  await userEvent.keyboard('{ArrowDown}');
  expect(tab()).toBe('🔥1');

  await react(chat.me.token, '👏', 'DELETE');
  await react(chat.me.token, '🔥', 'DELETE');
  // Without reactions the bar closes the dialog in the store too, so the 🎉 that comes next finds
  // nothing to open.
  await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  await react(chat.me.token, '🎉');
  await screen.findByRole('button', { name: /^🎉/ });
  expect(screen.queryByRole('dialog')).toBeNull();
});
