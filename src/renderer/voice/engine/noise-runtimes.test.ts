import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { createNoiseChain, prewarmDfnChain } from './noise-runtimes.ts';
import { workerUrl } from './noise/noise-runtime.ts';
import { loadRnnoise } from './noise/rnnoise.ts';
import type { BridgeToWorker, WorkerToBridge } from './worklets/noise-messages.ts';

/** Only who has clicked may hear anything. */
beforeAll(async () => {
  await userEvent.click(document.body.appendChild(document.createElement('button')));
});

function makeContext(sampleRate = 48_000): AudioContext {
  const context = new AudioContext({ sampleRate });
  onTestFinished(() => context.close());
  return context;
}

/** Of the last second. */
const loudness = (blocks: Float32Array[]) =>
  Math.hypot(...blocks.slice(-375).map((samples) => Math.hypot(...samples)));

test('RNNoise takes steady noise away, and after a reset begins as if it were new', async () => {
  const { source, options } = await loadRnnoise();
  const worker = new Worker(workerUrl(source), { type: 'module' });
  onTestFinished(() => worker.terminate());
  const { port1: link, port2 } = new MessageChannel();
  worker.postMessage({ type: 'init', options, link: port2 }, [port2]);
  await new Promise((resolve) => (worker.onmessage = resolve));

  // The same in every run.
  let last = 1;
  const next = () => (last = (last * 48_271) % 2_147_483_647) / 2_147_483_647;
  const noise = Array.from({ length: 8 * 375 }, () =>
    Float32Array.from({ length: 128 }, () => next() * 0.2 - 0.1),
  );
  /** What comes back, in the order in which it went. */
  const filter = async (epoch: number): Promise<Float32Array[]> => {
    const filtered: Float32Array[] = [];
    const tell = (message: BridgeToWorker) => link.postMessage(message);
    tell({ type: 'reset', epoch, active: true });
    const isDone = new Promise<void>((resolve) => {
      link.onmessage = ({ data }: MessageEvent<WorkerToBridge>) => {
        if (data.type === 'frame') filtered.push(data.buffer);
        if (filtered.length === noise.length) resolve();
      };
    });
    for (const buffer of noise) tell({ type: 'frame', epoch, buffer });
    await isDone;
    return filtered;
  };
  const first = await filter(1);
  // It takes seconds to know noise as noise.
  expect(loudness(first)).toBeLessThan(loudness(noise) / 2);
  expect(await filter(2)).toEqual(first);
});

/** Stands in for the real suppressor: passes sound on, or with the level 13 something that isn't sound. */
const STAND_IN = `registerProcessor('stand-in', class extends AudioWorkletProcessor {
  constructor({ processorOptions: { wasmModule, modelBytes } }) {
    super();
    const [first, second] = new Uint8Array(modelBytes);
    this.isInitialized = wasmModule instanceof WebAssembly.Module && first === 0x1f && second === 0x8b;
    this.dfModel = { handle: 1 };
  }
  handleMessage({ type, value }) {
    if (type === 'SET_SUPPRESSION_LEVEL') this.level = value;
  }
  process([[input]], [[output]]) {
    output.set(this.level === 13 ? input.map(() => NaN) : input);
    return true;
  }
});`;

/** The files of a suppressor in its folder; the model is delivered unpacked, as some servers do. */
function provideDfnFiles() {
  const realFetch = globalThis.fetch;
  const fetched = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const path = String(address);
    if (!path.includes('dfn3/')) return realFetch(address, options);
    if (path.endsWith('.js')) return new Response(STAND_IN);
    if (path.endsWith('.wasm')) return new Response(new Uint8Array([0, 97, 115, 109, 1, 0, 0, 0]));
    return new Response('model');
  });
  onTestFinished(() => fetched.mockRestore());
}

test('without its files DeepFilterNet3 fails; with them it runs, and two microphones never share one', async () => {
  const context = makeContext();
  const open = () => createNoiseChain(context, 'dfn3', 50);
  await expect(open()).rejects.toThrow();

  provideDfnFiles();
  void prewarmDfnChain(context, 50);
  const [call, micTest] = await Promise.all([open(), open()]);
  expect(call.node).not.toBe(micTest.node);
  await expect(open()).rejects.toThrow('already has two active chains');

  // Its worker stays ready for the next microphone.
  micTest.release();
  expect((await open()).node).toBe(micTest.node);

  // One that goes wrong says so, and isn't used again.
  const fault = new Promise((resolve) => (call.onFault = resolve));
  call.setLevel(13);
  const tone = new ConstantSourceNode(context);
  tone.connect(call.node).connect(context.destination);
  tone.start();
  expect(await fault).toBe('non-finite-output');
  call.release();
  expect((await open()).node).not.toBe(call.node);
});

test('a context at another rate has no suppressors', async () => {
  await expect(createNoiseChain(makeContext(44_100), 'rnnoise', 0)).rejects.toThrow('48000');
});
