/**
 * Shares a screen or a window, with its sound. Everything that was captured for the share stands in the engine's
 * `shareTracks` from the moment on that it exists: a stop ends all of it, whatever is being done with it. Whoever
 * waited finds out by `shareCancel`, and takes back what the room has got meanwhile.
 */
import type { GameShareTarget } from '../../../bridge/korva.ts';
import { diagEvent } from '../../core/diagnostics.ts';
import { uiTones } from '../../core/sounds/index.ts';
import { ClientStore, valuesOf } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import {
  type ShareInfo,
  type ShareRequest,
  type ShareSettings,
  type ShareSource,
  type VideoTrack,
  voiceSessionStore,
  watchedStreams,
} from '../../core/voice/index.ts';
import { isWatchingStreamer } from '../../shell/channels/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { loadSharePrefs, wantsSound } from '../share-settings.ts';
import { captureAppAudio } from './app-audio.ts';
import { type LocalVideoTrack, Track, type TrackPublishOptions, type VoiceRoom } from './media-room.ts';
import { adviceOn } from './message-of.ts';
import {
  captureSize,
  SHARE_AUDIO_OPTIONS,
  shareBitrateHints,
  shareCaptureConstraints,
  sharePublishOptions,
} from './share-options.ts';
import { retuneShare } from './share-retune.ts';
import { levelSound } from './share-sound.ts';
import { setShareBitrateHints } from './share-transport.ts';
import { tryLine } from './try-line.ts';
import type { VoiceEngine } from './voice-engine.ts';

const { ScreenShare, ScreenShareAudio } = Track.Source;

/**
 * Reads the store anew at each call. State taken before an await may be out of date after it.
 */
const session = () => voiceSessionStore.getState();
const videoOf = (tracks: MediaStreamTrack[]) => tracks.find(({ kind }) => kind === 'video');
const soundOf = (tracks: MediaStreamTrack[]) => tracks.find(({ kind }) => kind === 'audio');
/**
 * Being a type guard, it lets callers use the id as a string afterwards. Without an id it answers
 * false, so a source chosen in the browser's own picker never counts as a window here.
 */
const isWindow = (sourceId?: string): sourceId is string => sourceId?.startsWith('window:') ?? false;

/**
 * A second call while one start is running gets the same promise, and its own request is dropped.
 */
export function startShare(engine: VoiceEngine, request: ShareRequest): Promise<void> {
  if (engine.shareStarting) return engine.shareStarting;
  const starting: Promise<void> = start(engine, request).finally(() => {
    // A stop clears the field early, and another start may have put its own promise there. The
    // older one must not wipe that out when it settles.
    if (engine.shareStarting === starting) engine.shareStarting = null;
  });
  // By now `start` has run up to its first await, with the stop that sets this field to null. The
  // assignment has to come after that call, or it would be lost.
  engine.shareStarting = starting;
  return starting;
}

/**
 * After every await the share may have been stopped or the room left, so `isLive` is asked again
 * before anything is touched. What has to be taken back depends on how far the start had come.
 */
