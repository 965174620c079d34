/**
 * Blurs what is behind a person. A model tells for each picture of the camera where the person is; all cameras share
 * one, which is loaded when it is first needed and goes some time after its last use.
 */
import type { ResultsListener, SelfieSegmentation } from '@mediapipe/selfie_segmentation';
import loaderUrl from '@mediapipe/selfie_segmentation/selfie_segmentation.js?url&no-inline';
import graphUrl from '@mediapipe/selfie_segmentation/selfie_segmentation.binarypb?url&no-inline';
import modelUrl from '@mediapipe/selfie_segmentation/selfie_segmentation_landscape.tflite?url&no-inline';
import runtimeUrl from '@mediapipe/selfie_segmentation/selfie_segmentation_solution_simd_wasm_bin.js?url&no-inline';
import wasmUrl from '@mediapipe/selfie_segmentation/selfie_segmentation_solution_simd_wasm_bin.wasm?url&no-inline';
import type { AudioSettings } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import type { Track, TrackProcessor, VideoProcessorOptions } from './media-room.ts';
import { scriptUrl } from './worklets/modules.ts';

type BlurLevel = Exclude<AudioSettings['cameraBlur'], 'off'>;

const FPS = 30;
/** The background is blurred in a small picture: that is cheap, and nobody sees it. */
const BACKGROUND_SCALE = 1 / 4;
/** Pixels of the small picture. */
const RADIUS: Record<BlurLevel, number> = { light: 3, strong: 7 };
/** How soft the person's outline is, pixels. */
const FEATHER = 2;
const CLOSE_AFTER_MS = 30_000;

const CLOCK = scriptUrl('onmessage = ({ data }) => setTimeout(() => postMessage(0), data);');

export class BlurProcessor implements TrackProcessor<Track.Kind.Video, VideoProcessorOptions> {
  readonly name = 'korva-blur';
  processedTrack: MediaStreamTrack | undefined;
  #radius: number;
  readonly #video = Object.assign(document.createElement('video'), { muted: true, playsInline: true });
  readonly #out = document.createElement('canvas');
  readonly #small = document.createElement('canvas');
  readonly #outPicture = this.#out.getContext('2d')!;
  readonly #smallPicture = this.#small.getContext('2d')!;
  /** The timers of pages that nobody sees go off once a second. */
  #clock: Worker | undefined;
  #isRunning = false;
  #isCounted = false;

