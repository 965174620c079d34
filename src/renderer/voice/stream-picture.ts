/** Takes the small picture of my own share that others see before they watch. */
import { STREAM_PREVIEW_MAX_BYTES } from '../../domain/limits.ts';
import { ClientStore } from '../core/store/index.ts';
import { PREVIEW_HEIGHT, PREVIEW_WIDTH } from '../core/stream-previews/index.ts';
import { voiceSessionStore } from '../core/voice/index.ts';

/**
 * Tried in order; the lower quality is used only when the first picture is too large or couldn't
 * be encoded.
 */
const QUALITIES = [0.72, 0.5];
const GRAB_MS = 2000;
const FIRST_FRAME_MS = 400;

/**
 * `w` and `h` are the frame's own size in pixels. Whoever gets a grab must call `done` once it is
 * drawn, to free the bitmap or detach the video.
 */
interface VideoFrameGrab {
  img: ImageBitmap | HTMLVideoElement;
  w: number;
  h: number;
  done(): void;
}

/** Not yet among TypeScript's types. */
declare class ImageCapture {
  constructor(track: MediaStreamTrack);
  grabFrame(): Promise<ImageBitmap>;
}

/**
 * Made at the first capture and used again for each later one.
 */
let previewCanvas: HTMLCanvasElement | undefined;

/** Null when there is nothing to take, or it is too large to send. */
export async function captureStreamPreview(): Promise<Blob | null> {
  const { me } = ClientStore.getState();
  const track = me && voiceSessionStore.getState().videoTracks[me.id]?.mediaStreamTrack;
  // Covers a missing user and a missing track as well, since undefined isn't 'live' either.
  if (track?.readyState !== 'live') return null;
  const frame = await grabVideoFrame(track);
  if (!frame) return null;
  previewCanvas ??= Object.assign(document.createElement('canvas'), {
    width: PREVIEW_WIDTH,
    height: PREVIEW_HEIGHT,
  });
  drawCovering(previewCanvas, frame);
  // Not before the drawing: a closed bitmap can't be drawn any more.
  frame.done();
  for (const quality of QUALITIES) {
    const picture = await asJpeg(previewCanvas, quality);
    if (picture && picture.size <= STREAM_PREVIEW_MAX_BYTES) return picture;
  }
  return null;
}

function drawCovering(canvas: HTMLCanvasElement, { img, w, h }: VideoFrameGrab): void {
  const pen = canvas.getContext('2d')!;
  // The larger ratio fills the canvas and crops the rest. For 1920 × 1200 into 384 × 216 it is 0.2
  // rather than 0.18, so the picture is 240 high and loses 12 pixels above and below.
  const scale = Math.max(canvas.width / w, canvas.height / h);
  pen.fillStyle = 'black';
  pen.fillRect(0, 0, canvas.width, canvas.height);
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(img, (canvas.width - w * scale) / 2, (canvas.height - h * scale) / 2, w * scale, h * scale);
}

const asJpeg = (canvas: HTMLCanvasElement, quality: number): Promise<Blob | null> =>
  new Promise((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));

/**
 * A failure and a timeout both come back as null and lead on to the video element.
 */
const grabVideoFrame = async (track: MediaStreamTrack): Promise<VideoFrameGrab | null> =>
  ('ImageCapture' in window && (await grabBitmap(track))) || grabFromVideo(track);

async function grabBitmap(track: MediaStreamTrack): Promise<VideoFrameGrab | null> {
  // The race can't cancel `grabFrame`. A bitmap that arrives after the timeout has no taker left,
  // so this flag makes it close itself.
  let isLate = false;
  const grab = new ImageCapture(track).grabFrame().then(
    (img) => {
      if (!isLate) return { img, w: img.width, h: img.height, done: () => img.close() };
      img.close();
      return null;
    },
    () => null,
  );
  return Promise.race([
    grab,
    wait(GRAB_MS).then(() => {
      isLate = true;
      return null;
    }),
  ]);
}

/** A screen on which nothing moves gives new frames only to whoever begins to look. */
async function grabFromVideo(track: MediaStreamTrack): Promise<VideoFrameGrab | null> {
  const video = document.createElement('video');
  video.muted = true;
  video.playsInline = true;
  video.srcObject = new MediaStream([track]);
  const done = () => {
    video.pause();
    // Lets go of the stream without stopping the track, which is still being shared.
    video.srcObject = null;
  };
  video.play().catch(() => {});
  await wait(FIRST_FRAME_MS);
  // Both sizes are 0 until the video knows its first frame, so this also catches a `play` that
  // failed.
  if (video.videoWidth && video.videoHeight) {
    return { img: video, w: video.videoWidth, h: video.videoHeight, done };
  }
  done();
  return null;
}

const wait = (ms: number): Promise<void> => new Promise((resolve) => setTimeout(resolve, ms));
