/** RNNoise: light enough for the audio thread, and there for everybody. */
import suppressorSource from '@sapphi-red/web-noise-suppressor/rnnoiseWorklet.js?raw';
import plainUrl from '@sapphi-red/web-noise-suppressor/rnnoise.wasm?url';
import simdUrl from '@sapphi-red/web-noise-suppressor/rnnoise_simd.wasm?url';
import { endWorklet, registerWorkletModule, scriptUrl } from '../worklets/modules.ts';
import workletSource from '../worklets/rnnoise.worklet.ts?script';
import type { PageToRnnoise, RnnoiseToPage } from '../worklets/rnnoise.worklet.ts';
import { type NoiseChain, requireRate } from './noise-runtime.ts';

/** A program of one SIMD instruction: only browsers that know those accept it. */
const SIMD_PROBE = new Uint8Array([
  0, 97, 115, 109, 1, 0, 0, 0, 1, 5, 1, 96, 0, 1, 123, 3, 2, 1, 0, 10, 10, 1, 8, 0, 65, 0, 253, 15, 253, 98,
  11,
]);

const READY_WITHIN_MS = 10_000;

let moduleUrl: string | undefined;
let program: Promise<ArrayBuffer> | undefined;

/** Each is used once: with the microphone it goes. */
export async function openRnnoiseChain(context: BaseAudioContext): Promise<NoiseChain> {
  requireRate(context);
  try {
    program ??= fetchProgram();
    const wasmBinary = await program;
    moduleUrl ??= scriptUrl(`${workletSource}\n${patchRnnoiseReset(suppressorSource)}`);
    await registerWorkletModule(context, moduleUrl);
    const node = new AudioWorkletNode(context, 'korva-rnnoise', {
      channelCount: 1,
      channelCountMode: 'explicit',
      outputChannelCount: [1],
      processorOptions: { maxChannels: 1, wasmBinary },
    });
    const chain: NoiseChain = {
      node,
      reset: () => node.port.postMessage('reset' satisfies PageToRnnoise),
      setLevel() {},
      release() {
        node.disconnect();
        endWorklet(node);
      },
    };
    await new Promise<void>((resolve, reject) => {
      const timer = setTimeout(() => reject(new Error('RNNoise initialization timeout')), READY_WITHIN_MS);
      node.port.onmessage = ({ data }: MessageEvent<RnnoiseToPage>) => {
        clearTimeout(timer);
        if ('ready' in data) resolve();
        else chain.onFault?.(data.fault);
      };
    });
    return chain;
  } catch (error) {
    program = undefined;
    throw error;
  }
}

async function fetchProgram(): Promise<ArrayBuffer> {
  const response = await fetch(WebAssembly.validate(SIMD_PROBE) ? simdUrl : plainUrl);
  if (!response.ok) throw new Error(response.statusText);
  return response.arrayBuffer();
}

/** Where the package's script ends a channel's denoiser, and all of them: there a reset is put in. */
const RESETS = [
  ['destroy:()=>{t.destroy()}', 'reset:()=>{t.destroy(),t=e.createDenoiseState(),i.fill(0),a=0,o=960}'],
  ['destroy:()=>{for(let e of r)e.destroy()}', 'reset:()=>{for(let e of r)e.reset()}'],
] as const;

/** The package can't forget what it has heard. */
function patchRnnoiseReset(source: string): string {
  return RESETS.reduce((text, [anchor, reset]) => {
    if (text.split(anchor).length !== 2) {
      throw new Error('RNNoise buffer reset patch does not match installed version');
    }
    return text.replace(anchor, `${reset},${anchor}`);
  }, source);
}
