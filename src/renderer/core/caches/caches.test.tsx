/*
 * Tests the kept emoji, profiles and reactors with spies in place of `restApi`, and the
 * notification sounds together with their database. Most cases are about timing: `held` hands out
 * promises that a test settles in whatever order it likes, so an answer can come after a newer
 * request, a change or a sign-out. Counting the requests shows whether something was kept or asked
 * for again. Caches and stores outlive a test, so the tests use different keys or clean up behind
 * them.
 */
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import type { Emoji, Reactor, UserProfile } from '../../../domain/records.ts';
import { ApiError, restApi } from '../api/index.ts';
import {
  customSoundBuffer,
  customSoundsStore,
  deleteCustomSound,
  loadCustomSounds,
  saveCustomSound,
  soundsDbTransaction,
} from '../notices/index.ts';
import { emptyAccountData } from '../stores/sign-out.ts';
import {
  customEmojiStore,
  fetchProfileCached,
  invalidateProfile,
  invalidateReactors,
  loadReactors,
  reloadCustomEmoji,
  resetReactorsCache,
  retryReactors,
  upsertCustomEmoji,
  useReactors,
} from './index.ts';

afterEach(() => {
  // Unmounting comes first: a reset while a view still watches a list sends a new request, as the
  // reactor test shows.
  cleanup();
  resetReactorsCache();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Answers that a test gives when it wants to, in the order of the requests. */
function held<Answer>() {
  const waiting: { resolve: (answer: Answer) => void; reject: (error: Error) => void }[] = [];
  // A promise runs its function at once, so `waiting` has the entry as soon as the request is
  // made.
  const request = vi.fn(
    () => new Promise<Answer>((resolve, reject) => void waiting.push({ resolve, reject })),
  );
  return { request, waiting };
}
/**
 * An empty `act` lets answered promises run their callbacks and React render what came of them.
 */
const settle = () => act(async () => {});

test('emoji asked for three times during a reload are asked for once more', async () => {
  const { request, waiting } = held<Emoji[]>();
  vi.spyOn(restApi, 'emojis').mockImplementation(request);
  // The first call sends a request; the other three only set one flag, so two requests are made
  // and not four.
  for (let n = 0; n < 4; n++) reloadCustomEmoji();
  // A failure leaves the old list, but the reload that was wanted meanwhile still has to start.
  waiting[0]?.reject(new ApiError('network', '', 0));
  await vi.waitFor(() => expect(request).toHaveBeenCalledTimes(2));
  const kedi = { id: 'e', name: 'kedi' } as Emoji;
  waiting[1]?.resolve([kedi]);
  await vi.waitFor(() => expect(customEmojiStore.getState().list).toEqual([kedi]));
  expect(request).toHaveBeenCalledTimes(2);
});

test('an emoji that is made during a reload isn’t lost with its answer', async () => {
  const { request, waiting } = held<Emoji[]>();
  vi.spyOn(restApi, 'emojis').mockImplementation(request);
  const kopek = { id: 'k', name: 'kopek' } as Emoji;
  reloadCustomEmoji();
  upsertCustomEmoji(kopek);
  // This answer doesn't know of kopek yet and replaces the list, so kopek is gone until the second
  // reload, which `upsertCustomEmoji` has caused, brings it back.
  waiting[0]?.resolve([]);
  await vi.waitFor(() => expect(request).toHaveBeenCalledTimes(2));
  waiting[1]?.resolve([kopek]);
  await vi.waitFor(() => expect(customEmojiStore.getState().list).toEqual([kopek]));
});

test('a profile is asked for once a minute, after a failure again in 5 s, after a change at once', async () => {
  vi.useFakeTimers();
  const ask = vi
    .spyOn(restApi, 'profile')
    .mockRejectedValueOnce(new Error())
    .mockResolvedValue({} as UserProfile);
  await expect(fetchProfileCached('ali')).resolves.toBeNull();
  // One millisecond before the 5000 are over the failure still counts, and gives null without a
  // request.
  vi.advanceTimersByTime(4999);
  await fetchProfileCached('ali');
  expect(ask).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(1);
  // The failure has now run out. Both calls share the second request, whose answer then counts for
  // 60,000 ms.
  await Promise.all([fetchProfileCached('ali'), fetchProfileCached('ali')]);
  vi.advanceTimersByTime(59_999);
  await fetchProfileCached('ali');
  expect(ask).toHaveBeenCalledTimes(2);
  invalidateProfile('ali');
  await fetchProfileCached('ali');
  expect(ask).toHaveBeenCalledTimes(3);
});

test('who signs in next doesn’t get, or wait for, what the last one has asked for', async () => {
  const { request, waiting } = held<UserProfile>();
  vi.spyOn(restApi, 'profile').mockImplementation(request);
  void fetchProfileCached('veli');
  emptyAccountData();
  // Signing out has dropped the entry, so this sends a second request and doesn't join the first.
  const asked = fetchProfileCached('veli');
  const profile = {} as UserProfile;
  waiting[1]?.resolve(profile);
  expect(await asked).toBe(profile);
  // The late answer belongs to a request that no longer stands in the cache and is ignored. Both
  // profiles are empty objects, so only `toBe` can tell them apart.
  waiting[0]?.resolve({} as UserProfile);
  await settle();
  expect(await fetchProfileCached('veli')).toBe(profile);
});

const reactors = (...names: string[]) => names.map((nick) => ({ nick })) as Reactor[];

test('a watched list of reactors reloads with every reaction, and only the newest answer counts', async () => {
  const { request, waiting } = held<Reactor[]>();
  vi.spyOn(restApi, 'reactors').mockImplementation(request);
  const { result } = renderHook(() => useReactors('m', '👍'));
  expect(result.current).toEqual({ list: null, failed: false });
  waiting[0]?.resolve(reactors('ali'));
  await settle();
  act(() => invalidateReactors('m', '👍'));
  // Each call asks again, even with a request under way, which makes three; the old list stays
  // visible meanwhile.
  act(() => invalidateReactors('m', '👍'));
  expect(result.current.list).toEqual(reactors('ali'));
  waiting[2]?.resolve(reactors('ali', 'can', 'ece'));
  await settle();
  // The second request answers after the third, and its shorter list must not replace the newer
  // one.
  waiting[1]?.resolve(reactors('ali', 'can'));
  await settle();
  expect(result.current.list).toEqual(reactors('ali', 'can', 'ece'));

  act(() => resetReactorsCache());
  // The list is still watched, so the reset asks a fourth time. With the old answer gone, a
  // failure leaves `list` null.
  expect(request).toHaveBeenCalledTimes(4);
  waiting[3]?.reject(new ApiError('network', '', 0));
  await settle();
  expect(result.current).toEqual({ list: null, failed: true });
  act(() => retryReactors('m', '👍'));
  expect(result.current.failed).toBe(false);
});

test('an unwatched list is forgotten with a reaction, and the oldest makes room for the 201st', async () => {
  const ask = vi.spyOn(restApi, 'reactors').mockResolvedValue([]);
  // These are 201 lists for 200 places, so m200 pushes out m0, while m1 is still kept.
  for (let n = 0; n <= 200; n++) loadReactors(`m${n}`, '👍');
  loadReactors('m1', '👍');
  expect(ask).toHaveBeenCalledTimes(201);
  loadReactors('m0', '👍');
  expect(ask).toHaveBeenCalledTimes(202);
  invalidateReactors('m200', '👍');
  loadReactors('m200', '👍');
  expect(ask).toHaveBeenCalledTimes(203);
});

/** A silent WAV file of one channel with 8000 samples of 8 bits a second. */
function wav(seconds: number): File {
  // A sample is one byte here, so this is also the size of the data: 5.1 seconds make 40,800.
  const samples = Math.round(seconds * 8000);
  const head = new DataView(new ArrayBuffer(44));
  const text = (at: number, word: string) =>
    [...word].forEach((letter, n) => head.setUint8(at + n, letter.charCodeAt(0)));
  text(0, 'RIFF');
  // Counts what follows the first 8 bytes: the other 36 of the head, and the samples.
  head.setUint32(4, 36 + samples, true);
  text(8, 'WAVEfmt ');
  head.setUint32(16, 16, true);
  head.setUint16(20, 1, true);
  head.setUint16(22, 1, true);
  head.setUint32(24, 8000, true);
  head.setUint32(28, 8000, true);
  head.setUint16(32, 1, true);
  head.setUint16(34, 8, true);
  text(36, 'data');
  head.setUint32(40, samples, true);
  // Samples of 8 bits have no sign, so silence lies in the middle, at 128, and not at 0.
  return new File([head.buffer, new Uint8Array(samples).fill(128)], 'zil.wav', { type: 'audio/wav' });
}

// The large file holds only zeros, yet the message is about its size, so that is checked before
// the content is read. The last file has no type and is refused only because it can't be read.
test.each([
  ['too long', wav(5.1), 'Ses 5 saniyeden uzun (5.1 sn).'],
  ['too large', new File([new Uint8Array(1024 * 1024 + 1)], 'x.mp3'), 'Dosya 1 MB’tan büyük.'],
  ['no sound', new File(['x'], 'x.png', { type: 'image/png' }), 'Bu bir ses dosyası değil.'],
  ['broken', new File(['x'], 'x.mp3'), 'Dosya okunamadı. MP3, OGG, WAV ya da M4A dene.'],
])('a notification sound that is %s is refused', async (_, file, message) => {
  await expect(saveCustomSound('dm', file)).rejects.toMatchObject({ name: 'SoundFileError', message });
  expect(customSoundsStore.getState()).not.toHaveProperty('dm');
});

test('a notification sound is kept in the database until it is deleted', async () => {
  const context = new OfflineAudioContext(1, 1, 44_100);
  // Reads the keys from the database itself, since the store alone wouldn't show that anything was
  // saved or deleted.
  const stored = () => soundsDbTransaction('readonly', (sounds) => sounds.getAllKeys());
  await loadCustomSounds();
  // The limit of 5 seconds has some slack: 5.05 is accepted, while 5.1 is refused above.
  await saveCustomSound('dm', wav(5.05));
  expect(customSoundsStore.getState().dm).toMatchObject({
    name: 'zil.wav',
    duration: expect.closeTo(5.05, 2) as number,
  });
  expect((await customSoundBuffer('dm', context))?.duration).toBeCloseTo(5.05, 2);
  await expect(customSoundBuffer('mention', context)).resolves.toBeNull();
  await expect(stored()).resolves.toEqual(['dm']);
  await deleteCustomSound('dm');
  await expect(stored()).resolves.toEqual([]);
  await expect(customSoundBuffer('dm', context)).resolves.toBeNull();
});