async function start(engine: VoiceEngine, request: ShareRequest): Promise<void> {
  const { room } = engine;
  if (!room) return;
  if (!session().canStream) {
    toast.error(
      session().afk
        ? translate('AFK kanalında yayın açamazsın')
        : translate('Bu sunucuda yayın açma iznin yok'),
    );
    return;
  }
  // The stop raises `shareCancel` at once, so `isLive` is made after this call; made before it, it
  // would be false from the beginning. Waiting for the promise lets the former tracks leave the
  // room before new ones are published.
  const stopped = engine.stopShare(false);
  const isLive = whileLive(engine, room);
  await stopped;
  if (!isLive()) return;

  const { sourceId, preset, mode, layers } = request;
  // Sound comes from one place. For 'window:…' with application audio available, the screen
  // capture is asked for a picture alone and the sound is added further down. For any other source
  // the capture itself brings the sound.
  const usesAppAudio = request.audio && (await hasAppAudio(sourceId));
  if (!isLive()) return;
  // A closed picker, or an error after a stop, ends the start quietly with undefined. Any other
  // error rejects the promise of `startShare`.
  const tracks = await captureScreen(request, request.audio && !usesAppAudio).catch((error: unknown) => {
    if (isLive() && !isRefusal(error, sourceId)) throw error;
  });
  if (!tracks) return;
  // These tracks aren't in `shareTracks` yet, so the stop that came in between couldn't end them.
  // That has to happen here.
  if (!isLive()) {
    diagEvent('share.start-cancelled', { at: 'capture' });
    return stopAll(tracks);
  }
  // From here on a stop finds the tracks and ends them itself. The later exits only care for what
  // has reached the room.
  engine.shareTracks = tracks;
  const video = videoOf(tracks);
  if (!video) return void engine.stopShare(false);
  video.contentHint = mode;
  watchShareEnd(engine, video);

  // False comes back only after a stop, and by then the new capture has already been ended.
  if (usesAppAudio && sourceId && !(await addAppAudio(engine, sourceId, isLive))) {
    diagEvent('share.start-cancelled', { at: 'app-audio' });
    return;
  }
  // Looked up in the engine and not in `tracks`: `addAppAudio` puts a new array there, and the
  // application's track is only in that one.
  const sound = soundOf(engine.shareTracks);
  const bwe = shareBitrateHints(preset);
  diagEvent('share.start', {
    ...request,
    capture: video.getSettings(),
    audio: sound !== undefined,
    appAudio: engine.appAudio !== null,
    audioDevice: engine.appAudio ? 'app' : (sound?.getSettings().deviceId ?? null),
    bwe,
  });
  setShareBitrateHints(bwe);

  const inVp8 = needsVp8();
  // Sound may be listed here without having been published. `stopAndUnpublish` compares with what
  // the room really has, so the list may be longer.
  const published = [video, ...(sound ? [sound] : [])];
  let picture: LocalVideoTrack | undefined;
  try {
    picture = await publishVideo(room, video, sharePublishOptions(preset, mode, layers, inVp8));
    if (sound && isLive()) await room.localParticipant.publishTrack(sound, SHARE_AUDIO_OPTIONS);
  } catch (error) {
    // The stop has already reset the state and the store. What remains is a picture that may have
    // been published before the sound failed.
    if (!isLive()) return stopAndUnpublish(room, published);
    diagEvent('share.publish-failed', { error });
    await engine.stopShare(false);
    toast.error(translate('Yayın başlatılamadı'), { description: adviceOn(error) });
    return;
  }
  // The stop may have looked through the publications before this one was among them, so they are
  // taken out once more.
  if (!isLive()) {
    diagEvent('share.start-cancelled', { at: 'publish' });
    return stopAndUnpublish(room, published);
  }
  const hasAudio = sound !== undefined;
  // Set only after publishing. While `sharing` is null, `update` and `switchShare` do nothing, so
  // neither can get in the way of a start.
  session().set({ sharing: { preset, mode, layers, audio: hasAudio, hasAudio, source: sourceId, inVp8 } });
  showOwnVideo(room, picture);
  engine.refreshStreamers();
  engine.sendState();
  uiTones.streamStart();
  void startFollow(engine, sourceId);
  if (picture) {
    void engine.checkShareAdaptation(room, picture, mode);
    void tryLine(room, isLive);
  }
  engine.startGovernor(room, preset, mode, layers);
}

/** Changes what runs; viewers go on watching wherever that is possible. */
export const updateShare = (engine: VoiceEngine, settings: Partial<ShareSettings>): Promise<void> =>
  inTurn(engine, () => update(engine, settings));

