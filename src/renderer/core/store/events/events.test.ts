/*
 * Checks what single frames do to the state, without a connection and without the effects. `after`
 * looks up the step by the frame's name, runs it on a state made of `base` and the fields of the
 * test, and merges what it returns, much as the store does. The tests then compare just the fields
 * that matter to them. The signed-in user is "ali", and "veli" is mostly the other person.
 */
import { expect, test } from 'vitest';
import type { GatewayFrame } from '../../../../domain/frames.ts';
import { ClientStore } from '../index.ts';
import { EMPTY_MESSAGE_WINDOW } from '../message-windows.ts';
import { atTheTable, channel, dm, member, message, server, user, voiceState } from '../records-for-tests.ts';
import type { ClientState } from '../types.ts';
import { steps } from './index.ts';
import { withoutServers } from './servers.ts';

/**
 * Shared by the tests, which put their own maps over it through `fields`.
 */
const base: ClientState = { ...ClientStore.getInitialState(), ...atTheTable() };
/**
 * Fields replace whole maps of `base` and are not merged into them: passing `messages` leaves only
 * the windows named there.
 */
const after = (frame: GatewayFrame, fields: Partial<ClientState> = {}): ClientState => {
  const before = { ...base, ...fields };
  // A step that returns undefined, or a name without a step, spreads to nothing and leaves the
  // state from before.
  return { ...before, ...steps.get(frame.t)?.(before, frame.d) };
};

/**
 * A count of 0 stands for no chip at all, hence the empty list.
 */
const reacted = (count: number, me: boolean) => (count ? [{ emoji: '👍', count, me }] : []);

// The `me` flag decides whether my own reaction still counts. With 2 and `me` set, adding mine
// leaves 2 while veli's makes 3; taking mine back without the flag leaves 1.
test.each([
  ['the first makes the chip', 'reaction_add', 'veli', reacted(0, false), reacted(1, false)],
  ['mine counts once, shown before or not', 'reaction_add', 'ali', reacted(2, true), reacted(2, true)],
  ['others count always', 'reaction_add', 'veli', reacted(2, true), reacted(3, true)],
  ['the last takes the chip away', 'reaction_remove', 'ali', reacted(1, true), reacted(0, false)],
  ['mine is taken back once', 'reaction_remove', 'ali', reacted(1, false), reacted(1, false)],
] as const)('reactions: %s', (_, t, user_id, reactions, expected) => {
  const window = { ...EMPTY_MESSAGE_WINDOW, loaded: true, items: [message(1, { reactions })] };
  const frame = { t, d: { channel_id: 'genel', message_id: '1', emoji: '👍', user_id } };
  expect(after(frame, { messages: { genel: window } }).messages.genel?.items[0]?.reactions).toEqual(expected);
});

test('a reaction that tells the new count may come twice', () => {
  const window = { ...EMPTY_MESSAGE_WINDOW, items: [message(1, { reactions: reacted(2, false) })] };
  const d = { channel_id: 'genel', message_id: '1', emoji: '👍', user_id: 'veli', count: 2 };
  const { messages } = after({ t: 'reaction_add', d }, { messages: { genel: window } });
  // `toBe` asks for the very same window: an equal copy would make views draw again for nothing.
  expect(messages.genel).toBe(window);
});

// The frame goes to everybody and can't say what is mine. So the count of 2 comes from the frame
// and `me` from the message that was there.
test('a message made anew for everybody keeps what I reacted with', () => {
  const items = [message(1, { reactions: reacted(1, true) })];
  const frame = {
    t: 'message_update',
    d: message(1, { content: 'yeni', reactions: reacted(2, false) }),
  } as const;
  const { messages } = after(frame, { messages: { genel: { ...EMPTY_MESSAGE_WINDOW, items } } });
  expect(messages.genel?.items).toEqual([message(1, { content: 'yeni', reactions: reacted(2, true) })]);
});