  /** The person as they are, over a blurred picture of everything. */
  readonly draw: ResultsListener = ({ image, segmentationMask }) => {
    const { width, height } = this.#out;
    this.#smallPicture.filter = `blur(${this.#radius}px)`;
    this.#smallPicture.drawImage(image, 0, 0, this.#small.width, this.#small.height);

    const picture = this.#outPicture;
    picture.globalCompositeOperation = 'copy';
    picture.filter = `blur(${FEATHER}px)`;
    picture.drawImage(segmentationMask, 0, 0, width, height);
    picture.filter = 'none';
    picture.globalCompositeOperation = 'source-in';
    picture.drawImage(image, 0, 0, width, height);
    picture.globalCompositeOperation = 'destination-over';
    picture.imageSmoothingQuality = 'high';
    picture.drawImage(this.#small, 0, 0, width, height);
  };

  constructor(level: BlurLevel) {
    this.#radius = RADIUS[level];
  }

  setLevel(level: BlurLevel): void {
    this.#radius = RADIUS[level];
  }

  async init({ track }: VideoProcessorOptions): Promise<void> {
    if (!this.#isCounted) setBlurUsers(1);
    this.#isCounted = true;
    try {
      const model = await loadSelfieSegmentation();
      // Destroyed meanwhile: nobody would end it.
      if (!this.#isCounted) return;
      this.#setSource(track);
      const { width = 1280, height = 720 } = track.getSettings();
      this.#resize(width, height);
      [this.processedTrack] = this.#out.captureStream(FPS).getVideoTracks();
      this.#isRunning = true;
      this.#clock = new Worker(CLOCK);
      this.#clock.onmessage = () => void this.#next(model);
      receive = this.draw;
      void this.#next(model);
    } catch (error) {
      this.#release();
      throw error;
    }
  }

  async restart({ track }: VideoProcessorOptions): Promise<void> {
    this.#setSource(track);
  }

  async destroy(): Promise<void> {
    this.#isRunning = false;
    this.#clock?.terminate();
    if (receive === this.draw) receive = null;
    this.processedTrack?.stop();
    this.processedTrack = undefined;
    this.#video.srcObject = null;
    this.#release();
  }

  /** Pictures never queue: the next one is taken when the last is done. */
  async #next(model: SelfieSegmentation): Promise<void> {
    const begun = performance.now();
    const { videoWidth, videoHeight, readyState } = this.#video;
    if (readyState >= HTMLMediaElement.HAVE_CURRENT_DATA) {
      if (videoWidth !== this.#out.width) this.#resize(videoWidth, videoHeight);
      await model.send({ image: this.#video }).catch(() => {});
    }
    if (!this.#isRunning) return;
    const rest = Math.max(0, 1000 / FPS - (performance.now() - begun));
    this.#clock?.postMessage(rest);
  }

  #setSource(track: MediaStreamTrack): void {
    this.#video.srcObject = new MediaStream([track]);
    this.#video.play().catch(() => {});
  }

  #resize(width: number, height: number): void {
    Object.assign(this.#out, { width, height });
    this.#small.width = Math.max(1, Math.round(width * BACKGROUND_SCALE));
    this.#small.height = Math.max(1, Math.round(height * BACKGROUND_SCALE));
  }

  #release(): void {
    if (this.#isCounted) setBlurUsers(-1);
    this.#isCounted = false;
  }
}

let model: Promise<SelfieSegmentation> | undefined;
/** Who gets the model's answers: the last one that began. */
let receive: ResultsListener | null = null;
let blurUsers = 0;
let closeTimer: ReturnType<typeof setTimeout> | undefined;
const listeners = new Set<(inUse: boolean) => void>();

export const blurInUse = (): boolean => blurUsers > 0;

/** Calls when the first camera begins to blur its background, and when the last one ends. Returns what ends that. */
export function onBlurInUse(listener: (inUse: boolean) => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

function setBlurUsers(change: 1 | -1): void {
  const before = blurInUse();
  blurUsers = Math.max(0, blurUsers + change);
  clearTimeout(closeTimer);
  if (blurUsers === 0) closeTimer = setTimeout(closeModel, CLOSE_AFTER_MS);
  if (blurInUse() === before) return;
  for (const listener of listeners) listener(blurInUse());
}

function closeModel(): void {
  model?.then((loaded) => loaded.close()).catch(() => {});
  model = undefined;
  receive = null;
}

/** After a failure the next call tries again. */
function loadSelfieSegmentation(): Promise<SelfieSegmentation> {
  const loading = (model ??= createModel());
  loading.catch(() => {
    if (model === loading) model = undefined;
  });
  return loading;
}

/** Its files lie beside the page's own. */
const FILES: Readonly<Record<string, string>> = {
  'selfie_segmentation.binarypb': graphUrl,
  'selfie_segmentation_landscape.tflite': modelUrl,
  'selfie_segmentation_solution_simd_wasm_bin.js': runtimeUrl,
  'selfie_segmentation_solution_simd_wasm_bin.wasm': wasmUrl,
};

async function createModel(): Promise<SelfieSegmentation> {
  const Model = await loadScript();
  const created = new Model({ locateFile: (name) => FILES[name] ?? name });
  // The variant for pictures that are wider than high.
  created.setOptions({ modelSelection: 1, selfieMode: false });
  created.onResults((results) => receive?.(results));
  await created.initialize();
  return created;
}

declare global {
  interface Window {
    SelfieSegmentation?: typeof SelfieSegmentation;
  }
}

/** It is no module: it leaves its class in the window. */
async function loadScript(): Promise<typeof SelfieSegmentation> {
  if (!window.SelfieSegmentation) {
    const script = Object.assign(document.createElement('script'), { src: loaderUrl });
    await new Promise<void>((resolve) => {
      script.onload = script.onerror = () => resolve();
      document.head.append(script);
    });
    if (!window.SelfieSegmentation) script.remove();
  }
  if (!window.SelfieSegmentation) throw new Error(translate('Bulanıklık modeli yüklenemedi'));
  return window.SelfieSegmentation;
}
