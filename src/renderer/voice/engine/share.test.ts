/*
 * Runs shares through the real voice engine and a test server, with a second person in the same
 * room who receives the pictures. The screen capture and the desktop host are replaced by
 * functions in the page, so a test can see what was captured and interrupt any chosen step. One
 * room serves the whole run, so each test has to end without a share; the cleanup after each test
 * sees to that. Most checks compare what the room, the captures, the host and the store hold with
 * what should be left.
 */
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { as, serverUrl, signUp } from '../../../../tests/pages.ts';
import { APP_AUDIO_MESSAGE, type GameShareTarget } from '../../../bridge/korva.ts';
import type { Channel, Invite, Server, VoiceToken } from '../../../domain/records.ts';
import { apiConfig } from '../../core/api/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { type ShareRequest, voiceSessionStore } from '../../core/voice/index.ts';
import { voice } from './index.ts';
import { type LocalParticipant, RoomEvent, Track, VoiceRoom } from './media-room.ts';
import { at, type Moment, MOMENTS } from './moments-for-tests.ts';
import { followGameWindows } from './share.ts';

apiConfig.baseUrl = serverUrl;

const GAME = 'window:7:0';
const LAUNCHER = 'window:8:0';
const REQUEST: ShareRequest = {
  preset: '720p30',
  mode: 'motion',
  layers: false,
  audio: true,
  sourceId: GAME,
};

/** Every picture and sound that was captured. */
const captured: MediaStreamTrack[] = [];
/**
 * One context for the tones of all captures; it isn't closed between tests.
 */
const sound = new AudioContext();

/** A moving picture, and a tone if it was asked for. */
async function capture(wish?: DisplayMediaStreamOptions): Promise<MediaStream> {
  const canvas = Object.assign(document.createElement('canvas'), { width: 1280, height: 720 });
  const picture = canvas.getContext('2d')!;
  // A canvas stream delivers a frame when something was drawn. Without this steady painting,
  // waiting for the next picture could last forever.
  const timer = setInterval(() => picture.fillRect(Math.random() * 1280, Math.random() * 720, 9, 9), 50);
  onTestFinished(() => clearInterval(timer));
  const stream = canvas.captureStream(30);
  if (wish?.audio) {
    const output = new MediaStreamAudioDestinationNode(sound);
    const tone = new OscillatorNode(sound);
    tone.connect(output);
    tone.start();
    stream.addTrack(output.stream.getAudioTracks()[0]!);
  }
  // Kept even after the engine has let go of them, so that live() finds a track nobody stopped.
  captured.push(...stream.getTracks());
  return stream;
}

const askScreen = vi.spyOn(navigator.mediaDevices, 'getDisplayMedia').mockImplementation(capture);
// With no microphone to open, the publications of the room are those of the share alone.
vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new Error('Burada mikrofon yok.'));

let isHostCapturing = false;
/**
 * Filled when the engine subscribes through onGameShareSwitch below; a test calls it to report a
 * window the way the host would.
 */
let onGameShareSwitch: (target: GameShareTarget) => void;
const korva = {
  diagLog: () => {},
  setVoiceState: () => {},
  selectScreen: vi.fn(),
  gameShareStop: vi.fn(),
  gameShareFollow: vi.fn(async (): Promise<string | null> => null),
  gameShareNow: vi.fn(async (): Promise<GameShareTarget | null> => null),
  onGameShareSwitch: (listener: typeof onGameShareSwitch) => void (onGameShareSwitch = listener),
  appAudioAvailable: async () => true,
  // Hands the page a message port, as the host does for an application's sound. That sound never
  // shows up among the captured tracks, so the flag is the only trace of it.
  startAppAudio: async () => {
    isHostCapturing = true;
    window.postMessage(APP_AUDIO_MESSAGE, '*', [new MessageChannel().port2]);
    return true;
  },
  stopAppAudio: () => void (isHostCapturing = false),
};

let me: LocalParticipant;
/** Waits for the next picture that somebody else in the room sees. */
let nextPicture: () => Promise<unknown>;
/** That person begins to watch me, with a browser that plays no H.264. */
let watchInVp8: () => void;
const session = () => voiceSessionStore.getState();
/**
 * Sorted, because a track that is sent anew moves to the end of the map.
 */
