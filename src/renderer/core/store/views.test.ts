/*
 * Checks the values that hooks and lookups give for people, rights and voice, and as much whether
 * a result stays the same object when nothing relevant changed. Tests start from one signed-in
 * account, put news in through gateway frames, `patchDetail` or `setState`, and then read the
 * hook. While a mounted hook is being followed, changes go inside `act`, so that React has
 * rendered again before `result.current` is read. The last two tests do without React and count
 * how often the store tells a subscriber.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import type { GatewayFrame } from '../../../domain/frames.ts';
import { DM_PERMISSIONS, PERMISSIONS } from '../../../domain/permissions.ts';
import type { FriendEntry, Id, Role } from '../../../domain/records.ts';
import { change, emptyAccount } from './client-store.ts';
import {
  ClientStore,
  dmDisplayName,
  displayText,
  findUser,
  useActivity,
  useChannelPermissions,
  useIsOnline,
  useOnlineUserIds,
  usePresence,
  useServerPermissions,
  useVoiceChannelMembers,
} from './index.ts';
import { atTheTable, channel, dm, member, user, voiceState } from './records-for-tests.ts';

const state = () => ClientStore.getState();
const come = (user_id: Id, online: boolean) =>
  state().handle({
    t: 'presence_update',
    d: { user_id, online, status: online ? 'online' : 'offline', custom_status: null },
  });

// `atTheTable` is spread last, so its fields win over those of the empty account.
beforeEach(() => ClientStore.setState({ ...emptyAccount(), ...atTheTable() }));

test('rights stay the same object until they change', () => {
  const everyone = { id: 'masa', position: 0, permissions: PERMISSIONS.VIEW_CHANNEL } as Role;
  state().patchDetail('masa', (details) => ({ ...details, roles: [everyone] }));
  const { result } = renderHook(() => useServerPermissions('masa'));
  const before = result.current;
  expect(before.perms).toBe(PERMISSIONS.VIEW_CHANNEL);
  // A rename of somebody else changes the server's members but not my rights, so the hook must
  // hand back the very same object.
  const rename = { server_id: 'masa', user_id: 'veli', roles: [], nick: 'V' };
  act(() => state().handle({ t: 'member_update', d: rename }));
  expect(result.current).toBe(before);
  const roles = [{ ...everyone, permissions: PERMISSIONS.ADMINISTRATOR }];
  act(() => state().patchDetail('masa', (details) => ({ ...details, roles })));
  expect(result.current).not.toBe(before);
});

test('in a conversation everybody has the same rights, signed out nobody has any', () => {
  const { result } = renderHook(() => useChannelPermissions({ server_id: null }));
  expect(result.current).toBe(DM_PERMISSIONS);
  act(() => ClientStore.setState({ me: null }));
  expect(result.current).toBe(0);
});

test('presence: mine reads as others see it, a member’s is known from the start', () => {
  ClientStore.setState({ myPresence: { status: 'invisible', custom_status: null } });
  // Mounts a new hook for each question, so it reads the state of that moment and needs no `act`
  // around `come`.
  const seen = (id: Id) => renderHook(() => usePresence(id)).result.current?.status;
  // Ali is me, and invisible turns into offline. Veli has no presence yet but is a member, so the
  // shared offline value stands in. The third is neither friend nor member, so nothing is known.
  expect(['ali', 'veli', 'yabancı'].map(seen)).toEqual(['offline', 'offline', undefined]);
  come('veli', true);
  expect(seen('veli')).toBe('online');
});

test('a view of a person follows them, whichever way the news comes', () => {
  const { result } = renderHook(() => [usePresence('veli')?.status, useActivity('veli')?.name]);
  expect(result.current).toEqual(['offline', undefined]);
  const activity = { name: 'Tavla', started_at: '2025-01-31T09:05:00.000Z', icon: null };
  act(() => {
    come('veli', true);
    state().handle({ t: 'activity_update', d: { user_id: 'veli', activity } });
  });
  expect(result.current).toEqual(['online', 'Tavla']);
  // Here whole maps are replaced and no frame names veli. The view still wakes, because a new
  // `presence` or `activities` object tells all listeners about people.
  act(() => ClientStore.setState({ presence: {}, activities: {} }));
  expect(result.current).toEqual(['offline', undefined]);
});

test('who is online: friends by their own record, others by the first server that knows them, or what else is told', () => {
  const friend = (id: string, status: FriendEntry['status'], online: boolean) =>
    ({ user: user(id), status, online }) as FriendEntry;
  // An incoming request is no friendship: the `online: false` of istek must be passed over in
  // favour of the member record.
  ClientStore.setState({
    friends: { dost: friend('dost', 'friend', true), istek: friend('istek', 'incoming', false) },
  });
  state().patchDetail('masa', (details) => ({
    ...details,
    members: [member('dost', { online: false }), member('istek'), member('veli')],
  }));
  ClientStore.setState({
    presence: {
      veli: { status: 'offline', custom_status: null },
      grupta: { status: 'idle', custom_status: null },
    },
  });
  const online = (id: string) => renderHook(() => useIsOnline(id)).result.current;
  const people = ['ali', 'dost', 'istek', 'veli', 'grupta', 'yabancı'];
  // Ali counts as me, dost by the friend record, istek by the member record. Veli's presence entry
  // outweighs the member record and says offline. Grupta is in no list, but idle is not offline.
  // Of the last nothing is known, which counts as offline.
  expect(people.filter(online)).toEqual(['ali', 'dost', 'istek', 'grupta']);
});

test('who is online is the same object until one of them comes or goes', () => {
  // Made once outside the hook: the kept result hangs on this array's identity, and a new array
  // for each render would start from nobody.
  const members = [member('ali', { online: false }), member('veli', { online: false })];
  const { result } = renderHook(() => useOnlineUserIds(members));
  const before = result.current;
  // Elif is noted as having come but isn't in the list, so no member is looked at again and the
  // kept object stays.
  act(() => come('elif', true));
  expect(result.current).toBe(before);
  act(() => come('veli', true));
  expect([result.current.size, result.current.has('veli')]).toEqual([1, true]);
});

test('a view is asked only for changes of what it looks at, also by way of a function or inside a map', () => {
  const looks = { name: 0, read: 0 };
  // The selector ignores its argument and reaches the state through `findUser`; that read has to
  // be noticed too.
  const name = renderHook(() => ClientStore(() => (looks.name++, findUser('veli')?.display_name)));
  const point = renderHook(() => ClientStore(({ readStates }) => (looks.read++, readStates.genel)));
  const asked = (frame: GatewayFrame) => {
    // A copy, because the selectors count up in `looks` itself.
    const before = { ...looks };
    act(() => state().handle(frame));
    return [looks.name > before.name, looks.read > before.read];
  };
  const read = { channel_id: 'genel', last_read_id: '7', last_read_at: null };
  expect(asked({ t: 'presence_update', d: { user_id: 'veli', online: true } as never })).toEqual([
    false,
    false,
  ]);
  expect(asked({ t: 'user_update', d: user('veli', { display_name: 'Veli Bey' }) })).toEqual([true, false]);
  expect(asked({ t: 'read_state', d: read as never })).toEqual([false, true]);
  expect([name.result.current, point.result.current]).toEqual(['Veli Bey', '7']);
});

const sit = (user_id: Id) => state().handle({ t: 'voice_state_update', d: voiceState(user_id) });

test('a voice channel that comes into sight again has only those who are there now', () => {
  const { result } = renderHook(() => useVoiceChannelMembers(channel('oda')));
  act(() => ['ali', 'veli'].forEach(sit));
  expect(result.current).toHaveLength(2);
  // Both had been seated, but after the channel is deleted and made again just veli sits down. Ali
  // showing up would mean that occupants outlived their channel.
  act(() => {
    state().handle({ t: 'channel_delete', d: { server_id: 'masa', id: 'oda' } });
    state().handle({ t: 'channel_create', d: channel('oda', { kind: 'voice' }) });
    sit('veli');
  });
  expect(result.current.map((one) => one.user.id)).toEqual(['veli']);
});

test('people in voice stand in Turkish order, without those who are no members', () => {
  const members = ['zeki', 'ilk', 'ırmak'].map((id) => member(id));
  state().patchDetail('masa', (details) => ({ ...details, members }));
  for (const id of ['zeki', 'ilk', 'yabancı', 'ırmak']) sit(id);
  const { result } = renderHook(() => useVoiceChannelMembers(channel('oda')));
  // Turkish puts ı before i. Comparing by character code would give ilk, zeki, ırmak instead.
  expect(result.current.map((one) => one.user.id)).toEqual(['ırmak', 'ilk', 'zeki']);
});

test('a friend has the name that the newest connection told, whatever a server said before', () => {
  const renamed = { user: user('veli', { display_name: 'Veli Bey' }), status: 'friend' } as FriendEntry;
  // The table's servers know veli too; the friend record has to win over the member record.
  ClientStore.setState({ friends: { veli: renamed } });
  expect(findUser('veli')?.display_name).toBe('Veli Bey');
});

test('people and places by name', () => {
  ClientStore.setState({ dms: { d1: dm('d1', { recipients: [user('elif'), user('can')] }) } });
  expect(findUser('can')).toEqual(user('can'));
  expect([state().dms.d1!, dm('d2', { recipients: [] })].map(dmDisplayName)).toEqual([
    'elif, can',
    'Boş grup',
  ]);
  const id = '01a2cf90-0000-7000-8000-000000000000';
  state().addChannel(channel(id, { name: 'çay' }));
  expect(displayText(`<#${id}> hazır <:kedi:${'0'.repeat(32)}>`)).toBe('#çay hazır :kedi:');
});

test('changes are told also while no pictures are drawn', async () => {
  // The callback is dropped and never run, so the news has to arrive by some way other than the
  // next frame.
  const drawing = vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(0);
  const heard = vi.fn();
  const stop = ClientStore.subscribe(heard);
  change(() => ({ unread: { genel: true } }));
  await expect.poll(() => heard.mock.calls.length).toBe(1);
  stop();
  drawing.mockRestore();
});

test('a hidden window hears of messages once a second, and of voice at once', async () => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  vi.spyOn(performance, 'now').mockReturnValue(1e9);
  // Just these two are faked: `requestAnimationFrame` must stay real, or `turn` would never
  // resolve.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const heard = vi.fn();
  const stop = ClientStore.subscribe(heard);
  // Two frames, so that work set for the next frame has run before the calls are counted.
  const turn = () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done)));
  const counts = [];
  for (const id of ['a', 'b', 'c']) {
    change(({ unread }) => ({ unread: { ...unread, [id]: true } }));
    await turn();
    counts.push(heard.mock.calls.length);
  }
  vi.advanceTimersByTime(1000);
  counts.push(heard.mock.calls.length);
  change(() => ({ voiceStates: {} }));
  await turn();
  counts.push(heard.mock.calls.length);
  // The first mark is told at once, making 1. The second and third wait, so it stays 1 and 1. When
  // the second is up, one call covers both, making 2. The voice change arrives without moving the
  // timers on, making 3.
  expect(counts).toEqual([1, 1, 1, 2, 3]);
  stop();
  vi.useRealTimers();
  vi.restoreAllMocks();
});
