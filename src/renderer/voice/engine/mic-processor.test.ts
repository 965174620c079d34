/*
 * Runs `MicProcessor` on real audio contexts in a browser, with generated tracks in place of a
 * microphone. Most tests go through `startProcessor`, whose suppressors are plain gain nodes that
 * record their release, so that choice, fallback and cleanup can be followed without the real
 * noise models. The last test takes the processor's default suppressors, since it counts real
 * worklets.
 */
import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { MicProcessor } from './mic-processor.ts';
import type { NoiseFactory } from './noise-choice.ts';
import type { NoiseChain } from './noise-runtimes.ts';

/** Only who has clicked may hear anything. */
beforeAll(async () => {
  await userEvent.click(document.body.appendChild(document.createElement('button')));
});
afterEach(() => void vi.useRealTimers());

const CONFIG = {
  noise: 'dfn3',
  dfnLevel: 70,
  inputVolume: 100,
  inputMode: 'vad',
  vadAuto: false,
  vadThreshold: -50,
  hifi: false,
  voiceEq: false,
} as const;

/** A processor over a steady tone, with suppressors that only pass sound on, and what it told. */
async function startProcessor(config: object, opens: (kind: string) => boolean = () => true) {
  const context = new AudioContext({ sampleRate: 48_000 });
  const tone = new OscillatorNode(context);
  const microphone = new MediaStreamAudioDestinationNode(context, { channelCount: 1 });
  // A full-scale sine at a gain of 0.25 peaks at 0.25, the level that the volume test reckons
  // with.
  tone.connect(new GainNode(context, { gain: 0.25 })).connect(microphone);
  tone.start();
  const chains: (NoiseChain & { kind: string; isReleased: boolean })[] = [];
  const factory: NoiseFactory = async (_, kind) => {
    // Asked anew at each attempt, so a test can make a suppressor available later. One that fails
    // never gets into `chains`.
    if (!opens(kind)) throw new Error(`${kind} is missing`);
    const chain = {
      kind,
      isReleased: false,
      node: new GainNode(context),
      reset() {},
      setLevel() {},
      release: () => void (chain.isReleased = true),
    };
    chains.push(chain);
    return chain;
  };
  const processor = new MicProcessor({ ...CONFIG, ...config }, factory);
  const told: string[] = [];
  // Set before `init`, which may already fall back and tell of it.
  processor.onNoiseFallback = (from, to, reason) => told.push(`${from} → ${to}: ${reason}`);
  // Registered before `init`, so that a failed start is cleaned up too. The processor goes before
  // the context that its nodes live in.
  onTestFinished(async () => {
    await processor.destroy();
    await context.close();
  });
  await processor.init({ track: microphone.stream.getAudioTracks()[0]!, audioContext: context });
  return { context, processor, chains, told };
}

/** The peak of what is sent, 0 to 1. */
function listen(context: AudioContext, track: MediaStreamTrack): () => number {
  const analyser = new AnalyserNode(context);
  new MediaStreamAudioSourceNode(context, { mediaStream: new MediaStream([track]) }).connect(analyser);
  // 2048 samples by default, about 43 ms at 48 kHz: some 19 waves of the 440 Hz tone, so a peak is
  // always among them.
  const samples = new Float32Array(analyser.fftSize);
  return () => {
    analyser.getFloatTimeDomainData(samples);
    return Math.max(...samples);
  };
}

test('the microphone comes out at the chosen volume, whatever the suppressor is given', async () => {
  const { context, processor } = await startProcessor({ inputVolume: 200 });
  expect(processor.noiseInUse).toBe('dfn3');
  const peak = listen(context, processor.processedTrack!);
  // 0.25 at 200 % gives 0.5; one digit of precision allows for less than 0.05 either way.
  await expect.poll(peak).toBeCloseTo(0.5, 1);
  await processor.update({ noise: 'off', inputVolume: 100 });
  await expect.poll(peak).toBeCloseTo(0.25, 1);
  processor.setHoldMute(true);
  await expect.poll(peak).toBeLessThan(0.01);
});

test('what can’t start is skipped, told once and only tried again when the setting changes', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  let isThere = false;
  const { processor, chains, told } = await startProcessor({}, () => isThere);
  expect(processor.noiseInUse).toBe('off');
  // Both suppressors were tried, yet there is one message: from the wanted one to what is left,
  // with the reason of the last failure.
  expect(told).toEqual(['dfn3 → off: rnnoise is missing']);
  // No timer is waiting, so a suppressor that couldn't start isn't tried again by itself.
  expect(vi.getTimerCount()).toBe(0);
  isThere = true;
  await processor.update({ noise: 'rnnoise' });
  expect(processor.noiseInUse).toBe('rnnoise');
  await processor.update({ hifi: true });
  // Hifi does without a suppressor, and the one that was running must be released, not just
  // bypassed.
  expect([processor.noiseInUse, chains[0]!.isReleased]).toEqual(['off', true]);
});