const published = () => [...me.trackPublications.values()].map(({ source }) => source).sort();
const live = () =>
  captured
    .filter(({ readyState }) => readyState === 'live')
    .map(({ kind }) => kind)
    .sort();

// Signs up the sharer, joins a voice channel with the engine, then brings in a viewer by invite.
// The viewer has to be announced over the gateway first and connects to the room after that.
beforeAll(async () => {
  const { token, user } = await signUp('yayinci');
  const { id } = (await as(token, 'POST /api/servers', { name: 'Tayfa', template: 'blank' })) as Server;
  const room = { name: 'Oda', kind: 'voice' };
  const channel = (await as(token, `POST /api/servers/${id}/channels`, room)) as Channel;
  await ClientStore.getState().signIn(token, user);
  expect(await voice.join(id, channel.id)).toBe(true);
  me = voice.room!.localParticipant;

  const viewer = await signUp('izleyen');
  const { code } = (await as(token, `POST /api/servers/${id}/invites`, {
    max_age: 0,
    max_uses: 0,
  })) as Invite;
  await as(viewer.token, `POST /api/invites/${code}`);
  // Whoever isn't announced in the channel is soon taken out of its room.
  const { ticket } = (await as(viewer.token, 'POST /api/gateway/ticket')) as { ticket: string };
  // The viewer's own gateway connection, without an engine behind it: what it says about itself is
  // just what these tests send.
  const line = new WebSocket(
    `${serverUrl.replace('http', 'ws')}/api/gateway?ticket=${ticket}&session=viewer`,
  );
  line.onopen = () => line.send(JSON.stringify({ t: 'voice_join', d: { channel_id: channel.id } }));
  // The announcement has come full circle once the sharer's store knows the viewer.
  await vi.waitFor(() =>
    expect(Object.values(ClientStore.getState().voiceStates)).toContainEqual(
      expect.objectContaining({ user_id: viewer.user.id }),
    ),
  );
  const way = (await as(viewer.token, 'POST /api/voice/token', { channel_id: channel.id })) as VoiceToken;
  // Connected directly to the room, so a picture shown in this video element has travelled through
  // the media server.
  const seats = new VoiceRoom();
  const video = Object.assign(document.createElement('video'), { muted: true });
  seats.on('trackSubscribed', (track) => track.kind === 'video' && track.attach(video));
  await seats.connect(way.url, way.token);
  // Names the sharer as the one being watched and asks for VP8, which the engine has to notice
  // from the voice state alone.
  watchInVp8 = () => {
    const looks = { muted: true, deafened: false, streaming: false, video: false, watching_also: [] };
    line.send(JSON.stringify({ t: 'voice_state', d: { ...looks, watching: user.id, needs_vp8: true } }));
  };
  // Resolves with the next frame that is presented after the call, so an older picture can't
  // satisfy it.
  nextPicture = () => new Promise((resolve) => video.requestVideoFrameCallback(resolve));
  // The returned function is run by the test runner as the cleanup after the last test.
  return () => Promise.all([seats.disconnect(), voice.leave(), line.close()]);
});

beforeEach(() => {
  captured.length = 0;
  vi.stubGlobal('korva', korva);
  onTestFinished(async () => {
    // Before the globals are restored, because stopping a share still calls the host through
    // korva.
    await voice.stopShare(false);
    vi.unstubAllGlobals();
  });
});

/** What the room, the captures, the host and the page have of a share. */
const traces = () => ({
  published: published(),
  live: live(),
  isHostCapturing,
  tracks: voice.shareTracks.length,
  sharing: session().sharing,
  shown: Object.keys(session().videoTracks),
});
/**
 * What has to remain after a stop, whichever step it interrupted.
 */
const NOTHING = { published: [], live: [], isHostCapturing: false, tracks: 0, sharing: null, shown: [] };

/**
 * The stop isn't awaited: it has to run alongside the step it interrupts instead of holding it up.
 */
const stopAt = (when: Moment, steps: object, name: string, nth?: number) =>
  at(when, steps, name, () => void voice.stopShare(false), nth);

const picture = () => [...me.videoTrackPublications.values()][0]!.track!;
const tone = () => [...me.audioTrackPublications.values()][0]!.track!;
const start = () => voice.startShare(REQUEST);
const change = (settings: Partial<ShareRequest>) => () => voice.updateShare(settings);
const toLauncher = () => voice.switchShare({ sourceId: LAUNCHER, audio: true });
const toScreen = () => voice.switchShare({ sourceId: 'screen:0:0', audio: true });

