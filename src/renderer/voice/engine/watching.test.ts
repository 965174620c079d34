/*
 * Drives the engine's watching operations against a made-up room and compares two sides: the
 * streams that the session lists as watched, and the publications that the room was asked to
 * deliver. Each test starts with a connected session and a new room of five streamers. Later tests
 * take away the picture, the room or the connection to see which of these ends the watching.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';
import { user, voiceState } from '../../core/store/records-for-tests.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore, watchedStreams } from '../../core/voice/index.ts';
import { voice } from './index.ts';
import { ConnectionState, type RemoteTrackPublication, Track, type VoiceRoom } from './media-room.ts';

/** Somebody in the room whose screen can be watched. */
function streamer(identity: string, simulcasted = true) {
  const publication = {
    source: Track.Source.ScreenShare,
    simulcasted,
    isDesired: false,
    isSubscribed: true,
    // Only the wish is recorded, and received() reads it back; isSubscribed stays true whatever is
    // asked.
    setSubscribed: (wanted: boolean) => (publication.isDesired = wanted),
    setVideoQuality: vi.fn(),
  };
  return {
    identity,
    trackPublications: new Map([['screen', publication]]),
    getTrackPublication: () => publication,
  };
}

const session = () => voiceSessionStore.getState();
const watched = () => watchedStreams(session()).join('');
const received = () =>
  [...voice.room!.remoteParticipants.values()]
    .filter(({ trackPublications }) => trackPublications.get('screen')?.isDesired)
    .map(({ identity }) => identity)
    .join('');

beforeEach(() => {
  ClientStore.setState({ me: user('ben'), voiceStates: {} });
  voiceSessionStore.setState({ ...IDLE_VOICE_SESSION, status: 'connected', channelId: 'oda' });
  // Five people are one more than can be watched at once, and only e sends its screen in a single
  // quality.
  const people = ['a', 'b', 'c', 'd', 'e'].map((id) => [id, streamer(id, id !== 'e')] as const);
  voice.room = {
    localParticipant: { identity: 'ben' },
    remoteParticipants: new Map(people),
  } as unknown as VoiceRoom;
});

test('what is watched is received, four streams at most', () => {
  const seen = [];
  // With a, b, c and d watched, the list is full: adding e or popping it out changes nothing.
  // Before that, watch('c') replaces a but keeps b, which is popped out. Focusing d moves it to
  // the front, and closing b's window leaves b watched.
  for (const act of [
    () => voice.watch('a'),
    () => voice.setPopped('b', 'window'),
    () => voice.watch('c'),
    () => voice.addWatch('a'),
    () => voice.addWatch('d'),
    () => voice.addWatch('e'),
    () => voice.setPopped('e', 'pip'),
    () => voice.focusWatch('d'),
    () => voice.setPopped('b', null),
    () => voice.unwatch('d'),
    () => voice.watch(null),
  ]) {
    act();
    // Sorted, because one side follows the order of the room and the other the order of watching.
    expect([...received()].sort()).toEqual([...watched()].sort());
    seen.push(watched());
  }
  expect(seen).toEqual(['a', 'ab', 'cb', 'cba', 'cbad', 'cbad', 'cbad', 'dcba', 'dcba', 'cba', '']);
  expect(session().popped).toEqual({});
});

test('a lower quality can be had only of a stream that is sent in several', () => {
  const asked = (id: string) =>
    vi.mocked(
      (
        voice
          .room!.remoteParticipants.get(id)!
          .getTrackPublication(Track.Source.ScreenShare) as RemoteTrackPublication
      ).setVideoQuality,
    ).mock.lastCall![0];
  voice.watch('a');
  voice.setWatchQuality('low');
  expect([session().watchLayers, session().watchQuality, asked('a')]).toEqual([true, 'low', 0]);
  // Moving to a stream without layers also drops the 'low' chosen for a: the quality falls back to
  // 'auto', and e is asked for 2.
  voice.watch('e');
  expect([session().watchLayers, session().watchQuality, asked('e')]).toEqual([false, 'auto', 2]);
});

test('somebody whose picture has not arrived counts as streaming for six seconds, once', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  // The five others have publications and would count as streamers too; f alone must be in the
  // list.
  voice.room!.remoteParticipants.clear();
  const late = { ...streamer('f'), getTrackPublication: (): unknown => undefined };
  voice.room!.remoteParticipants.set('f', late as never);
  const state = voiceState('f', { server_id: null, streaming: true });
  ClientStore.setState({ voiceStates: { [voiceStateKey(state)]: state } });

  voice.refreshStreamers();
  voice.watch('f');
  expect(session().streamers).toEqual(['f']);
  vi.advanceTimersByTime(6100);
  expect([session().streamers, session().watching]).toEqual([[], null]);
  // The voice state still says streaming, but the six seconds are used up and a further look
  // grants no new ones.
  voice.refreshStreamers();
  expect(session().streamers).toEqual([]);
  // That there is a publication is enough, even an empty one: f counts again without any grace.
  late.getTrackPublication = () => ({});
  voice.refreshStreamers();
  expect(session().streamers).toEqual(['f']);
});

test('without a room the list can only change for a rejoin', () => {
  voice.watch('a');
  voice.addWatch('b');
  voice.room = null;
  // The session still says connected, so with no room this changes nothing; once it is
  // reconnecting, the same call takes a off the list.
  voice.unwatch('a');
  expect(watched()).toBe('ab');
  session().set({ status: 'reconnecting' });
  voice.unwatch('a');
  expect(watched()).toBe('b');
});

test('a lost connection ends no watching: neither mine nor that of whom I watch', () => {
  voice.watch('a');
  voice.room!.remoteParticipants.clear();
  // The copy shares the emptied participant map, so a is missing from the room, but while it
  // reconnects that does not count as having stopped.
  voice.room = { ...voice.room!, state: ConnectionState.Reconnecting } as VoiceRoom;
  voice.refreshStreamers();
  expect(watched()).toBe('a');

  const state = voiceState('a', { server_id: null, streaming: true });
  ClientStore.setState({ voiceStates: { [voiceStateKey(state)]: state } });
  // Connected again, a is still not in the room; the voice state that says streaming keeps the
  // watching alive until it is removed below.
  voice.room = { ...voice.room, state: ConnectionState.Connected } as VoiceRoom;
  voice.refreshStreamers();
  expect(watched()).toBe('a');
  ClientStore.setState({ voiceStates: {} });
  voice.refreshStreamers();
  expect(watched()).toBe('');
});
