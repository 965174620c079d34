/** What a new message marks, sounds and shows. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type NewMessage, SERVER_MARK } from '../../../domain/frames.ts';
import { showDesktopNotice } from '../notices/desktop-notices.ts';
import { notifyStore } from '../notices/index.ts';
import { playNotificationSound } from '../notices/notification-sounds.ts';
import { addBlocked, removeBlocked } from '../people/index.ts';
import { beginWay, coverStore } from '../stores/index.ts';
import { voiceSessionStore } from '../voice/voice-session-store.ts';
import { emptyAccount } from './client-store.ts';
import { ClientStore, EMPTY_MESSAGE_WINDOW, setChannelAtBottom } from './index.ts';
import { newestMessageId } from './mark-log.ts';
import { atTheTable, dm, message, messages, user } from './records-for-tests.ts';

// Both are replaced so that their calls can be looked at; the other exports of the desktop notices
// stay real.
vi.mock('../notices/notification-sounds.ts', () => ({ playNotificationSound: vi.fn() }));
vi.mock(import('../notices/desktop-notices.ts'), async (original) => ({
  ...(await original()),
  showDesktopNotice: vi.fn(),
}));

const state = () => ClientStore.getState();
/**
 * Goes in through the handler as a frame does. The id is random, so no two arrivals pass for the
 * same message unless a test gives an id.
 */
const arrive = (fields: Partial<NewMessage>) =>
  state().handle({ t: 'message_create', d: message(crypto.randomUUID(), fields) });
/**
 * The arguments of all calls in one flat list: ['message', 'mention'] means two sounds, in that
 * order, and an empty list means silence.
 */
const sounds = () => vi.mocked(playNotificationSound).mock.calls.flat();

/**
 * The mock below reads this at each call, so a test can lose and regain the focus halfway.
 */
let hasFocus = true;
/**
 * Kept outside the hook because it has to grow from test to test.
 */
let now = Date.now();

beforeEach(() => {
  // Each test long after the one before, or its sound would be left out.
  vi.useFakeTimers({ now: (now += 60_000) });
  vi.spyOn(document, 'hasFocus').mockImplementation(() => hasFocus);
  vi.clearAllMocks();
  hasFocus = true;
  const loaded = { ...EMPTY_MESSAGE_WINDOW, loaded: true };
  // The windows of "genel" and "d1" count as loaded though they are empty. "medya" has none, and
  // so stands for a channel that was never opened.
  ClientStore.setState({ ...emptyAccount(), ...atTheTable(), messages: { genel: loaded, d1: loaded } });
});

// These stores live outside ClientStore, so the reset before each test doesn't reach them; what a
// row of a table prepares has to be put back here.
afterEach(() => {
  coverStore.setState({ covers: [] });
  setChannelAtBottom('genel', true);
  notifyStore.setState(notifyStore.getInitialState());
  voiceSessionStore.setState({ status: 'idle', channelId: null });
  removeBlocked('veli');
  // Must run while the timers are still fake, so that nothing left waiting by one test goes off in
  // another.
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
});

/** What a channel shows, and what was heard. */
const outcome = (channelId: string) => [
  Boolean(state().unread[channelId]),
  state().unreadCount[channelId] ?? 0,
  state().mentions[channelId] ?? 0,
  ...sounds(),
];

// The last column is what outcome() gives: unread, the count, the mentions, then the sounds.
// [true, 1, 1] is thus a mention counted in silence, and [true, 0, 0] a channel that is marked
// without a number.
test.each<[string, Partial<NewMessage>, () => void, unknown[]]>([
  ['in another channel it is unread', { channel_id: 'medya' }, () => {}, [true, 1, 0, 'message']],
  ['in the open channel it is read', {}, () => {}, [false, 0, 0]],
  [
    'so it is in the channel that stands in for one that is gone',
    {},
    () => ClientStore.setState({ lastChannel: { masa: 'yok' } }),
    [false, 0, 0],
  ],
  ['further up in the open channel it is unread', {}, () => setChannelAtBottom('genel', false), [true, 1, 0]],
  [
    'behind what lies over the open channel too, and heard',
    {},
    () => void beginWay(),
    [true, 1, 0, 'message'],
  ],
  ['a mention is counted', { channel_id: 'medya', content: 'hey @ALI!' }, () => {}, [true, 1, 1, 'mention']],
  [
    'so is a call of my role, also in a server that isn’t loaded',
    { channel_id: 'medya', calls_role: true },
    () => ClientStore.setState({ details: {} }),
    [true, 1, 1, 'mention'],
  ],
  [
    'a mention in a muted channel is counted in silence',
    { channel_id: 'medya', content: '@ali' },
    () => notifyStore.getState().muteChannel('medya', null),
    [true, 1, 1],
  ],
  [
    'whom I blocked marks the channel and nothing more',
    { channel_id: 'medya', content: '@ali' },
    () => addBlocked({ user: user('veli'), since: '' }),
    [true, 0, 0],
  ],
  [
    'the chat of a voice channel concerns those who are in it',
    { channel_id: 'oda' },
    () => {},
    [false, 0, 0],
  ],
  [
    'and I am',
    { channel_id: 'oda' },
    () => voiceSessionStore.setState({ status: 'connected', channelId: 'oda' }),
    [true, 1, 0, 'message'],
  ],
  ['or am mentioned', { channel_id: 'oda', content: '@ali gel' }, () => {}, [false, 0, 1, 'mention']],
  [
    'only mentions sound where only they are wanted',
    { channel_id: 'medya' },
    () => notifyStore.getState().setLevel('masa', 'mentions'),
    [true, 1, 0],
  ],
  [
    'a keyword is as good as a mention',
    { channel_id: 'medya', content: 'ÇAY hazır' },
    () => notifyStore.setState({ keywords: ['çay'], channelLevels: { medya: 'mentions' } }),
    [true, 1, 0, 'mention'],
  ],
  [
    'in do-not-disturb nothing sounds',
    { channel_id: 'medya', content: '@ali' },
    () => ClientStore.setState({ myPresence: { status: 'dnd', custom_status: null } }),
    [true, 1, 1],
  ],
])('a message: %s', (_, fields, prepare, expected) => {
  // Runs after the common reset and before the message, so a row changes just what it is about.
  prepare();
  arrive(fields);
  expect(outcome(fields.channel_id ?? 'genel')).toEqual(expected);
  // The window has the focus in every row, so even a message that sounds gives no desktop notice.
  expect(showDesktopNotice).not.toHaveBeenCalled();
});