// Each row gives an action and the call at which the stop comes in. That call is looked up by a
// function, since the participant and the tracks don't exist yet when the table is built. The
// number 2 means the second publishTrack, which sends the sound after the picture.
test.each<[string, () => Promise<unknown>, () => [object, string, number?]]>([
  ['a start asks for the application’s sound', start, () => [korva, 'appAudioAvailable']],
  ['a start captures', start, () => [navigator.mediaDevices, 'getDisplayMedia']],
  ['a start captures the sound', start, () => [korva, 'startAppAudio']],
  ['a start sends the picture', start, () => [me, 'publishTrack']],
  ['a start sends the sound', start, () => [me, 'publishTrack', 2]],
  [
    'another quality is set',
    change({ preset: '720p30', mode: 'detail' }),
    () => [picture(), 'waitForDimensions'],
  ],
  ['the picture is taken back for layers', change({ layers: true }), () => [me, 'unpublishTrack']],
  ['the picture is sent with layers', change({ layers: true }), () => [me, 'publishTrack']],
  ['the sound is turned off', change({ audio: false }), () => [me, 'unpublishTrack']],
  ['a switch captures', toLauncher, () => [navigator.mediaDevices, 'getDisplayMedia']],
  ['a switch replaces the picture', toLauncher, () => [picture(), 'replaceTrack']],
  ['a switch captures the sound', toLauncher, () => [korva, 'startAppAudio']],
  ['a switch replaces the sound', toScreen, () => [tone(), 'replaceTrack']],
])('a stop while %s leaves nothing', async (_, act, step) => {
  for (const when of MOMENTS) {
    // Rows that test the start do the starting themselves; the others need a running share first.
    // The stop is put in place afterwards, so that it meets the calls of the action and not those
    // of this start.
    if (act !== start) await start();
    stopAt(when, ...step());
    await act();
    // Polled, because the action can return before the stop has finished.
    await expect.poll(traces).toEqual(NOTHING);
  }
});

test('a stop while the sound is turned on again leaves nothing', async () => {
  await start();
  await voice.updateShare({ audio: false });
  // Turned off, the sound is gone from the room, but the share still remembers that it has one to
  // turn on again.
  expect([published(), session().sharing]).toMatchObject([
    ['screen_share'],
    { audio: false, hasAudio: true },
  ]);
  stopAt('during', me, 'publishTrack');
  await voice.updateShare({ audio: true });
  await expect.poll(traces).toEqual(NOTHING);
});

test('viewers go on watching through every change that allows it', async () => {
  const ids = () => [...me.trackPublications.keys()];
  const first = start();
  // A second start while the first is under way gets the same promise, and its different preset is
  // ignored.
  expect(voice.startShare({ ...REQUEST, preset: '2160p60' })).toBe(first);
  await first;
  // For a window the browser captures only the picture and the host supplies the sound, hence a
  // single live track beside two publications.
  expect([published(), live()]).toEqual([['screen_share', 'screen_share_audio'], ['video']]);
  expect(korva.selectScreen).toHaveBeenLastCalledWith({ id: GAME, audio: false });

  await nextPicture();

  // The ids of the publications show whether viewers keep their subscription: as long as they stay
  // the same, nothing was sent anew.
  const before = ids();
  await voice.updateShare({ preset: '1080p60', mode: 'detail' });
  await nextPicture();
  const sender = () => picture().sender!.getParameters().encodings;
  expect(sender()).toMatchObject([{ maxBitrate: 7_500_000, maxFramerate: 60 }]);
  expect(await toScreen()).toBe(true);
  await nextPicture();
  // For a whole screen the browser captures the sound too, so the host's capture must have ended.
  // Switching back to a window reverses this.
  expect([ids(), live(), isHostCapturing]).toEqual([before, ['audio', 'video'], false]);
  expect(korva.selectScreen).toHaveBeenLastCalledWith({ id: 'screen:0:0', audio: true });
  expect(await toLauncher()).toBe(true);
  expect([ids(), live(), isHostCapturing]).toEqual([before, ['video'], true]);
  expect(session().sharing).toMatchObject({
    preset: '1080p60',
    mode: 'detail',
    source: LAUNCHER,
    audio: true,
  });

  await voice.updateShare({ layers: true });
  await nextPicture();
  // Layers can't be added to a running track, so the picture gets a new publication. The canvas is
  // 1280 wide, at least 960, and 1080p60 has two smaller layers, which makes three encodings.
  expect([published().length, ids()[0] === before[0], sender().length]).toEqual([2, false, 3]);
});