async function update(engine: VoiceEngine, settings: Partial<ShareSettings>): Promise<void> {
  const { room, shareTracks } = engine;
  // Read inside the turn, so that it holds the result of the change before this one and not the
  // state at the time of the call.
  const from = session().sharing;
  const video = videoOf(shareTracks);
  if (!room || !from || !video) return;
  const isLive = whileLive(engine, room);
  diagEvent('share.update', { from, to: settings });
  // Whether games are followed is chosen together with the rest.
  if (loadSharePrefs().follow !== (engine.followingGame !== null)) void startFollow(engine, from.source);
  // A field that isn't given keeps its running value. With `{}` only the codec question is left to
  // decide, which is how `followViewers` uses it.
  const { preset = from.preset, mode = from.mode, layers = from.layers, audio = from.audio } = settings;
  // It stays so: those who come and go would make everybody else wait each time.
  const inVp8 = from.inVp8 || needsVp8();
  const isSent = (source: Track.Source) => room.localParticipant.getTrackPublication(source) !== undefined;
  const isSame =
    preset === from.preset && mode === from.mode && layers === from.layers && inVp8 === from.inVp8;
  // Equal settings are not enough: if the room has no picture publication, the video is sent again
  // all the same.
  if (!isSame || !isSent(ScreenShare)) {
    try {
      await updateVideo(engine, room, video, from, { preset, mode, layers, inVp8 });
    } catch (error) {
      // After a stop the video may have been published too late for the stop to see it, so it is
      // removed here and the error is not passed on.
      if (!isLive()) return stopAndUnpublish(room, [video]);
      // The room has no picture any more.
      await engine.stopShare(false);
      throw error;
    }
    if (!isLive()) return;
    // Written before the sound is touched, so that a failure there doesn't leave the store with
    // the old picture settings.
    changeSharing({ preset, mode, layers, inVp8 });
  }

  const sound = soundOf(shareTracks);
  // Compared with what the room has and not with the stored setting. If no sound was captured,
  // there is nothing to switch on.
  if (!sound || audio === isSent(ScreenShareAudio)) return;
  try {
    // Switching off unpublishes with `false`, which leaves the capture running. The same track can
    // then be published again later without asking the user for the source once more.
    if (audio) await room.localParticipant.publishTrack(sound, SHARE_AUDIO_OPTIONS);
    else await room.localParticipant.unpublishTrack(sound, false);
  } catch (error) {
    if (isLive()) throw error;
  }
  // Also reached when the publishing failed after a stop. With nothing published it merely stops a
  // track that has ended already.
  if (!isLive()) return stopAndUnpublish(room, [sound]);
  changeSharing({ audio });
}

/**
 * Tries to change the running publication first, and publishes the same track anew where that
 * isn't possible. After a stop it returns without an error, so the caller has to ask `isLive`
 * itself.
 */
async function updateVideo(
  engine: VoiceEngine,
  room: VoiceRoom,
  video: MediaStreamTrack,
  from: ShareInfo,
  { preset, mode, layers, inVp8 }: Omit<ShareInfo, 'audio' | 'hasAudio'>,
): Promise<void> {
  const isLive = whileLive(engine, room);
  // Let go before the settings change, and started at the end with the new ones.
  await engine.releaseGovernor(room);
  if (preset !== from.preset) {
    // A failure is only logged: the share then goes on with the capture size it has.
    await video
      .applyConstraints(captureSize(preset))
      .catch((error: unknown) => diagEvent('share.constraints-failed', { error }));
  }
  if (!isLive()) return;
  video.contentHint = mode;
  const publication = room.localParticipant.getTrackPublication(ScreenShare);
  // The conditions stand in this order so that `retuneShare` is tried only with the same layers
  // and codec. A new `mode` alone can be done in place; going from other codecs to VP8 always
  // means publishing again.
  const inPlace =
    layers === from.layers &&
    inVp8 === from.inVp8 &&
    publication !== undefined &&
    (await retuneShare(publication, preset, mode, layers, inVp8));
  if (!isLive()) return;
  diagEvent('share.update-video', { inPlace });
  setShareBitrateHints(shareBitrateHints(preset));

  let picture = publication?.videoTrack;
  if (!inPlace) {
    // `false` keeps the capture alive, since the very same track is published again below.
    await room.localParticipant.unpublishTrack(video, false);
    if (!isLive()) return;
    picture = await publishVideo(room, video, sharePublishOptions(preset, mode, layers, inVp8));
    if (!isLive()) return stopAndUnpublish(room, [video]);
    showOwnVideo(room, picture);
  }
  // A change of `preset` done in place needs no new check; a new publication or another `mode`
  // does.
  if (picture && (!inPlace || mode !== from.mode)) void engine.checkShareAdaptation(room, picture, mode);
  engine.prevVideo.delete(room.localParticipant.identity);
  engine.startGovernor(room, preset, mode, layers);
}

