/*
 * Checks what the page tells the server about games, music and absence. A fake host takes the
 * place of `window.korva`, and `gateway.send` is replaced, so the tests read the messages from its
 * calls. Each test connects its host before `setupActivityReporting`, which looks for it just
 * once, and calls the returned function at the end to drop the subscriptions.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { ActivityRecord, KorvaBridge } from '../../../bridge/korva.ts';
import { gateway } from '../gateway/index.ts';
import { focusStore } from '../notices/index.ts';
import { ClientStore } from '../store/index.ts';
import { prefsStore } from '../stores/index.ts';
import { setupActivityReporting } from './index.ts';

afterEach(() => {
  delete window.korva;
  prefsStore.setState(prefsStore.getInitialState());
  vi.useRealTimers();
});

const send = vi.spyOn(gateway, 'send').mockImplementation(() => {});
const playing = { name: 'Satranç', started_at: '2025-01-31T09:05:00.000Z' };

/** A host that does nothing but what is given. */
function connectHost(members: Partial<KorvaBridge>): void {
  // A member that isn't given still answers: names beginning with "current" give a promise of
  // null, the others a function that returns another. So `onIdle` yields something that can be
  // called to end it, and setters do nothing.
  window.korva = new Proxy(members as KorvaBridge, {
    get: (_, name) =>
      members[name as keyof KorvaBridge] ??
      (String(name).startsWith('current') ? async () => null : () => () => {}),
  });
}

test('others see my game as far as I let them', () => {
  const report: { activity?: (found: ActivityRecord | null) => void } = {};
  connectHost({
    onActivity(listener) {
      report.activity = listener;
      return () => {};
    },
  });
  const end = setupActivityReporting();
  const lastSent = () => send.mock.lastCall;

  report.activity!(playing);
  expect(lastSent()).toEqual(['activity', { ...playing, icon: null }]);
  // A hidden game goes out as no game, yet its name still reaches `focusStore`, which is local to
  // the page.
  report.activity!({ ...playing, hidden: true });
  expect(lastSent()).toEqual(['activity', { name: null, started_at: null, icon: null }]);
  expect(focusStore.getState().game).toBe('Satranç');

  report.activity!(playing);
  send.mockClear();
  ClientStore.setState({ myPresence: { status: 'invisible', custom_status: null } });
  // Becoming invisible sends both messages at once, without a new report from the host. The game
  // itself is kept, so coming back online sends it again as the third call.
  expect(send.mock.calls).toEqual([
    ['activity', { name: null, started_at: null, icon: null }],
    ['listening', null],
  ]);
  ClientStore.setState({ myPresence: { status: 'online', custom_status: null } });
  expect(send.mock.calls[2]).toEqual(['activity', { ...playing, icon: null }]);

  prefsStore.getState().set({ shareActivity: false });
  // With sharing off, even a fresh report from the host is turned into null before it is sent.
  report.activity!(playing);
  expect(lastSent()).toEqual(['activity', { name: null, started_at: null, icon: null }]);
  end();
});

test('a page that was loaded again goes on telling what the host knows already', async () => {
  // Must come before the setup, which starts the timer for the first look at the host.
  vi.useFakeTimers();
  const song = { app: 'Spotify', title: 'Gece', artist: 'Ece', album: '', started_at: playing.started_at };
  connectHost({
    currentActivity: async () => playing,
    currentListening: async () => ({ ...song, thumb: '', thumb_type: '' }),
  });
  const end = setupActivityReporting();
  // The game is asked for after 3000 ms, the music at once. The async variant also lets the host's
  // promises settle, which the sending waits for.
  await vi.advanceTimersByTimeAsync(3000);
  expect(send).toHaveBeenCalledWith('activity', { ...playing, icon: null });
  expect(send).toHaveBeenCalledWith('listening', { ...song, art: null });
  end();
});

test('what ended on a dead line is told again on the next', () => {
  const report: { activity?: (found: ActivityRecord | null) => void; idle?: (idle: boolean) => void } = {};
  connectHost({
    onActivity: (listener) => ((report.activity = listener), () => {}),
    onIdle: (listener) => ((report.idle = listener), () => {}),
  });
  // The spy still calls the real `onStatus`; it is there to get hold of the listener that the
  // setup registers.
  const follow = vi.spyOn(gateway, 'onStatus');
  const end = setupActivityReporting();
  report.activity!(playing);
  report.idle!(true);
  // Leaves the activity at null, which differs from undefined: null is known and is told again,
  // undefined would be passed over.
  report.activity!(null);
  report.idle!(false);
  send.mockClear();
  // Plays a connection that opens anew. Since the calls were cleared just before, both messages
  // must come from this listener.
  follow.mock.lastCall![0]('open');
  expect(send).toHaveBeenCalledWith('idle', { idle: false });
  expect(send).toHaveBeenCalledWith('activity', { name: null, started_at: null, icon: null });
  end();
});
