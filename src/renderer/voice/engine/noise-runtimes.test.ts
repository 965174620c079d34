import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { createNoiseChain, type NoiseChain, prewarmDfnChain } from './noise-runtimes.ts';

/** Only who has clicked may hear anything. */
beforeAll(async () => {
  const button = document.body.appendChild(document.createElement('button'));
  await userEvent.click(button);
});

/** A context of its own, and how loud a sound came out behind a chain for the last 0.7 s, dBFS. */
function makeContext() {
  const context = new AudioContext({ sampleRate: 48_000 });
  onTestFinished(() => context.close());
  const listen = (source: AudioNode, chain: NoiseChain): (() => number) => {
    const analyser = new AnalyserNode(context, { fftSize: 32_768 });
    source
      .connect(chain.node)
      .connect(analyser)
      .connect(new GainNode(context, { gain: 0 }))
      .connect(context.destination);
    const samples = new Float32Array(analyser.fftSize);
    return () => {
      analyser.getFloatTimeDomainData(samples);
      if (samples.subarray(0, 480).every((sample) => sample === 0)) return Number.NaN;
      const power = samples.reduce((sum, sample) => sum + sample * sample, 0) / samples.length;
      return 10 * Math.log10(power);
    };
  };
  return { context, listen };
}

test('RNNoise takes steady noise away', async () => {
  const { context, listen } = makeContext();
  const buffer = new AudioBuffer({ length: 48_000, sampleRate: 48_000 });
  buffer.copyToChannel(
    Float32Array.from({ length: 48_000 }, () => Math.random() * 0.2 - 0.1),
    0,
  );
  const noise = new AudioBufferSourceNode(context, { buffer, loop: true });
  noise.start();
  const chain = await createNoiseChain(context, 'rnnoise', 0);
  const loudness = listen(noise, chain);
  // It goes in with -25 dB, and takes seconds to be known as noise.
  await expect.poll(loudness).toBeLessThan(-29);
  chain.release();
});

/** Stands in for the real suppressor: turns the sound down by the level. */
const STAND_IN = `registerProcessor('stand-in', class extends AudioWorkletProcessor {
  constructor({ processorOptions: { wasmModule, modelBytes, suppressionLevel } }) {
    super();
    const [first, second] = new Uint8Array(modelBytes);
    this.isInitialized = wasmModule instanceof WebAssembly.Module && first === 0x1f && second === 0x8b;
    this.dfModel = { handle: 1 };
    this.level = suppressionLevel;
  }
  handleMessage({ type, value }) {
    if (type === 'SET_SUPPRESSION_LEVEL') this.level = value;
  }
  process([[input]], [[output]]) {
    for (let i = 0; i < input.length; i++) output[i] = this.level === 13 ? NaN : input[i] * (1 - this.level / 100);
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
  const { context, listen } = makeContext();
  await expect(createNoiseChain(context, 'dfn3', 50)).rejects.toThrow();

  provideDfnFiles();
  const tone = new ConstantSourceNode(context, { offset: 0.5 });
  tone.start();
  void prewarmDfnChain(context, 50);
  const [call, micTest] = await Promise.all([
    createNoiseChain(context, 'dfn3', 50),
    createNoiseChain(context, 'dfn3', 50),
  ]);
  expect(call.node).not.toBe(micTest.node);
  await expect(createNoiseChain(context, 'dfn3', 50)).rejects.toThrow('already has two active chains');
  const loudness = listen(tone, call);
  await expect.poll(loudness).toBeCloseTo(-12, 0);
  call.setLevel(0);
  await expect.poll(loudness).toBeCloseTo(-6, 0);

  micTest.release();
  const next = await createNoiseChain(context, 'dfn3', 50);
  expect(next.node).toBe(micTest.node);

  // It goes wrong: the microphone is heard as it is, and the worker isn't used again.
  const fault = new Promise((resolve) => (call.onFault = resolve));
  call.setLevel(13);
  expect(await fault).toBe('non-finite-output');
  await expect.poll(loudness).toBeCloseTo(-6, 0);
  call.release();
  expect((await createNoiseChain(context, 'dfn3', 50)).node).not.toBe(call.node);
});

test('a context at another rate has no suppressors', async () => {
  const context = new AudioContext({ sampleRate: 44_100 });
  onTestFinished(() => context.close());
  await expect(createNoiseChain(context, 'rnnoise', 0)).rejects.toThrow('48000');
});