/** Somebody has begun to watch me, perhaps with a browser that can't play what I send. */
export function followViewers(engine: VoiceEngine): void {
  const { sharing } = session();
  // Once VP8 is in use it stays, so there is nothing to find out about later viewers.
  if (!sharing || sharing.inVp8 || !needsVp8()) return;
  // Empty settings are enough, because `update` asks `needsVp8` itself when its turn comes.
  engine.updateShare({}).catch((error: unknown) => diagEvent('share.vp8-failed', { error }));
}

function needsVp8(): boolean {
  const { me, voiceStates } = ClientStore.getState();
  return valuesOf(voiceStates).some((state) => state.needs_vp8 && isWatchingStreamer(state, me!.id));
}

/** Shows another source in the same stream. `auto`: the user didn't ask for it. */
export function switchShare(engine: VoiceEngine, source: ShareSource & { auto?: boolean }): Promise<boolean> {
  const { room } = engine;
  // One switch at a time: a further call is answered with false and not queued.
  if (!room || engine.switchingShare || !session().sharing) return Promise.resolve(false);
  const switching = switchSource(engine, room, source).finally(() => (engine.switchingShare = null));
  engine.switchingShare = switching;
  return switching;
}

async function switchSource(
  engine: VoiceEngine,
  room: VoiceRoom,
  source: ShareSource & { auto?: boolean },
): Promise<boolean> {
  const isLive = whileLive(engine, room);
  const { preset } = session().sharing!;
  const usesAppAudio = source.audio && (await hasAppAudio(source.sourceId));
  if (!isLive()) return false;
  try {
    // Capturing happens outside the queue, so a picker left open doesn't hold up `updateShare`.
    // Only the replacement waits for its turn, and it has to check everything again by then.
    const captured = await captureScreen({ ...source, preset }, source.audio && !usesAppAudio);
    return await inTurn(engine, () => replaceSource(engine, room, isLive, source, captured, usesAppAudio));
  } catch (error) {
    diagEvent('share.switch-failed', { error });
    // A closed picker and a share that ended meanwhile are no news for the user. In other cases
    // the message says that the old source goes on.
    if (isLive() && !isRefusal(error, source.sourceId)) {
      toast.error(translate('Kaynak değiştirilemedi'), {
        description: translate('Yayın önceki kaynaktan sürüyor.'),
      });
    }
    return false;
  }
}

/**
 * Exchanges the picture first, then the sound, and ends the old tracks last. Until then old and
 * new stand together in `shareTracks`, so that a stop at any moment reaches both.
 */
