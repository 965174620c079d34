/**
 * Turns the raw microphone into what is sent:
 *
 *   microphone → [equaliser] → [noise suppressor] → volume → gate → [limiter] → the sent track
 *
 * The client library of the media rooms drives it as the track's processor.
 */
import type { AudioSettings, NoiseSuppression } from '../../core/stores/index.ts';
import { NoiseChoice, type NoiseFactory } from './noise-choice.ts';
import { createNoiseChain } from './noise-runtimes.ts';
import type { GateCommand, GateReport } from './worklets/gate.ts';
import { endWorklet, gateModuleUrl, limiterModuleUrl, registerWorkletModule } from './worklets/modules.ts';

export type MicConfig = Pick<
  AudioSettings,
  'noise' | 'dfnLevel' | 'inputVolume' | 'inputMode' | 'vadAuto' | 'vadThreshold' | 'hifi' | 'voiceEq'
>;

type GateLevel = Exclude<GateReport, { pttReleased: true }>;

/** +12 dB: this suppressor works better with loud sound. The volume takes it off again. */
const DFN3_PRE_GAIN = 10 ** (12 / 20);

interface Graph {
  context: AudioContext;
  source?: MediaStreamAudioSourceNode;
  /** First and last filter. */
  eqIn: AudioNode;
  eqOut: AudioNode;
  dfnPre: GainNode;
  gain: GainNode;
  gate: AudioWorkletNode;
  limiter: AudioWorkletNode | undefined;
  destination: MediaStreamAudioDestinationNode;
}

export class MicProcessor {
  readonly name = 'korva-audio';

  onGate: (level: GateLevel) => void = () => {};
  /** The delay after the push-to-talk key is over. */
  onPttReleased: () => void = () => {};
  onNoiseChanged: (kind: NoiseSuppression) => void = () => {};
  onNoiseFallback: (from: NoiseSuppression, to: NoiseSuppression, reason: string) => void = () => {};
  onNoiseUnderrun: (kind: NoiseSuppression, prefill: number) => void = () => {};

  #config: MicConfig;
  #holdMute = false;
  #pttDown = false;
  /** While the nodes are being made there is only this. */
  #context: AudioContext | undefined;
  #graph: Graph | undefined;
  /** What is sent while it rests. */
  #silence: MediaStreamTrack | undefined;
  readonly #noise: NoiseChoice;

