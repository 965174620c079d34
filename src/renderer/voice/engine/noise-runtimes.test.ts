import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { createNoiseChain, prewarmDfnChain } from './noise-runtimes.ts';
import { openRnnoiseChain } from './noise/rnnoise.ts';

/** Only who has clicked may hear anything. */
beforeAll(async () => {
  await userEvent.click(document.body.appendChild(document.createElement('button')));
});

/**
 * Closing the context also disposes the DeepFilterNet3 runtimes on it, which listen for its state.
 */
function makeContext(sampleRate = 48_000): AudioContext {
  const context = new AudioContext({ sampleRate });
  onTestFinished(() => context.close());
  return context;
}

const RATE = 48_000;
const SECONDS = 3;

test('RNNoise takes steady noise away, and after a reset begins as if it were new', async () => {
  const context = new OfflineAudioContext(1, 2 * SECONDS * RATE, RATE);
  // The same in every run.
  let last = 1;
  // Products stay far below 2^53, so the arithmetic is exact. The results lie between 0 and 1.
  const next = () => (last = (last * 48_271) % 2_147_483_647) / 2_147_483_647;
  let rumble = 0;
  const noise = Float32Array.from({ length: SECONDS * RATE }, () => {
    // Each step adds between -0.01 and 0.01 to 99% of the last value, so the sum stays within ±1.
    rumble = 0.99 * rumble + next() * 0.02 - 0.01;
    return rumble;
  });
  const buffer = new AudioBuffer({ length: noise.length, sampleRate: RATE });
  buffer.copyToChannel(noise, 0);
  const source = new AudioBufferSourceNode(context, { buffer, loop: true });
  const { node, reset } = await openRnnoiseChain(context);
  source.connect(node).connect(context.destination);
  source.start();
  // Has to be scheduled before rendering starts, and can't be awaited here, because it only
  // resolves during rendering. 3 s are 144,000 samples, exactly 1125 blocks of 128, so the reset
  // falls where the loop begins again.
  void context.suspend(SECONDS).then(() => {
    reset();
    return context.resume();
  });
  const filtered = (await context.startRendering()).getChannelData(0);

  const [first, second] = [filtered.subarray(0, noise.length), filtered.subarray(noise.length)];
  // It takes a moment to know noise as noise.
  const loudness = (samples: Float32Array) => Math.hypot(...samples.subarray(-RATE));
  expect(loudness(first)).toBeLessThan(loudness(noise) / 100);
  // Both halves had the same input, so any state that survived the reset would show as a
  // difference.
  expect(second).toEqual(first);
});

test('when RNNoise gives no numbers any more, the microphone is heard as it is', async () => {
  const context = new OfflineAudioContext(1, RATE, RATE);
  const buffer = new AudioBuffer({ length: RATE, sampleRate: RATE });
  // Only sample 100 is NaN, as the end of the range is exclusive.
  buffer.copyToChannel(new Float32Array(RATE).fill(0.5).fill(NaN, 100, 101), 0);
  const source = new AudioBufferSourceNode(context, { buffer });
  const chain = await openRnnoiseChain(context);
  const fault = new Promise((resolve) => (chain.onFault = resolve));
  source.connect(chain.node).connect(context.destination);
  source.start();
  const heard = (await context.startRendering()).getChannelData(0);
  expect(await fault).toBe('non-finite-output');
  expect(heard.at(-1)).toBe(0.5);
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
  // The failure clears the cached files and takes the entry out of the pool, so the next call
  // starts afresh.
  await expect(open()).rejects.toThrow();

  provideDfnFiles();
  // Not awaited on purpose: the first open() takes this entry while it is still starting, the
  // second adds another, and the limit of two is reached.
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
  // Releasing a faulted runtime disposes it, which makes room for a new one beside the one still
  // in use.
  call.release();
  expect((await open()).node).not.toBe(call.node);
});

test('a context at another rate has no suppressors', async () => {
  await expect(createNoiseChain(makeContext(44_100), 'rnnoise', 0)).rejects.toThrow('48000');
});
