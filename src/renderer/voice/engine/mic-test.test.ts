/*
 * Runs the microphone test in a real browser against a played device: `getUserMedia` is replaced
 * by an oscillator whose tracks go into `captured`. Each test starts and ends a microphone test
 * through `voice`, then uses `left` to see what still runs. The engine is shared by the tests, so
 * each has to give back its track and processor.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { audioStore } from '../../core/stores/index.ts';
import { voiceEvents, voiceSessionStore } from '../../core/voice/index.ts';
import { voice } from './index.ts';

const captured: MediaStreamTrack[] = [];
const openDevice = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
  const context = new AudioContext();
  const output = new MediaStreamAudioDestinationNode(context);
  const tone = new OscillatorNode(context);
  tone.connect(output);
  tone.start();
  captured.push(...output.stream.getTracks());
  return output.stream;
});
const left = () => [captured.filter(({ readyState }) => readyState === 'live').length, voice.testProcs.size];

// Sound needs a click first.
beforeAll(() => userEvent.click(document.body));

beforeEach(() => {
  captured.length = 0;
  openDevice.mockClear();
  audioStore.setState({ ...audioStore.getInitialState(), noise: 'off', vadAuto: false, vadThreshold: -90 });
});

test('the microphone is metered without a call, and let go afterwards', async () => {
  const loudest = new Promise<number>((resolve) => {
    onTestFinished(voiceEvents.subscribe((level) => level > -40 && resolve(level)));
  });
  const stop = await voice.startMicTest(true);
  expect(await loudest).toBeLessThanOrEqual(0);
  // One live track and one processor. The meter moves, but `selfSpeaking` stays false because the
  // processor isn't the engine's `proc`.
  expect([left(), voiceSessionStore.getState().selfSpeaking]).toEqual([[1, 1], false]);
  stop();
  expect(left()).toEqual([0, 0]);
  await expect.poll(() => voice.captureCtx?.state).toBe('suspended');
});

test('a test that is called off opens no device, or lets it go', async () => {
  await expect(voice.startMicTest(false, AbortSignal.abort())).rejects.toThrow();
  expect(openDevice).not.toHaveBeenCalled();
  const early = new AbortController();
  const starting = voice.startMicTest(false, early.signal);
  early.abort();
  await expect(starting).rejects.toThrow();
  expect(left()).toEqual([0, 0]);
  const late = new AbortController();
  const stop = await voice.startMicTest(false, late.signal);
  late.abort();
  // The late abort only stops the track. The processor stays registered until `stop` is called,
  // which the caller still has to do.
  expect(left()).toEqual([0, 1]);
  stop();
  expect(left()).toEqual([0, 0]);
});
