/** Push to talk and push to mute. */
import type { VoiceEngine } from './voice-engine.ts';

export const pushToTalk: (engine: VoiceEngine, held: boolean) => void = () => {};

export const pttReleased: (engine: VoiceEngine, force?: boolean) => void = () => {};

export const pushToMute: (engine: VoiceEngine, held: boolean) => void = () => {};
