import type { RemoteParticipant, RemoteTrack, RemoteTrackPublication, Track } from './media-room.ts';
import type { VoiceEngine } from './voice-engine.ts';

export const play: (
  engine: VoiceEngine,
  participant: RemoteParticipant,
  source: Track.Source,
  track: RemoteTrack,
) => void = () => {};

export const applyVolume: (engine: VoiceEngine, participant: RemoteParticipant) => void = () => {};

export const applyDeaf: (engine: VoiceEngine, publication: RemoteTrackPublication) => void = () => {};

/** Everybody's volume, and whether their sound is received at all. */
export function applyHearing(engine: VoiceEngine): void {
  for (const participant of engine.room?.remoteParticipants.values() ?? []) {
    engine.applyVolume(participant);
    for (const publication of participant.trackPublications.values()) engine.applyDeaf(publication);
  }
}

export const syncPlaybackCtx: (engine: VoiceEngine) => void = () => {};

/** The output device to open a room with; the system's own where the chosen one is gone. */
export const resolveOutputDevice: (deviceId: string) => Promise<string> = async (deviceId) =>
  deviceId || 'default';
