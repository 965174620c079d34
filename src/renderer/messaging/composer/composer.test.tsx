/*
 * Exercises the composer in a real browser against a real server, through the keys and events a
 * person would cause. Before each test openChat signs up an account with a channel of its own, and
 * show mounts the composer there and waits for the focus. Tests then type with press and compare
 * the field, the outbox and the stores. What is shared beyond a test, such as preferences and the
 * signed-in account, is put back in afterEach.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, makeTrouble, signUp } from '../../../../tests/pages.ts';
import type { Channel, Invite, User } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { composerStore, prefsStore } from '../../core/stores/index.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { outboxStore } from '../outbox/outbox-store.ts';
import { pendingRows } from '../outbox/server-copies.ts';
import { draftStore } from '../shared/draft-store.ts';
import { type Chat, leaveChat, openChat } from './chat-for-tests.ts';
import { Composer } from './Composer.tsx';
import { loadDrafts, setText } from './drafts.ts';
import { slowModeStore } from './slow-mode.ts';
import { TypingIndicator } from './TypingIndicator.tsx';

let chat: Chat;

const id = () => chat.channel.id;
const field = () => screen.getByRole<HTMLTextAreaElement>('textbox');
const press = (keys: string) => userEvent.keyboard(keys);
/** What the list shows of mine, arrived or not. */
const sent = () => {
  const { messages, me } = ClientStore.getState();
  const stored = messages[id()]!.items;
  const queued = pendingRows(outboxStore.getState().items[id()], stored, me).map(({ message }) => message);
  // Other kinds of message are left out, so the expectations count just what was typed.
  return [...stored, ...queued].filter(({ kind }) => kind === 'default').map(({ content }) => content);
};

/**
 * Sets the width anew, as one test narrows it. It returns once the field has the focus, because
 * press types into whatever element holds it.
 */
async function show(slowmode = 0): Promise<void> {
  await page.viewport(1000, 600);
  render(
    <>
      <Composer channel={chat.channel} slowmode={slowmode} />
      <ToastHost />
    </>,
  );
  await expect.poll(() => document.activeElement === field()).toBe(true);
}

beforeEach(async () => {
  chat = await openChat();
});

// The composer is unmounted before the account goes, and sendKey is put back because one test
// changes it.
afterEach(() => {
  cleanup();
  prefsStore.getState().set({ sendKey: 'enter' });
  leaveChat();
});

// The second value says whether the composer may take the focus. Two of the dialogs are on their
// way out, marked by aria-modal="false" or a busy button, and lose it; the dialog without such a
// mark keeps it.
test.each([
  ['the row that was clicked', true, '<button>genel</button>'],
  ['a dialog that is closing', true, '<div role="dialog" aria-modal="false"><input></div>'],
  ['a form that is being sent', true, '<div role="dialog"><input><button aria-busy="true"></button></div>'],
  ['a search field', false, '<input>'],
  ['a button whose popup is still loading', false, '<button aria-haspopup="dialog" aria-expanded="true">'],
  ['an open popup', false, '<div role="dialog"><button></button></div>'],
])('when it appears it takes the focus from %s: %s', (_where, isTaken, html) => {
  const { container } = render(<div />);
  container.firstElementChild!.innerHTML = html;
  // Finds the first match in document order, which in the form being sent is the input and not the
  // busy button.
  const held = container.querySelector<HTMLElement>('input, button')!;
  held.focus();
  const { getByLabelText } = render(<Composer channel={chat.channel} slowmode={0} />);
  expect(document.activeElement).toBe(isTaken ? getByLabelText(/mesaj/) : held);
});