test('screen readers hear who writes here and who means me elsewhere, and of a busy minute the names', () => {
  const region = document.querySelector('.sr-only[aria-live]')!;
  // Four seconds let the waiting lines be written to the region. It is emptied afterwards, so each
  // call returns only what was said since the one before.
  const heard = () => {
    vi.advanceTimersByTime(4000);
    const lines = [...region.children].map(({ textContent }) => textContent);
    region.replaceChildren();
    return lines;
  };
  // Throws away what earlier tests left to be said.
  heard();
  const ece = user('ece');
  arrive({ content: 'selam' });
  expect(heard()).toEqual(['Kaptan: selam']);
  // Not spoken: it is in a channel that isn't open and doesn't mention me. Only the next one is
  // heard, with its place in front.
  arrive({ content: 'kimse var mı', channel_id: 'medya' });
  arrive({ content: '@ali gel', channel_id: 'medya' });
  expect(heard()).toEqual(['masa › #medya, Kaptan: @ali gel']);
  // The first message is spoken in full and the rest are summed up. After the first from "veli"
  // come ece, veli, ece, ali and ece; "ali" is me and isn't said, which leaves four messages by
  // two people.
  for (const author of [user('veli'), ece, user('veli'), ece, user('ali'), ece]) {
    arrive({ author, content: 'ben de' });
  }
  expect(heard()).toEqual(['Kaptan: ben de', '4 yeni mesaj: ece, Kaptan']);
});

test('what I send on into a channel or conversation takes no mark away, what I write there does', () => {
  ClientStore.setState({ dms: { d1: dm('d1') } });
  // The three marks of the server channel without the sounds, then the unread count of the
  // conversation, to check both kinds in one go.
  const marks = () => [...outcome('medya').slice(0, 3), state().dms.d1!.unread];
  const both = (fields: Partial<NewMessage>) =>
    ['medya', 'd1'].forEach((channel_id) => arrive({ channel_id, ...fields }));
  both({ content: '@ali' });
  // My own but sent on: it neither adds to the count of one nor clears it.
  both({ author: user('ali'), sent_on: true });
  expect(marks()).toEqual([true, 1, 1, 1]);
  // The same author without sent_on counts as writing there, and this clears both.
  both({ author: user('ali') });
  expect(marks()).toEqual([false, 0, 0, 0]);
});

test('the newest message is known of channels that were never opened', () => {
  // No window is loaded for "medya", so the id has to come from the log of marks, which
  // newestMessageId asks before the channel itself.
  arrive({ id: 'son', channel_id: 'medya' });
  expect(newestMessageId('medya')).toBe('son');
});

test('what I write elsewhere is read, also where no messages are loaded', () => {
  arrive({ id: 'benim', channel_id: 'medya', author: user('ali') });
  expect(state().readStates.medya).toBe('benim');
});

test('a notice for somebody who is elsewhere names the place and the person', () => {
  // Without the focus even the open channel counts as not seen, so the message is marked unread
  // and told of.
  hasFocus = false;
  arrive({ content: '<#medya> hazır' });
  expect(vi.mocked(showDesktopNotice).mock.calls[0]![0]).toMatchObject({
    key: 'genel',
    title: 'masa › #genel',
    authorName: 'Kaptan',
    showAuthor: true,
  });
  // Coming back reads what is open.
  expect(state().unread).toEqual({ genel: true });
  hasFocus = true;
  // The mock alone tells nobody of the change; the event is what sets off the reading.
  window.dispatchEvent(new Event('focus'));
  expect(state().unread).toEqual({});
});

