import type { VoiceEngine } from './voice-engine.ts';

export const startMicTest: (
  engine: VoiceEngine,
  monitor: boolean,
  signal?: AbortSignal,
) => Promise<() => void> = async () => () => {};
