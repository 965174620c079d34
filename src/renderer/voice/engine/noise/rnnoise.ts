/** RNNoise: light, and there for everybody. */
import suppressorSource from '@sapphi-red/web-noise-suppressor/rnnoiseWorklet.js?raw';
import plainUrl from '@sapphi-red/web-noise-suppressor/rnnoise.wasm?url';
import simdUrl from '@sapphi-red/web-noise-suppressor/rnnoise_simd.wasm?url';
import { type NoiseChain, openNoiseRuntime } from './noise-runtime.ts';

/** A program of one SIMD instruction: only browsers that know those accept it. */
const SIMD_PROBE = new Uint8Array([
  0, 97, 115, 109, 1, 0, 0, 0, 1, 5, 1, 96, 0, 1, 123, 3, 2, 1, 0, 10, 10, 1, 8, 0, 65, 0, 253, 15, 253, 98,
  11,
]);

let program: Promise<ArrayBuffer> | undefined;

/** Each is used once: with the microphone it goes. */
export async function openRnnoiseChain(context: AudioContext): Promise<NoiseChain> {
  try {
    const { source, options } = await loadRnnoise();
    const runtime = await openNoiseRuntime(context, source, options);
    const chain = runtime.activate();
    const { release } = chain;
    return Object.assign(chain, {
      release() {
        release();
        runtime.dispose();
      },
    });
  } catch (error) {
    program = undefined;
    throw error;
  }
}

/** What its worker is started with. */
export async function loadRnnoise(): Promise<{ source: string; options: object }> {
  program ??= fetchProgram();
  return {
    source: patchRnnoiseReset(suppressorSource),
    options: { maxChannels: 1, wasmBinary: await program },
  };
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