test('a mention sounds after a message, a message not after a mention', () => {
  const heard = (first: string, second: string) => {
    vi.clearAllMocks();
    // Five seconds keep one pair of messages from silencing the next, while the two of a pair are
    // only half a second apart.
    vi.advanceTimersByTime(5000);
    arrive({ channel_id: 'medya', content: first });
    vi.advanceTimersByTime(500);
    arrive({ channel_id: 'medya', content: second });
    return sounds();
  };
  expect(heard('@ali', '@ali')).toEqual(['mention']);
  // The second sound is left out unless it is the more important one: only a mention that follows
  // a plain message is heard as well.
  expect(heard('@ali', 'selam')).toEqual(['mention']);
  expect(heard('selam', '@ali')).toEqual(['message', 'mention']);
});

// The last column is the unread count of the conversation, then the sounds: [1, 'dm'] is counted
// and heard, [1] only counted.
test.each<[string, Partial<NewMessage>, () => void, unknown[]]>([
  ['it is counted and heard', {}, () => {}, [1, 'dm']],
  ['whom I blocked is neither', {}, () => addBlocked({ user: user('veli'), since: '' }), [0]],
  ['my own, from another device, reads it', { author: user('ali') }, () => {}, [0]],
  [
    'a stranger’s request makes no sound',
    {},
    () => ClientStore.setState({ dms: { d1: dm('d1', { request: true }) } }),
    [1],
  ],
  [
    'it is read where it is open',
    {},
    () => ClientStore.setState({ currentServerId: null, homeView: 'd1' }),
    [0],
  ],
])('a direct message: %s', (_, fields, prepare, expected) => {
  // Set before prepare(), so that a row can put another conversation in its place, as the one with
  // the request does.
  ClientStore.setState({ dms: { d1: dm('d1') } });
  prepare();
  arrive({ channel_id: 'd1', ...fields });
  expect([state().dms.d1?.unread, ...sounds()]).toEqual(expected);
});

test('quick reads are acknowledged once, with the last message, and again when that was lost', async () => {
  const done = new Response(null, { status: 204, headers: { [SERVER_MARK]: '1' } });
  const fetched = vi.spyOn(window, 'fetch').mockResolvedValue(done);
  // Only the first request fails, in the way fetch does when the network is gone; later ones get
  // the answer above.
  fetched.mockRejectedValueOnce(new TypeError());
  const window1 = {
    items: messages(1, 2),
    loaded: true,
    loading: false,
    hasMore: false,
    hasNewer: false,
  } as const;
  ClientStore.setState({ messages: { genel: { ...window1, unseen: 0, error: false } } });
  // This reads up to message 2. Messages 3 and 4 then arrive in the open channel and are read at
  // once, so three reads fall into the same moment.
  state().markRead('genel');
  arrive({ id: '3', created_at: message(3).created_at });
  arrive({ id: '4', created_at: message(4).created_at });
  // One millisecond short of the 700 that an acknowledgement waits for further reads.
  vi.advanceTimersByTime(699);
  expect(fetched).not.toHaveBeenCalled();
  const sent = () => fetched.mock.calls.map(([, options]) => options?.body);
  // The async form also lets promises settle between timers, which the failed request needs before
  // a new attempt can be planned.
  await vi.advanceTimersByTimeAsync(1);
  expect(sent()).toEqual(['{"message_id":"4"}']);
  await vi.advanceTimersByTimeAsync(60_000);
  // One repetition with the same message and no third request: the second one succeeded.
  expect(sent()).toEqual(['{"message_id":"4"}', '{"message_id":"4"}']);
});

test('a call rings for half a minute, unless I am in it already', () => {
  const ring = () => state().handle({ t: 'call_ring', d: { channel_id: 'd1', from: user('veli') } });
  ring();
  expect(state().incomingCall?.channelId).toBe('d1');
  vi.advanceTimersByTime(30_000);
  expect(state().incomingCall).toBeNull();
  ClientStore.setState({ voiceStates: { 'dm:ali': { channel_id: 'd1' } as never } });
  ring();
  expect(state().incomingCall).toBeNull();
});

test('a timeout ends by itself, however far away its end is', () => {
  // Forty days are 3,456,000,000 ms. A browser timer holds at most 2,147,483,647 ms, about 24.8
  // days, and fires at once when given more, so a single timeout would end this far too early.
  const end = new Date(Date.now() + 40 * 86_400_000).toISOString();
  const until = () => state().details.masa?.members[1]?.timeout_until;
  state().handle({
    t: 'member_update',
    d: { server_id: 'masa', user_id: 'veli', roles: [], timeout_until: end },
  });
  // Beyond the limit of one timer but still a day before the end, so nothing may have changed.
  vi.advanceTimersByTime(39 * 86_400_000);
  expect(until()).toBe(end);
  // The last day, with a quarter of a second to spare for the timer.
  vi.advanceTimersByTime(86_400_000 + 250);
  expect(until()).toBeNull();
});
