/*
 * Checks when joinAndWatch calls join and watch, with a fake voice engine whose join marks the
 * session as connected. It covers a join started here, one already under way and one that fails.
 */
import { expect, test, vi } from 'vitest';
import { ClientStore } from '../store/index.ts';
import { registerVoiceEngine, type VoiceOperations, voiceSessionStore } from '../voice/index.ts';
import { joinAndWatch } from './index.ts';

test('a stream is watched once the user is in its channel, and only there', async () => {
  const watch = vi.fn();
  const join = vi.fn(async (serverId: string | null, channelId: string) => {
    voiceSessionStore.setState({ status: 'connected', serverId, channelId });
    return true;
  });
  registerVoiceEngine(async () => ({ join, watch }) as unknown as VoiceOperations);
  ClientStore.setState({ currentServerId: 's', selectChannel: vi.fn() });

  await joinAndWatch('s', 'a', 'ayse');
  expect(watch).toHaveBeenLastCalledWith('ayse');

  voiceSessionStore.setState({ status: 'connecting', channelId: 'b' });
  const waiting = joinAndWatch('s', 'b', 'ali');
  // Lets pending promise steps run first, so the unchanged count shows a real wait for the end of
  // 'connecting'.
  await Promise.resolve();
  expect(watch).toHaveBeenCalledOnce();
  voiceSessionStore.setState({ status: 'connected' });
  await waiting;
  expect(watch).toHaveBeenLastCalledWith('ali');
  expect(join).toHaveBeenCalledOnce();

  // This one-off result skips the session update too, so the user stays in b.
  join.mockResolvedValueOnce(false);
  await joinAndWatch('s', 'c', 'veli');
  expect(watch).toHaveBeenCalledTimes(2);
});
