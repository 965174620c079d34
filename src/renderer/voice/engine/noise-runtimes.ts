/** Korva's own noise suppressors: the light one on the audio thread, the heavy one in workers. */
import type { NoiseSuppression } from '../../core/stores/index.ts';
import { acquireDfnChain } from './noise/dfn3.ts';
import type { NoiseChain } from './noise/noise-runtime.ts';
import { openRnnoiseChain } from './noise/rnnoise.ts';

export { loadDfnAssets, prewarmDfnChain } from './noise/dfn3.ts';
export type { NoiseChain } from './noise/noise-runtime.ts';

/** The others are the browser's matter, or nobody's. */
export type OwnNoise = Extract<NoiseSuppression, 'rnnoise' | 'dfn3'>;

export const createNoiseChain = (context: AudioContext, kind: OwnNoise, level: number): Promise<NoiseChain> =>
  kind === 'dfn3' ? acquireDfnChain(context, level) : openRnnoiseChain(context);
