/*
 * Runs the rejoin loop on fake time, with the gateway's answers, `join` and `leave` mocked. Each
 * test starts from a connected session with `rejoinOkAt` at 0, so the first loss finds the whole
 * budget. The number of `join` calls tells how often the loop has tried.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { gateway } from '../../core/gateway/index.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { voice } from './index.ts';

const join = vi.spyOn(voice, 'join');
const leave = vi.spyOn(voice, 'leave');
const status = vi.spyOn(gateway, 'status', 'get');

beforeEach(() => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  voiceSessionStore.setState({ status: 'connected', serverId: 's', channelId: 'c' });
  join.mockReset().mockResolvedValue(false);
  leave.mockReset().mockResolvedValue();
  status.mockReturnValue('open');
  vi.spyOn(gateway, 'caughtUp').mockResolvedValue(true);
  voice.rejoinOkAt = 0;
});

/** After so many seconds, how often it has been tried. */
async function triesAfter(seconds: number): Promise<number> {
  await vi.advanceTimersByTimeAsync(seconds * 1000);
  return join.mock.calls.length;
}

test('it is tried ever more rarely for three minutes, then the user is told', async () => {
  void voice.rejoin('s', 'c');
  // The steps add up: by 1, 3, 7 and 15 seconds there have been one, two, three and four tries.
  expect([await triesAfter(1), await triesAfter(2), await triesAfter(4), await triesAfter(8)]).toEqual([
    1, 2, 3, 4,
  ]);
  expect(leave.mock.calls).toEqual([[false, false, true]]);
  await triesAfter(180);
  expect(leave).toHaveBeenLastCalledWith(false);
  const tries = join.mock.calls.length;
  expect(await triesAfter(600)).toBe(tries);
});

test('without a way to the server nothing is tried, and no time is spent', async () => {
  status.mockReturnValue('closed');
  void voice.rejoin('s', 'c');
  expect(await triesAfter(300)).toBe(0);
  status.mockReturnValue('open');
  join.mockResolvedValue(true);
  // Only the mocked status changes and no event tells of it: the loop looks again within 5
  // seconds, then waits 1 second before it joins.
  expect(await triesAfter(6)).toBe(1);
  expect(await triesAfter(60)).toBe(1);
});

// Up to 60 seconds after a success the count goes on, so 40 leads to try 2; after 70 it starts
// again from 0 and ends at 1.
test.each([
  [40, 2],
  [70, 1],
])('a loss %i s after a success waits as for try %i', async (seconds, tries) => {
  join.mockResolvedValue(true);
  void voice.rejoin('s', 'c');
  await triesAfter(1);
  vi.setSystemTime(Date.now() + seconds * 1000);
  void voice.rejoin('s', 'c');
  await triesAfter(2);
  expect(voice.rejoinTries).toBe(tries);
});

test('what the user does ends it', async () => {
  void voice.rejoin('s', 'c');
  await triesAfter(1);
  voice.rejoinId += 1;
  expect(await triesAfter(600)).toBe(1);
  // The one call is the `leave` with which `rejoin` begins; a loop that is no longer current
  // returns without the closing one.
  expect(leave).toHaveBeenCalledTimes(1);
});
