/** The one audio context that the microphone and its tests run in. It sleeps while nobody needs it. */
import type { VoiceEngine } from './voice-engine.ts';

export const captureContext: (engine: VoiceEngine) => AudioContext = () => new AudioContext();

export const idleCaptureCtx: (engine: VoiceEngine) => void = () => {};

export const parkCaptureCtx: (engine: VoiceEngine) => void = () => {};

export const syncCaptureCtx: (engine: VoiceEngine) => void = () => {};

export const afterMicTest: (engine: VoiceEngine) => void = () => {};
