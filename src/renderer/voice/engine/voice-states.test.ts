/*
 * Feeds voice states into the client store as the server would send them, and checks what the
 * engine makes of them: tones, toasts, the session's status and calls on the microphone. The tests
 * share one engine, so fields left over from an earlier test are reset first. Time is faked, since
 * quiet periods and the wait before a removal toast depend on the clock.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { VoiceState } from '../../../domain/records.ts';
import { uiTones } from '../../core/sounds/index.ts';
import { ClientStore } from '../../core/store/index.ts';
import { server, user, voiceState } from '../../core/store/records-for-tests.ts';
import { toastLibrary } from '../../core/toast.ts';
import { IDLE_VOICE_SESSION, voiceSessionStore } from '../../core/voice/index.ts';
import { voice } from './index.ts';
import type { LocalAudioTrack } from './media-room.ts';

const heard: string[] = [];
for (const tone of ['join', 'leave', 'streamStart', 'streamStop'] as const) {
  vi.spyOn(uiTones, tone).mockImplementation(() => void heard.push(tone));
}

beforeEach(() => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  heard.length = 0;
  voice.recentLeaves.clear();
  voice.quietUntil.clear();
  // Zero lies far in the past, so neither the quiet seconds after a connection nor the pause
  // between two removal messages is running.
  voice.readyAt = voice.removalToldAt = 0;
  // The end of my voice state counts as a removal only in the announced channel, so this has to
  // match the session's channel.
  voice.announced = 'oda';
  ClientStore.setState({
    me: user('ben'),
    servers: [server('masa')],
    voiceStates: {},
    gatewayStatus: 'open',
  });
  voiceSessionStore.setState({
    ...IDLE_VOICE_SESSION,
    status: 'connected',
    serverId: 'masa',
    channelId: 'oda',
  });
});

const told = (id: string, fields: Partial<VoiceState> = {}) =>
  ClientStore.getState().handle({ t: 'voice_state_update', d: voiceState(id, fields) });
const gone = { channel_id: null };

function hearToasts() {
  const info = vi.fn();
  toastLibrary.setState({ sonner: { toast: { info } } as unknown as typeof import('sonner') });
  onTestFinished(() => toastLibrary.setState({}, true));
  return info;
}

test('others are heard coming and going, but not those who only lost their connection', () => {
  told('ali');
  told('ali', { streaming: true });
  told('ali');
  told('ali', gone);
  expect(heard.splice(0)).toEqual(['join', 'streamStart', 'streamStop', 'leave']);

  // Back after 29 of the 30 seconds, ali is quiet until second 34, and so are the leaving and
  // coming that follow.
  vi.advanceTimersByTime(29_000);
  told('ali');
  told('ali', gone);
  told('ali');
  expect(heard).toEqual([]);
  // At second 34 the quiet is over, as its end must lie later than now. The move is heard, and so
  // is the return at second 65: 31 seconds away is too long for a lost connection.
  vi.advanceTimersByTime(5000);
  told('ali', { channel_id: 'mutfak' });
  vi.advanceTimersByTime(31_000);
  told('ali');
  expect(heard.splice(0)).toEqual(['leave', 'join']);

  voice.readyAt = Date.now();
  told('veli');
  expect(heard).toEqual([]);
});

test.each([
  ['where I am', 'oda', 'idle'],
  ['where I was before', 'mutfak', 'connected'],
])('the server takes me out of the channel %s', (_, channel_id, status) => {
  told('ben', { channel_id });
  told('ben', gone);
  // Nothing is awaited before this, so leaving has to set the session idle in its synchronous
  // part.
  expect(voiceSessionStore.getState().status).toBe(status);
});

test.each<[string, Partial<VoiceState>[], string]>([
  ['a moderator', [gone], 'Ses kanalından çıkarıldın'],
  [
    'myself, with another device',
    [gone, { server_id: 'okul', channel_id: 'sınıf' }],
    'Başka bir cihazdan sese bağlandın',
  ],
  ['myself, with another device in the same channel', [gone, {}], 'Başka bir cihazdan sese bağlandın'],
])('taken out by %s, I am told so', async (_, states, text) => {
  const info = hearToasts();
  told('ben');
  for (const state of states) told('ben', state);
  // The two-second timer is set only once leave() has been awaited, so promises must get to run
  // while the clock moves.
  await vi.advanceTimersByTimeAsync(2000);
  expect(info).toHaveBeenCalledExactlyOnceWith(text, expect.anything());
});

test('taken out with the whole server, I am told only of that', async () => {
  const info = hearToasts();
  told('ben');
  told('ben', gone);
  // The server goes while the timer is pending; the list is read when it fires, and the toast is
  // dropped.
  ClientStore.setState({ servers: [] });
  await vi.advanceTimersByTimeAsync(2000);
  expect(info).not.toHaveBeenCalled();
});

test('a moderator’s mute closes the microphone, and its end opens it again, but not one that the user has muted', () => {
  const mic = { mute: vi.fn(), unmute: vi.fn() };
  voice.mic = mic as unknown as LocalAudioTrack;
  onTestFinished(() => void (voice.mic = null));
  told('ben', { server_muted: true, server_deafened: true });
  expect(voiceSessionStore.getState()).toMatchObject({
    serverMuted: true,
    serverDeafened: true,
    muted: false,
  });
  expect([mic.mute, mic.unmute].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  told('ben');
  expect(voiceSessionStore.getState()).toMatchObject({ serverMuted: false, serverDeafened: false });
  expect([mic.mute, mic.unmute].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
  told('ben', { server_muted: true });
  // The user mutes while the moderator's mute lasts, so lifting that one must leave unmute at its
  // single earlier call.
  voiceSessionStore.setState({ muted: true });
  told('ben');
  expect(mic.unmute).toHaveBeenCalledOnce();
});
