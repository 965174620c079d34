import type { VoiceEngine } from './voice-engine.ts';

export const leave: (
  engine: VoiceEngine,
  sound?: boolean,
  announce?: boolean,
  reconnecting?: boolean,
) => Promise<void> = async () => {};
