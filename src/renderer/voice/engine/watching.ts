/** Which streams are received: those that the user watches. */
import type { Id } from '../../../domain/records.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import {
  MAX_WATCHED_STREAMS,
  type PopMode,
  type VideoPlace,
  type VideoTrack,
  voiceSessionStore,
  watchedStreams,
  type WatchQuality,
} from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import {
  ConnectionState,
  type RemoteTrackPublication,
  Track,
  VideoQuality,
  type VoiceRoom,
} from './media-room.ts';
import type { VoiceEngine } from './voice-engine.ts';

/** So long somebody counts as streaming whose picture hasn't arrived yet. */
const STREAM_GRACE_MS = 6000;
/**
 * The timer fires this much after a deadline, so that `until > now` is false by then and the grace
 * has really run out.
 */
const LOOK_AFTER_GRACE_MS = 50;

const session = () => voiceSessionStore.getState();
const watched = () => watchedStreams(session());

/**
 * Makes one stream the main one. Others stay only if they are popped out: with A, B and C watched
 * and B popped, watching D leaves D, B. With null just the popped ones remain, and the first of
 * them becomes the main one.
 */
export function watch(engine: VoiceEngine, userId: Id | null): void {
  const { popped } = session();
  const kept = watched().filter((id) => popped[id] && id !== userId);
  setWatched(engine, userId === null ? kept : [userId, ...kept]);
}

/**
 * Puts the stream last, so the main one stays the main one. At the limit nothing is pushed out;
 * the user is told instead.
 */
export function addWatch(engine: VoiceEngine, userId: Id): void {
  const ids = watched();
  if (ids.includes(userId)) return;
  if (ids.length < MAX_WATCHED_STREAMS) return setWatched(engine, [...ids, userId]);
  toast(translate('Aynı anda en çok {n} yayın izlenebilir', { n: MAX_WATCHED_STREAMS }), {
    id: 'watch-limit',
  });
}

export const unwatch = (engine: VoiceEngine, userId: Id): void =>
  setWatched(
    engine,
    watched().filter((id) => id !== userId),
  );

export function focusWatch(engine: VoiceEngine, userId: Id): void {
  const ids = watched();
  // Above 0 leaves out both a stream that isn't watched (-1) and one that is already first (0).
  // Focusing C in A, B, C gives C, A, B.
  if (ids.indexOf(userId) > 0) setWatched(engine, [userId, ...ids.filter((id) => id !== userId)]);
}

export function setPopped(engine: VoiceEngine, userId: Id, mode: PopMode | null): void {
  if (mode) addWatch(engine, userId);
  // `addWatch` may have refused, at the limit or without a room. A mode is kept only for a stream
  // that is watched.
  if (mode && !watched().includes(userId)) return;
  // Read anew, because `setWatched` may just have replaced `popped`.
  const { [userId]: _, ...others } = session().popped;
  session().set({ popped: mode ? { ...others, [userId]: mode } : others });
}

/** The one place that changes what is watched, and with it what is received. */
function setWatched(engine: VoiceEngine, wanted: Id[]): void {
  const { room } = engine;
  const { status, watching, videoTracks, popped, set } = session();
  // A rejoin goes on with what is watched by then.
  if (!room && status !== 'reconnecting') return;
  // Of duplicates the first stays, so the order holds and the main stream keeps its place; what is
  // over the limit falls off the end.
  const ids = [...new Set(wanted)].slice(0, MAX_WATCHED_STREAMS);
  diagEvent('share.watch', { ids });
  // Without a room, while rejoining, this loop is empty and only the session below changes.
  for (const { identity, trackPublications } of room?.remoteParticipants.values() ?? []) {
    for (const publication of trackPublications.values()) {
      if (!isScreen(publication)) continue;
      setSubscribed(publication, ids.includes(identity) && engine.isAdmitted(identity, publication));
      engine.applyDeaf(publication);
    }
  }
  const main = ids[0] ?? null;
  const me = ClientStore.getState().me?.id;
  set({
    videoTracks: only(videoTracks, (id) => ids.includes(id) || id === me),
    popped: only(popped, (id) => ids.includes(id)),
    watching: main,
    watchingAlso: ids.slice(1),
    ...(main !== watching && { watchLayers: false }),
  });
  // A stream that was received before gets no new subscription when it moves to the front, so its
  // quality and layers are settled here.
  const publication = main !== watching && main && screenPub(engine, main);
  if (publication && publication.isSubscribed) applyWatchQuality(engine, publication);
}

export function setWatchQuality(engine: VoiceEngine, watchQuality: WatchQuality): void {
  // Stored first, since `applyWatchQuality` takes the choice from the session.
  session().set({ watchQuality });
  for (const id of watched()) {
    const publication = screenPub(engine, id);
    if (publication?.isSubscribed) applyWatchQuality(engine, publication);
  }
}

