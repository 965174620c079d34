/**
 * Runs one noise suppressor that was written for the audio thread, in a worker: there it may take its time. The
 * suppressor's own script follows this one and registers its processor.
 */
import type { Processor } from '../worklets/audio-thread.ts';
import {
  BLOCK,
  type BridgeToWorker,
  type PageToWorker,
  type WorkerToBridge,
  type WorkerToPage,
} from '../worklets/noise-messages.ts';

/** What tells the two kinds of suppressors apart, and how each is steered. */
interface Suppressor extends Processor {
  /** DeepFilterNet3: ready when it has been made, or never. */
  isInitialized?: boolean;
  dfModel?: unknown;
  handleMessage?(message: { type: 'SET_SUPPRESSION_LEVEL' | 'SET_BYPASS'; value: number | boolean }): void;
  /** RNNoise: appears when its program has been loaded. */
  processor?: { reset(): void };
}

const READY_WITHIN_MS = 10_000;

let SuppressorClass: new (options: { processorOptions: object }) => Suppressor;
let suppressor: Suppressor | undefined;
let epoch = 0;

const input = [new Float32Array(BLOCK)];
const output = [new Float32Array(BLOCK)];
const inputs = [input];
const outputs = [output];

Object.assign(globalThis, {
  sampleRate: 48_000,
  AudioWorkletProcessor: class {
    /** Nobody is at the other end. */
    port = { onmessage: null, addEventListener() {}, postMessage() {}, start() {} };
  },
  registerProcessor: (_: string, registered: typeof SuppressorClass) => (SuppressorClass = registered),
});

const tellPage = (message: WorkerToPage) => globalThis.postMessage(message);
const reasonOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

addEventListener('unhandledrejection', (event) => {
  event.preventDefault();
  tellPage({ type: 'fault', reason: reasonOf(event.reason) });
});

addEventListener('message', ({ data }: MessageEvent<PageToWorker>) => {
  if (data.type === 'level') {
    suppressor?.handleMessage?.({ type: 'SET_SUPPRESSION_LEVEL', value: data.value });
    return;
  }
  start(data.options, data.link).catch((error: unknown) =>
    tellPage({ type: 'fault', reason: reasonOf(error) }),
  );
});

async function start(processorOptions: object, link: MessagePort): Promise<void> {
  suppressor = new SuppressorClass({ processorOptions });
  await untilReady(suppressor);
  link.onmessage = ({ data }: MessageEvent<BridgeToWorker>) => {
    if (data.type === 'frame') filter(data, link);
    else reset(data.epoch, data.active);
  };
  tellPage({ type: 'ready' });
}

async function untilReady(started: Suppressor): Promise<void> {
  if ('isInitialized' in started) {
    if (!started.isInitialized || !started.dfModel) throw new Error('DFN3 model initialization failed');
    return;
  }
  const deadline = performance.now() + READY_WITHIN_MS;
  while (!started.processor) {
    if (performance.now() > deadline) throw new Error('RNNoise initialization timeout');
    await new Promise((resolve) => setTimeout(resolve, 1));
  }
}

function reset(newEpoch: number, active: boolean): void {
  epoch = newEpoch;
  suppressor?.processor?.reset();
  // Passing sound through empties what it has gathered.
  suppressor?.handleMessage?.({ type: 'SET_BYPASS', value: true });
  suppressor?.handleMessage?.({ type: 'SET_BYPASS', value: !active });
}

function filter(message: Extract<BridgeToWorker, { type: 'frame' }>, link: MessagePort): void {
  const answer = (data: WorkerToBridge, moved: Transferable[] = []) => link.postMessage(data, moved);
  try {
    if (message.epoch === epoch) {
      const filtered = output[0]!.fill(0);
      input[0] = message.buffer;
      suppressor!.process(inputs, outputs);
      if (!filtered.every(Number.isFinite)) throw new Error('non-finite-output');
      message.buffer.set(filtered);
    }
    answer(message, [message.buffer.buffer]);
  } catch (error) {
    answer({ type: 'fault', epoch: message.epoch, reason: reasonOf(error) });
  }
}