test('the answers to a message show what has become of it', () => {
  const reply_to = { id: '1', author: user('veli'), content: 'mesaj 1', has_attachments: false };
  const items = [message(1), message(2, { reply_to_id: '1', reply_to })];
  // Takes the last message, which is the answer, also once the quoted one has been deleted and the
  // answer stands alone.
  const quoteAfter = (frame: GatewayFrame) =>
    after(frame, { messages: { genel: { ...EMPTY_MESSAGE_WINDOW, items } } }).messages.genel?.items.at(-1)
      ?.reply_to;
  expect(quoteAfter({ t: 'message_update', d: message(1, { content: 'yeni' }) })?.content).toBe('yeni');
  expect(quoteAfter({ t: 'message_delete', d: { id: '1', channel_id: 'genel' } })).toBeNull();
  const renamed = user('veli', { display_name: 'Veli Bey' });
  expect(quoteAfter({ t: 'user_update', d: renamed })?.author).toEqual(renamed);
});

// Only messages after the last read one count. With "3" read, deleting "2" and "4" lowers
// `unreadCount` from 2 to 1, for "4" alone.
test('deleted messages are no longer counted; that none is left, the server says', () => {
  const countsAfter = (channel_id: string, ids: string[], mentioned?: number) => {
    const { unreadCount, dms, mentions } = after(
      { t: 'message_delete_bulk', d: { channel_id, ids, mentions: mentioned } },
      {
        readStates: { genel: '3', d1: '3' },
        unreadCount: { genel: 2 },
        mentions: { genel: 1, konu: 2 },
        dms: { d1: dm('d1', { unread: 1 }) },
      },
    );
    return [unreadCount.genel, dms.d1?.unread, mentions];
  };
  expect(countsAfter('genel', ['2', '4'])).toEqual([1, 1, { genel: 1, konu: 2 }]);
  // One mention less leaves 0, and then the entry goes instead of staying as 0.
  expect(countsAfter('genel', ['4'], 1)).toEqual([1, 1, { konu: 2 }]);
  // Mentions fall from 2 to 1 although this channel has no read state or count here.
  expect(countsAfter('konu', ['4'], 1)).toEqual([2, 1, { genel: 1, konu: 1 }]);
  // The conversation stays at 1: the page doesn't bring the last unread one down to 0 by itself.
  expect(countsAfter('d1', ['4'])).toEqual([2, 1, { genel: 1, konu: 2 }]);
});

// Missing and null differ for the nick. In the last row `avatar` is there without its companions,
// so the animated picture and the text become null; without `avatar` the text "b" stays.
test.each([
  ['a missing nick stays', {}, { nick: 'Kaptan', roles: ['r'], bio: 'b' }],
  ['null clears it', { nick: null }, { nick: null, bio: 'b' }],
  ['picture and text change together', { avatar: 'a' }, { avatar: 'a', avatar_animated: null, bio: null }],
])('a member: %s', (_, fields, expected) => {
  const details = {
    masa: { ...base.details.masa!, members: [member('veli', { nick: 'Kaptan', bio: 'b' })] },
  };
  const d = { server_id: 'masa', user_id: 'veli', roles: ['r'], ...fields };
  // `toMatchObject` compares only the named fields, so the expectations can leave out the rest of
  // the member.
  expect(after({ t: 'member_update', d }, { details }).details.masa?.members[0]).toMatchObject(expected);
});

test('a deleted channel takes all that is kept of it along, and the next one takes its place', () => {
  const marked = {
    unread: { genel: true, medya: true },
    unreadCount: { genel: 2 },
    mentions: { genel: 1 },
    messages: { genel: EMPTY_MESSAGE_WINDOW },
    voiceStates: { 'masa:veli': voiceState('veli', { channel_id: 'genel' }) },
  } as const;
  const { unread, unreadCount, mentions, messages, voiceStates, lastChannel } = after(
    { t: 'channel_delete', d: { server_id: 'masa', id: 'genel' } },
    marked,
  );
  // The mark of "medya" has to survive, which shows that only the deleted channel's entries go.
  expect([unread, unreadCount, mentions, messages, voiceStates]).toEqual([{ medya: true }, {}, {}, {}, {}]);
  expect(lastChannel).toEqual({ masa: 'medya' });
});

// The channel "yeni oda" is in no list, so looking up the server's channels would miss veli: the
// voice state itself must lead to the server.
test('with a server go those in its voice channels, also when the page never heard of the channel', () => {
  const voiceStates = { 'masa:veli': voiceState('veli', { channel_id: 'yeni oda' }) };
  expect(withoutServers({ ...base, voiceStates }, ['masa']).voiceStates).toEqual({});
});

