/*
 * Drives the whole way of the call's microphone in a real browser, from opening the device to
 * sending it, with only the two ends played. An oscillator stands in for the device, and
 * `published` holds the one track that the played room has been sent. Tests open through `open`,
 * change the session, the settings or the keys, and then compare `captured`, `published`,
 * `voice.mic` and the session. Much of the engine's work goes on after a call returns, so many
 * results are polled for. Engine and stores are shared, which is why `beforeEach` sets them back
 * and gives every test a join number of its own.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { audioStore } from '../../core/stores/index.ts';
import { IDLE_VOICE_SESSION, voiceEvents, voiceSessionStore } from '../../core/voice/index.ts';
import { voice } from './index.ts';
import { type LocalAudioTrack, PublishTrackError, type VoiceRoom } from './media-room.ts';

/** Live tracks that were captured, each a steady tone. */
const captured: MediaStreamTrack[] = [];
const capture = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
  const context = new AudioContext();
  const tone = new OscillatorNode(context);
  const microphone = new MediaStreamAudioDestinationNode(context);
  tone.connect(microphone);
  tone.start();
  captured.push(...microphone.stream.getTracks());
  return microphone.stream;
});

const publishTrack = vi.fn(async (track: LocalAudioTrack, _options: object) => {
  published = track;
});
let published: LocalAudioTrack | undefined;

beforeEach(() => {
  captured.length = 0;
  capture.mockClear();
  publishTrack.mockClear();
  published = undefined;
  audioStore.setState({ ...audioStore.getInitialState(), noise: 'off' });
  // Permission syncing returns early unless the session is connected, so nothing would be reopened
  // without this.
  voiceSessionStore.setState({ ...IDLE_VOICE_SESSION, status: 'connected', channelId: 'c' });
  // Work that an earlier test left running now holds an old number, counts as stale and lets its
  // microphone go.
  voice.joinSeq += 1;
  voice.room = {
    localParticipant: {
      permissions: undefined,
      publishTrack,
      // Clears the slot only for the track that is in it: a late unpublish of an old track must
      // not remove its successor.
      unpublishTrack: async (track: LocalAudioTrack) => track === published && (published = undefined),
      getTrackPublication: () => published && { track: published },
    },
    remoteParticipants: new Map(),
  } as unknown as VoiceRoom;
  onTestFinished(() => voice.dropMic());
});

const session = () => voiceSessionStore.getState();
const open = () => voice.publishMic(voice.joinSeq);
const missing = Object.assign(new Error('Requested device not found'), { name: 'NotFoundError' });

test('a page that nobody has clicked in yet sends its microphone', async () => {
  // Played: a click in an earlier test file counts for this one too.
  const state = vi.spyOn(BaseAudioContext.prototype, 'state', 'get').mockReturnValue('suspended');
  // Never settles, so `open` would hang here if it waited for the context to resume.
  const resume = vi.spyOn(AudioContext.prototype, 'resume').mockReturnValue(new Promise(() => {}));
  await open();
  expect(published).toBe(voice.mic);
  for (const fake of [state, resume]) fake.mockRestore();
  await userEvent.click(document.body.appendChild(document.createElement('button')));
});

test('a muted microphone is muted before anybody can hear it, and its processing sleeps', async () => {
  session().set({ muted: true });
  // The check sits inside the publishing step, since a mute that came only after it would look the
  // same from outside.
  publishTrack.mockImplementationOnce(async (track) => {
    expect(track.isMuted).toBe(true);
    published = track;
  });
  await open();
  await expect.poll(() => voice.captureCtx!.state).toBe('suspended');
  voice.toggleMute();
  await expect.poll(() => [voice.captureCtx!.state, published!.isMuted]).toEqual(['running', false]);
});

test('the processing sleeps again for somebody who mutes while it is waking up', async () => {
  session().set({ muted: true });
  await open();
  await expect.poll(() => voice.captureCtx!.state).toBe('suspended');
  const resume = vi.spyOn(AudioContext.prototype, 'resume');
  voice.toggleMute();
  voice.toggleMute();
  // Waits until the wake-up is through. Otherwise the poll below could be satisfied by the sleep
  // from before it.
  await resume.mock.results[0]!.value;
  resume.mockRestore();
  await expect.poll(() => voice.captureCtx!.state).toBe('suspended');
});

