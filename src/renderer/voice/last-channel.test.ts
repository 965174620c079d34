/*
 * Checks in which cases a start of the page leads back into a voice channel. Each test first fills
 * the storage, preferences or session that setupVoiceRejoin reads, then start() sets it up and
 * hands it a ready frame by hand, and the calls of voiceFacade.join tell where it went. No test
 * connects to anything, as join is replaced.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { recordKorva } from '../../bridge/recording.ts';
import type { Ready } from '../../domain/frames.ts';
import { gateway } from '../core/gateway/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { server } from '../core/store/records-for-tests.ts';
import { currentPrefs } from '../core/stores/index.ts';
import { IDLE_VOICE_SESSION, voiceFacade, voiceSessionStore } from '../core/voice/index.ts';
import { setupVoiceRejoin } from './last-channel.ts';

/**
 * It must give a promise, because goBack chains catch() to what join returns.
 */
const join = vi.spyOn(voiceFacade, 'join').mockResolvedValue(true);
/**
 * Only watched, not replaced: the real onFrame still runs, and its recorded arguments give start()
 * the handler.
 */
const follow = vi.spyOn(gateway, 'onFrame');

beforeEach(() => {
  join.mockClear();
  sessionStorage.clear();
  localStorage.clear();
  ClientStore.setState({ servers: [server('masa')] });
  currentPrefs().set({ autoJoinVoice: false });
});

/** The page starts, and hears where its user is in voice. */
function start(voice_elsewhere: Ready['voice_elsewhere']): void {
  // Ends the subscriptions with the test, or they would go on remembering during the next one.
  onTestFinished(setupVoiceRejoin());
  // The second argument is the handler for 'ready'. Up to its call of join goBack awaits nothing,
  // so the tests can look at the calls right after start().
  const hear = follow.mock.lastCall![1] as (ready: Partial<Ready>) => void;
  hear({ voice_elsewhere });
}

// A returnedAt of 0 lies far more than 60,000 ms back, so a 'lost' session is rejoined. With
// Date.now() the difference is about 0, which counts as crashing again, and nobody is brought
// back.
test.each([
  ['an update', { isReload: true }, undefined, true],
  ['a crash', {}, 'lost', true],
  ['a crash, and the others have seen them go', {}, undefined, false],
  ['a crash right after the last one', { returnedAt: Date.now() }, 'lost', false],
  ['a crash, and goes on with another device', {}, 'connected', false],
] as const)('whoever is in voice during %s', (_, fields, elsewhere, isBack) => {
  const place = { serverId: 'masa', channelId: 'oda', returnedAt: 0, ...fields };
  sessionStorage.setItem('korva.voicePlace', JSON.stringify(place));
  start(elsewhere);
  expect(join.mock.calls).toEqual(isBack ? [['masa', 'oda']] : []);
});

test.each([
  ['the desktop program goes back to the last channel', true, undefined, true],
  ['but leaves the call where it goes on', true, 'connected', false],
  ['and a browser, which has no such switch, doesn’t', false, undefined, false],
] as const)('at its start %s', (_, isDesktop, elsewhere, isBack) => {
  currentPrefs().set({ autoJoinVoice: true, lastVoice: { serverId: 'masa', channelId: 'oda' } });
  if (isDesktop) onTestFinished(recordKorva().remove);
  start(elsewhere);
  expect(join.mock.calls).toEqual(isBack ? [['masa', 'oda']] : []);
});

test.each([
  ['comes back', 60_000, false, true],
  ['or not, when the program was away for long', 600_000, false, false],
  ['or not, when they have left since, as it went on', 60_000, true, false],
])('whoever is in voice when an update installs %s', (_, takes, hasLeft, isBack) => {
  const desktop = recordKorva();
  onTestFinished(desktop.remove);
  start(undefined);
  voiceSessionStore.setState({ status: 'connected', serverId: 'masa', channelId: 'oda' });
  // While connected, this makes the place outlive the program and not just the page.
  desktop.raise('onUpdateStatus', { state: 'installing', version: '2.0.0' });

  // The new program has no memory of the old one's page.
  sessionStorage.clear();
  // From pagehide on, changes of the session are ignored. Without it the idle session set next
  // counts as leaving.
  if (!hasLeft) window.dispatchEvent(new Event('pagehide'));
  voiceSessionStore.setState(IDLE_VOICE_SESSION);
  const now = Date.now();
  // Moves the clock on by one minute or ten without waiting.
  vi.spyOn(Date, 'now').mockReturnValue(now + takes);
  onTestFinished(() => void vi.mocked(Date.now).mockRestore());
  start(undefined);
  // With autoJoinVoice off, only the place kept for the restart can lead back here.
  expect(join.mock.calls).toEqual(isBack ? [['masa', 'oda']] : []);
});
