import type { AudioSettings } from '../../core/stores/index.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const onSettings: (
  engine: VoiceEngine,
  next: AudioSettings,
  previous: AudioSettings,
) => Promise<void> = async () => {};