async function replaceSource(
  engine: VoiceEngine,
  room: VoiceRoom,
  isLive: () => boolean,
  { sourceId, auto = false }: ShareSource & { auto?: boolean },
  captured: MediaStreamTrack[],
  usesAppAudio: boolean,
): Promise<boolean> {
  const before = engine.shareTracks;
  const video = videoOf(captured);
  const picture = room.localParticipant.getTrackPublication(ScreenShare)?.videoTrack;
  const { sharing } = session();
  // The captured tracks are not in `shareTracks` yet, so nobody else would end them.
  if (!isLive() || !video || !picture || !sharing) {
    stopAll(captured);
    return false;
  }
  const from = videoOf(before)?.getSettings();
  video.contentHint = sharing.mode;
  engine.shareTracks = [...before, ...captured];
  watchShareEnd(engine, video);
  try {
    await picture.replaceTrack(video, true);
  } catch (error) {
    stopAll(captured);
    // Only while live: after a stop the list is empty, and putting `before` back would bring ended
    // tracks into it.
    if (isLive()) engine.shareTracks = before;
    throw error;
  }

  // Depending on the moment of the stop, the publication may carry the old picture or the new one,
  // so both sets are looked for in the room.
  const gone = async () => {
    await stopAndUnpublish(room, [...before, ...captured]);
    return false;
  };
  if (!isLive()) return gone();
  // Only one application is heard at a time: the old one ends before the new one begins.
  engine.appAudio?.stop();
  engine.appAudio = null;
  if (usesAppAudio && sourceId && !(await addAppAudio(engine, sourceId, isLive))) return gone();
  // The old sound is still in the list and would be found first, so the tracks from before are
  // left out.
  const sound = soundOf(engine.shareTracks.filter((track) => !before.includes(track)));
  const hasAudio = await switchSound(engine, room, sound, isLive);
  if (!isLive()) {
    // Sound from an application is not part of `captured`, so `gone` alone would miss it.
    if (sound) await stopAndUnpublish(room, [sound]);
    return gone();
  }
  // With [v1, a1] before and [v2, a2] new, v2 and a2 are kept while v1 and a1 are stopped. If the
  // sound couldn't be sent, only v2 is kept and a2 is stopped too.
  const kept = [video, ...(sound && hasAudio ? [sound] : [])];
  stopAll(engine.shareTracks.filter((track) => !kept.includes(track)));
  engine.shareTracks = kept;

  engine.prevVideo.delete(room.localParticipant.identity);
  changeSharing({ audio: hasAudio, hasAudio, source: sourceId });
  diagEvent('share.switch', {
    from,
    to: video.getSettings(),
    source: sourceId,
    audio: hasAudio,
    appAudio: engine.appAudio !== null,
    auto,
  });
  // After an automatic switch the following goes on as it is. `startFollow` would clear
  // `followingGame` and begin with the new window.
  if (!auto) void startFollow(engine, sourceId);
  return true;
}

/** Whether the share has sound afterwards. Without it the stream goes on. */
async function switchSound(
  engine: VoiceEngine,
  { localParticipant }: VoiceRoom,
  sound: MediaStreamTrack | undefined,
  isLive: () => boolean,
): Promise<boolean> {
  const published = localParticipant.getTrackPublication(ScreenShareAudio)?.audioTrack;
  try {
    // New sound replaces published sound, or is published if there was none. Without new sound the
    // old publication is removed, so that the former source isn't heard under the new picture.
    if (sound && published) await published.replaceTrack(sound, true);
    else if (sound) await localParticipant.publishTrack(sound, SHARE_AUDIO_OPTIONS);
    else if (published) await localParticipant.unpublishTrack(published, true);
    return sound !== undefined;
  } catch (error) {
    diagEvent('share.switch-audio-failed', { error });
    // The old sound must not go on beside the new picture, even if the exchange failed halfway.
    if (published) await localParticipant.unpublishTrack(published, true).catch(() => {});
    if (isLive()) {
      engine.appAudio?.stop();
      engine.appAudio = null;
    }
    return false;
  }
}

/**
 * Everything local is done before the first wait: tracks ended, fields emptied, store reset. The
 * promise only tells when the room has let go of the tracks too.
 */