test('a conversation marked unread has at least one message to read', () => {
  // Carries no count at all, so the 1 can't have come from the frame.
  const d = { channel_id: 'd1', last_read_id: '1', last_read_at: null, unread: true } as never;
  expect(after({ t: 'read_state', d }, { dms: { d1: dm('d1') } }).dms.d1?.unread).toBe(1);
});

test('a post that was marked unread elsewhere is unread in its forum, though the page never heard of it', () => {
  const post = { id: 'soru', server_id: 'masa', forum_id: 'forum', name: 'soru' };
  // `post` names the forum, the only way for the page to learn where an unknown post belongs.
  const d = { ...read('soru', '3', 2), unread: true, post };
  const { unread, unreadCount } = after({ t: 'read_state', d });
  // The forum gets the mark but no count: the 2 stay with the post.
  expect([unread, unreadCount]).toEqual([{ soru: true, forum: true }, { soru: 2 }]);
});

test('a changed name shows everywhere', () => {
  const items = [message(1)];
  const next = after(
    { t: 'user_update', d: user('veli', { display_name: 'Veli Bey' }) },
    { messages: { genel: { ...EMPTY_MESSAGE_WINDOW, items } }, dms: { d1: dm('d1') } },
  );
  // The same person is kept in three places as separate copies: as member, as author and as
  // recipient.
  const names = [
    next.details.masa?.members[1]?.user,
    next.messages.genel?.items[0]?.author,
    next.dms.d1?.recipients[0],
  ].map((person) => person?.display_name);
  expect(names).toEqual(['Veli Bey', 'Veli Bey', 'Veli Bey']);
});

test('a server that tells no member count keeps the known one', () => {
  const servers = [server('masa', { member_count: 7 })];
  const { servers: renamed } = after(
    { t: 'server_update', d: server('masa', { name: 'Yeni' }) },
    { servers },
  );
  expect(renamed[0]).toMatchObject({ name: 'Yeni', member_count: 7 });
});

/**
 * The fixed time lies between the two in the next test, 09:00 and 09:06, so it is newer than one
 * and older than the other.
 */
const read = (channel_id: string, last_read_id: string, unread_count: number, mention_count = 0) => ({
  channel_id,
  last_read_id,
  last_read_at: '2025-01-31T09:05:00.000Z',
  unread_count,
  mention_count,
});
const place = (id: string, last_message_id: string | null) => ({
  id,
  server_id: 'masa',
  name: id,
  last_message_id,
});

test('a new count changes the marks that are there, and makes none', () => {
  const marked = {
    unread: { genel: true },
    mentions: { genel: 2 },
    readAt: { genel: '2025-01-31T09:00:00.000Z' },
    dms: { d1: dm('d1', { unread: 3 }) },
  } as const;
  // `before` gives other times of reading, which take the place of those in `marked.readAt`.
  const counted = (state: ReturnType<typeof read>, before: object = {}) => {
    const now = {
      ...marked,
      unreadCount: { genel: 3 },
      readStates: {},
      ...before,
      readAt: { ...marked.readAt, ...before },
    };
    const { unread, unreadCount, mentions, readStates, dms } = after({ t: 'unread_counts', d: state }, now);
    return [Object.keys(unread), unreadCount, mentions, readStates, dms.d1?.unread];
  };
  // What comes out when the frame changes nothing, not even `readStates`.
  const kept = [['genel'], { genel: 3 }, { genel: 2 }, {}, 3];
  // Read here at 09:00, counted at 09:05: the count falls from 3 to 1, and 0 mentions remove that
  // entry.
  expect(counted(read('genel', '5', 1))).toEqual([['genel'], { genel: 1 }, {}, { genel: '5' }, 3]);
  // A conversation's count lives in its own record, so `unreadCount` stays as it was.
  expect(counted(read('d1', '5', 1))).toEqual([...kept.slice(0, 3), { d1: '5' }, 1]);
  // Without a mark on "medya" the frame is dropped whole, although it tells of 1 unread and 1
  // mention.
  expect(counted(read('medya', '5', 1, 1))).toEqual(kept);
  // What was read here since then, the server is still to hear.
  expect(counted(read('genel', '5', 4, 1), { genel: '2025-01-31T09:06:00.000Z' })).toEqual(kept);
});

