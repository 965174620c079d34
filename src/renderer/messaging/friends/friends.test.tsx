/*
 * Tests the friends view in a browser, along with the two plain functions behind its texts and its
 * order. The drawn tests fill the stores directly, render the view and read the page back, so no
 * server takes part. The stores live outside React and outlast a test: the blocked list is emptied
 * before each test, friends and presence after it. What a test asks of the page through uiStore
 * has to be set before drawing if the first render is to see it.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { Activity, FriendEntry, FriendVoice, Listening } from '../../../domain/records.ts';
import { setBlockedList } from '../../core/people/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { dm, user, voiceState } from '../../core/store/records-for-tests.ts';
import { uiStore } from '../../core/stores/index.ts';
import '../../shell/theme/theme.css';
import { activeFriends } from './ActiveNowColumn.tsx';
import { friendStatusText } from './friend-status-text.ts';
import { FriendsView } from './FriendsView.tsx';

const KITTEN = `<:kedi:${'0'.repeat(32)}>`;
/**
 * A fixed clock: playing began 80 minutes before it, which is where '1 sa 20 dk' comes from.
 */
const NOW = Date.parse('2027-01-01T12:00:00.000Z');
const playing: Activity = { name: 'Tavla', started_at: '2027-01-01T10:40:00.000Z', icon: null };
const listening: Listening = {
  app: 'Tarayıcı',
  title: 'Kıyı',
  artist: '',
  album: '',
  started_at: '',
  art: null,
};
const inVoice: FriendVoice = {
  server_id: 's',
  server_name: 'Masa',
  server_icon_color: '#abcdef',
  channel_id: 'c',
  channel_name: 'Salon',
  streaming: false,
};

/**
 * An accepted friend who is online and does nothing, unless fields say otherwise; they are spread
 * last and so win. The name serves as the id too, which lets the tests name people by it.
 */
const friend = (name: string, fields: Partial<FriendEntry> = {}): FriendEntry => ({
  user: user(name, { display_name: name, username: name.toLowerCase() }),
  status: 'friend',
  online: true,
  activity: null,
  listening: null,
  voice: null,
  ...fields,
});
/**
 * Replaces all friends with those given. readStatesLoaded is set so that an empty tab shows its
 * own text and not the placeholder rows.
 */
const show = (...friends: FriendEntry[]) =>
  ClientStore.setState({
    readStatesLoaded: true,
    friends: Object.fromEntries(friends.map((one) => [one.user.id, one])),
  });
const names = () => Array.from(document.querySelectorAll('.friend b'), (name) => name.textContent);
/**
 * Matches the beginning only, because a badge inside the tab can add its own label to the
 * accessible name.
 */
const tab = (name: string) => screen.getByRole('tab', { name: new RegExp(`^${name}`) });
/**
 * At 1200 pixels the area is wider than the 860 that the second column needs, so the active
 * friends are drawn too.
 */
const draw = () =>
  render(
    <div style={{ display: 'flex', width: 1200, height: 700 }}>
      <FriendsView />
    </div>,
  );

beforeEach(() => setBlockedList([]));
// Unmounts first, so that emptying the store doesn't draw a page that is still there.
afterEach(() => {
  cleanup();
  ClientStore.setState({ friends: {}, presence: {} });
});

// The upper cases keep the lower-ranked things set, which proves the order and not just the texts:
// offline wins although game, music and voice are all there.
test.each<[string, Partial<FriendEntry>]>([
  ['Çevrimdışı', { online: false, activity: playing, listening, voice: inVoice }],
  ['Tavla oynuyor · 1 sa 20 dk', { activity: playing, listening, voice: inVoice }],
  ['Kıyı', { listening, voice: inVoice }],
  ['Sesli sohbette · Salon', { voice: inVoice }],
  ['Ekranını paylaşıyor · Salon', { voice: { ...inVoice, streaming: true } }],
  // The emoji is a picture beside it.
  ['kahve', { presence: { status: 'dnd', custom_status: { emoji: KITTEN, text: 'kahve' } as never } }],
  ['Boşta', { presence: { status: 'idle', custom_status: null } }],
  ['Gelen arkadaşlık isteği', { status: 'incoming', online: false }],
])('the line under a friend: %s', (text, fields) => {
  expect(friendStatusText(friend('Ece', fields), NOW)).toBe(text);
});

