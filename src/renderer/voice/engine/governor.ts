import type { SharePreset, ShareSettings } from '../../core/voice/index.ts';
import type { LocalVideoTrack, VoiceRoom } from './media-room.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** The governor's memory of one share. */
export interface GovernorState {
  /** The step that the sender was last given; 0 is full quality. */
  applied: number;
}

export const startGovernor: (
  engine: VoiceEngine,
  room: VoiceRoom,
  preset: SharePreset,
  mode: ShareSettings['mode'],
  layers: boolean,
) => void = () => {};

export const stopGovernor: (engine: VoiceEngine) => void = () => {};

export const releaseGovernor: (engine: VoiceEngine, room: VoiceRoom) => Promise<void> = async () => {};

export const checkShareAdaptation: (
  engine: VoiceEngine,
  room: VoiceRoom,
  track: LocalVideoTrack,
  mode: ShareSettings['mode'],
) => Promise<void> = async () => {};
