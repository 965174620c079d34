/*
 * Follows a camera from the device through the blur to the room, and checks that nothing of it
 * stays behind when it is switched off, broken off or lost. The device is a canvas with stripes,
 * and the room is a fake participant that holds at most one published track. What is left over
 * shows in the captured tracks, the published one, the session store and the blur's count, which
 * traces() gathers into one object. The session and the room must be set before a test starts the
 * camera, since the engine is shared by all tests here.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { audioStore } from '../../core/stores/index.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { BlurProcessor, blurInUse } from './blur.ts';
import { startCamera } from './camera.ts';
import { voice } from './index.ts';
import type { LocalVideoTrack, VoiceRoom } from './media-room.ts';
import { at, MOMENTS } from './moments-for-tests.ts';

/**
 * Tracks of a start that was broken off are in here too, so one that nobody stopped still counts
 * as live.
 */
const captured: MediaStreamTrack[] = [];

/** A picture of stripes, one pixel each. */
async function capture(): Promise<MediaStream> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 640, height: 360 });
  const picture = canvas.getContext('2d')!;
  const draw = () => {
    picture.fillStyle = 'white';
    picture.fillRect(0, 0, 640, 360);
    picture.fillStyle = 'black';
    // Black and white take turns every 4 pixels: 80 black stripes in a row of 640.
    for (let x = 0; x < 640; x += 8) picture.fillRect(x, 0, 4, 360);
  };
  // A canvas stream gives a new picture only when the canvas is drawn on, so it is drawn again and
  // again though nothing changes.
  const timer = setInterval(draw, 30);
  onTestFinished(() => clearInterval(timer));
  const stream = canvas.captureStream(30);
  captured.push(...stream.getTracks());
  return stream;
}

const openDevice = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(capture);

const complain = vi.spyOn(toast, 'error');

/** What the room has of the camera. */
let published: LocalVideoTrack | undefined;
const participant = {
  identity: 'ben',
  publishTrack: vi.fn(async (track: LocalVideoTrack) => void (published = track)),
  // Taking back an older track leaves a newer one published.
  unpublishTrack: async (track: LocalVideoTrack) => {
    if (track === published) published = undefined;
  },
  // There is a publication just as long as something is published; a test can so make the room
  // lose the camera by clearing the variable.
  getTrackPublication: () => published && { track: published },
};
const session = () => voiceSessionStore.getState();
const traces = () => ({
  live: captured.filter(({ readyState }) => readyState === 'live').length,
  published,
  camera: session().camera,
  shown: Object.keys(session().cameraTracks),
  blurInUse: blurInUse(),
});
const NOTHING = { live: 0, published: undefined, camera: false, shown: [], blurInUse: false };

beforeEach(() => {
  // Emptied in place, because capture() goes on pushing into this same array.
  captured.length = 0;
  complain.mockClear();
  // Starts from the initial settings, so that a device id chosen by an earlier test is gone.
  audioStore.setState({ ...audioStore.getInitialState(), cameraBlur: 'strong' });
  voiceSessionStore.setState({ ...IDLE_VOICE_SESSION, status: 'connected' });
  voice.room = { localParticipant: participant, remoteParticipants: new Map() } as unknown as VoiceRoom;
  // Runs after a failed test as well, so its camera doesn't reach into the next one.
  onTestFinished(() => voice.stopCamera());
});

/** How much neighbouring pixels differ on the whole. */
async function sharpness(track: MediaStreamTrack): Promise<number> {
  const video = Object.assign(document.createElement('video'), { muted: true });
  video.srcObject = new MediaStream([track]);
  await video.play();
  // Waits until a picture has been presented; before that there might be nothing to draw.
  await new Promise((resolve) => video.requestVideoFrameCallback(resolve));
  const canvas = new OffscreenCanvas(video.videoWidth, 1);
  const picture = canvas.getContext('2d')!;
  // The canvas is one pixel high, so the shift by 20 puts row 20 of the picture on it.
  picture.drawImage(video, 0, -20);
  const { data } = picture.getImageData(0, 0, canvas.width, 1);
  let sum = 0;
  // Four bytes make a pixel, and one colour channel is enough for grey. Sharp stripes have 159
  // edges of about 255 in 640 pixels, which gives some 63; blurred ones come near 0.
  for (let i = 4; i < data.length; i += 4) sum += Math.abs(data[i]! - data[i - 4]!);
  return sum / canvas.width;
}