test('the meter of a muted microphone rests, whatever was still on its way', async () => {
  const levels: number[] = [];
  onTestFinished(voiceEvents.subscribe((level) => levels.push(level)));
  await open();
  await expect.poll(() => levels.length).toBeGreaterThan(0);
  voice.toggleMute();
  // Plays a report that the gate posted before the mute. It has to be dropped, so that the last
  // level stays the resting -100.
  voice.proc!.onGate({ level: -20, open: true, threshold: -50 });
  expect(levels.at(-1)).toBe(-100);
});

/**
 * A new call starts without the issue, but the engine still remembers whether the failure was what
 * muted the user.
 */
const nextCall = () => {
  session().set({ micIssue: null });
  return open();
};

// The last column is the mute before the failure and also the one expected at the end. A failure
// leaves both users muted, but `micFailed` notes it as its own doing only for the one who wasn't
// muted already, and only that one is unmuted later.
test.each([
  ['in this call: somebody muted by the failure', voice.onDeviceChange, false],
  ['in this call: somebody who muted himself', voice.onDeviceChange, true],
  ['in the next call: somebody muted by the failure', nextCall, false],
  ['in the next call: somebody who muted himself', nextCall, true],
])('a microphone that comes later, %s', async (_, comes, muted) => {
  session().set({ muted });
  capture.mockRejectedValueOnce(missing);
  await open().catch((error: unknown) => voice.micFailed(error));
  expect(session()).toMatchObject({ micIssue: 'missing', muted: true });
  await comes();
  await expect.poll(() => session().micIssue).toBe(null);
  expect(session().muted).toBe(muted);
  expect(voice.mic!.isMuted).toBe(muted);
});

test('who loses the only microphone is told so, and heard again when it is back', async () => {
  await open();
  // The first device is open by now, so this rejection meets the attempt to replace it.
  capture.mockRejectedValueOnce(missing);
  // What the media library does when it finds no other.
  captured[0]!.stop();
  await published!.mute();
  await expect.poll(() => session().micIssue).toBe('missing');
  expect([session().muted, published]).toEqual([true, undefined]);
  await voice.onDeviceChange();
  await expect.poll(() => published?.isMuted).toBe(false);
  expect(session()).toMatchObject({ micIssue: null, muted: false });
});

test('deafening mutes; afterwards the earlier choice comes back, or the microphone opens for who asks for it', async () => {
  await open();
  session().set({ muted: true });
  const state = () => [session().deafened, session().muted];
  voice.toggleDeafen();
  expect(state()).toEqual([true, true]);
  voice.toggleDeafen();
  expect(state()).toEqual([false, true]);
  voice.toggleDeafen();
  voice.toggleMute();
  expect(state()).toEqual([false, false]);
});

test('a room that refuses the microphone isn’t asked again and again', async () => {
  publishTrack.mockRejectedValue(new PublishTrackError('insufficient permissions', 403));
  // `mockClear` in `beforeEach` forgets calls but keeps implementations, so the lasting refusal
  // has to be undone here for the tests that follow.
  onTestFinished(() => void publishTrack.mockImplementation(async (track) => void (published = track)));
  await open();
  expect(voice.micOpening()).toBe(false);
  expect([publishTrack.mock.calls.length, voice.mic]).toEqual([1, null]);
  expect(captured.map(({ readyState }) => readyState)).toEqual(['ended']);
});

test('a microphone that is unplugged while it is being sent is replaced', async () => {
  // Stopping a track fires no event, and the engine looks for a dead one only when `publishMic` is
  // about to return.
  publishTrack.mockImplementationOnce(async (track) => {
    published = track;
    captured[0]!.stop();
  });
  await open();
  await expect.poll(() => captured.map(({ readyState }) => readyState)).toEqual(['ended', 'live']);
  await expect.poll(() => published && published === voice.mic).toBe(true);
});

test('a connection that is lost while the microphone is sent is no fault of the microphone', async () => {
  // Anything but a 403 is tried once more with a new capture: the first track has ended, the
  // second is live.
  publishTrack.mockRejectedValueOnce(new Error('no response from server'));
  await open();
  expect([published, session().micIssue, session().muted]).toEqual([voice.mic, null, false]);
  expect(captured.map(({ readyState }) => readyState)).toEqual(['ended', 'live']);
});

