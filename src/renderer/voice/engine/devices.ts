/** Microphones and speakers come and go. */
import type { VoiceEngine } from './voice-engine.ts';

export const onDeviceChange: (engine: VoiceEngine) => Promise<void> = async () => {};

export const restartMicOnDefault: (engine: VoiceEngine) => Promise<void> = async () => {};
