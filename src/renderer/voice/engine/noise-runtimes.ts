/** Noise suppressors, each in a worker of its own. */
import type { NoiseSuppression } from '../../core/stores/index.ts';
import { acquireDfnChain } from './noise/dfn3.ts';
import type { NoiseChain } from './noise/noise-runtime.ts';
import { openRnnoiseChain } from './noise/rnnoise.ts';

export { loadDfnAssets, prewarmDfnChain } from './noise/dfn3.ts';
export type { NoiseChain } from './noise/noise-runtime.ts';

/** The kinds that run in a worker: the others are the browser's matter, or nobody's. */
export type WorkerNoise = Extract<NoiseSuppression, 'rnnoise' | 'dfn3'>;

export const createNoiseChain = (
  context: AudioContext,
  kind: WorkerNoise,
  level: number,
): Promise<NoiseChain> => (kind === 'dfn3' ? acquireDfnChain(context, level) : openRnnoiseChain(context));
