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

/** DeepFilterNet3: ready when it has been made, or never. */
interface Suppressor extends Processor {
  isInitialized: boolean;
  /**
   * Only tested for being there.
   */
  dfModel: unknown;
  handleMessage(message: { type: 'SET_SUPPRESSION_LEVEL' | 'SET_BYPASS'; value: number | boolean }): void;
}

/**
 * Set while the suppressor's script is evaluated, after this one and before the init message is
 * handled.
 */
let SuppressorClass: new (options: { processorOptions: object }) => Suppressor;
let suppressor: Suppressor | undefined;
/**
 * Frames that carry another number than this are sent back unfiltered.
 */
let epoch = 0;

/**
 * One input with one channel, in the nested shape that process() takes; the arrays are reused for
 * each block.
 */
const input = [new Float32Array(BLOCK)];
const output = [new Float32Array(BLOCK)];
const inputs = [input];
const outputs = [output];

// Has to come before the suppressor's script, which needs these globals as soon as it runs.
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

// Catches what the suppressor rejects outside the try blocks here.
addEventListener('unhandledrejection', (event) => {
  event.preventDefault();
  tellPage({ type: 'fault', reason: reasonOf(event.reason) });
});

addEventListener('message', ({ data }: MessageEvent<PageToWorker>) => {
  if (data.type === 'level') {
    // Before init there is no suppressor, and the level is dropped.
    suppressor?.handleMessage({ type: 'SET_SUPPRESSION_LEVEL', value: data.value });
    return;
  }
  try {
    start(data.options, data.link);
  } catch (error) {
    tellPage({ type: 'fault', reason: reasonOf(error) });
  }
});

function start(processorOptions: object, link: MessagePort): void {
  suppressor = new SuppressorClass({ processorOptions });
  // Thrown before 'ready' is sent, so the page's start fails with this reason.
  if (!suppressor.isInitialized || !suppressor.dfModel) throw new Error('DFN3 model initialization failed');
  link.onmessage = ({ data }: MessageEvent<BridgeToWorker>) => {
    if (data.type === 'frame') filter(data, link);
    else reset(data.epoch, data.active);
  };
  tellPage({ type: 'ready' });
}

function reset(newEpoch: number, active: boolean): void {
  epoch = newEpoch;
  // Passing sound through empties what it has gathered.
  suppressor?.handleMessage({ type: 'SET_BYPASS', value: true });
  // With active true, bypass ends off and filtering begins again; with false it stays on.
  suppressor?.handleMessage({ type: 'SET_BYPASS', value: !active });
}

function filter(message: Extract<BridgeToWorker, { type: 'frame' }>, link: MessagePort): void {
  const answer = (data: WorkerToBridge, moved: Transferable[] = []) => link.postMessage(data, moved);
  try {
    // After a reset to epoch 5, a frame still under way from epoch 4 goes back as it came.
    if (message.epoch === epoch) {
      // Zeroed, so that a block the suppressor doesn't write is silent rather than a repeat of the
      // last.
      const filtered = output[0]!.fill(0);
      input[0] = message.buffer;
      suppressor!.process(inputs, outputs);
      // Checked before copying: a single NaN or infinity makes the whole block a fault.
      if (!filtered.every(Number.isFinite)) throw new Error('non-finite-output');
      message.buffer.set(filtered);
    }
    // Moves the memory back instead of copying it; the buffer can't be used here afterwards.
    answer(message, [message.buffer.buffer]);
  } catch (error) {
    answer({ type: 'fault', epoch: message.epoch, reason: reasonOf(error) });
  }
}
