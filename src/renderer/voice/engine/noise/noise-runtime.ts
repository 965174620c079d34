/** One noise suppressor in its worker, with the bridge that brings it the microphone. */
import { bridgeModuleUrl, endWorklet, registerWorkletModule, scriptUrl } from '../worklets/modules.ts';
import type {
  BridgeOptions,
  BridgeToPage,
  PageToBridge,
  PageToWorker,
  WorkerToPage,
} from '../worklets/noise-messages.ts';
import workerSource from './noise-worker.ts?script';

/** A suppressor while a microphone uses it. */
export interface NoiseChain {
  /** Belongs between the microphone and what follows. */
  readonly node: AudioNode;
  /** Forgets what it has heard. */
  reset(): void;
  /** Of the suppression, percent; not every suppressor has one. */
  setLevel(level: number): void;
  release(): void;
  /** It no longer filters; the microphone goes on as it is. */
  onFault?: ((reason: string) => void) | undefined;
  /** Blocks came too late; so many wait from now on. */
  onUnderrun?: ((prefill: number) => void) | undefined;
}

const RATE = 48_000;
const START_WITHIN_MS = 15_000;

/** At 375 blocks a second. */
const NOISE_BRIDGE_OPTIONS: BridgeOptions = {
  capacity: 48,
  prefill: 6,
  maxPrefill: 18,
  stallLimit: 188,
  strikeWindow: 3750,
  shrinkAfter: 3750,
};

const workerUrls = new Map<string, string>();

/** The worker for a suppressor: ours first, which makes the surroundings that the suppressor's script expects. */
function workerUrl(suppressorSource: string): string {
  const url = workerUrls.get(suppressorSource) ?? scriptUrl(`${workerSource}\n${suppressorSource}`);
  workerUrls.set(suppressorSource, url);
  return url;
}

/** Starts a suppressor. `options` are for its processor. */
export async function openNoiseRuntime(
  context: AudioContext,
  suppressorSource: string,
  options: object,
): Promise<NoiseRuntime> {
  if (context.state === 'closed') throw new Error('AudioContext is closed');
  requireRate(context);
  const runtime = new NoiseRuntime(context, workerUrl(suppressorSource));
  try {
    await runtime.start(options);
    return runtime;
  } catch (error) {
    runtime.dispose();
    throw error;
  }
}

/** All suppressors were made for one rate. */
export function requireRate({ sampleRate }: BaseAudioContext): void {
  if (sampleRate !== RATE) throw new Error('Noise filters require a 48000 Hz AudioContext');
}

export class NoiseRuntime {
  readonly #context: AudioContext;
  readonly #worker: Worker;
  readonly #link = new MessageChannel();
  #bridge: AudioWorkletNode | undefined;
  #chain: NoiseChain | undefined;
  #state: 'starting' | 'healthy' | 'faulted' | 'disposed' = 'starting';
  /** Why it can't start. */
  #trouble: Error | undefined;
  #stopWaiting: (error: Error) => void = () => {};

  constructor(context: AudioContext, url: string) {
    this.#context = context;
    this.#worker = new Worker(url, { type: 'module', name: 'korva-noise' });
    this.#worker.onerror = ({ message }) => this.#fault(message || 'Noise worker error');
    context.addEventListener('statechange', this.#followContext);
  }

  get healthy(): boolean {
    return this.#state === 'healthy';
  }

  async start(options: object): Promise<void> {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const ready = new Promise<void>((resolve, reject) => {
      this.#stopWaiting = reject;
      timer = setTimeout(() => reject(new Error('Noise worker initialization timeout')), START_WITHIN_MS);
      this.#worker.onmessage = ({ data }: MessageEvent<WorkerToPage>) => {
        if (data.type === 'ready') resolve();
        else this.#fault(data.reason);
      };
    });
    this.#tellWorker({ type: 'init', options, link: this.#link.port1 }, this.#link.port1);
    await ready.finally(() => clearTimeout(timer));

    await registerWorkletModule(this.#context, bridgeModuleUrl);
    // What went wrong meanwhile had nobody to tell.
    if (this.#trouble) throw this.#trouble;
    this.#bridge = new AudioWorkletNode(this.#context, 'korva-noise-bridge', {
      channelCount: 1,
      channelCountMode: 'explicit',
      outputChannelCount: [1],
      processorOptions: NOISE_BRIDGE_OPTIONS,
    });
    this.#bridge.onprocessorerror = () => this.#fault('noise-bridge-processor-error');
    this.#bridge.port.onmessage = ({ data }: MessageEvent<BridgeToPage>) => {
      if (data.type === 'fault') this.#fault(data.reason);
      else this.#chain?.onUnderrun?.(data.prefill);
    };
    this.#tellBridge({ link: this.#link.port2 }, this.#link.port2);
    this.#state = 'healthy';
  }

  /** Puts it to work for one microphone. */
  activate(): NoiseChain {
    if (!this.healthy) throw new Error('Noise worker is unavailable');
    const node = this.#bridge!;
    const chain: NoiseChain = {
      node,
      reset: () => {
        this.#tellBridge({ active: false });
        this.#tellBridge({ active: true });
      },
      setLevel: (value) => this.#tellWorker({ type: 'level', value }),
      release: () => {
        if (this.#chain !== chain) return;
        this.#chain = undefined;
        node.disconnect();
        this.#tellBridge({ active: false });
      },
    };
    this.#chain = chain;
    this.#tellBridge({ active: true });
    return chain;
  }

  dispose(): void {
    if (this.#state === 'disposed') return;
    this.#state = 'disposed';
    this.#context.removeEventListener('statechange', this.#followContext);
    this.#bridge?.disconnect();
    if (this.#bridge) endWorklet(this.#bridge);
    this.#link.port1.close();
    this.#link.port2.close();
    this.#worker.terminate();
  }

  readonly #followContext = () => {
    if (this.#context.state !== 'closed') return;
    this.#abort(new Error('AudioContext closed during noise initialization'));
    this.dispose();
  };

  #abort(error: Error): void {
    this.#trouble ??= error;
    this.#stopWaiting(error);
  }

  #fault(reason: string): void {
    this.#abort(new Error(reason));
    const wasHealthy = this.healthy;
    if (this.#state !== 'disposed') this.#state = 'faulted';
    if (!wasHealthy) return;
    this.#tellBridge({ fault: reason });
    this.#chain?.onFault?.(reason);
  }

  #tellBridge(message: PageToBridge, ...moved: Transferable[]): void {
    this.#bridge?.port.postMessage(message, moved);
  }

  #tellWorker(message: PageToWorker, ...moved: Transferable[]): void {
    this.#worker.postMessage(message, moved);
  }
}
