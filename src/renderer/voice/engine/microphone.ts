import type { AudioSettings } from '../../core/stores/index.ts';
import { MicProcessor } from './mic-processor.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const publishMic: (engine: VoiceEngine, seq: number) => Promise<void> = async () => {};

export const micOpening: (engine: VoiceEngine) => boolean = () => false;

export const makeProcessor: (
  engine: VoiceEngine,
  settings: AudioSettings,
  test?: boolean,
) => MicProcessor = () => new MicProcessor();

export const syncPublishPermissions: (engine: VoiceEngine) => void = () => {};

/** Tells the user why there is no microphone, and mutes them. */
export const micFailed: (engine: VoiceEngine, error: unknown) => void = () => {};

export const retryMic: (engine: VoiceEngine) => void = () => {};

export const unmuteMic: (engine: VoiceEngine) => Promise<void> = async () => {};

export const dropMic: (engine: VoiceEngine) => Promise<void> = async () => {};

export const applyBitrate: (engine: VoiceEngine, kbps: number) => Promise<void> = async () => {};
