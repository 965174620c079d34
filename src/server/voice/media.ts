/** How people get from a voice channel or call into its media room, and what they may do there. */
import { AccessToken, TrackSource } from 'livekit-server-sdk';
import type { Id, User } from '../../domain/records.ts';
import type { Korva } from '../core/korva.ts';
import { voiceRights, voiceStateOf } from './voice-states.ts';

/** Rooms renew the tokens of those who are inside. */
const TOKEN_LIFE = '10m';

/** What somebody may publish now. A moderator's mute takes the microphone, wherever it is asked for. */
export function allowedSources(korva: Korva, channelId: Id, userId: Id): TrackSource[] {
  const { speak, stream } = voiceRights(korva, channelId, userId);
  const isMuted = voiceStateOf(korva, userId)?.server_muted === 1;
  return [
    ...(speak && !isMuted ? [TrackSource.MICROPHONE] : []),
    ...(stream ? [TrackSource.CAMERA, TrackSource.SCREEN_SHARE, TrackSource.SCREEN_SHARE_AUDIO] : []),
  ];
}

export function roomToken(korva: Korva, channelId: Id, user: User): Promise<string> {
  const { key, secret } = korva.rooms;
  const canPublishSources = allowedSources(korva, channelId, user.id);
  const token = new AccessToken(key, secret, { identity: user.id, name: user.display_name, ttl: TOKEN_LIFE });
  token.addGrant({
    roomJoin: true,
    room: channelId,
    canSubscribe: true,
    canPublish: canPublishSources.length > 0,
    canPublishSources,
    canPublishData: false,
  });
  return token.toJwt();
}
