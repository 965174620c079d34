/*
 * Tests the message row as it is drawn: foreign text, replies, marking as unread and GIF
 * addresses, along with the helpers that recognise such an address and pick a greeting. Nearly
 * every test goes through show, which renders one row from default fields and hands back its
 * article. Spies stand in for the store's and the server's calls, and shared state that a test
 * changes is put back by that test.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { Attachment, Message, User } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { loadWhatIsNeededSoon } from '../../core/load-soon.ts';
import { addBlocked, removeBlocked } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { message as anyMessage } from '../../core/store/records-for-tests.ts';
import { prefsStore } from '../../core/stores/index.ts';
import { isGifUrl } from '../embeds/addresses.ts';
import type { PendingMessage } from '../outbox/outbox-store.ts';
import { MessageRow, type MessageRowProps } from './MessageRow.tsx';
import { pickJoinText } from './pick-join-text.ts';

// Awaited at the top level, so no test begins before this loading is done.
await loadWhatIsNeededSoon();

afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
});

/**
 * One name serves as id, username and display name, so removeBlocked('kem') below finds the person
 * by the same word.
 */
const person = (name: string) =>
  ({ id: name, username: name, display_name: name, avatar_color: '#7c8cff' }) as User;

/**
 * The given fields come last and so win over the defaults. Each call builds a new but equal
 * message.
 */
const message = (fields: Partial<Message> = {}): Message =>
  anyMessage('m1', {
    channel_id: 'c1',
    author: person('ece'),
    content: 'Merhaba',
    created_at: '2025-01-31T09:05:00.000Z',
    ...fields,
  });

/**
 * getByRole fails if it finds two articles, so a test that shows a second row has to call cleanup
 * first.
 */
const show = (fields: Partial<Message> = {}, props: Partial<MessageRowProps> = {}) => {
  render(
    <MessageRow
      message={message(fields)}
      isGrouped={false}
      compact={false}
      embeds
      mention={false}
      mine={false}
      canPin={false}
      canDelete={false}
      {...props}
    />,
  );
  return screen.getByRole('article');
};

// The markup is there four times, as name and as content of both the message and the one it
// answers. Splitting at four places gives five pieces; a name or text that was dropped or repeated
// would change the number.
test.each([false, true])('names and texts of people are text, never markup (compact: %s)', (compact) => {
  const markup = '<img src=x onerror=alert(1)>';
  const reply_to = { id: 'm0', author: person(markup), content: markup, has_attachments: false };
  const row = show({ author: person(markup), content: markup, reply_to_id: 'm0', reply_to }, { compact });
  expect(row.querySelector('img')).toBeNull();
  expect(row.textContent!.split(markup)).toHaveLength(5);
});

// In the second case reply_to_id is still set while reply_to is null, which is how a deleted
// original looks. The block is lifted first because it lives outside the row and would outlast
// cleanup.
test('what is answered may be gone, or written by somebody whom I blocked', () => {
  const reply_to = { id: 'm0', author: person('kem'), content: 'kaba söz', has_attachments: false };
  addBlocked({ user: person('kem'), since: '' });
  expect(show({ reply_to_id: 'm0', reply_to }).textContent).toMatch(/^Engellenen bir mesaj/);
  removeBlocked('kem');
  cleanup();
  expect(show({ reply_to_id: 'm0', reply_to: null }).textContent).toMatch(/^Orijinal mesaj silindi/);
});

test('Alt and a click mark unread from here, in place of what was clicked; not on a message on its way', async () => {
  const markUnread = vi.spyOn(ClientStore.getState(), 'markUnread').mockResolvedValue();
  const clicked = vi.fn();
  // The body lies outside React's container. It hears the click only if the row's capture handler
  // didn't stop it, so this shows that nothing further up reacts either.
  document.body.addEventListener('click', clicked, { once: true });
  show();
  fireEvent.click(screen.getByText('ece'), { altKey: true });
  // The arguments are compared by value, so a freshly built message will do.
  expect(markUnread).toHaveBeenCalledWith(message());
  expect(clicked).not.toHaveBeenCalled();

  // React hands on the clicks in a dialog to what the dialog was opened from.
  const picture = { id: 'a', filename: 'a.png', content_type: 'image/png', url: '/a' } as Attachment;
  cleanup();
  show({ attachments: [picture] });
  fireEvent.click(screen.getByRole('button', { name: 'a.png resmini büyüt' }));
  // The dialog isn't inside the article in the page, but it is in React's tree, so the row's
  // capture handler does run. isOnRow has to turn the click down, and the count stays at one.
  fireEvent.click(await screen.findByRole('dialog'), { altKey: true });
  expect(markUnread).toHaveBeenCalledTimes(1);

  cleanup();
  show({ id: 'pending:1' }, { pending: { status: 'sending' } as PendingMessage });
  fireEvent.click(screen.getByText('ece'), { altKey: true });
  expect(markUnread).toHaveBeenCalledTimes(1);
  // fireEvent returns false when a handler prevented the default. True means that a pending row
  // leaves the browser's own menu alone.
  expect(fireEvent.contextMenu(screen.getByText('Merhaba'))).toBe(true);
});

// Capitals and spaces around the address don't matter. Plain http does, as do a host that merely
// begins like a known one and a word after the address.
test.each([
  ['https://media1.giphy.com/media/x/giphy.gif', true],
  [' HTTPS://static.klipy.com/a.gif ', true],
  ['http://media.tenor.com/a.gif', false],
  ['https://media.tenor.com.evil.example/a.gif', false],
  ['https://media.tenor.com/a.gif bak', false],
])('%s is the address of a GIF: %s', (text, expected) => {
  expect(isGifUrl(text)).toBe(expected);
});

test('the address of a GIF shows only when the GIF doesn’t', async () => {
  const ask = vi.spyOn(restApi, 'linkEmbed').mockRejectedValue(new ApiError('x', 'Olmadı', 404));
  const [lost, found] = ['https://media.tenor.com/yok.gif', 'https://media.tenor.com/kedi.gif'];
  show({ content: lost });
  // Checked before the answer can be there: the address stays hidden while the GIF is being looked
  // up, and appears only once the lookup has failed.
  expect(screen.queryByText(lost)).toBeNull();
  await screen.findByText(lost);
  cleanup();
  ask.mockResolvedValue({ kind: 'image', url: found, image: 'data:,' });
  show({ content: found });
  await screen.findByRole('link', { name: 'GIF görselini aç' });
  expect(screen.queryByText(found)).toBeNull();
  // The row is still mounted and must be drawn again when the setting changes, hence act. With
  // embeds off no GIF is shown, so its address has to come back.
  act(() => prefsStore.getState().set({ linkEmbeds: false }));
  expect(screen.queryByText(found)).not.toBeNull();
  // Restoring the mocks doesn't reset this store, and a later test would otherwise run without
  // embeds.
  prefsStore.getState().set({ linkEmbeds: true });
});

test('a new member is greeted alike on every computer', () => {
  // Fixed ids with their exact sentences pin the choice down. A random pick would fail here, and
  // so may a change to the number or order of the sentences.
  expect(pickJoinText('a')).toBe('geldi. Kahveler benden ☕');
  expect(pickJoinText('abc')).toBe('sunucuya katıldı. İyi eğlenceler!');
});