test('after a connection the marks are the server’s', () => {
  // Marks from before the connection was lost, among them some for channels that the server no
  // longer names.
  const marked = {
    unread: { genel: true, eski: true, konu: true, soru: true, unheard: true },
    mentions: { genel: 3, eski: 1, soru: 1, cevap: 1 },
    unreadCount: { genel: 3, konu: 1 },
    knownChannels: {
      ...base.knownChannels,
      eski: { server_id: 'masa', name: 'eski' },
      forum: { server_id: 'masa', name: 'forum', isForum: true },
      konu: { server_id: 'masa', name: 'konu', post: true, forum: 'forum' },
      cevap: { server_id: 'masa', name: 'cevap', post: true, forum: 'forum' },
    },
  } as const;
  // Each channel stands for one case: "genel" is read to its end, "medya" has more unread than is
  // counted, "yeni" has no read state, "oda" is for voice, and "forum" has something newer than
  // was read.
  const ready = {
    user: user('ali'),
    servers: [server('masa')],
    channels: [
      { ...place('genel', '5'), forum: false },
      { ...place('medya', '9'), forum: false },
      { ...place('yeni', '1'), forum: false },
      { ...place('forum', '9'), forum: true },
    ],
    voice_channels: [place('oda', '7')],
    read_states: [
      read('genel', '5', 0),
      read('medya', '2', 250, 2),
      read('oda', '1', 4, 1),
      read('konu', '3', 0),
      read('forum', '3', 0),
      read('soru', '3', 1, 1),
    ],
    posts: [{ id: 'soru', server_id: 'masa', forum_id: 'forum', name: 'soru' }],
  };
  const next = after({ t: 'ready', d: ready as never }, marked);
  // A channel never read has no mark, one in voice only mentions; what is gone has none left.
  expect([next.unread, next.unreadCount, next.mentions]).toEqual([
    { medya: true, forum: true, soru: true },
    // What waits in a post is counted there alone.
    { medya: 100, soru: 1 },
    { medya: 2, oda: 1, soru: 1 },
  ]);
  // "eski" goes because the server doesn't list it. The posts "konu" and "cevap" stay known though
  // the frame names neither, as it lists only posts with something to tell.
  expect(Object.keys(next.knownChannels).toSorted()).toEqual([
    'cevap',
    'forum',
    'genel',
    'konu',
    'medya',
    'oda',
    'soru',
    'yeni',
  ]);

  // A frame without channels and read states says nothing about marks, so they stay as they were.
  const bare = after({ t: 'ready', d: { user: user('ali'), servers: [server('masa')] } as never }, marked);
  expect(bare).toMatchObject({ ...marked, readStatesLoaded: true });
  // Here the server itself is gone from the list, and everything kept of it goes too, even loaded
  // messages.
  const { unread, mentions, unreadCount, knownChannels, details, messages } = after(
    { t: 'ready', d: { user: user('ali'), servers: [] } as never },
    { ...marked, messages: { genel: EMPTY_MESSAGE_WINDOW } },
  );
  expect([unread, mentions, unreadCount, knownChannels, details, messages]).toEqual([{}, {}, {}, {}, {}, {}]);
});

test('after a connection people of conversations are shown as they are now', () => {
  const idle = { status: 'idle', custom_status: null } as const;
  const ready = {
    user: user('ali'),
    servers: [],
    dms: [dm('d1', { recipients: [user('giden')] }), dm('d2', { recipients: [user('gelen')] })],
    people: [{ user_id: 'gelen', online: true, presence: idle, activity: null, listening: null }],
  };
  // "giden" was idle before but is not among `people`, which means offline now and not unchanged.
  const { presence } = after({ t: 'ready', d: ready as never }, { presence: { giden: idle } });
  expect(presence).toMatchObject({ giden: { status: 'offline' }, gelen: idle });
});

test('a frame called like a part of every object does nothing', () => {
  expect(steps.get('constructor')).toBeUndefined();
  // Shows that the table does find real names, or an empty one would pass the line above.
  expect(after({ t: 'channel_create', d: channel('yeni') }).knownChannels.yeni).toBeDefined();
});