test('a suppressor that fails is replaced at once, and comes back after a minute, three times at most', async () => {
  const { processor, chains, told } = await startProcessor({});
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  // The chain opened last is the one in use, as a replacement is opened only when it is needed.
  const inUse = () => chains.at(-1)!;
  // The first three rounds end with dfn3 back after its minute, which the next round checks at its
  // start. After the fourth fault the minute passes and rnnoise stays.
  for (let times = 0; times < 4; times++) {
    expect(processor.noiseInUse).toBe('dfn3');
    told.length = 0;
    inUse().onFault!('worker-stalled');
    // Checked without waiting: the failed suppressor is out of use before the next one has opened.
    expect(processor.noiseInUse).toBe('off');
    await vi.waitFor(() => expect(processor.noiseInUse).toBe('rnnoise'));
    expect(told).toEqual(['dfn3 → off: worker-stalled', 'dfn3 → rnnoise: worker-stalled']);
    await vi.advanceTimersByTimeAsync(60_000);
  }
  expect(processor.noiseInUse).toBe('rnnoise');
  // Only the rnnoise chain in use may be left; each replaced one has to be released, or they would
  // pile up with every fault.
  expect(chains.filter(({ isReleased }) => !isReleased)).toHaveLength(1);
});

test('a suppressor that starts too late is given back', async () => {
  let open = () => {};
  const isOpen = new Promise<void>((resolve) => (open = resolve));
  const { processor, chains } = await startProcessor({ noise: 'off' });
  const slow = new MicProcessor({ ...CONFIG, noise: 'rnnoise' }, async () => {
    await isOpen;
    return chains[0]!;
  });
  // Opens the chain that `slow` is handed later. This processor goes on using it, so a release can
  // only come from `slow`.
  await processor.update({ noise: 'rnnoise' });
  const context = new AudioContext({ sampleRate: 48_000 });
  onTestFinished(() => context.close());
  const [track] = new MediaStreamAudioDestinationNode(context).stream.getAudioTracks();
  const started = slow.init({ track: track!, audioContext: context });
  // The track exists while the suppressor is still being opened, which shows that `destroy` comes
  // in the middle of `init`.
  await vi.waitFor(() => expect(slow.processedTrack).toBeDefined());
  await slow.destroy();
  // Only after `destroy`: the chain now arrives at a processor that has no use for it and must
  // release it itself.
  open();
  await started;
  expect(chains[0]!.isReleased).toBe(true);
  expect(slow.processedTrack).toBeUndefined();
});

test('a microphone that has gone leaves nothing running on the audio thread', async () => {
  const worklets: WeakRef<AudioWorkletNode>[] = [];
  const { AudioWorkletNode } = globalThis;
  onTestFinished(() => void (globalThis.AudioWorkletNode = AudioWorkletNode));
  // Put in place before `init`, so that it sees each worklet node being made. Weak references keep
  // the test itself from holding the nodes.
  globalThis.AudioWorkletNode = class extends AudioWorkletNode {
    constructor(...options: ConstructorParameters<typeof AudioWorkletNode>) {
      super(...options);
      worklets.push(new WeakRef(this));
    }
  };
  const context = new AudioContext({ sampleRate: 48_000 });
  onTestFinished(() => context.close());
  const [track] = new MediaStreamAudioDestinationNode(context).stream.getAudioTracks();
  const processor = new MicProcessor({ ...CONFIG, noise: 'rnnoise' });
  await processor.init({ track: track!, audioContext: context });
  // The count makes sure that the nodes were recorded; without it, zero at the end would prove
  // nothing.
  expect([processor.noiseInUse, worklets.length]).toEqual(['rnnoise', 3]);
  await processor.destroy();
  const browser = cdp() as unknown as { send(method: string): Promise<void> };
  await expect
    .poll(async () => {
      // Nodes vanish only when garbage is collected, so each look forces a collection. The context
      // is still open here, so it isn't its closing that frees them.
      await browser.send('HeapProfiler.collectGarbage');
      return worklets.filter((worklet) => worklet.deref()).length;
    })
    .toBe(0);
});
