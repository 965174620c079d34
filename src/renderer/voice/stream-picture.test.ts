/*
 * Shares a painted canvas in place of a screen and checks the picture taken of it: its size, its
 * cropping, and null while no live track exists. It needs a browser that can capture a canvas and
 * encode JPEG.
 */
import { expect, onTestFinished, test } from 'vitest';
import { ClientStore } from '../core/store/index.ts';
import { atTheTable } from '../core/store/records-for-tests.ts';
import { IDLE_VOICE_SESSION, type VideoTrack, voiceSessionStore } from '../core/voice/index.ts';
import { captureStreamPreview } from './stream-picture.ts';

const { set } = voiceSessionStore.getState();

/** A square screen: red above, blue below, green between them. */
function shareSquare(): MediaStreamTrack {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1080, height: 1080 });
  const pen = canvas.getContext('2d')!;
  const draw = () => {
    for (const [color, from, to] of [
      ['red', 0, 200],
      ['lime', 200, 880],
      ['blue', 880, 1080],
    ] as const) {
      pen.fillStyle = color;
      pen.fillRect(0, from, 1080, to - from);
    }
  };
  draw();
  // A captured canvas gives a new frame only when it is painted, so the drawing goes on for as
  // long as the test runs.
  const timer = setInterval(draw, 50);
  onTestFinished(() => clearInterval(timer));
  return canvas.captureStream(30).getVideoTracks()[0]!;
}

test('the picture of a share is filled to its edges, and taken only while one runs', async () => {
  onTestFinished(() => set(IDLE_VOICE_SESSION));
  const { me } = atTheTable();
  ClientStore.setState({ me });
  expect(await captureStreamPreview()).toBeNull();

  const mediaStreamTrack = shareSquare();
  set({ videoTracks: { [me!.id]: { mediaStreamTrack } as VideoTrack } });
  const picture = await createImageBitmap((await captureStreamPreview())!);
  expect([picture.width, picture.height]).toEqual([384, 216]);
  const pen = new OffscreenCanvas(384, 216).getContext('2d')!;
  pen.drawImage(picture, 0, 0);
  // The square is scaled by 384 / 1080 to a height of 384, and 84 pixels are lost above and below.
  // That is 236 of the source, more than the 200 of red or blue, so even the corners are green.
  for (const [x, y] of [
    [2, 2],
    [381, 213],
  ] as const) {
    const [red, green, blue] = pen.getImageData(x, y, 1, 1).data;
    // The bounds are wide because JPEG shifts colours a little.
    expect([red! < 60, green! > 200, blue! < 60]).toEqual([true, true, true]);
  }

  // Stopping ends the track, though the session still lists it.
  mediaStreamTrack.stop();
  expect(await captureStreamPreview()).toBeNull();
});
