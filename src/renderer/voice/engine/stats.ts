import type { VoiceEngine } from './voice-engine.ts';

export const startStats: (engine: VoiceEngine) => void = () => {};

/** Ends the measuring and forgets every reading. */
export const stopStats: (engine: VoiceEngine) => void = () => {};
