/*
 * Checks in a real browser how loud a remote sound ends up and where it plays. Before each test
 * one participant gets two players, a voice and a stream's sound, on a fresh audio context. A test
 * then changes the stores, has the volumes applied and reads the audio elements in the page, where
 * a muted element means that its sound goes through the context instead. The last test is about
 * output devices that are missing.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { blockedStore } from '../../core/people/index.ts';
import { audioStore } from '../../core/stores/index.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { voice } from './index.ts';
import { type RemoteParticipant, type RemoteTrack, Track } from './media-room.ts';
import { checkOutputDevice } from './playback.ts';

const { Microphone, ScreenShareAudio } = Track.Source;
const ali = { identity: 'ali' } as RemoteParticipant;

/** A steady tone, as if it came from somebody. */
function sound(): RemoteTrack {
  // Only `mediaStreamTrack` is filled in: without a `receiver`, `play` skips its jitter buffer
  // step.
  const context = new AudioContext();
  const tone = new OscillatorNode(context);
  const destination = new MediaStreamAudioDestinationNode(context);
  tone.connect(destination);
  tone.start();
  return { mediaStreamTrack: destination.stream.getTracks()[0] } as RemoteTrack;
}

const elements = () => [...document.querySelectorAll<HTMLAudioElement>('#korva-audio audio')];

// Before that the page may make no sound.
beforeAll(() => userEvent.click(document.body.appendChild(document.createElement('button'))));

beforeEach(() => {
  audioStore.setState(audioStore.getInitialState());
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  blockedStore.setState({ blocked: {} });
  // Stopping takes the old elements out of the page, or `elements` would still find them. The new
  // context has to be there before `play`, since a player keeps the one it is built with.
  for (const player of voice.players.values()) player.stop();
  voice.players.clear();
  voice.playbackCtx = new AudioContext();
  voice.play(ali, Microphone, sound());
  voice.play(ali, ScreenShareAudio, sound());
});

// Each pair is the voice, then the stream, in the order they were played. With `streamVolumes` and
// `outputVolume` at 150 the stream is capped at 100 first, makes 1.5 and is cut to 1, while the
// voice reaches 1.5 and needs the context.
test.each([
  ['as they come', {}, [1, 1]],
  ['output at half', { outputVolume: 50 }, [0.5, 0.5]],
  [
    'one voice at half, one stream at a quarter',
    { userVolumes: { ali: 50 }, streamVolumes: { ali: 25 } },
    [0.5, 0.25],
  ],
  ['a voice muted for me alone', { localMutes: { ali: true } }, [0, 1]],
  ['a stream muted', { streamMutes: { ali: true } }, [1, 0]],
  ['a stream no louder than it comes', { streamVolumes: { ali: 150 }, outputVolume: 150 }, ['louder', 1]],
  ['a voice louder than it comes', { userVolumes: { ali: 150 } }, ['louder', 1]],
  ['voices levelled', { normalize: true }, ['louder', 1]],
])('%s', (_, settings, expected) => {
  audioStore.setState(settings);
  voice.applyVolume(ali);
  expect(elements().map(({ muted, volume }) => (muted ? 'louder' : volume))).toEqual(expected);
});

// The mocked getter reads 1 whatever was set. For the muted voice that differs from the wanted 0,
// so `set` goes over to the context and mutes the element; the stream wants 1, reads 1 and stays
// with its element.
test('a voice that I have muted is silent on iPhones too, whose elements all play at full volume', () => {
  const volume = vi.spyOn(HTMLMediaElement.prototype, 'volume', 'get').mockReturnValue(1);
  onTestFinished(() => volume.mockRestore());
  audioStore.setState({ localMutes: { ali: true } });
  voice.applyVolume(ali);
  expect(elements().map(({ muted }) => muted)).toEqual([true, false]);
});

test('whoever is blocked, and everybody for who is deafened, is silent', () => {
  const volumes = () => {
    voice.applyVolume(ali);
    return elements().map(({ volume }) => volume);
  };
  blockedStore.setState({ blocked: { ali: {} as never } });
  expect(volumes()).toEqual([0, 0]);
  audioStore.setState({ muteBlocked: false });
  expect(volumes()).toEqual([1, 1]);
  voiceSessionStore.setState({ serverDeafened: true });
  expect(volumes()).toEqual([0, 0]);
});

test('the context runs only while a voice needs it', async () => {
  const state = () => voice.playbackCtx!.state;
  audioStore.setState({ userVolumes: { ali: 150 } });
  voice.applyVolume(ali);
  await expect.poll(state).toBe('running');
  audioStore.setState({ userVolumes: {} });
  voice.applyVolume(ali);
  await expect.poll(state).toBe('suspended');
});

test('a speaker that is gone keeps nobody from being heard', async () => {
  audioStore.setState({ outputDeviceId: 'gone' });
  // This replaces the voice's player under the same key, so two elements remain. `setSink`
  // swallows the refusal of the unknown device, and `start` goes on to play.
  voice.play(ali, Microphone, sound());
  expect(elements()).toHaveLength(2);
  await expect.poll(() => elements().every(({ paused }) => !paused)).toBe(true);

  const tell = vi.spyOn(toast, 'warning');
  const devices = vi.spyOn(navigator.mediaDevices, 'enumerateDevices');
  const speaker = (deviceId: string) => [{ kind: 'audiooutput', deviceId } as MediaDeviceInfo];
  // Its name is hidden: it may be there.
  devices.mockResolvedValueOnce(speaker(''));
  await checkOutputDevice();
  expect(tell).not.toHaveBeenCalled();
  devices.mockResolvedValueOnce(speaker('other'));
  await checkOutputDevice();
  expect(tell).toHaveBeenCalledOnce();
});
