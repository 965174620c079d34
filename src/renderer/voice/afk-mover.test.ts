/*
 * Runs the AFK mover on fake time, with a voice engine that has nothing but a mocked `join` and a
 * server that allows 300 seconds of silence. Most tests sit silently for four minutes, change one
 * thing, wait 70 seconds more and look at whether `join` was called. The last one puts a recorded
 * desktop host in place of the page's own input.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { recordKorva } from '../../bridge/recording.ts';
import { ClientStore } from '../core/store/index.ts';
import { atTheTable, channel, server } from '../core/store/records-for-tests.ts';
import {
  IDLE_VOICE_SESSION,
  loadVoiceEngine,
  registerVoiceEngine,
  type ShareInfo,
  type VoiceOperations,
  type VoiceSession,
  voiceSessionStore,
} from '../core/voice/index.ts';
import { setupAfkMover } from './afk-mover.ts';

const join = vi.fn(async () => true);
const { set } = voiceSessionStore.getState();
const MINUTE = 60_000;

beforeEach(async () => {
  registerVoiceEngine(async () => ({ join }) as unknown as VoiceOperations);
  await loadVoiceEngine();
  // Faked only after the engine has loaded, but before the mover reads the clock and starts its
  // interval.
  vi.useFakeTimers();
  const table = atTheTable();
  ClientStore.setState({
    ...table,
    servers: [server('masa', { afk_channel_id: 'uyku', afk_timeout: 300 })],
    details: {
      masa: {
        ...table.details!.masa!,
        channels: [channel('oda', { kind: 'voice' }), channel('uyku', { kind: 'voice' }), channel('genel')],
      },
    },
  });
});
// The mover ends first, while the fake clock that holds its interval is still in place.
afterEach(() => {
  end();
  vi.useRealTimers();
  join.mockClear();
  set(IDLE_VOICE_SESSION);
});

let end = () => {};
/**
 * Stops at 240 of the 300 seconds, so a move is near but not yet due.
 */
const sitSilently = async (session: Partial<VoiceSession> = {}) => {
  end = setupAfkMover();
  set({ status: 'connected', serverId: 'masa', channelId: 'oda', ...session });
  await vi.advanceTimersByTimeAsync(4 * MINUTE);
};
/**
 * Leads to 310 seconds, which leaves one more 10-second check after the limit.
 */
const wait = () => vi.advanceTimersByTimeAsync(MINUTE + 10_000);

// The mocked `join` doesn't change the session, so only the mover's restarted clock prevents a
// second call.
test('who is silent and away is moved when the time is over, once', async () => {
  await sitSilently();
  expect(join).not.toHaveBeenCalled();
  await wait();
  expect(join.mock.calls).toEqual([['masa', 'uyku']]);
});

// Speaking begins and ends within its case, so it must restart the clock and not merely block the
// move for a moment. In the last case the channel exists but isn't a voice channel.
test.each<[string, () => unknown]>([
  ['moves the mouse', () => window.dispatchEvent(new Event('pointermove'))],
  ['spoke', () => [set({ selfSpeaking: true }), set({ selfSpeaking: false })]],
  ['watches a stream', () => set({ watching: 'veli' })],
  ['streams', () => set({ sharing: {} as ShareInfo })],
  ['is there already', () => set({ channelId: 'uyku' })],
  ['is in a call', () => set({ serverId: null, channelId: 'dm' })],
  [
    'has no such channel',
    () => ClientStore.setState({ servers: [server('masa', { afk_channel_id: 'genel', afk_timeout: 300 })] }),
  ],
])('who %s stays', async (_, act) => {
  await sitSilently();
  act();
  await wait();
  expect(join).not.toHaveBeenCalled();
});

test('the desktop program sees the whole computer, and hears that I speak', async () => {
  const desktop = recordKorva();
  desktop.answers.idleSeconds = () => 20;
  await sitSilently({ selfSpeaking: true });
  expect(desktop.calls('markActive')).toHaveLength(1);
  set({ selfSpeaking: false });
  // Six minutes of silence exceed the limit, yet the host reports input 20 seconds ago, and that
  // keeps me here.
  await vi.advanceTimersByTimeAsync(6 * MINUTE);
  expect(join).not.toHaveBeenCalled();
  desktop.answers.idleSeconds = () => 400;
  await wait();
  expect(join).toHaveBeenCalledOnce();
  desktop.remove();
});
