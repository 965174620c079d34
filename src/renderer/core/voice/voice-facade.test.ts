/*
 * Follows the facade from no engine, through a failed load, to a loaded one. The steps share
 * module state and build on each other, so their order matters. Calls made during loading are
 * queued on one promise and run in the order they were made.
 */
import { expect, test, vi } from 'vitest';
import { beginSession } from '../api/account-session.ts';
import type { VoiceOperations } from './voice-operations.ts';
import { registerVoiceEngine, voiceFacade } from './voice-facade.ts';

test('the engine is loaded once, when it is needed, and hears everything in order', async () => {
  voiceFacade.toggleMute();
  await expect(voiceFacade.join('s', 'c')).rejects.toThrow();
  expect(voiceFacade.isQuiet('u')).toBe(false);

  const heard: string[] = [];
  const note = (words: string) => void heard.push(words);
  const engine = {
    toggleMute: () => note('mute'),
    join: async (_: string, channelId: string) => {
      note(`join ${channelId}`);
      return true;
    },
    isQuiet: () => true,
  } as unknown as VoiceOperations;
  const load = vi.fn(async () => engine);
  load.mockRejectedValueOnce(new Error('offline'));
  registerVoiceEngine(load);

  await expect(voiceFacade.join('s', 'lost')).rejects.toThrow('offline');
  const tooLate = vi.fn();
  // This call starts the second load, but the new session drops it: its promise neither resolves
  // nor rejects.
  voiceFacade.join('s', 'of the last account').then(tooLate, tooLate);
  beginSession();
  const joins = [voiceFacade.join('s', 'a'), voiceFacade.toggleMute(), voiceFacade.join('s', 'b')];
  await Promise.all(joins);
  expect(heard).toEqual(['join a', 'mute', 'join b']);
  expect(load).toHaveBeenCalledTimes(2);

  expect(tooLate).not.toHaveBeenCalled();

  // With the engine loaded the call runs at once, so nothing is awaited before the fourth entry.
  voiceFacade.toggleMute();
  expect(heard).toHaveLength(4);
  expect(voiceFacade.isQuiet('u')).toBe(true);
});
