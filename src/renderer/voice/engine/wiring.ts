/** What the engine listens to, apart from its room and what the server says about voice. */
import type { VoiceEngine } from './voice-engine.ts';

export const recordMediaLog: () => void = () => {};

export const followChannel: (engine: VoiceEngine) => void = () => {};

export const warmNoiseWhenIdle: (engine: VoiceEngine) => void = () => {};

export const followBlur: (engine: VoiceEngine) => void = () => {};

export const followSettings: (engine: VoiceEngine) => void = () => {};

export const followBlocks: (engine: VoiceEngine) => void = () => {};

export const reportSession: (engine: VoiceEngine) => void = () => {};

export const announceAfterReconnect: (engine: VoiceEngine) => void = () => {};

export const leaveWithPage: (engine: VoiceEngine) => void = () => {};

export const markOnKeyPress: () => void = () => {};

export const followRemovals: (engine: VoiceEngine) => void = () => {};

export const followDevices: (engine: VoiceEngine) => void = () => {};

export const followTray: (engine: VoiceEngine) => void = () => {};
