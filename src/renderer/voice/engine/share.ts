import type { ShareRequest, ShareSettings, ShareSource } from '../../core/voice/index.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const startShare: (engine: VoiceEngine, request: ShareRequest) => Promise<void> = async () => {};

export const updateShare: (
  engine: VoiceEngine,
  settings: Partial<ShareSettings>,
) => Promise<void> = async () => {};

export const switchShare: (
  engine: VoiceEngine,
  source: ShareSource & { auto?: boolean },
) => Promise<boolean> = async () => false;

export const stopShare: (engine: VoiceEngine, sound?: boolean) => Promise<void> = async () => {};

export const followGameWindows: (engine: VoiceEngine) => void = () => {};
