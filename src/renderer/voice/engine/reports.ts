/** What the gateway, the desktop program and the user are told about the session. */
import type { VoiceEngine } from './voice-engine.ts';

export const sendState: (engine: VoiceEngine) => void = () => {};

export const pushVoiceState: (engine: VoiceEngine) => void = () => {};

export const announceNetWarn: (engine: VoiceEngine, kind: 'up' | 'down') => void = () => {};
