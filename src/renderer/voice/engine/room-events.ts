import type { RemoteParticipant, RemoteTrackPublication, VoiceRoom } from './media-room.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const bindRoom: (engine: VoiceEngine, room: VoiceRoom) => void = () => {};

export const onPublished: (
  engine: VoiceEngine,
  publication: RemoteTrackPublication,
  participant: RemoteParticipant,
) => void = () => {};
