/*
 * Puts text into localStorage under the preferences, audio and notification keys and checks what
 * the loaders make of it: parts that are missing or of no use fall back to the usual values, and
 * the rest is kept. Other tests go through the stores' own actions and look at what is written
 * back, at the timers behind mutes and at the audio profiles. The storage is emptied before each
 * test but the stores are not, so what one test sets in them is still there for the next.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { loadNotifySettings, MUTE_FOREVER, notifyStore } from '../notices/index.ts';
import {
  activeAudioProfile,
  applyAudioProfile,
  audioStore,
  createAudioProfile,
  DEFAULT_AUDIO,
  DEFAULT_PREFS,
  loadAppPrefs,
  loadAudioSettings,
  prefsStore,
  resolveAudioDevice,
} from './index.ts';

beforeEach(() => localStorage.clear());
// Runs after a failed assertion too, so the fake clock of the mute test can't leak into later
// ones.
afterEach(() => void vi.useRealTimers());

const stored = (key: string, value: unknown) => localStorage.setItem(key, JSON.stringify(value));

// With 'a' and 👍 stored, the five standard emoji not among them are appended, which makes seven,
// and the cut to six drops 🔥. One empty text makes the reader refuse the whole list, so all six
// defaults come back.
test.each([
  ['a new install asks for the voice set-up', {}, { onboardingDone: false }],
  ['whoever has audio settings was here before', { 'korva.audio': {} }, { onboardingDone: true }],
  [
    'a set-up that was begun is still open',
    { 'korva.prefs': { onboardingDone: false } },
    { onboardingDone: false },
  ],
  [
    'a missing tone group stays on',
    { 'korva.prefs': { sounds: { voice: false } } },
    { sounds: { voice: false, self: true, stream: true }, onboardingDone: true },
  ],
  [
    'quick reactions from when there were fewer of them',
    { 'korva.prefs': { quickReactions: ['a', '👍'] } },
    { quickReactions: ['a', '👍', '❤️', '😂', '😮', '😢'] },
  ],
  [
    'without an empty quick reaction',
    { 'korva.prefs': { quickReactions: ['a', 'b', 'c', 'd', 'e', ''] } },
    { quickReactions: DEFAULT_PREFS.quickReactions },
  ],
  ['fields of a newer version stay', { 'korva.prefs': { fromTomorrow: 1 } }, { fromTomorrow: 1 }],
])('preferences: %s', (_, storage, expected) => {
  for (const [key, value] of Object.entries(storage)) stored(key, value);
  expect(loadAppPrefs()).toMatchObject(expected);
});

// Without a rev the loudness setting is switched off and rev 2 is added; the same value beside rev
// 2 is kept. The mouse button is renumbered even at rev 2.
test.each([
  ['the first version levelled loudness unasked', { normalize: true }, { normalize: false, rev: 2 }],
  ['the second did so when asked', { normalize: true, rev: 2 }, { normalize: true }],
  [
    'the middle button got another number',
    { pttKey: 'Mouse2', rev: 2 },
    { pttKey: 'Mouse3', pttLabel: 'Orta tık' },
  ],
])('audio: %s', (_, settings, expected) => {
  stored('korva.audio', settings);
  expect(loadAudioSettings()).toMatchObject(expected);
});

test('what is unreadable counts as nothing', () => {
  for (const key of ['korva.prefs', 'korva.audio', 'korva.notify']) localStorage.setItem(key, '{');
  expect(loadAudioSettings()).toEqual(DEFAULT_AUDIO);
  expect(loadNotifySettings().quiet.days).toHaveLength(7);
  expect(loadAppPrefs().theme).toBe('graphite');
});

// A chatSize of 1e9 is clamped to 20, and a null accent falls back because it is no text. The
// unknown theme stays, since only its type is compared. Lists lose just their bad entries: [5,
// 'okey'] becomes ['okey'].
test.each([
  [
    'korva.prefs',
    loadAppPrefs,
    { accent: null, theme: 'from tomorrow', chatSize: 1e9, compact: true, customGames: [null], sounds: [] },
    { accent: '#FF7A4D', theme: 'from tomorrow', chatSize: 20, compact: true, customGames: [] },
  ],
  [
    'korva.notify',
    loadNotifySettings,
    { servers: { a: null, b: { level: 'none' } }, channels: null, keywords: [5, 'okey'], quiet: { days: 1 } },
    { servers: { b: { level: 'none' } }, channels: {}, keywords: ['okey'], quiet: { days: { length: 7 } } },
  ],
  [
    'korva.audio',
    loadAudioSettings,
    { profiles: [null, { id: 'p' }], binds: { leave: 5, camera: 'F6' }, outputVolume: '80', noise: 'off' },
    { profiles: [], binds: { camera: 'F6' }, outputVolume: 100, noise: 'off' },
  ],
])('%s: what can’t be used is as usual, and the rest stays', (key, load, values, expected) => {
  stored(key, values);
  expect(load()).toMatchObject(expected);
});

test('a change is kept, without the actions', () => {
  prefsStore.getState().set({ theme: 'oled' });
  expect(JSON.parse(localStorage.getItem('korva.prefs')!)).toMatchObject({ theme: 'oled' });
  // Nothing was stored before, so onboardingDone is written as false and must be read back as
  // false, although stored preferences without that field count as set up.
  expect(loadAppPrefs()).toEqual(JSON.parse(localStorage.getItem('korva.prefs')!));
});

test.each([
  [
    'korva.prefs',
    { accent: '#4DA3FF' },
    () => prefsStore.getState().set({ theme: 'soft' }),
    { theme: 'soft' },
  ],
  ['korva.notify', { volume: 40 }, () => notifyStore.getState().set({ desktop: false }), { desktop: false }],
  ['korva.audio', { inputVolume: 40 }, () => audioStore.getState().set({ hifi: false }), { hifi: false }],
])('%s: what another window has stored meanwhile stays', (key, theirs, change, mine) => {
  // Goes past the store, whose memory still has the old value; a setter that wrote out its own
  // state would overwrite theirs.
  stored(key, theirs);
  change();
  expect(JSON.parse(localStorage.getItem(key)!)).toMatchObject({ ...theirs, ...mine });
});

describe('mutes', () => {
  test('the end of each shows without anybody asking', () => {
    vi.useFakeTimers();
    const ticks = () => notifyStore.getState().tick;
    const { muteChannel, muteServer, setLevel } = notifyStore.getState();
    const before = ticks();
    setLevel('s', 'none');
    muteServer('s', 15);
    muteChannel('c', 60);
    muteChannel('for ever', null);
    vi.advanceTimersByTime(15 * 60_000 + 40);
    // 15 minutes are 900,000 ms: at 900,040 nothing is counted yet, at 900,060 it is. The tick
    // comes a little after the end.
    expect(ticks()).toBe(before);
    vi.advanceTimersByTime(20);
    expect(ticks()).toBe(before + 1);
    vi.advanceTimersByTime(45 * 60_000);
    expect(ticks()).toBe(before + 2);
    // The mute without an end holds no timer, so none is left once the two timed ones have fired.
    expect(vi.getTimerCount()).toBe(0);

    // Zero minutes lifts a mute. The server's entry stays for the level it still carries; the
    // channel's has nothing else and goes.
    muteServer('s', 0);
    muteChannel('c', 0);
    expect(notifyStore.getState().servers.s).toEqual({ level: 'none', mutedUntil: null });
    expect(notifyStore.getState().channels).toEqual({ 'for ever': MUTE_FOREVER });
  });
});

describe('audio profiles', () => {
  test('the active one is whichever says what the settings are', () => {
    expect(activeAudioProfile()?.id).toBe('oyun');
    audioStore.getState().set({ inputVolume: 120, pttKey: 'KeyG' });
    expect(activeAudioProfile()).toBeNull();
    const mine = createAudioProfile('    ');
    expect(mine.name).toBe('Profil');
    applyAudioProfile('muzik');
    // The profile brings its own inputVolume, 100 instead of 120, but leaves pttKey as it was set.
    expect(audioStore.getState()).toMatchObject({ hifi: true, inputVolume: 100, pttKey: 'KeyG' });
    audioStore.getState().reset();
    expect(audioStore.getState()).toMatchObject({ hifi: false, pttKey: 'KeyV' });
    expect(audioStore.getState().profiles).toContainEqual(mine);

    // No key does two things afterwards.
    const binds = { camera: DEFAULT_AUDIO.muteKey };
    // The camera now holds the default mute key. Giving that key back to muting would make it do
    // both, so the reset leaves F9 in place.
    audioStore.getState().set({ muteKey: 'F9', binds });
    audioStore.getState().reset();
    expect(audioStore.getState()).toMatchObject({ muteKey: 'F9', binds });
  });

  test('“default” stands for the device behind it', () => {
    const device = (deviceId: string, label: string, groupId: string) =>
      ({ kind: 'audiooutput', deviceId, label, groupId }) as MediaDeviceInfo;
    // The speaker comes before the headset, so picking the first real device would fail.
    // 'communications' shares the group too, but is an alias and not the answer.
    const devices = [
      device('default', 'Varsayılan - Kulaklık', 'g2'),
      device('communications', 'İletişim - Kulaklık', 'g2'),
      device('speaker', 'Hoparlör', 'g1'),
      device('headset', 'Kulaklık', 'g2'),
    ];
    expect(resolveAudioDevice(devices, 'output', 'default')).toEqual({ id: 'headset', label: 'Kulaklık' });
    expect(resolveAudioDevice(devices, 'output', 'gone')?.id).toBe('headset');
    expect(resolveAudioDevice([device('default', '', '')], 'output', 'default')).toBeNull();
  });
});