export function stopShare(engine: VoiceEngine, sound = true): Promise<void> {
  // Raised even with no tracks, because a start that still waits for its capture has none to show
  // and learns of the stop only by this number.
  engine.shareCancel += 1;
  // Lets the next `startShare` begin afresh and not receive the promise of the start just
  // cancelled.
  engine.shareStarting = null;
  engine.stopGovernor();
  const { room, shareTracks, appAudio, shareStopping } = engine;
  // A repeated stop waits for the one under way and makes no second tone.
  if (shareTracks.length === 0) return shareStopping ?? Promise.resolve();

  diagEvent('share.stop');
  stopAll(shareTracks);
  appAudio?.stop();
  engine.shareTracks = [];
  engine.appAudio = null;
  engine.followingGame = null;
  window.korva?.gameShareStop();
  setShareBitrateHints(null);
  session().set({ sharing: null });
  if (room) {
    const { identity } = room.localParticipant;
    showOwnVideo(room, undefined);
    if (watchedStreams(session()).includes(identity)) engine.unwatch(identity);
  }
  engine.refreshStreamers();
  engine.sendState();
  if (sound) uiTones.streamStop();

  // The earlier stop is included, so whoever waits for the latest waits for both. Only the latest
  // clears the field.
  const stopping = Promise.all([shareStopping, room && stopAndUnpublish(room, shareTracks)]).then(() => {
    if (engine.shareStopping === stopping) engine.shareStopping = null;
  });
  engine.shareStopping = stopping;
  return stopping;
}

/** The host tells when a followed game begins or ends. */
export const followGameWindows = (engine: VoiceEngine): void =>
  void window.korva?.onGameShareSwitch((target) => {
    const { sharing } = session();
    // Nothing happens if the target is already shown, or if following has been switched off
    // meanwhile.
    if (sharing && engine.followingGame && sharing.source !== target.id) void switchToGame(engine, target);
  });

async function switchToGame(engine: VoiceEngine, { id, kind }: GameShareTarget): Promise<boolean> {
  const { sharing } = session();
  const audio = sharing !== null && wantsSound(sharing);
  if (!(await engine.switchShare({ sourceId: id, audio, auto: true }))) return false;
  toast(kind === 'game' ? translate('Yayın oyuna geçti') : translate('Yayın istemciye döndü'), {
    description: engine.followingGame ?? undefined,
  });
  return true;
}

async function startFollow(engine: VoiceEngine, sourceId?: string): Promise<void> {
  // Cleared before waiting for the host, so that no switch is made in the meantime on behalf of
  // the old game.
  engine.followingGame = null;
  const { korva } = window;
  if (!korva) return;
  if (!isWindow(sourceId) || !loadSharePrefs().follow) return korva.gameShareStop();
  const name = await korva.gameShareFollow(sourceId).catch(() => null);
  // The share may have ended or moved to another source during the wait. The answer belongs to the
  // old window then and must not be stored.
  if (session().sharing?.source !== sourceId) return;
  engine.followingGame = name;
  diagEvent('share.follow', { sourceId, name });
}

/** The window closes, or the screen goes. */
function watchShareEnd(engine: VoiceEngine, video: MediaStreamTrack): void {
  // False once the track has been replaced or the share stopped, as both take it out of the list.
  const isShared = () => engine.shareTracks.includes(video);
  // Calling `stop()` on a track doesn't fire `ended`, so this is about ends from outside.
  // Listeners run in the order they were added; this one is therefore registered before the track
  // is published, or it couldn't hold back the later ones.
  video.addEventListener('ended', async (event) => {
    // The media library would take the stream down, which may go on with another window.
    event.stopImmediatePropagation();
    if (!isShared()) return;
    const following = engine.followingGame;
    diagEvent('share.ended-by-system', { following });
    const target = following ? await window.korva?.gameShareNow().catch(() => null) : null;
    if (target && isShared() && session().sharing) await switchToGame(engine, target);
    // Another switch may have been under way.
    await engine.switchingShare;
    // After a successful switch the track is no longer in the list and the stream lives on. If
    // there was no target or the switch failed, the share ends here.
    if (isShared()) void engine.stopShare();
  });
}

async function captureScreen(
  { sourceId, preset }: Pick<ShareRequest, 'sourceId' | 'preset'>,
  withSound: boolean,
): Promise<MediaStreamTrack[]> {
  // The host has to know the choice before `getDisplayMedia` asks for it.
  if (sourceId) window.korva?.selectScreen({ id: sourceId, audio: withSound });
  const constraints = shareCaptureConstraints(preset, withSound);
  const tracks = (await navigator.mediaDevices.getDisplayMedia(constraints)).getTracks();
  // What `levelSound` returns takes the place of the captured sound, so that is the track which is
  // later published, compared and stopped.
  return tracks.map((track) => (track.kind === 'audio' ? levelSound(track) : track));
}

