/*
 * Runs the real engine through joins and leaves that overlap. The token request is mocked to fail
 * and the old room ends only when `endRoom` is called, so a test can hold a join inside
 * `closeRoom` and act meanwhile. The outcome is read from the session store, the token requests
 * and what went to the gateway. Engine and stores are shared between the tests, so `beforeEach`
 * puts them back into the same room.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ApiError, restApi } from '../../core/api/index.ts';
import { gateway } from '../../core/gateway/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { user, voiceState } from '../../core/store/records-for-tests.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../../core/voice/index.ts';
import { toast } from '../../shell/kit/index.ts';
import { voice } from './index.ts';
import { connectRoom, newRoom, type VoiceRoom } from './media-room.ts';

const session = () => voiceSessionStore.getState();
const askToken = vi.spyOn(restApi, 'voiceToken').mockRejectedValue(new Error('Burada oda yok.'));
const send = vi.spyOn(gateway, 'send');
const status = vi.spyOn(gateway, 'status', 'get').mockReturnValue('open');
/** What the server was told: where the user goes, and that they leave. */
const sent = () =>
  send.mock.calls.map(([type, data]) => (data && 'channel_id' in data ? data.channel_id : type));

/** In a room of "oda" that takes its time to end. */
let endRoom: () => void;
beforeEach(() => {
  ClientStore.setState({ me: user('ben'), voiceStates: {} });
  voiceSessionStore.setState({
    ...IDLE_VOICE_SESSION,
    status: 'connected',
    serverId: 'masa',
    channelId: 'oda',
    muted: true,
  });
  // With a place announced, `join` tells the server of the move at once, before the old room has
  // ended.
  voice.announced = 'oda';
  const ended = new Promise<void>((resolve) => (endRoom = resolve));
  voice.room = {
    disconnect: () => ended,
    removeAllListeners: () => {},
    remoteParticipants: new Map(),
  } as unknown as VoiceRoom;
  askToken.mockClear();
  send.mockClear();
  // A room that never ends would leave `engine.leaving` pending, and the next test's join would
  // wait for that old promise.
  onTestFinished(() => endRoom());
});

const told = (channel_id: string | null) =>
  ClientStore.getState().handle({ t: 'voice_state_update', d: voiceState('ben', { channel_id }) });

test.each([
  ['the user leaves', () => void voice.leave(), ['mutfak', 'voice_leave']],
  [
    'a moderator takes the user out',
    () => {
      told('mutfak');
      told(null);
    },
    ['mutfak'],
  ],
])('during a switch %s: that holds', async (_, happens, words) => {
  // Runs synchronously as far as `closeRoom`, so the session already names the new channel on the
  // next line.
  const joining = voice.join('masa', 'mutfak');
  expect(session()).toMatchObject({ status: 'connecting', channelId: 'mutfak' });
  happens();
  endRoom();
  expect(await joining).toBe(false);
  expect(askToken).not.toHaveBeenCalled();
  // The mute outlives the room because `forgetSession` keeps it.
  expect(session()).toMatchObject({ status: 'idle', channelId: null, muted: true });
  expect(sent()).toEqual(words);
});

test('of several clicks during a switch the last one counts, also on the first channel', async () => {
  // By the third click the session says "balkon", so "oda" isn't taken for the current channel and
  // `join` doesn't return early. All three wait for the same `closeRoom`; only the last is not
  // stale then, asks for a token and fails on the mocked refusal.
  const joins = [voice.join('masa', 'mutfak'), voice.join('masa', 'balkon'), voice.join('masa', 'oda')];
  endRoom();
  expect(await Promise.all(joins)).toEqual([false, false, false]);
  expect(askToken.mock.calls).toEqual([['oda']]);
});

test('a new connection hears only what holds by then', () => {
  status.mockReturnValue('closed');
  void voice.join('masa', 'mutfak');
  void voice.join('masa', 'balkon');
  expect(sent()).toEqual([]);
  status.mockReturnValue('open');
  voice.tellPlace();
  expect(sent()).toEqual(['balkon', 'voice_state']);

  // Into a connection that was dead already: the server hasn't heard it.
  void voice.leave();
  // `leave` has sent one "voice_leave" itself; the two calls here add just one more between them.
  voice.tellPlace();
  voice.tellPlace();
  expect(sent().slice(2)).toEqual(['voice_leave', 'voice_leave']);
});

// The refusal also contains the word "permission", which `tellFailure` matches to the microphone
// advice; the anchored pattern makes sure that the server's own words win.
test.each([
  ['the browser gives no microphone', new Error('Permission denied'), /Mikrofon izni/],
  ['no room answers', new Error('could not establish signal connection'), /Ses sunucusuna ulaşılamadı/],
  [
    'the server refuses',
    new ApiError('forbidden', 'No permission to join.', 403),
    /^No permission to join\.$/,
  ],
])('a failed join says why: %s', async (_, failure, words) => {
  const complain = vi.spyOn(toast, 'error');
  onTestFinished(() => complain.mockRestore());
  askToken.mockRejectedValueOnce(failure);
  // Ended beforehand, so the join isn't held up and gets to the failing token request.
  endRoom();
  expect(await voice.join('masa', 'mutfak')).toBe(false);
  expect(complain.mock.lastCall![1]!.description).toMatch(words);
});

test('a room that never answers leaves no connection open', async () => {
  const opened: RTCPeerConnection[] = [];
  class Recorded extends RTCPeerConnection {
    constructor(configuration?: RTCConfiguration) {
      super(configuration);
      opened.push(this);
    }
  }
  vi.stubGlobal('RTCPeerConnection', Recorded);
  onTestFinished(() => void vi.unstubAllGlobals());
  const context = new AudioContext();
  await expect(connectRoom(newRoom(context), 'ws://localhost:9', 'x')).rejects.toThrow();
  await context.close();
  // One entry also proves that a connection was opened at all; an empty list would fail.
  expect(opened.map(({ signalingState }) => signalingState)).toEqual(['closed']);
});
