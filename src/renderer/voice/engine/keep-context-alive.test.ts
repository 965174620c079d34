/*
 * Puts a real context to sleep and makes waking it fail, to see that the watchers keep trying.
 */
import { expect, test, vi } from 'vitest';
import { keepContextRunning } from './keep-context-alive.ts';

test('a context that sleeps as the computer’s sound system has failed is woken until it runs again', async () => {
  const context = new AudioContext();
  keepContextRunning(context);
  await expect.poll(() => context.state).toBe('running');
  let failures = 0;
  // The first two calls only report an error, which makes `retellFailures` announce the state
  // again a second later; the third really resumes.
  vi.spyOn(context, 'resume').mockImplementation(async () => {
    if (++failures > 2) return AudioContext.prototype.resume.call(context);
    context.dispatchEvent(new Event('error'));
  });
  await context.suspend();
  await expect.poll(() => context.state, { timeout: 30_000 }).toBe('running');
  expect(failures).toBeGreaterThan(2);
  await context.close();
});
