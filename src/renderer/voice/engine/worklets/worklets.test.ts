/*
 * Renders samples offline through a worklet's bundled script, and so checks the limiter as a
 * registered processor in an audio context.
 */
import { expect, test } from 'vitest';
import { limiterModuleUrl, registerWorkletModule } from './modules.ts';

const RATE = 48_000;

/** What comes out of a worklet when these samples go in. */
async function render(
  name: string,
  address: string,
  samples: Float32Array<ArrayBuffer>,
): Promise<Float32Array> {
  const context = new OfflineAudioContext(1, samples.length, RATE);
  // The node below can't be made before its processor's name is registered in this very context.
  await registerWorkletModule(context, address);
  const buffer = new AudioBuffer({ length: samples.length, sampleRate: RATE });
  buffer.copyToChannel(samples, 0);
  const source = new AudioBufferSourceNode(context, { buffer });
  source.connect(new AudioWorkletNode(context, name)).connect(context.destination);
  source.start();
  return (await context.startRendering()).getChannelData(0);
}

const sine = (length: number, peak: number) =>
  Float32Array.from({ length }, (_, i) => peak * Math.sin((2 * Math.PI * 440 * i) / RATE));

test('the limiter holds loud sound below the ceiling and only delays quiet sound', async () => {
  const loud = await render('korva-limiter', limiterModuleUrl, sine(RATE, 1));
  // A little above the ceiling of 0.89, to leave room for rounding.
  expect(Math.max(...loud)).toBeLessThanOrEqual(0.8901);
  expect(Math.max(...loud)).toBeGreaterThan(0.88);

  const quiet = sine(RATE, 0.5);
  const delayed = await render('korva-limiter', limiterModuleUrl, quiet);
  // The look-ahead is 0.003 s * 48,000 = 144 samples. A peak of 0.5 never needs less gain, so the
  // samples come out exactly equal.
  expect(delayed.subarray(144, 1144)).toEqual(quiet.subarray(0, 1000));
});
