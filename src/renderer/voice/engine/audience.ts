/**
 * Who may hear and see me, and who is heard and seen here: those whom the server shows in the channel. Its own rooms
 * see to that themselves; a LiveKit server lets in whoever has an old token, and knows nothing of the channel.
 */
import type { Id } from '../../../domain/records.ts';
import { ClientStore, followState, valuesOf } from '../../core/store/index.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { type RemoteTrackPublication, Track } from './media-room.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** By the person's id. */
export type Audience = ReadonlyMap<Id, { isMuted: boolean; isDeaf: boolean }>;

const { Source, Kind } = Track;
/** After a new start of Korva people are shown again one after the other, and go on talking meanwhile. */
const RETURN_MS = 10_000;

/** Before the room connects: nobody else gets anything there, were it for a moment. */
export function openAudience(engine: VoiceEngine, isOwnRoom: boolean): void {
  engine.audience = isOwnRoom ? undefined : whoIsShown();
  engine.tellAudience();
}

export const followAudience = (engine: VoiceEngine): void =>
  void followState(['voiceStates'], () => reviewAudience(engine));

function reviewAudience(engine: VoiceEngine, isLate = false): void {
  const { room, audience, recentLeaves } = engine;
  if (!room || !audience) return;
  const shown = whoIsShown();
  // Nobody has said that they left.
  const missing = [...audience].filter(([id]) => !shown.has(id) && !recentLeaves.has(id));
  if (missing.length && !isLate) {
    for (const [id, one] of missing) shown.set(id, one);
    setTimeout(() => reviewAudience(engine, true), RETURN_MS);
  }
  if (JSON.stringify([...shown]) === JSON.stringify([...audience])) return;
  engine.audience = shown;
  engine.tellAudience();
  engine.takeTracks();
}

function whoIsShown() {
  const { channelId } = voiceSessionStore.getState();
  const { me, voiceStates } = ClientStore.getState();
  const others = valuesOf(voiceStates).filter(
    (one) => one.channel_id === channelId && one.user_id !== me?.id,
  );
  return new Map(
    others.map((one) => [one.user_id, { isMuted: one.server_muted, isDeaf: one.server_deafened }]),
  );
}

/** Tells the room who may have what I send. Whom a moderator has deafened gets the pictures only. */
export function tellAudience({ room, audience }: VoiceEngine): void {
  if (!room || !audience) return;
  const { localParticipant } = room;
  const pictures = [...localParticipant.videoTrackPublications.keys()];
  localParticipant.setTrackSubscriptionPermissions(
    false,
    [...audience].map(([participantIdentity, { isDeaf }]) =>
      isDeaf ? { participantIdentity, allowedTrackSids: pictures } : { participantIdentity, allowAll: true },
    ),
  );
}

/** Whether this track of somebody's may come in. A voice that is sent as a camera would pass by every mute. */
export function isAdmitted(
  { audience }: VoiceEngine,
  id: Id,
  { source, kind }: RemoteTrackPublication,
): boolean {
  if (!audience) return true;
  const person = audience.get(id);
  const isSound = source === Source.Microphone || source === Source.ScreenShareAudio;
  const isSilenced = source === Source.Microphone && person?.isMuted;
  return person !== undefined && !isSilenced && isSound === (kind === Kind.Audio);
}
