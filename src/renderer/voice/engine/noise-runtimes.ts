/** Noise suppressors, each in a worker of its own. */

export const loadDfnAssets: () => Promise<unknown> = async () => undefined;

/** Starts one ahead of need. */
export const prewarmDfnChain: (context: AudioContext, level: number) => Promise<void> = async () => {};