/** The user closed the browser's own picker. In the desktop program nobody is asked: there it is a failure. */
const isRefusal = (error: unknown, sourceId?: string): boolean =>
  !sourceId && error instanceof Error && error.name === 'NotAllowedError';

const hasAppAudio = async (sourceId?: string): Promise<boolean> =>
  isWindow(sourceId) && ((await window.korva?.appAudioAvailable().catch(() => false)) ?? false);

/** Without it the share goes on silently. False: the share has ended meanwhile. */
async function addAppAudio(engine: VoiceEngine, sourceId: string, isLive: () => boolean): Promise<boolean> {
  const capture = await captureAppAudio(sourceId).catch((error: unknown) => {
    diagEvent('appaudio.error', { error });
    return null;
  });
  // The stop has already gone through `shareTracks`, so a capture that arrives now has to be ended
  // here.
  if (!isLive()) {
    capture?.stop();
    return false;
  }
  engine.appAudio = capture;
  // A new array and no push: `replaceSource` holds the former one as `before` and relies on it
  // staying unchanged.
  if (capture) engine.shareTracks = [...engine.shareTracks, capture.track];
  else {
    toast(translate('Uygulama sesi alınamadı'), {
      description: translate('Yayın sessiz devam ediyor. Sesi tüm ekranı paylaşarak ekleyebilirsin.'),
    });
  }
  return true;
}

/** True until the share is stopped or the room is another. */
function whileLive(engine: VoiceEngine, room: VoiceRoom): () => boolean {
  // The number is remembered as it is now. If it is 4 and a stop makes it 5, the answer stays
  // false, even when a new share runs in the same room.
  const { shareCancel } = engine;
  return () => engine.shareCancel === shareCancel && engine.room === room;
}

/** What changes a running share happens one after the other. */
function inTurn<Answer>(engine: VoiceEngine, step: () => Promise<Answer>): Promise<Answer> {
  // A step must not wait for another `inTurn` call: that one would be queued behind the step
  // itself, and neither would end.
  const answer = engine.shareChanges.then(step);
  // The queue swallows both outcomes, so a failed step doesn't block the next. The caller still
  // gets the error through `answer`.
  engine.shareChanges = answer.then(
    () => {},
    () => {},
  );
  return answer;
}

const publishVideo = async (
  { localParticipant }: VoiceRoom,
  video: MediaStreamTrack,
  options: TrackPublishOptions,
): Promise<LocalVideoTrack | undefined> => (await localParticipant.publishTrack(video, options)).videoTrack;

/** Ends the tracks, also in the room. */
async function stopAndUnpublish({ localParticipant }: VoiceRoom, tracks: MediaStreamTrack[]): Promise<void> {
  stopAll(tracks);
  // Matched by the track the publication carries now, which after `replaceTrack` is another than
  // at first.
  const published = [...localParticipant.trackPublications.values()].flatMap(({ track }) =>
    track && tracks.includes(track.mediaStreamTrack) ? [track.mediaStreamTrack] : [],
  );
  // One failure doesn't keep the others from being unpublished, and none is reported to the
  // caller.
  await Promise.allSettled(published.map((track) => localParticipant.unpublishTrack(track, true)));
}

function stopAll(tracks: MediaStreamTrack[]): void {
  for (const track of tracks) track.stop();
}

function changeSharing(change: Partial<ShareInfo>): void {
  const { sharing, set } = session();
  // Without a share nothing is written, so a late change can't bring an ended one back.
  if (sharing) set({ sharing: { ...sharing, ...change } });
}

function showOwnVideo({ localParticipant }: VoiceRoom, track: VideoTrack | undefined): void {
  // Builds a new object without the own entry and leaves the stored one untouched.
  const { [localParticipant.identity]: _, ...others } = session().videoTracks;
  session().set({ videoTracks: track ? { ...others, [localParticipant.identity]: track } : others });
}
