import { speakerOf } from '../../core/sounds/index.ts';
import { limiterModuleUrl, throughWorklet } from './worklets/modules.ts';

/** Volumes change within moments, but not at once, which would click. */
const VOLUME_GLIDE_S = 0.02;

/**
 * Plays one voice, or the sound of one stream: through its element alone, as long as that is enough. Only what is
 * to be louder than it came, or levelled, goes through the audio context.
 */
export class RemoteAudioPlayer {
  readonly #element = new Audio();
  readonly #stream: MediaStream;
  readonly #context: AudioContext | null;
  readonly #onModeChange: () => void;
  /** While the sound goes through the context: from the stream to the volume. */
  #nodes: [MediaStreamAudioSourceNode, ...AudioNode[], GainNode] | undefined;
  #volume = 1;
  #normalize = false;

  constructor(
    track: MediaStreamTrack,
    container: HTMLElement,
    context: AudioContext | null,
    onModeChange: () => void,
  ) {
    this.#stream = new MediaStream([track]);
    this.#context = context;
    this.#onModeChange = onModeChange;
    this.#element.autoplay = true;
    this.#element.srcObject = this.#stream;
    container.append(this.#element);
  }

  get webAudio(): boolean {
    return this.#nodes !== undefined;
  }

  get sinkId(): string {
    return this.#element.sinkId ?? '';
  }

  async start(sinkId: string): Promise<void> {
    await this.setSink(sinkId);
    await this.#element.play();
  }

  /** For one that the browser hasn't let start. */
  startAgain(): void {
    if (this.#element.paused) this.#element.play().catch(() => {});
  }

  set(volume: number, normalize: boolean): void {
    this.#volume = Math.max(0, volume);
    this.#element.volume = Math.min(1, this.#volume);
    // iPhones play every element at full volume.
    const isElementEnough = this.#element.volume === this.#volume && !normalize;
    const isContextWanted = this.#context !== null && !isElementEnough;
    if (isContextWanted !== this.webAudio || (isContextWanted && normalize !== this.#normalize)) {
      this.#normalize = normalize;
      if (isContextWanted) this.#connect(this.#context!);
      else this.#disconnect();
      this.#onModeChange();
    }
    const gain = this.#nodes?.at(-1) as GainNode | undefined;
    gain?.gain.setTargetAtTime(this.#volume, gain.context.currentTime, VOLUME_GLIDE_S);
  }

  /** With `reset` a device that came back is opened again. One that can't be used leaves all as it is. */
  async setSink(deviceId: string, reset = false): Promise<void> {
    const sink = deviceId === 'default' ? '' : deviceId;
    try {
      if (reset && this.sinkId === sink) await this.#element.setSinkId('');
      if (this.sinkId !== sink) await this.#element.setSinkId(sink);
    } catch {
      // It goes on playing where it did.
    }
  }

  stop(): void {
    this.#disconnect();
    this.#element.pause();
    this.#element.srcObject = null;
    this.#element.remove();
  }

  #connect(context: AudioContext): void {
    this.#disconnect();
    const source = new MediaStreamAudioSourceNode(context, { mediaStream: this.#stream });
    const gain = new GainNode(context, { gain: this.#volume });
    this.#nodes = [source, ...(this.#normalize ? [leveller(context)] : []), gain];
    this.#nodes.reduce((from, to) => from.connect(to)).connect(playbackLimiterInput(context));
    // It keeps the sound coming, but is no longer heard itself.
    this.#element.muted = true;
  }

  #disconnect(): void {
    for (const node of this.#nodes ?? []) node.disconnect();
    this.#nodes = undefined;
    this.#element.muted = false;
  }
}

/** Makes everybody about equally loud. It lets go slowly: so it follows how loud somebody speaks, not each word. */
const leveller = (context: AudioContext): AudioNode =>
  new DynamicsCompressorNode(context, { threshold: -40, knee: 0, ratio: 12, attack: 0.02, release: 1 });

const limiterInputs = new WeakMap<AudioContext, AudioNode>();

/** One for all players of a context. */
function playbackLimiterInput(context: AudioContext): AudioNode {
  const input =
    limiterInputs.get(context) ?? throughWorklet('korva-limiter', limiterModuleUrl, speakerOf(context));
  limiterInputs.set(context, input);
  return input;
}