test('Enter sends, except in code and while an input method is at work', async () => {
  await show();
  await press('bir{Enter}');
  expect([field().value, sent()]).toEqual(['', ['bir']]);

  // Shift+Enter breaks the line, and the plain Enter after the opening ``` does so too, since the
  // code block isn't closed yet.
  await press('iki{Shift>}{Enter}{/Shift}```js{Enter}kod');
  expect(field().value).toBe('iki\n```js\nkod');
  // An input method confirms its choice with Enter. Browsers report that as isComposing or as key
  // code 229, so both forms are tried.
  fireEvent.keyDown(field(), { key: 'Enter', isComposing: true });
  fireEvent.keyDown(field(), { key: 'Enter', keyCode: 229 });
  expect(sent()).toEqual(['bir']);
  await press('{Control>}{Enter}{/Control}');
  expect(sent()).toEqual(['bir', 'iki\n```js\nkod']);

  prefsStore.getState().set({ sendKey: 'ctrl-enter' });
  // With this preference a plain Enter doesn't send, so the count stays at 2 until Ctrl+Enter
  // below.
  await press('üç{Enter}');
  expect(sent()).toHaveLength(2);

  // Half of a laptop's screen has a whole keyboard.
  await page.viewport(600, 600);
  await press('{Control>}{Enter}{/Control}');
  expect(sent()).toHaveLength(3);
});

// Both cases carry the same picture file; the plain text beside it decides. A picture copied with
// HTML alone is attached, while table cells that come with a picture of themselves are left to the
// browser to paste as text.
test.each([
  ['a picture is attached', ['text/html'], true],
  ['cells of a table are text', ['text/html', 'text/plain'], false],
])('what is pasted: %s', async (_, types, isAttached) => {
  await show();
  const clipboardData = new DataTransfer();
  for (const type of types) clipboardData.setData(type, 'a1');
  clipboardData.items.add(new File(['a1'], 'image.png', { type: 'image/png' }));
  const paste = new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true });
  // dispatchEvent returns false when a handler called preventDefault, which is how the composer
  // shows that it took the paste over.
  expect(field().dispatchEvent(paste)).toBe(!isAttached);
});

test('what can’t be sent stays', async () => {
  await show(30);
  // One character over the limit is refused and stays in the field; the Backspace below brings it
  // to exactly 2000, which goes through.
  await userEvent.fill(field(), 'a'.repeat(2001));
  await press('{Enter}');
  await screen.findByText('Mesaj en fazla 2000 karakter olabilir.');
  await press('{Backspace}{Enter}');
  expect([field().value, sent().length]).toEqual(['', 1]);

  await press('yine ben');
  slowModeStore.setState({ sentAt: { [id()]: Date.now() } });
  await press('{Enter}');
  // Some seconds may pass before the text is read, so anything from 0:30 down to 0:10 will do.
  await screen.findByText(/^Yavaş mod açık: 0:(30|[12]\d) sonra yazabilirsin\.$/);
  expect([field().value, sent().length]).toEqual(['yine ben', 1]);
});

test('the keys choose a suggestion, hide the list and open the last message', async () => {
  const path = `POST /api/servers/${chat.channel.server_id}/invites`;
  const { code } = (await as(chat.me.token, path, {})) as Invite;
  const friends = [await signUp('bora'), await signUp('burcu')];
  for (const { token } of friends) await as(token, `POST /api/invites/${code}`);
  const members = () => ClientStore.getState().details[chat.channel.server_id]!.members;
  // Suggestions come from the members in the store, so the test waits for all three: the account
  // itself and two friends.
  await expect.poll(() => members().length).toBe(3);

  await show();
  // ArrowUp on the first row wraps round to the last, which is the second friend. Picking adds a
  // space, and a single undo brings back what was typed.
  await press('@b{ArrowUp}{Enter}');
  expect(field().value).toBe(`@${friends[1]!.user.username} `);
  await press('{Control>}z{/Control}');
  expect(field().value).toBe('@b');
  await press('{Escape}');
  expect(screen.queryByRole('listbox')).toBeNull();
  await press('o');
  expect(screen.queryByRole('listbox')).toBeNull();
  await press(' @b');
  expect(screen.getAllByRole('option')).toHaveLength(2);

  // Escape is needed first, or Enter would pick a suggestion instead of sending. Once the outbox
  // is empty, ArrowUp in the empty field edits the message that arrived.
  await press('{Escape}{Enter}');
  await expect.poll(() => outboxStore.getState().items[id()]).toBeUndefined();
  await press('{ArrowUp}');
  expect(composerStore.getState().editing).toBe(ClientStore.getState().messages[id()]!.items.at(-1)!.id);
});