test('what is behind the person is sent blurred, and sharp when the user says so', async () => {
  voice.toggleCamera();
  await expect.poll(() => session().camera).toBe(true);
  expect(await sharpness(captured[0]!)).toBeGreaterThan(20);
  await expect.poll(() => sharpness(published!.mediaStreamTrack)).toBeLessThan(5);
  const sent = published!.mediaStreamTrack;
  audioStore.setState({ cameraBlur: 'light' });
  await voice.settingsQueue;
  // Another strength has to keep the same track, so the room needs no new one.
  expect(published!.mediaStreamTrack).toBe(sent);
  audioStore.setState({ cameraBlur: 'off' });
  await voice.settingsQueue;
  // Without blur the device's own track is what is sent, and the model has no user left.
  expect([published!.mediaStreamTrack, blurInUse()]).toEqual([captured[0], false]);
});

// The object is looked up by a function because window.korva is there only once the test has
// stubbed it.
test.each<[string, () => [object, string]]>([
  ['asks the system', () => [window.korva!, 'cameraAccess']],
  ['opens the device', () => [navigator.mediaDevices, 'getUserMedia']],
  ['prepares the blur', () => [BlurProcessor.prototype, 'init']],
  ['sends the picture', () => [participant, 'publishTrack']],
])('a second click while the camera %s leaves nothing', async (_, step) => {
  vi.stubGlobal('korva', {
    cameraAccess: async () => ({ granted: true }),
    setVoiceState: () => {},
    diagLog: () => {},
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  for (const when of MOMENTS) {
    // Set up before the start, so that the click falls into the named step while startCamera is
    // under way.
    at(when, ...step(), () => voice.toggleCamera());
    await startCamera(voice);
    // Asked repeatedly, as some of the clearing up may end after startCamera has returned.
    await expect.poll(traces).toEqual(NOTHING);
  }
  // Breaking off is the user's own wish and not an error to report.
  expect(complain).not.toHaveBeenCalled();
});

test('a camera that was unplugged is replaced by the default one, without a word', async () => {
  audioStore.setState({ cameraDeviceId: 'eski', cameraBlur: 'off' });
  openDevice.mockImplementation(async (wish) => {
    // Only a request that names the old device fails; one without it gets a picture.
    if (JSON.stringify(wish).includes('eski')) throw new DOMException('gone', 'NotFoundError');
    return capture();
  });
  onTestFinished(() => void openDevice.mockImplementation(capture));
  await startCamera(voice);
  expect(traces()).toMatchObject({ live: 1, camera: true, shown: ['ben'] });
});

test('without the model the camera goes on as it is, and the user is told', async () => {
  // Fails a single time; later calls reach the real method again.
  vi.spyOn(BlurProcessor.prototype, 'init').mockRejectedValueOnce(new Error('model'));
  await startCamera(voice);
  expect(complain).toHaveBeenCalledExactlyOnceWith('Arka plan bulanıklığı açılamadı', expect.anything());
  expect(traces()).toMatchObject({ live: 1, camera: true });
});

test('a camera that is unplugged is off, and the user knows it', async () => {
  voice.toggleCamera();
  await expect.poll(() => session().camera).toBe(true);
  // What the media library does when it finds no other.
  await published!.mute();
  await expect.poll(traces).toEqual(NOTHING);
  expect(complain.mock.lastCall![0]).toBe('Kamera bulunamadı');
});

test('a camera that the room has lost with the connection is opened anew', async () => {
  voice.toggleCamera();
  await expect.poll(() => session().camera).toBe(true);
  const before = published;
  await voice.resendCamera();
  // While the room still has the track, sending again changes nothing.
  expect(published).toBe(before);
  // The room forgets the track, but nobody has stopped it: the old capture is still live here.
  published = undefined;
  await voice.resendCamera();
  // One live track after two captures means that the old one was stopped.
  expect(traces()).toMatchObject({ live: 1, camera: true, shown: ['ben'] });
  expect(published).toBe(voice.camTrack);
});
