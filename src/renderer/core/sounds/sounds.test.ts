/*
 * Checks the sounds by counting real node starts in a browser page: oscillators stand for notes,
 * buffer sources for noise or recordings. Most tests set a store, play something and poll the two
 * counts, since a sound may begin only after its context has woken. The rest replace clocks or
 * browser methods to follow what takes time: waking, suspending, the limit on long sounds and the
 * way to a chosen device. Stores and spies are shared by the whole file, so stores go back to
 * their initial state before each test.
 */
import { afterEach, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { Sound } from '../../../domain/records.ts';
import { saveCustomSound, notifyStore, playNotificationSound } from '../notices/index.ts';
import { audioStore, prefsStore } from '../stores/index.ts';
import { gameSoundRecipes } from './game-sounds.ts';
import {
  favoriteSounds,
  playSoundboardSound,
  scheduleSfxSuspend,
  sfxContext,
  soundFileCache,
  soundboardGain,
  speakerOf,
  uiTones,
} from './index.ts';

/**
 * The spies only count: the real `start` still runs, so whatever hangs on sounding nodes goes on
 * working.
 */
const tones = vi.spyOn(OscillatorNode.prototype, 'start');
const samples = vi.spyOn(AudioBufferSourceNode.prototype, 'start');

/** Only who has clicked may hear anything. */
beforeAll(async () => {
  const button = document.body.appendChild(document.createElement('button'));
  button.textContent = 'Merhaba';
  await userEvent.click(button);
  await sfxContext().context.resume();
});

beforeEach(() => {
  tones.mockClear();
  audioStore.setState(audioStore.getInitialState());
  notifyStore.setState(notifyStore.getInitialState());
  prefsStore.setState(prefsStore.getInitialState());
});
// Also after a test that failed, since false timers would leave the polling of the next one
// waiting.
afterEach(() => void vi.useRealTimers());

/** Whether so many notes and so many bursts or recordings start. A note has three partials. */
async function expectToHear(play: () => void, notes: number, bursts = 0): Promise<void> {
  tones.mockClear();
  samples.mockClear();
  play();
  // Polled, as the nodes may be made after `play` has returned. Two notes are six oscillators, and
  // 6 / 3 gives 2.
  await expect.poll(() => [tones.mock.calls.length / 3, samples.mock.calls.length]).toEqual([notes, bursts]);
}

test.each([
  ['what a page may not play before the first click is not played after it', false, 0],
  ['headphones that wake up slowly play what they were woken for', true, 6],
])('%s', async (_, wasClicked, notes) => {
  let wake = () => {};
  // The executor runs at once, so from here on `wake` resolves the promise that the replaced
  // `resume` hands out.
  const awake = new Promise<void>((resolve) => (wake = resolve));
  const activation = vi.spyOn(UserActivation.prototype, 'hasBeenActive', 'get').mockReturnValue(wasClicked);
  const resume = vi.spyOn(AudioContext.prototype, 'resume').mockReturnValue(awake);
  uiTones.ring();
  // 1.1 seconds seem to pass between the request and the waking, without the test having to wait
  // for them.
  const clock = vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 1100);
  wake();
  // A timer comes after all promise callbacks that are already queued, so whatever `wake` sets off
  // through them has run before the count.
  await new Promise((resolve) => setTimeout(resolve));
  // Given back before the expectation, so that a failure doesn't leave them to the tests that
  // follow.
  for (const fake of [activation, resume, clock]) fake.mockRestore();
  expect(tones.mock.calls.length / 3).toBe(notes);
});

test('each group of tones has its switch; calls and samples have none', async () => {
  await expectToHear(uiTones.join, 2);
  prefsStore.setState({ sounds: { voice: false, self: true, stream: true } });
  await expectToHear(uiTones.join, 0);
  await expectToHear(uiTones.mute, 2);
  await expectToHear(uiTones.ring, 6);
  // The voice group is still off here: a preview takes its tune directly and doesn't ask the
  // switch.
  await expectToHear(() => uiTones.preview('voice'), 2);
  await expectToHear(gameSoundRecipes.slotWin, 2, 3);

  // This one is asked where tones and noise are made, so it silences what no group switch reaches.
  audioStore.setState({ soundEffects: false });
  await expectToHear(uiTones.ring, 0);
  await expectToHear(gameSoundRecipes.slotWin, 0);
});

test('a message sounds as the user wants it', async () => {
  await expectToHear(() => playNotificationSound('dm'), 3);
  await saveCustomSound('dm', new File([silentWav()], 'benim.wav', { type: 'audio/wav' }));
  await expectToHear(() => playNotificationSound('dm'), 0, 1);
  // The saved file belongs to `dm` alone; `message` keeps its single note.
  await expectToHear(() => playNotificationSound('message'), 1);
  notifyStore.setState({ volume: 0 });
  await expectToHear(() => playNotificationSound('dm'), 0);
});