test.each([
  ['is opened', () => capture],
  ['is sent', () => publishTrack],
])('a join that is overtaken while the microphone %s leaves none behind', async (_, step) => {
  // Taken before the one-time override, so that the step does its usual work and the join is
  // overtaken just before its caller goes on. While opening, the engine has no microphone to drop
  // yet, and the stale join stops its own; while sending, `dropMic` already finds it.
  const usual = step().getMockImplementation() as (...args: unknown[]) => Promise<never>;
  (step() as typeof capture).mockImplementationOnce(async (...args: unknown[]) => {
    const answer = await usual(...args);
    voice.joinSeq += 1;
    await voice.dropMic();
    return answer;
  });
  await open();
  expect([voice.mic, published]).toEqual([null, undefined]);
  expect(captured.map(({ readyState }) => readyState)).toEqual(['ended']);
});

test('push to talk ends when the gate says so, and at the latest a second after that', async () => {
  audioStore.setState({ inputMode: 'ptt', pttReleaseMs: 200 });
  await open();
  // A sleeping gate counts no samples, so the release would have no delay and `pttActive` couldn't
  // be seen still true.
  await expect.poll(() => voice.captureCtx!.state).toBe('running');
  voice.pushToTalk(true);
  voice.pushToTalk(false);
  expect(session().pttActive).toBe(true);
  await expect.poll(() => session().pttActive).toBe(false);

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  voice.pushToTalk(true);
  // With the gate's answer silenced only the timer is left: 200 ms of release plus 1000 ms, so it
  // still holds at 1199 and ends at 1200.
  const silent = vi.spyOn(voice.proc!, 'onPttReleased').mockImplementation(() => {});
  voice.pushToTalk(false);
  vi.advanceTimersByTime(1199);
  expect(session().pttActive).toBe(true);
  vi.advanceTimersByTime(1);
  expect(session().pttActive).toBe(false);
  silent.mockRestore();
});

test('who holds the key to talk is heard by a microphone that opens only then', async () => {
  audioStore.setState({ inputMode: 'ptt' });
  await voice.settingsQueue;
  // The key goes down before there is a processor. `makeProcessor` hands it on, and `init` tells
  // the gate once that exists.
  voice.pushToTalk(true);
  await open();
  await expect.poll(() => session().selfSpeaking).toBe(true);
  voice.pushToTalk(false);
  await expect.poll(() => session().selfSpeaking).toBe(false);
});

test('settings change what runs: some at once, some open the microphone anew, Hi-Fi sends it anew', async () => {
  await open();
  const { mic } = voice;
  const change = async (settings: object) => {
    audioStore.setState(settings);
    await voice.settingsQueue;
    // Devices opened and tracks sent so far. Volume changes neither count, another noise mode
    // reopens the device behind the same track, and Hi-Fi also needs new publish options, hence
    // [3, 2].
    return [capture.mock.calls.length, publishTrack.mock.calls.length];
  };
  expect(await change({ inputVolume: 150 })).toEqual([1, 1]);
  expect(await change({ noise: 'standard' })).toEqual([2, 1]);
  expect(capture.mock.lastCall![0]!.audio).toMatchObject({ noiseSuppression: true, channelCount: 1 });
  expect(voice.mic).toBe(mic);
  expect(await change({ hifi: true })).toEqual([3, 2]);
  expect(publishTrack.mock.lastCall![1]).toMatchObject({
    audioPreset: { maxBitrate: 192_000 },
    dtx: false,
    red: false,
    forceStereo: true,
  });
});

test('settings that are changed while the microphone is being opened count for it', async () => {
  const usual = capture.getMockImplementation()!;
  // The change lands after the settings were read for opening but before the engine has a
  // microphone. `openAndPublish` notices the difference and queues it, so the queue has to be
  // awaited again after `open`.
  capture.mockImplementationOnce(async (constraints) => {
    const stream = await usual(constraints);
    audioStore.setState({ autoGainControl: false });
    await voice.settingsQueue;
    return stream;
  });
  await open();
  await voice.settingsQueue;
  expect(capture.mock.lastCall![0]!.audio).toMatchObject({ autoGainControl: false });
  expect(published).toBe(voice.mic);
});
