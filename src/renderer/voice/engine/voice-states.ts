/** What the server says about who is in voice: others come and go, I am muted, moved or removed. */
import type { Id } from '../../../domain/records.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const isQuiet: (engine: VoiceEngine, userId: Id) => boolean = () => false;

export const removedToast: (engine: VoiceEngine, wasCall: boolean) => void = () => {};

export const followVoiceStates: (engine: VoiceEngine) => void = () => {};

export const followModeration: (engine: VoiceEngine) => void = () => {};

export const followGatewayFrames: (engine: VoiceEngine) => void = () => {};
