/*
 * Tries out editing, the toolbar, the context menu and the pins of messages in a real browser,
 * where hovering, focus and layout count. A table first checks the pure text functions; the other
 * tests share one page with a pin button, a message list and toasts, built anew for each. Messages
 * are mostly posted through the API in my name and not through the page, so a test has to wait for
 * the row before it touches it. Stores outlive a render, which is why some tests read them
 * directly and the cleanup resets the open question.
 */
import { cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { as, makeTrouble, slowDownGateway } from '../../../../tests/pages.ts';
import type { Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { composerStore, uiStore } from '../../core/stores/index.ts';
import { ToastHost } from '../../shell/kit/index.ts';
import '../../shell/theme/theme.css';
import { type Chat, leaveChat, openChat } from '../composer/chat-for-tests.ts';
import { MessageList } from '../list/MessageList.tsx';
import { queueMessage } from '../outbox/send-queue.ts';
import { editableText, withTokens } from './editable-text.ts';
import { PinsButton } from './PinsButton.tsx';

/**
 * `n` has to be a single digit: eleven zeros and one digit make the last group, and the token
 * pattern wants exactly 36 characters.
 */
const uuid = (n: number) => `00000000-0000-4000-8000-00000000000${n}`;
/**
 * Two channels that both read "#gizli-kanal" in the text, so their names alone can't tell which
 * token is meant.
 */
const [A, B] = [`<#${uuid(1)}>`, `<#${uuid(2)}>`];
const GONE = `<@&${uuid(3)}>`;
const CAT = `<:kedi:${'0'.repeat(32)}>`;

// Columns: title, stored content, the part of the shown text to replace, its replacement, the
// content expected. In the second row the shown text shrinks from 29 to 16 characters. The shared
// start is 2 and the shared end 14, so the second name, at 17, moves by -13 to 4 and keeps its
// token `B`. The first lies in the changed part, isn't found before 4, and goes.
test.each([
  ['a word before', `${A} ve ${B}`, '#gizli-kanal ve', 'bak #gizli-kanal ve', `bak ${A} ve ${B}`],
  ['the first of two alike goes', `x ${A} y ${B}`, 'x #gizli-kanal ', 'x ', `x y ${B}`],
  ['between them', `${A} ${B}`, ' ', ' yok ', `${A} yok ${B}`],
  ['a name written on', `${GONE} gel`, 'rol', 'roller', '@silinmiş roller gel'],
  ['all but a name', `eski ${GONE}, ${CAT}x`, 'eski @silinmiş rol, ', '@silinmiş rol! ', `${GONE}! ${CAT}x`],
])('tokens stay where their names do: %s', (_, content, part, instead, expected) => {
  const original = editableText(content, 'kanal');
  // A text nobody touched has to give back the very same tokens.
  expect(withTokens(original, original.text)).toBe(content);
  // `replace` with a string changes the first occurrence only, which is what the second row relies
  // on.
  expect(withTokens(original, original.text.replace(part, instead))).toBe(expected);
});

let chat: Chat;

/**
 * Resolves once the server has answered; the row may appear later.
 */
const say = async (content: string) =>
  (await as(chat.me.token, `POST /api/channels/${chat.channel.id}/messages`, { content })) as Message;
/**
 * Expects the channel's messages to be loaded and throws if they aren't.
 */
const stored = (id: string) =>
  ClientStore.getState().messages[chat.channel.id]!.items.find((message) => message.id === id)!;
const row = (id: string) => document.querySelector<HTMLElement>(`[data-mid="${id}"]`)!;
const press = (keys: string) => userEvent.keyboard(keys);

// The chat has to be open before rendering, since the page reads its channel. The fixed height
// gives the list an end to scroll to.
beforeEach(async () => {
  chat = await openChat();
  await page.viewport(1000, 700);
  render(
    <div style={{ display: 'flex', flexDirection: 'column', height: 680 }}>
      <PinsButton channelId={chat.channel.id} canPin />
      <MessageList channel={chat.channel} />
      <ToastHost />
    </div>,
  );
});
// A question opened by one test, such as the one about deleting, stays in the store after
// unmounting and would otherwise carry over into the next.
afterEach(async () => {
  cleanup();
  uiStore.getState().closeConfirm();
  await leaveChat();
});

test('editing changes what was changed, and only that', async () => {
  const edit = vi.spyOn(restApi, 'editMessage');
  const { id } = await say(`${A} ${GONE} selam`);
  await vi.waitUntil(() => row(id));
  const open = async () => {
    composerStore.getState().setEditing(id);
    return screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Mesajı düzenle' });
  };

  // The editor shows names, not tokens, even for a channel and a role that can't be looked up.
  expect((await open()).value).toBe('#gizli-kanal @silinmiş rol selam');
  await press('{Enter}');
  expect(composerStore.getState().editing).toBeNull();
  await open();
  await press(' !{Escape}');
  // Covers both ways out: Enter on an unchanged text, and Escape after typing. Neither sends a
  // request.
  expect(edit).not.toHaveBeenCalled();
  // Nobody is in the row any more.
  await vi.waitUntil(() => !screen.queryByRole('button', { name: 'Diğer' }));

  // An emptied field is refused with a message and the editor stays open, so the same field serves
  // for the next tries.
  const field = await open();
  await userEvent.clear(field);
  await press('{Enter}');
  await screen.findByText(/^Mesaj boş olamaz/);
  // Only the first request fails, so the later Enter gets through.
  await makeTrouble(chat.me, { on: `PATCH /api/messages/${id}`, status: 503, times: 1 });
  await userEvent.fill(field, 'selam');
  await press('{Enter}');
  // Who has to try again goes on typing.
  await vi.waitUntil(() => edit.mock.settledResults.length === 1 && !field.readOnly);
  expect(document.activeElement).toBe(field);
  await userEvent.fill(field, '#gizli-kanal selam #genel');
  const { channels } = ClientStore.getState().details[chat.channel.server_id]!;
  await press('{Enter}');
  await vi.waitUntil(() => composerStore.getState().editing === null);
  const general = channels.find(({ name }) => name === 'genel')!;
  // Three things in one result: the hidden channel keeps its old token, the role whose name was
  // deleted is gone, and the newly typed "#genel" has become a token.
  expect(stored(id).content).toBe(`${A} selam <#${general.id}>`);
});

test('a late answer to an edit takes nothing back that came in the meantime', async () => {
  const { id } = await say('selam');
  await vi.waitUntil(() => row(id));
  composerStore.getState().setEditing(id);
  await userEvent.fill(await screen.findByRole('textbox', { name: 'Mesajı düzenle' }), 'merhaba');
  // Set up before Enter, so that the edit is held and the reaction can arrive ahead of its answer.
  const answer = await makeTrouble(chat.me, { on: `PATCH /api/messages/${id}`, hold: true });
  await press('{Enter}');
  await answer.met();
  await as(chat.me.token, `PUT /api/messages/${id}/reactions/👍`);
  await vi.waitUntil(() => stored(id).reactions?.length);
  await answer.end();
  await vi.waitUntil(() => composerStore.getState().editing === null);
  // The held answer was made without regard to the reaction here; putting it in place of the whole
  // stored message could lose the 👍.
  expect(stored(id)).toMatchObject({ content: 'merhaba', reactions: [{ emoji: '👍' }] });
});

test('what was typed into an editor is still there when its channel is opened again', async () => {
  const { id } = await say('selam');
  await vi.waitUntil(() => row(id));
  composerStore.getState().setEditing(id);
  const field = () => screen.findByRole<HTMLTextAreaElement>('textbox', { name: 'Mesajı düzenle' });
  await userEvent.fill(await field(), 'merhaba');
  // Unmounting stands in for leaving the channel. Component state dies with it, so the draft has
  // to be kept elsewhere.
  cleanup();
  render(<MessageList channel={chat.channel} />);
  expect((await field()).value).toBe('merhaba');
});

test('the tools are there only for the row that is visited', async () => {
  const [first, second] = [await say('bir'), await say('iki')];
  await vi.waitUntil(() => row(second.id));
  expect(screen.queryByRole('button', { name: 'Diğer' })).toBeNull();
  await userEvent.hover(row(first.id));
  await userEvent.hover(row(second.id));
  // `getByRole` throws on more than one match, so this also shows that the first row has lost its
  // tools.
  await vi.waitFor(() =>
    expect(row(second.id).contains(screen.getByRole('button', { name: 'Diğer' }))).toBe(true),
  );

  fireEvent.click(screen.getByRole('button', { name: 'Mesajı sil' }));
  expect(uiStore.getState().confirm?.title).toBe('Mesaj silinsin mi?');
  // The plain click before this only opened the question and left the message alone; with Shift
  // the message goes without an answer to it.
  fireEvent.click(screen.getByRole('button', { name: 'Mesajı sil' }), { shiftKey: true });
  await vi.waitUntil(() => !row(second.id));
});

test('a finger brings the tools too, and presses none of them with it: nothing hovers after it', async () => {
  const { id } = await say('bir');
  await vi.waitUntil(() => row(id));
  // What a tap leaves behind: the pointer enters and is gone again, yet the tools have to stay.
  fireEvent.pointerOver(row(id), { pointerType: 'touch' });
  fireEvent.pointerOut(row(id), { pointerType: 'touch' });
  const reply = await within(row(id)).findByRole('button', { name: 'Yanıtla' });
  // At the upper end of the list they lie under the finger, and the browser gives them its click.
  const answered = () => composerStore.getState().replyTo[chat.channel.id]?.id;
  // `detail: 1` is what a browser reports for a single press. No pointer went down on the button
  // before it, unlike with the `userEvent.click` below, so it mustn't count as a reply.
  fireEvent.click(reply, { detail: 1 });
  expect(answered()).toBeUndefined();
  await userEvent.click(reply);
  expect(answered()).toBe(id);
});

test('the keyboard gets to the tools of every message, also of one without a header', async () => {
  const [first, second] = [await say('bir'), await say('iki')];
  await vi.waitUntil(() => row(second.id));
  // The second message follows the first closely and has no byline of its own, so the row itself
  // has to take the focus.
  expect(row(second.id).querySelector('.byline')).toBeNull();
  const hasTools = (id: string) => within(row(id)).queryByRole('button', { name: 'Diğer' }) !== null;
  screen.getByRole('button', { name: 'Sabitlenmiş mesajlar' }).focus();
  // Doesn't depend on how many stops lie between; if the row can't be reached, the test runs into
  // its timeout.
  while (document.activeElement !== row(second.id)) await press('{Tab}');
  expect(hasTools(second.id)).toBe(true);
  await press('{ArrowUp}');
  expect(document.activeElement).toBe(row(first.id));
  expect(hasTools(first.id)).toBe(true);
  await press('{Tab}');
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Tepki ekle');

  // They stay while the keys are in what was opened from them, and get the focus back.
  const more = screen.getByRole('button', { name: 'Diğer' });
  more.focus();
  await press('{Enter}');
  await vi.waitUntil(() => document.activeElement?.closest('[role="menu"]'));
  await press('{Escape}');
  await vi.waitFor(() => expect(document.activeElement).toBe(more));
  // Focus outside the row and its menu is what finally takes the tools away.
  screen.getByRole('button', { name: 'Sabitlenmiş mesajlar' }).focus();
  await vi.waitUntil(() => !hasTools(first.id));
});

test('the menu copies the selection of this message, or else its text', async () => {
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  const [first, second] = [await say('bir elma'), await say(`iki armut ${GONE}`)];
  await vi.waitUntil(() => row(second.id));
  const text = screen.getByText('bir elma').firstChild!;
  // Characters 4 up to 8 of "bir elma" are "elma".
  getSelection()!.setBaseAndExtent(text, 4, text, 8);

  fireEvent.contextMenu(row(first.id).querySelector('.markdown')!);
  await userEvent.click(screen.getByRole('menuitem', { name: 'Seçimi kopyala' }));
  expect(write).toHaveBeenLastCalledWith('elma');
  // The selection lies in the other message, so this menu offers the whole text, with the role's
  // name in place of its token.
  fireEvent.contextMenu(row(second.id).querySelector('.markdown')!);
  await userEvent.click(screen.getByRole('menuitem', { name: 'Metni kopyala' }));
  expect(write).toHaveBeenLastCalledWith('iki armut @silinmiş rol');
});

test('pins are asked for with every opening, and can be taken down there', async () => {
  const { id } = await say('önemli');
  await as(chat.me.token, `PUT /api/messages/${id}/pin`);
  const button = screen.getByRole('button', { name: 'Sabitlenmiş mesajlar' });
  await userEvent.click(button);
  await vi.waitFor(() => expect(screen.getByRole('dialog').textContent).toContain('önemli'));
  const { right } = screen.getByRole('dialog').getBoundingClientRect();
  // The viewport is 1000 wide, so at least 8 pixels stay free at the right.
  expect(right).toBeLessThanOrEqual(992);
  fireEvent.click(screen.getByRole('button', { name: 'Sabitlemeyi kaldır' }));
  await screen.findByText('Henüz sabitlenen yok');
  // The list empties at once, but the stored message changes later, so this is waited for
  // separately.
  await vi.waitUntil(() => !stored(id).pinned);

  await press('{Escape}');
  await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  // Only a second request can fail here: a list kept from the first opening would show no error
  // and leave the dialog open.
  vi.spyOn(restApi, 'pins').mockRejectedValue(new Error());
  await userEvent.click(button);
  await screen.findByText('Sabitlenmiş mesajlar alınamadı.');
  await vi.waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('my new message has its tools when the pointer already rests where it appears', async () => {
  // One after the other, to keep the order; forty rows are more than the list's height holds, so
  // new ones appear at its lower end.
  for (let n = 0; n < 40; n++) await say(`${n}`);
  await userEvent.hover(await screen.findByText('39'));
  // It is on its way for as long as the browser needs to see the pointer on it.
  await slowDownGateway(chat.me, 60_000);
  // Holds back the answer to sending, so the message is still under way while the pointer comes to
  // rest on it.
  const answer = await makeTrouble(chat.me, { on: 'POST /api/channels', hold: true, times: 1 });
  queueMessage({ channelId: chat.channel.id, content: 'yeni' });
  const mine = () => screen.getByText('yeni').closest('article')!;
  await vi.waitFor(() => expect(mine().matches(':hover')).toBe(true));
  await answer.end();
  // The pointer hasn't moved since the hover above, so no new movement can be what brings the
  // toolbar.
  await vi.waitFor(() => expect(mine().querySelector('.message-toolbar')).not.toBeNull());
});
