/**
 * The media rooms, as the engine sees them. Everything that it uses of their client library is named here, so that
 * this file says what another library would have to offer.
 */
export {
  type AudioCaptureOptions,
  createLocalAudioTrack,
  PublishTrackError,
  type TrackPublishOptions,
  VideoPresets,
  ConnectionQuality,
  type ConnectionState,
  DisconnectReason,
  type LocalAudioTrack,
  type LocalParticipant,
  type LocalTrackPublication,
  type LocalVideoTrack,
  type Participant,
  type RemoteParticipant,
  type RemoteTrack,
  type RemoteTrackPublication,
  Room as VoiceRoom,
  RoomEvent,
  Track,
  type TrackPublication,
} from 'livekit-client';
