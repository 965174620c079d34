/*
 * Hands frames straight to `takeSoundFrame` and looks at two results: whether a file is fetched,
 * and what the lists of each server hold. The stores are shared by the whole module, so each test
 * begins in the channel `oda`, able to hear, and everything is put back afterwards.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Sound } from '../../../domain/records.ts';
import { soundboardStore, soundFileCache } from '../../core/sounds/index.ts';
import { audioStore } from '../../core/stores/index.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { takeSoundFrame } from './soundboard-sync.ts';

const gong: Sound = { id: 'gong', server_id: 'masa', name: 'Gong', emoji: null, url: '/gong', volume: 1 };
const quiet = { deafened: false, afk: false, serverDeafened: false };
const before = { session: voiceSessionStore.getState(), audio: audioStore.getState() };
/**
 * The count of requests stands for being heard. The rejection ends the matter there, and `hear`
 * swallows it.
 */
const asked = vi.fn(() => Promise.reject(new Error('no sound')));

beforeEach(() => {
  vi.stubGlobal('fetch', asked);
  voiceSessionStore.setState({ ...quiet, channelId: 'oda' });
});

afterEach(() => {
  voiceSessionStore.setState(before.session);
  audioStore.setState(before.audio);
  soundboardStore.setState({ byServer: {} });
  // A file kept from one test could spare the next its request and spoil the count.
  soundFileCache.clear();
  vi.unstubAllGlobals();
  asked.mockClear();
});

test.each([
  ['is heard in its channel', () => {}, 1],
  ['is not heard elsewhere', () => voiceSessionStore.setState({ channelId: 'oyun' }), 0],
  ['is not heard by the deaf', () => voiceSessionStore.setState({ deafened: true }), 0],
  ['is not heard in the AFK channel', () => voiceSessionStore.setState({ afk: true }), 0],
  ['is not heard from whom I have muted', () => audioStore.setState({ localMutes: { veli: true } }), 0],
])('a played sound %s', (_, prepare, times) => {
  // Runs after `beforeEach`, so each silent case differs in a single point from the one that is
  // heard.
  prepare();
  const { id: sound_id, url, volume } = gong;
  takeSoundFrame({ t: 'sound_play', d: { sound_id, url, volume, user_id: 'veli', channel_id: 'oda' } });
  expect(asked).toHaveBeenCalledTimes(times);
});

test('only the lists that are loaded follow the server', () => {
  // No list of `masa` is loaded yet, and the frame must not create one.
  takeSoundFrame({ t: 'sound_create', d: gong });
  expect(soundboardStore.getState().byServer).toEqual({});
  soundboardStore.setState({ byServer: { masa: [] } });
  takeSoundFrame({ t: 'sound_create', d: gong });
  // The repeated frame must not add a second gong.
  takeSoundFrame({ t: 'sound_create', d: gong });
  takeSoundFrame({ t: 'sound_update', d: { ...gong, name: 'Zil' } });
  expect(soundboardStore.getState().byServer).toEqual({ masa: [{ ...gong, name: 'Zil' }] });
  takeSoundFrame({ t: 'sound_delete', d: gong });
  expect(soundboardStore.getState().byServer).toEqual({ masa: [] });
});