test('what is still on its way isn’t mended in the message before it', async () => {
  await show();
  await press('bir{Enter}');
  await expect.poll(() => outboxStore.getState().items[id()]).toBeUndefined();
  // The held request leaves the second message in 'sending', where editLastOwnMessage refuses
  // rather than opening the first one.
  await makeTrouble(chat.me, { on: 'POST /api/channels', hold: true });
  await press('ikki{Enter}{ArrowUp}');
  expect(composerStore.getState().editing).toBeNull();
});

test('a draft goes on where it ended', async () => {
  setText(id(), 'yarım');
  await show();
  await press(' kaldı');
  expect(field().value).toBe('yarım kaldı');
});

test('drafts stay with their account, those from before there were accounts too', async () => {
  const mine = chat.me.user.id;
  localStorage.setItem('korva.drafts', JSON.stringify({ eski: 'dünkü' }));
  // With storage refusing to write, the old drafts can't be copied to the account's key, so
  // loadDrafts must leave the old key alone. Once writing works again, the next call moves them
  // and removes it.
  const setItem = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  loadDrafts(mine);
  expect(localStorage.getItem('korva.drafts')).toContain('dünkü');
  setItem.mockRestore();
  expect(loadDrafts(mine)).toEqual({ eski: 'dünkü' });
  expect(localStorage.getItem('korva.drafts')).toBeNull();

  // With 'eski' that makes 101 drafts, one more than are kept, so the oldest drops out. The one
  // made of spaces isn't stored at all.
  for (let n = 0; n < 100; n++) setText(`kanal ${n}`, `${n}`);
  setText('boş', '   ');
  const veli = await signUp('veli');
  // The change of account saves the first one's drafts and empties the store for the second.
  ClientStore.setState({ me: veli.user });
  expect(draftStore.getState().text).toEqual({});
  setText('kanal 1', 'Veli’nin');
  // Leaving the page saves at once, without waiting for the delay.
  window.dispatchEvent(new Event('pagehide'));
  expect(loadDrafts(veli.user.id)).toEqual({ 'kanal 1': 'Veli’nin' });
  expect(Object.keys(loadDrafts(mine))).toEqual(Array.from({ length: 100 }, (_, n) => `kanal ${n}`));
});

test('a name that is too long for the field is cut in the placeholder', async () => {
  chat.channel = { ...chat.channel, name: 'çok-uzun-bir-kanal-adı'.repeat(10) };
  await show();
  // The name is 220 characters long; the words around it must survive the cut, and equal widths
  // below show that nothing overflows.
  expect(field().placeholder).toMatch(/^#çok-uzun.*… kanalına mesaj gönder$/);
  expect(field().scrollWidth).toBe(field().clientWidth);
});

test.each([
  [['a'], 'Ali yazıyor…'],
  [['a', 'b'], 'Ali ve Biri yazıyor…'],
  [['a', 'b', 'c'], 'Ali, Biri ve Can yazıyor…'],
  [['a', 'b', 'c', 'd'], 'Birkaç kişi yazıyor…'],
])('%j are typing', async (users, text) => {
  // Just 'a' and 'c' are known to the store, so 'b' appears as 'Biri'.
  const friend = (userId: string, display_name: string) => ({ user: { id: userId, display_name } as User });
  ClientStore.setState({ friends: { a: friend('a', 'Ali'), c: friend('c', 'Can') } as never });
  render(<TypingIndicator channelId="kanal" />);
  for (const user of users) composerStore.getState().typingStart('kanal', user);
  await screen.findByText(text);
});

test('what is typed on after a channel was taken away doesn’t go into the next one', async () => {
  const { me, channel } = chat;
  const path = `/api/servers/${channel.server_id}/channels`;
  const next = (await as(me.token, `POST ${path}`, { name: 'iki', kind: 'text' })) as Channel;
  const { rerender } = render(<Composer key={channel.id} channel={channel} slowmode={0} />);
  await press('aramızda');
  expect(field().value).toBe('aramızda');
  await as(me.token, `DELETE /api/channels/${channel.id}`);
  await vi.waitFor(() => expect(ClientStore.getState().knownChannels[channel.id]).toBeUndefined());
  // The new key makes React mount another composer. The focus was lost with the old field and
  // isn't taken up again, so the keys below reach the body and send nothing.
  rerender(<Composer key={next.id} channel={next} slowmode={0} />);
  await press(' kalsın{Enter}');
  expect([field().value, document.activeElement]).toEqual(['', document.body]);
});
