/*
 * Checks how a window of loaded messages changes when a page is added, when it is opened around a
 * message and when a new message arrives. The functions take a window and return the next one, so
 * no store or server is needed. Most cases compare the ends, the length and the flags for what
 * lies beyond, which shows that the list stays bounded without hiding that something was cut off.
 */
import { expect, test } from 'vitest';
import type { Message } from '../../../domain/records.ts';
import { addNewMessage, addPage, EMPTY_MESSAGE_WINDOW, windowAround } from './message-windows.ts';
import { message, messages } from './records-for-tests.ts';
import type { MessageWindow } from './types.ts';

const loaded = (items: Message[], fields: Partial<MessageWindow> = {}): MessageWindow => ({
  ...EMPTY_MESSAGE_WINDOW,
  loaded: true,
  items,
  ...fields,
});
/** First and last message, how many, and what lies beyond. */
const extent = ({ items, hasMore, hasNewer, unseen }: MessageWindow) => [
  items[0]?.id,
  items.at(-1)?.id,
  items.length,
  hasMore,
  hasNewer,
  unseen,
];

// In the first row 50 older messages join 180, which makes 230; the list is cut to 200, so 201 to
// 230 drop out and hasNewer turns true. A page of 50 means there may be more, one of 20 or 10 is
// the end.
test.each([
  [
    'older pages push the newest out',
    'older',
    messages(51, 230),
    messages(1, 50),
    ['1', '200', 200, true, true, 0],
  ],
  [
    'a short page is the beginning',
    'older',
    messages(21, 40),
    messages(1, 20),
    ['1', '40', 40, false, false, 0],
  ],
  [
    'newer pages push the oldest out',
    'newer',
    messages(1, 180),
    messages(181, 230),
    ['31', '230', 200, true, true, 0],
  ],
  [
    'a short page reaches the present',
    'newer',
    messages(1, 50),
    messages(51, 60),
    ['1', '60', 60, false, false, 0],
  ],
  [
    'the newest page begins afresh',
    'latest',
    messages(1, 60),
    messages(101, 150),
    ['101', '150', 50, true, false, 0],
  ],
] as const)('%s', (_, mode, before, page, expected) => {
  const hasNewer = mode === 'newer';
  // hasMore starts as false, so a true in the result comes from addPage() itself.
  const window = loaded([...before], { loading: mode, hasMore: false, hasNewer });
  const after = addPage(window, mode, page);
  expect(extent(after)).toEqual(expected);
  expect(after.loading).toBe(false);
});

test.each([
  ['loaded again under somebody who reads further up', false, 2],
  ['reached from the history', true, 0],
])('the newest page %s', (_, hasNewer, unseen) => {
  const window = loaded(messages(1, 60), { unseen: 2, hasNewer });
  expect(addPage(window, 'latest', messages(11, 60)).unseen).toBe(unseen);
});

test('a page takes up what happened while it was on its way', () => {
  // Message 50 is in the page as well and must not appear twice; 51 is new, 49 was edited and 48
  // deleted. The last three are therefore 49, 50 and 51.
  const frames = [
    { t: 'message_create', d: message(50) },
    { t: 'message_create', d: message(51) },
    { t: 'message_update', d: message(49, { content: 'düzeltildi' }) },
    { t: 'message_delete', d: { id: '48', channel_id: 'genel' } },
  ] as const;
  const { items } = addPage(EMPTY_MESSAGE_WINDOW, 'latest', messages(1, 50), frames);
  expect(items.slice(-3).map(({ content }) => content)).toEqual(['düzeltildi', 'mesaj 50', 'mesaj 51']);
  // In the middle of the history a new message would leave a gap.
  expect(windowAround(messages(1, 50), '10', frames)?.items.at(-1)?.id).toBe('50');
});

// Message 11 has ten before it and 39 after: the few before are the beginning, the many after mean
// more. Message 40 is the reverse, and 99 isn't in the page.
test.each([
  ['11', [false, true]],
  ['40', [true, false]],
  ['99', undefined],
])('around message %s', (id, beyond) => {
  const window = windowAround(messages(1, 50), id);
  expect(window && [window.hasMore, window.hasNewer]).toEqual(beyond);
});

// At the bottom 200 messages and one more lose the oldest, so the list starts at 2. Further up
// nothing is cut under the reader: 250 grow to 251, but at 300 the message is only counted and
// hasNewer is set.
test.each([
  ['at the bottom it joins the list', messages(1, 200), {}, {}, ['2', '999', 200, true, false, 0]],
  [
    'further up it is counted too',
    messages(1, 250),
    {},
    { scrolledUp: true },
    ['1', '999', 251, false, false, 1],
  ],
  [
    'the list does not grow for ever',
    messages(1, 300),
    {},
    { scrolledUp: true },
    ['1', '300', 300, false, true, 1],
  ],
  [
    'in the history it is only counted',
    messages(1, 50),
    { hasNewer: true },
    {},
    ['1', '50', 50, false, true, 1],
  ],
  [
    'my own ends the counting',
    messages(1, 50),
    { unseen: 3 },
    { mine: true, scrolledUp: true },
    ['1', '999', 51, false, false, 0],
  ],
  ['it comes once', [message(999)], {}, {}, ['999', '999', 1, false, false, 0]],
])('a new message: %s', (_, items, fields, facts, expected) => {
  const window = loaded(items, { hasMore: false, ...fields });
  const after = addNewMessage(window, message(999), { mine: false, scrolledUp: false, ...facts });
  expect(extent(after)).toEqual(expected);
});
