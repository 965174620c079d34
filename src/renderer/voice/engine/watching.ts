import type { Id } from '../../../domain/records.ts';
import type { PopMode, WatchQuality } from '../../core/voice/index.ts';
import type { RemoteTrackPublication } from './media-room.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const watch: (engine: VoiceEngine, userId: Id | null) => void = () => {};

export const addWatch: (engine: VoiceEngine, userId: Id) => void = () => {};

export const unwatch: (engine: VoiceEngine, userId: Id) => void = () => {};

export const focusWatch: (engine: VoiceEngine, userId: Id) => void = () => {};

export const setPopped: (engine: VoiceEngine, userId: Id, mode: PopMode | null) => void = () => {};

export const setWatchQuality: (engine: VoiceEngine, quality: WatchQuality) => void = () => {};

export const applyWatchQuality: (engine: VoiceEngine, publication: RemoteTrackPublication) => void = () => {};

export const refreshStreamers: (engine: VoiceEngine) => void = () => {};