test('a loud sound is sent as loud as people talk', async () => {
  await voice.startShare({ ...REQUEST, sourceId: 'screen:0:0' });
  const peak = async () => {
    const reports = [...(await tone().sender!.getStats()).values()];
    // The level of the source before encoding, from 0 to 1.
    return reports.find(({ type }) => type === 'media-source').audioLevel;
  };
  // Of a sine of -20 dBFS.
  await expect.poll(peak, { timeout: 30_000 }).toBeCloseTo(0.14, 1);
});

test('what the media library could not send again after a lost connection is sent all the same', async () => {
  await start();
  // With false the tracks are taken out of the room but go on running, so the engine still has
  // something to send when the room reports that it is back.
  for (const { track } of me.trackPublications.values()) await me.unpublishTrack(track!, false);
  expect(published()).toEqual([]);
  voice.room!.emit(RoomEvent.Reconnected);
  await expect.poll(published).toEqual(['screen_share', 'screen_share_audio']);
  await nextPicture();
});

test('what the media library sends again although it was stopped meanwhile is taken back', async () => {
  // Published past the engine, which knows of no share at this point and therefore has to remove
  // the track and end its capture.
  await me.publishTrack((await capture()).getTracks()[0]!, { source: Track.Source.ScreenShare });
  voice.room!.emit(RoomEvent.Reconnected);
  await expect.poll(traces).toEqual(NOTHING);
});

test('a stream follows its game: a second call for the same window doesn’t end it, the last window does', async () => {
  followGameWindows(voice);
  korva.gameShareFollow.mockResolvedValueOnce('Oyun Dükkânı');
  await voice.startShare({ ...REQUEST, sourceId: LAUNCHER });
  await expect.poll(() => voice.followingGame).toBe('Oyun Dükkânı');
  // The event is dispatched by hand, because stopping a track from code doesn't fire it.
  const close = () => voice.shareTracks[0]!.dispatchEvent(new Event('ended'));

  const game: GameShareTarget = { id: GAME, kind: 'game' };
  // Reports the window through the listener and returns the same one, so two calls for one switch
  // arrive close together. It applies once: the next question gets null again, and the second
  // close ends the share.
  korva.gameShareNow.mockImplementationOnce(async () => {
    onGameShareSwitch(game);
    return game;
  });
  close();
  await expect.poll(() => session().sharing?.source).toBe(GAME);
  // The source is already set while the switch may still be running, so its end is awaited before
  // the tracks are counted.
  await voice.switchingShare;
  expect([published().length, live(), voice.followingGame]).toEqual([2, ['video'], 'Oyun Dükkânı']);
  close();
  await expect.poll(traces).toEqual(NOTHING);
});

// The same refusal has two outcomes: with a source chosen beforehand the start rejects with it,
// without one it resolves with undefined. Neither may leave anything behind.
test.each([
  ['the desktop program refuses is a failure', GAME, 'rejects'],
  ['the user refuses in the browser’s picker is none', undefined, 'resolves'],
] as const)('a capture that %s', async (_, sourceId, outcome) => {
  const refusal = new DOMException('Permission denied', 'NotAllowedError');
  askScreen.mockRejectedValueOnce(refusal);
  await expect(voice.startShare({ ...REQUEST, sourceId }))[outcome].toBe(
    outcome === 'rejects' ? refusal : undefined,
  );
  expect(traces()).toEqual(NOTHING);
});

test('for a viewer whose browser can’t play H.264 the stream goes on in VP8', async () => {
  await start();
  // Looked up anew at each poll, because another codec needs a new publication.
  const codec = () => me.getTrackPublication(Track.Source.ScreenShare)?.mimeType;
  expect(codec()).toBe('video/H264');
  watchInVp8();
  await expect.poll(codec).toBe('video/VP8');
  await nextPicture();
});