  constructor(config: MicConfig, noiseFactory: NoiseFactory = createNoiseChain) {
    this.#config = config;
    this.#noise = new NoiseChoice(noiseFactory, () => this.#config, {
      onChanged: (kind) => {
        this.#connect();
        this.onNoiseChanged(kind);
      },
      onFallback: (...change) => this.onNoiseFallback(...change),
      onUnderrun: (...trouble) => this.onNoiseUnderrun(...trouble),
    });
  }

  /** What is to be sent now. */
  get processedTrack(): MediaStreamTrack | undefined {
    return this.#silence ?? this.#graph?.destination.stream.getAudioTracks()[0];
  }

  get noiseInUse(): NoiseSuppression {
    return this.#noise.kind;
  }

  async init({
    track,
    audioContext,
  }: {
    track: MediaStreamTrack;
    audioContext: AudioContext;
  }): Promise<void> {
    this.#context = audioContext;
    // Not waited for: a page that nobody has clicked in yet can't resume it.
    if (audioContext.state === 'suspended') audioContext.resume().catch(() => {});
    const [hasLimiter] = await Promise.all([
      registerWorkletModule(audioContext, limiterModuleUrl).then(
        () => true,
        () => false,
      ),
      registerWorkletModule(audioContext, gateModuleUrl),
    ]);
    if (this.#context !== audioContext) return;
    this.#graph = this.#build(audioContext, hasLimiter);
    this.#setSource(track);
    this.#applyGate();
    if (this.#holdMute) this.#tellGate({ holdMute: true });
    if (this.#pttDown) this.#tellGate({ pttDown: true, releaseMs: 0 });
    await this.#noise.start(audioContext);
  }

  /** The microphone was opened anew. The context stays, whichever the library may offer. */
  async restart({ track }: { track: MediaStreamTrack }): Promise<void> {
    this.resetNoise();
    this.#setSource(track);
    if (!this.#silence) return;
    this.#endSilence();
    this.#silence = silenceOf(track);
  }

  /**
   * Before its context sleeps, and after that. Silence goes on being sent meanwhile: the others would take a pause for
   * a slow line, and hear everything late from then on. Returns whether another track is to be sent now.
   */
  rest(isResting: boolean): boolean {
    const microphone = this.#graph?.source?.mediaStream.getAudioTracks()[0];
    if (!microphone || isResting === Boolean(this.#silence)) return false;
    if (isResting) {
      this.resetNoise();
      this.#silence = silenceOf(microphone);
    } else {
      this.#endSilence();
      // What the microphone gave meanwhile waits before the context, and would stay as a delay.
      this.#setSource(microphone);
    }
    return true;
  }

  #endSilence(): void {
    this.#silence?.stop();
    this.#silence = undefined;
  }

  /** Forgets what the suppressor has heard. */
  resetNoise(): void {
    this.#noise.chain?.reset();
  }

  /** The library and the engine may both end it. */
  async destroy(): Promise<void> {
    this.#context = undefined;
    this.#noise.stop();
    this.#endSilence();
    this.processedTrack?.stop();
    const graph = this.#graph;
    this.#graph = undefined;
    if (!graph) return;
    const { source, eqIn, eqOut, dfnPre, gain, gate, limiter } = graph;
    for (const node of [source, eqIn, eqOut, dfnPre, gain, gate, limiter]) node?.disconnect();
    endWorklet(gate);
    if (limiter) endWorklet(limiter);
  }

  async update(change: Partial<MicConfig>): Promise<void> {
    const before = this.#config;
    this.#config = { ...before, ...change };
    const { noise, hifi, dfnLevel, voiceEq } = this.#config;
    this.#applyInputGain();
    this.#applyGate();
    if (voiceEq !== before.voiceEq || hifi !== before.hifi) this.#connect();
    if (noise !== before.noise || hifi !== before.hifi) await this.#noise.chooseAgain();
    else if (dfnLevel !== before.dfnLevel) this.#noise.chain?.setLevel(dfnLevel);
  }

  /** Returns whether it stays open for the delay, and tells with `onPttReleased` when that is over. */
  setPushToTalk(pttDown: boolean, releaseMs = 0): boolean {
    this.#pttDown = pttDown;
    if (!this.#graph) return false;
    // Asleep it counts no samples.
    const isDelayed = !pttDown && releaseMs > 0 && this.#graph.context.state === 'running';
    this.#tellGate({ pttDown, releaseMs: isDelayed ? releaseMs : 0 });
    return isDelayed;
  }

  setHoldMute(holdMute: boolean): void {
    this.#holdMute = holdMute;
    this.#tellGate({ holdMute });
  }

  #build(context: AudioContext, hasLimiter: boolean): Graph {
    const channelCount = this.#config.hifi ? 2 : 1;
    const worklet = (name: string) =>
      new AudioWorkletNode(context, name, {
        channelCount,
        channelCountMode: 'explicit',
        outputChannelCount: [channelCount],
      });
    const filters = [
      new BiquadFilterNode(context, { type: 'highpass', frequency: 85, Q: 0.707 }),
      new BiquadFilterNode(context, { type: 'lowshelf', frequency: 180, gain: -2.5 }),
      new BiquadFilterNode(context, { type: 'peaking', frequency: 3200, Q: 0.9, gain: 1.5 }),
    ] as const;
    filters[0].connect(filters[1]).connect(filters[2]);
    const gate = worklet('korva-gate');
    gate.port.onmessage = ({ data }: MessageEvent<GateReport>) => {
      if ('pttReleased' in data) this.onPttReleased();
      else this.onGate(data);
    };
    const limiter = hasLimiter ? worklet('korva-limiter') : undefined;
    const gain = new GainNode(context);
    const destination = new MediaStreamAudioDestinationNode(context, { channelCount });
    gain.connect(gate);
    if (limiter) gate.connect(limiter).connect(destination);
    else gate.connect(destination);
    const [eqIn, , eqOut] = filters;
    return { context, eqIn, eqOut, dfnPre: new GainNode(context), gain, gate, limiter, destination };
  }

  #setSource(track: MediaStreamTrack): void {
    if (!this.#graph) return;
    this.#graph.source?.disconnect();
    this.#graph.source = new MediaStreamAudioSourceNode(this.#graph.context, {
      mediaStream: new MediaStream([track]),
    });
    this.#connect();
  }

  /** Connects the microphone to the volume, by way of what is in use. */
  #connect(): void {
    if (!this.#graph?.source) return;
    const { source, eqIn, eqOut, dfnPre, gain } = this.#graph;
    const noise = this.#noise.chain?.node;
    for (const node of [source, eqOut, dfnPre, noise]) node?.disconnect();
    const hasEq = this.#config.voiceEq && !this.#config.hifi;
    if (hasEq) source.connect(eqIn);
    let last = hasEq ? eqOut : source;
    if (this.#noise.kind === 'dfn3') last = last.connect(dfnPre);
    if (noise) last = last.connect(noise);
    last.connect(gain);
    this.#applyInputGain();
  }

  #applyInputGain(): void {
    if (!this.#graph) return;
    const preGain = this.#noise.kind === 'dfn3' ? DFN3_PRE_GAIN : 1;
    this.#graph.dfnPre.gain.value = preGain;
    this.#graph.gain.gain.value = this.#config.inputVolume / 100 / preGain;
  }

  #applyGate(): void {
    const { hifi, inputMode, vadAuto, vadThreshold } = this.#config;
    const mode = hifi && inputMode === 'vad' ? 'open' : inputMode;
    this.#tellGate({ mode, auto: vadAuto, threshold: vadThreshold });
  }

  #tellGate(command: GateCommand): void {
    this.#graph?.gate.port.postMessage(command);
  }
}

function silenceOf(microphone: MediaStreamTrack): MediaStreamTrack {
  const silence = microphone.clone();
  silence.enabled = false;
  return silence;
}
