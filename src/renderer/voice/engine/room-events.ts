/** What the media room tells while a session runs. */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { ClientStore } from '../../core/store/index.ts';
import { audioStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { NO_JITTER, voiceSessionStore, watchedStreams } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import {
  DisconnectReason,
  isServerThere,
  type RemoteParticipant,
  type RemoteTrackPublication,
  RoomEvent,
  Track,
  type VoiceRoom,
} from './media-room.ts';
import { adviceOn, blockedText } from './message-of.ts';
import { micBitrate } from './mic-options.ts';
import { playerKey } from './playback.ts';
import { tellVoiceEnd } from '../tell-ends.ts';
import type { VoiceEngine } from './voice-engine.ts';
import { setSubscribed } from './watching.ts';

const { Source, Kind } = Track;

/** The room's server answers for so long, and yet no sound gets through. */
const BLOCKED_MS = 20_000;

/** Before the room connects. */
export function bindRoom(engine: VoiceEngine, room: VoiceRoom): void {
  // This is the getter itself, not a snapshot: handlers call `session()` when their event comes,
  // so they build on the state of that moment.
  const session = voiceSessionStore.getState;
  const { set } = session();
  /** What a room tells that was left, or is being left, changes nothing. */
  const isCurrent = () => engine.room === room && !engine.leaving;
  /** A room that begins anew first takes everybody out, and says only then what it is doing. */
  const refreshStreamersSoon = () =>
    queueMicrotask(() => {
      // Asked inside the microtask, because the room may have been left between the event and this
      // call.
      if (isCurrent()) engine.refreshStreamers();
    });

  room
    .on(RoomEvent.ActiveSpeakersChanged, (speakers) => {
      if (!isCurrent()) return;
      const me = room.localParticipant.identity;
      const ids = speakers.map(({ identity }) => identity).filter((id) => id !== me);
      const { speaking } = session();
      // Same length and every id known means the same set, whatever the order: with a and b
      // speaking, [b, a] changes nothing, while [a, c] does. The store is then left alone, and
      // nobody who follows it is woken.
      if (ids.length === Object.keys(speaking).length && ids.every((id) => speaking[id])) return;
      set({ speaking: Object.fromEntries(ids.map((id) => [id, true])) });
    })
    .on(RoomEvent.ConnectionQualityChanged, (quality, { identity: id }) => {
      const q = `${quality}` as const;
      if (!isCurrent() || session().quality[id] === q) return;
      diagEvent('quality', { id, q });
      set({ quality: { ...session().quality, [id]: q } });
    })
    .on(RoomEvent.ParticipantConnected, ({ identity: id, name }) =>
      diagEvent('participant.join', { id, name }),
    )
    .on(RoomEvent.ParticipantDisconnected, ({ identity: id }) => {
      // Logged before the check, so the diagnostics also tell of rooms that are already left; the
      // state below changes only for the current one.
      diagEvent('participant.leave', { id });
      if (!isCurrent()) return;
      set({ speaking: without(session().speaking, id), cameraTracks: without(session().cameraTracks, id) });
      // What was last measured is kept under the same keys as the players, one for the voice and
      // one for the stream's sound, so both have to go.
      engine.prevRecv.forget(playerKey(id, Source.Microphone));
      engine.prevRecv.forget(playerKey(id, Source.ScreenShareAudio));
      forgetJitter(engine, id);
      refreshStreamersSoon();
    })
    .on(RoomEvent.ParticipantPermissionsChanged, (_, participant) => {
      if (isCurrent() && participant === room.localParticipant) engine.syncPublishPermissions();
    })

    .on(RoomEvent.TrackPublished, (publication, participant) => {
      if (!isCurrent()) return;
      // The subscription is settled first, then the list of streamers is built anew.
      takeTrack(engine, publication, participant);
      engine.refreshStreamers();
    })
    .on(RoomEvent.LocalTrackPublished, () => {
      if (isCurrent()) engine.tellAudience();
    })
    .on(RoomEvent.TrackUnpublished, refreshStreamersSoon)
    .on(RoomEvent.TrackSubscribed, (track, publication, participant) => {
      const { identity: id } = participant;
      const { source, mimeType: codec } = publication;
      diagEvent('track.subscribed', { id, source, codec });
      if (!isCurrent()) return;
      if (track.kind === Kind.Audio) engine.play(participant, source, track);
      else if (source === Source.Camera) set({ cameraTracks: { ...session().cameraTracks, [id]: track } });
      else if (source === Source.ScreenShare) {
        set({ videoTracks: { ...session().videoTracks, [id]: track } });
        // A screen's track can arrive after its viewer has turned away; the quality is set only
        // for a stream that is still watched.
        if (watchedStreams(session()).includes(id)) engine.applyWatchQuality(publication);
      }
    })
    .on(RoomEvent.TrackUnsubscribed, (track, { source }, { identity: id }) => {
      diagEvent('track.unsubscribed', { id, source });
      if (!isCurrent()) return;
      if (track.kind === Kind.Audio) {
        const key = playerKey(id, source);
        // The player has to be out of the map before `syncPlaybackCtx` runs, which looks at the
        // players that remain and suspends the context if none of them uses it. `stop` doesn't
        // call for that itself.
        engine.players.get(key)?.stop();
        engine.players.delete(key);
        engine.prevRecv.forget(key);
        // Jitter is kept by participant, not by track, so the end of a stream's sound must not
        // wipe what is known of the voice.
        if (source === Source.Microphone) forgetJitter(engine, id);
        engine.syncPlaybackCtx();
      } else if (source === Source.Camera) {
        set({ cameraTracks: without(session().cameraTracks, id) });
      } else if (source === Source.ScreenShare) {
        set({ videoTracks: without(session().videoTracks, id) });
        engine.prevVideo.delete(id);
      }
    })
    .on(RoomEvent.TrackSubscriptionFailed, (sid, { identity: id }, err) =>
      diagEvent('track.subscribe-failed', { sid, id, err }),
    )
    .on(RoomEvent.TrackStreamStateChanged, ({ source }, state, { identity: id }) => {
      if (source === Source.ScreenShare || source === Source.Camera) {
        diagEvent('track.stream-state', { id, source, state });
      }
    })

    .on(RoomEvent.ConnectionStateChanged, (state) => diagEvent('voice.state', state))
    .on(RoomEvent.SignalReconnecting, () => {
      diagEvent('voice.signal-reconnecting');
      // Only a connected session steps down to reconnecting; any other status stays as it is.
      if (isCurrent() && session().status === 'connected') set({ status: 'reconnecting' });
    })
    .on(RoomEvent.Reconnecting, () => {
      diagEvent('voice.reconnecting');
      if (!isCurrent()) return;
      set({ status: 'reconnecting' });
      // The timer isn't cancelled when the room recovers. So status, server and room are looked at
      // when it fires, and the message comes only if the session is reconnecting then.
      setTimeout(() => {
        const isBlocked = session().status === 'reconnecting' && isServerThere(room);
        if (isCurrent() && isBlocked) {
          toast.error(translate('Ses bağlantısı koptu'), { description: blockedText() });
        }
      }, BLOCKED_MS);
    })
    .on(RoomEvent.Reconnected, () => {
      diagEvent('voice.reconnected');
      // A room that isn't in `connectedRooms` gets none of this, just as its `Disconnected` starts
      // neither a rejoin nor a leave.
      if (!isCurrent() || !engine.connectedRooms.has(room)) return;
      set({ status: 'connected' });
      if (engine.mic) {
        engine.queueSettings('voice.bitrate-failed', () => engine.applyBitrate(micBitrate(engine)));
      }
      // What was stopped meanwhile is taken back before the camera and the share are seen to, so
      // the comparison is with what the engine holds at this point.
      takeBackStopped(engine, room);
      askAgain(room);
      engine.syncPublishPermissions();
      void engine.resendCamera();
      engine
        .updateShare({})
        .catch((error: unknown) =>
          toast.error(translate('Yayın başlatılamadı'), { description: adviceOn(error) }),
        );
      refreshStreamersSoon();
    })
    .on(RoomEvent.Disconnected, (reason) => {
      // Compared with undefined rather than tested for truth, since a numeric reason of 0 would
      // count as false and lose its name.
      diagEvent('voice.disconnected', { reason: reason === undefined ? null : DisconnectReason[reason] });
      if (isCurrent() && engine.connectedRooms.has(room)) onDisconnected(engine, reason);
    })

    .on(RoomEvent.MediaDevicesError, (error) => {
      diagEvent('media.error', { error });
      if (isCurrent()) toast.error(translate('Ses cihazı hatası'), { description: error.message });
    })
    .on(RoomEvent.ActiveDeviceChanged, (kind, deviceId) => {
      diagEvent('voice.active-device', { kind, deviceId });
      // Both must be the default: somebody who chose a certain microphone keeps it when the
      // system's default changes.
      const isDefault = deviceId === 'default' && audioStore.getState().inputDeviceId === 'default';
      if (isCurrent() && kind === 'audioinput' && isDefault) {
        engine.queueSettings('voice.default-mic-failed', () => engine.restartMicOnDefault());
      }
    });
}

/** On a new connection the media library sends everything again, also what was stopped while it did so. */
function takeBackStopped(engine: VoiceEngine, { localParticipant }: VoiceRoom): void {
  // The microphone and the camera are compared as the library's track objects, but `shareTracks`
  // holds the browser's own tracks, hence the second comparison through `mediaStreamTrack`. A
  // publication without a track is skipped first, so an empty entry in this list can't match it.
  const wanted: unknown[] = [engine.mic, engine.camTrack, engine.camPending];
  for (const { track } of localParticipant.trackPublications.values()) {
    if (!track || wanted.includes(track) || engine.shareTracks.includes(track.mediaStreamTrack)) continue;
    // Not awaited, and a failure is swallowed: one track that can't be withdrawn doesn't keep the
    // others from being withdrawn.
    localParticipant.unpublishTrack(track, true).catch(() => {});
  }
}

/**
 * For what the others send, as I want it now: what was asked on a dying connection may never have arrived, and whoever
 * ended their deafness then would hear nobody.
 */
function askAgain({ remoteParticipants }: VoiceRoom): void {
  for (const { trackPublications } of remoteParticipants.values()) {
    for (const publication of trackPublications.values()) {
      // Publications that aren't subscribed are passed over, as nothing is wanted of them.
      if (publication.isSubscribed) publication.emitTrackUpdate();
    }
  }
}

/** The room has ended, or the connection to it is lost for good. */
function onDisconnected(engine: VoiceEngine, reason: DisconnectReason | undefined): void {
  // Read before any `leave` begins, so that the messages and the rejoin below work with the place
  // as it was when the room ended.
  const { serverId, channelId } = voiceSessionStore.getState();
  switch (reason) {
    case DisconnectReason.DUPLICATE_IDENTITY:
      // Without a word to the server: it would take the other device out.
      void engine.leave(false, false).then(() => {
        // Needs a server as well as a channel: in a call `serverId` is null, and there is no
        // channel view to leave.
        if (serverId && channelId) ClientStore.getState().leaveVoiceView(serverId, channelId);
      });
      if (channelId) {
        tellVoiceEnd(translate('Başka bir cihazdan bu kanala bağlandın'), serverId, channelId);
      }
      break;
    case DisconnectReason.PARTICIPANT_REMOVED:
      void engine.leave(false);
      engine.tellRemoval(serverId, channelId);
      break;
    // These are endings that a rejoin couldn't undo or that were asked for here, so the session is
    // closed without a message from this function.
    case DisconnectReason.CLIENT_INITIATED:
    case DisconnectReason.ROOM_DELETED:
    case DisconnectReason.ROOM_CLOSED:
      void engine.leave(false);
      break;
    default:
      // Everything else, an undefined reason included, counts as a lost connection. Without a
      // channel there is nowhere to return to, so the session just ends.
      if (channelId) void engine.rejoin(serverId, channelId);
      else void engine.leave(false);
  }
}

/** Everything that comes by itself, of those who are there already. */
export function takeTracks(engine: VoiceEngine): void {
  // Without a room the loop has nothing to go through, and only the streamers are refreshed.
  // Tracks published later come through `TrackPublished`, which uses the same `takeTrack`.
  for (const participant of engine.room?.remoteParticipants.values() ?? []) {
    for (const publication of participant.trackPublications.values()) {
      takeTrack(engine, publication, participant);
    }
  }
  engine.refreshStreamers();
}

/** Voices and cameras always come; screens and their sound only while they are watched. */
function takeTrack(
  engine: VoiceEngine,
  publication: RemoteTrackPublication,
  { identity }: RemoteParticipant,
): void {
  const isScreen = [Source.ScreenShare, Source.ScreenShareAudio].includes(publication.source);
  // For somebody who isn't watched, the microphone gives true and the screen's sound false. Being
  // wanted isn't enough, though: `isAdmitted` can still refuse the track.
  const isWanted = !isScreen || watchedStreams(voiceSessionStore.getState()).includes(identity);
  setSubscribed(publication, isWanted && engine.isAdmitted(identity, publication));
  // Must follow the subscription, because `applyDeaf` does nothing for a publication that isn't
  // desired.
  engine.applyDeaf(publication);
}

function forgetJitter({ netWatch }: VoiceEngine, id: Id): void {
  netWatch.forget(id);
  const { jittery, set } = voiceSessionStore.getState();
  // Most calls end here: nobody is told of a change when this person wasn't marked as jittery.
  if (!jittery[id]) return;
  const others = without(jittery, id);
  // Once the last one is gone the shared `NO_JITTER` goes back in, not a new empty object, so that
  // the empty state keeps one identity.
  set({ jittery: Object.keys(others).length > 0 ? others : NO_JITTER });
}

/** The values but for this one; the object itself where there is nothing to take out. */
function without<Value>(values: Record<Id, Value>, id: Id): Record<Id, Value> {
  // Returning the same object lets whoever compares by identity see that nothing has changed.
  // Otherwise a copy is made and the original stays whole: taking a out of { a: 1, b: 2 } gives a
  // new { b: 2 }.
  if (!(id in values)) return values;
  const { [id]: _, ...others } = values;
  return others;
}