test('a short tone does not cut off the longer sound before it', () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  // The false clock begins at zero: past everything that has sounded in the tests before.
  vi.advanceTimersByTime(600_000);
  const suspend = vi.fn(async () => {});
  const context = { suspend } as unknown as AudioContext;
  scheduleSfxSuspend(context, 5);
  vi.advanceTimersByTime(1000);
  scheduleSfxSuspend(context, 0.2);
  // 7.5 seconds after the first call, and the context must still be awake. The first sound lasts
  // until 5 s, the second only until 1.2 s; a timer set by the second alone would have fired long
  // ago. At 7.7 s the pause after the longer one is over.
  vi.advanceTimersByTime(4000 + 2500);
  expect(suspend).not.toHaveBeenCalled();
  vi.advanceTimersByTime(200);
  expect(suspend).toHaveBeenCalledOnce();
});

test('soundboard: a long sound is heard to its end, and one without end is not', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const pause = vi.spyOn(HTMLMediaElement.prototype, 'pause');
  const suspend = vi.spyOn(AudioContext.prototype, 'suspend');
  // Already in the cache, so nothing is fetched and the empty address below is never used. At 4000
  // seconds the file can't end by itself during the test.
  soundFileCache.set('uzun', Promise.resolve(new Blob([silentWav(4000)], { type: 'audio/wav' })));
  await playSoundboardSound('uzun', '', 0);
  vi.advanceTimersByTime(15_500);
  expect(pause).not.toHaveBeenCalled();
  // Now 16,000 ms are reached, the most a sound may last, and its end pauses the element.
  vi.advanceTimersByTime(500);
  expect(pause).toHaveBeenCalledOnce();
  expect(suspend).not.toHaveBeenCalled();
  // 24,000 ms since the context was woken: the longest sound and 8000 ms of quiet after it.
  vi.advanceTimersByTime(8000);
  expect(suspend).toHaveBeenCalledOnce();
});

test('soundboard: favourites keep their order, and nothing gets too loud', () => {
  const sounds = ['a', 'b', 'c'].map((id) => ({ id }) as Sound);
  expect(favoriteSounds(sounds, ['c', 'gone', 'a']).map(({ id }) => id)).toEqual(['c', 'a']);
  expect(favoriteSounds(undefined, ['a'])).toEqual([]);
  prefsStore.setState({ soundboardVolume: 100 });
  audioStore.setState({ outputVolume: 200 });
  // 1 × 2 × 1.5 would be 3 and is held at 2; the next, 1 × 2 × 0.5, stays below the limit.
  expect(soundboardGain(1.5)).toBe(2);
  expect(soundboardGain(0.5)).toBe(1);
});

/** Nothing: 8000 samples a second, one byte each. */
function silentWav(seconds = 0.1): ArrayBuffer {
  const length = 8000 * seconds;
  const view = new DataView(new ArrayBuffer(44 + length));
  const write = (at: number, text: string) =>
    [...text].forEach((c, i) => view.setUint8(at + i, c.charCodeAt(0)));
  write(0, 'RIFF');
  // The size counts what follows these first eight bytes: 36 of the header's 44, and the samples.
  // `true` writes the low byte first, as WAV needs it.
  view.setUint32(4, 36 + length, true);
  write(8, 'WAVEfmt ');
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, 1, true);
  view.setUint32(24, 8000, true);
  view.setUint32(28, 8000, true);
  view.setUint16(32, 1, true);
  view.setUint16(34, 8, true);
  write(36, 'data');
  view.setUint32(40, length, true);
  // Samples of eight bits are unsigned, so the middle, 128, is silence; zeros would be a full
  // swing to one side.
  new Uint8Array(view.buffer, 44).fill(128);
  return view.buffer;
}

test('where contexts can’t choose their device, an element plays them on the chosen one', async () => {
  const { prototype } = AudioContext as { prototype: Partial<Pick<HTMLAudioElement, 'setSinkId'>> };
  const { setSinkId } = prototype;
  // Has to go before `speakerOf` is called, which decides once for each context whether it needs
  // an element.
  delete prototype.setSinkId;
  const choose = vi.spyOn(HTMLMediaElement.prototype, 'setSinkId').mockResolvedValue();
  onTestFinished(() => {
    choose.mockRestore();
    Object.assign(prototype, { setSinkId });
  });
  const context = new AudioContext();
  const tone = new ConstantSourceNode(context);
  tone.connect(speakerOf(context));
  tone.start();
  audioStore.setState({ outputDeviceId: 'headphones' });
  expect(choose).toHaveBeenCalledWith('headphones');

  // What `setSinkId` was called on: the element that the detour made for itself, which nothing
  // else hands out.
  const element = choose.mock.contexts[0] as HTMLAudioElement;
  const meter = new AnalyserNode(context);
  new MediaStreamAudioSourceNode(context, { mediaStream: element.srcObject as MediaStream }).connect(meter);
  const level = () => {
    const samples = new Float32Array(1);
    meter.getFloatTimeDomainData(samples);
    return samples[0];
  };
  // The constant source gives 1. It arrives only after the element has begun to play, as the
  // output is moved to the stream last.
  await expect.poll(level).toBe(1);
  expect(element.paused).toBe(false);
  audioStore.setState({ outputDeviceId: 'default' });
  // Back on the system's device the output goes straight to the context's destination, so the
  // stream carries nothing.
  await expect.poll(level).toBe(0);
});