export function applyWatchQuality(engine: VoiceEngine, publication: RemoteTrackPublication): void {
  const { watching, set } = session();
  const watchLayers = Boolean(publication.simulcasted);
  // Only the main stream decides whether there is a quality to choose. If it comes without layers,
  // the choice goes back to "auto".
  if (watching && screenPub(engine, watching) === publication) {
    set({ watchLayers, ...(!watchLayers && { watchQuality: 'auto' }) });
  }
  // Read again, because the step above may have reset it.
  const { watchQuality } = session();
  // "auto" and "high" both ask for the high layer. They differ below: with "auto" the size on
  // screen may still limit the picture, with "high" `WHOLE` lifts that limit.
  publication.setVideoQuality(watchQuality === 'low' ? VideoQuality.LOW : VideoQuality.HIGH);
  const picture: VideoTrack | undefined = publication.videoTrack;
  // Taken away first, so that repeated calls leave no more than one such place, and none once
  // "high" is given up. This needs `WHOLE` to be one and the same object each time.
  picture?.stopObservingElementInfo?.(WHOLE);
  if (watchQuality === 'high') picture?.observeElementInfo?.(WHOLE);
}

/** As if it were also shown somewhere in its full size: the media library asks for no larger picture than is shown. */
const WHOLE: VideoPlace = {
  element: document.createElement('video'),
  width: () => 3840,
  height: () => 2160,
  visible: false,
  pictureInPicture: false,
  visibilityChangedAt: 0,
  observe() {},
  stopObserving() {},
};

/** Looks anew who streams; whoever has stopped is no longer watched. */
export function refreshStreamers(engine: VoiceEngine): void {
  const { room, streamGrace } = engine;
  // While the connection is lost nobody is there, but they may all come back.
  if (!room || isInterrupted(room)) return;
  const now = Date.now();
  const waiting: number[] = [];
  // A picture that is there and admitted counts at once, and without one nobody counts whom the
  // server doesn't call streaming. In between, the server's word is enough until the grace ends.
  const isStreaming = (id: Id): boolean => {
    const picture = screenPub(engine, id);
    const hasPicture = picture !== undefined && engine.isAdmitted(id, picture);
    if (hasPicture || !remoteStreaming(id)) {
      // Forgotten, so that the next wait gets the full time again.
      streamGrace.delete(id);
      return hasPicture;
    }
    // Given once: what has run out stays until something changes.
    const until = streamGrace.get(id) ?? now + STREAM_GRACE_MS;
    // Seen without a picture at 10,000 ms, somebody counts until 16,000. The timer looks at 16,050
    // and finds the time over; the entry stays, or a new grace would begin.
    streamGrace.set(id, until);
    if (until > now) waiting.push(until);
    return until > now;
  };
  const me = room.localParticipant.identity;
  // Somebody whom I watch may have lost the connection for a moment.
  const others = new Set([...room.remoteParticipants.keys(), ...watched()]);
  others.delete(me);
  const streamers = [...(engine.shareTracks.length > 0 ? [me] : []), ...[...others].filter(isStreaming)];

  // At most one timer waits, and each look sets it anew.
  clearTimeout(engine.graceTimer);
  if (waiting.length > 0) {
    // The earliest deadline is enough: that look sets the timer for the next one.
    const delay = Math.min(...waiting) - now + LOOK_AFTER_GRACE_MS;
    engine.graceTimer = setTimeout(() => refreshStreamers(engine), delay);
  }
  // Compared by content, since the list is a new array each time and storing it would look like a
  // change.
  if (streamers.join() !== session().streamers.join()) session().set({ streamers });
  const ids = watched();
  const left = ids.filter((id) => streamers.includes(id));
  // The order is kept, so if the main stream has ended, the next one moves up.
  if (left.length < ids.length) setWatched(engine, left);
}

/** Asks the room only for what changes. */
export function setSubscribed(publication: RemoteTrackPublication, wanted: boolean): void {
  if (publication.isDesired !== wanted) publication.setSubscribed(wanted);
}

const isInterrupted = ({ state }: VoiceRoom) =>
  [ConnectionState.Reconnecting, ConnectionState.SignalReconnecting, ConnectionState.Disconnected].includes(
    state,
  );

/**
 * Picture and sound of a share are received or dropped together.
 */
const isScreen = ({ source }: RemoteTrackPublication) =>
  source === Track.Source.ScreenShare || source === Track.Source.ScreenShareAudio;

const screenPub = ({ room }: VoiceEngine, userId: Id): RemoteTrackPublication | undefined =>
  room?.remoteParticipants.get(userId)?.getTrackPublication(Track.Source.ScreenShare);

/**
 * What the server says, which may come before the picture does. Without a voice state it is false.
 */
function remoteStreaming(userId: Id): boolean {
  const { serverId } = session();
  const state = ClientStore.getState().voiceStates[voiceStateKey({ server_id: serverId, user_id: userId })];
  return Boolean(state?.streaming);
}

const only = <Value>(values: Record<Id, Value>, isKept: (id: Id) => boolean): Record<Id, Value> =>
  Object.fromEntries(Object.entries(values).filter(([id]) => isKept(id)));