test('voice comes before games, games before music, and whoever is away does nothing', () => {
  const active = activeFriends([
    friend('Müzik', { listening }),
    friend('Yeni', { activity: { ...playing, started_at: '2027-01-01T11:00:00.000Z' } }),
    friend('Eski', { activity: playing }),
    friend('Ses', { voice: inVoice, activity: playing }),
    friend('Uzak', { online: false, activity: playing }),
    friend('Boş'),
  ]);
  // Ses plays as well but is placed by voice. Eski began at 10:40 and Yeni at 11:00, so the longer
  // game stands first. Uzak is offline and Boş does nothing, so both drop out.
  expect(active.map(({ user: { id } }) => id)).toEqual(['Ses', 'Eski', 'Yeni', 'Müzik']);
});

test('who talks with a friend has their new name at once', () => {
  show(friend('Ali', { voice: inVoice }));
  // Zeki is no friend, only the recipient of a conversation, and sits in the same channel as Ali.
  // The new name must therefore reach the column from somewhere other than the friends.
  ClientStore.setState({
    dms: { d: dm('d', { recipients: [user('zeki')] }) },
    voiceStates: { 's:zeki': voiceState('zeki', { server_id: 's', channel_id: 'c' }) },
  });
  draw();
  const faces = () => document.querySelector('.faces')?.textContent;
  // Two letters for each face: AL for Ali, ZE for zeki. After the rename the second pair becomes
  // DE.
  expect(faces()).toBe('ALZE');
  act(() => ClientStore.getState().handle({ t: 'user_update', d: user('zeki', { display_name: 'Deniz' }) }));
  expect(faces()).toBe('ALDE');
  // The shared clean-up resets friends and presence only, so what this test added is taken out
  // here.
  ClientStore.setState({ dms: {}, voiceStates: {} });
});

test('requests to me come first; what is searched for stays with the next tab', async () => {
  show(
    friend('Ada', { status: 'outgoing' }),
    friend('Zeki', { status: 'incoming' }),
    friend('Işıl', { status: 'incoming' }),
    friend('İpek', { status: 'outgoing' }),
    friend('Can'),
  );
  // Asked before drawing, so 'pending' is the tab the page mounts with.
  uiStore.getState().openFriends('pending');
  draw();
  // The two incoming requests lead, by name, then the two outgoing ones. Can is already a friend
  // and stays out.
  expect(names()).toEqual(['Işıl', 'Zeki', 'Ada', 'İpek']);
  // Asked for once: the next look begins as always.
  expect(uiStore.getState().friendsTab).toBeNull();

  // Plain lowercasing turns 'İ' into an i with a combining dot, in which 'ip' would not be found;
  // the finder has to do better than that.
  await userEvent.type(screen.getByRole('searchbox'), 'ip');
  expect(names()).toEqual(['İpek']);
  // Can is the only accepted friend and doesn't match 'ip', so the text for a search without a
  // match proves that the query came along.
  await userEvent.click(tab('Tümü'));
  screen.getByText('Bu adla kimse yok');
  expect(screen.queryByRole('tab', { name: 'Engellenen' })).toBeNull();
});

test('the last one to be unblocked leaves an empty list, not another tab', async () => {
  setBlockedList([{ user: user('Bora'), since: '2025-01-31T09:05:00.000Z' }]);
  draw();
  await userEvent.click(tab('Engellenen'));
  // The tab is open while its last entry goes, the one case in which it stays without anybody
  // blocked.
  act(() => setBlockedList([]));
  screen.getByText('Engellediğin kimse yok');
});

test('of a thousand friends a change of presence draws one', async () => {
  show(...Array.from({ length: 1000 }, (_, n) => friend(`Kişi ${n}`)));
  draw();
  // A set, so several changes within one row count once. A change outside the rows adds null or
  // undefined, which makes the comparison at the end fail.
  const changed = new Set<Element | null | undefined>();
  const watch = new MutationObserver((changes) =>
    changes.forEach(({ target }) => changed.add(target.parentElement?.closest('.friend'))),
  );
  watch.observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true });
  // Awaited because a MutationObserver reports in a microtask; the set is filled before it is
  // read.
  await act(async () =>
    ClientStore.getState().handle({
      t: 'presence_update',
      d: { user_id: 'Kişi 1', online: true, status: 'dnd', custom_status: null },
    }),
  );
  expect(Array.from(changed, (row) => row?.querySelector('small')?.textContent)).toEqual([
    'Rahatsız etmeyin',
  ]);
  watch.disconnect();
});
