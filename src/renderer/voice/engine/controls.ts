/** Mute and deafen, by the user, by a game, by the channel for inactive people. */
import type { Id } from '../../../domain/records.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const toggleMute: (engine: VoiceEngine) => void = () => {};

export const toggleDeafen: (engine: VoiceEngine) => void = () => {};

export const setGameMuted: (engine: VoiceEngine, channelId: Id, muted: boolean) => void = () => {};

export const applyAfk: (engine: VoiceEngine, afk: boolean) => Promise<void> = async () => {};
