/**
 * The media rooms, as the engine sees them. Everything that it uses of their client library is named here, so that
 * this file says what another library would have to offer.
 */
import { Room } from 'livekit-client';

export {
  type AudioCaptureOptions,
  createLocalAudioTrack,
  createLocalVideoTrack,
  PublishTrackError,
  type TrackPublishOptions,
  VideoPreset,
  VideoPresets,
  ConnectionState,
  DisconnectReason,
  type LocalAudioTrack,
  type LocalParticipant,
  type LocalTrack,
  type LocalTrackPublication,
  type LocalVideoTrack,
  LogLevel,
  type RemoteParticipant,
  type RemoteTrack,
  type RemoteTrackPublication,
  Room as VoiceRoom,
  RoomEvent,
  setLogExtension,
  setLogLevel,
  Track,
  TrackEvent,
  type TrackProcessor,
  type VideoProcessorOptions,
  VideoQuality,
} from 'livekit-client';

const GIVES_UP_AFTER_MS = 90_000;

/** Long waits between attempts would keep somebody away whose network has long been back. */
const nextRetryDelayInMs = ({ retryCount, elapsedMs }: { retryCount: number; elapsedMs: number }) => {
  if (elapsedMs > GIVES_UP_AFTER_MS) return null;
  return (retryCount === 0 ? 0 : 1000) + Math.random() * 500;
};

/** A room to connect to. Received pictures follow the size in which they are shown; sounds are played by the engine. */
export const newRoom = (audioContext: AudioContext): Room =>
  new Room({
    adaptiveStream: { pauseVideoInBackground: true, pixelDensity: 'screen' },
    dynacast: true,
    webAudioMix: { audioContext },
    reconnectPolicy: { nextRetryDelayInMs },
    // The engine does that itself.
    disconnectOnPageLeave: false,
  });

/** The media library asks an address that knows of no rooms for ever. */
const ENTERS_WITHIN_MS = 20_000;

/** Fails also when the room is closed meanwhile. */
export async function connectRoom(room: Room, url: string, token: string): Promise<void> {
  const { engine } = room;
  let isLate = false;
  const timer = setTimeout(() => {
    isLate = true;
    void room.disconnect();
  }, ENTERS_WITHIN_MS);
  try {
    await room.connect(url, token, { autoSubscribe: false });
  } catch (error) {
    // Before the server has answered, the library doesn't close what it has opened.
    await engine.cleanupPeerConnections();
    throw isLate ? new Error('The network brought no answer in time.') : error;
  } finally {
    clearTimeout(timer);
  }
}

/** Asks the server for another answer, though nothing has changed. */
export const negotiateAgain = ({ engine }: Room): Promise<void> => engine.negotiate();

/** Whether the room's server answers; sound and picture go another way. */
export const isServerThere = ({ engine }: Room): boolean => !engine.client.isDisconnected;
