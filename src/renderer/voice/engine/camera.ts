import type { LocalVideoTrack } from './media-room.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const stopCamera: (engine: VoiceEngine) => Promise<void> = async () => {};

export const toggleCamera: (engine: VoiceEngine) => void = () => {};

export const applyBlur: (engine: VoiceEngine, track: LocalVideoTrack) => Promise<void> = async () => {};
