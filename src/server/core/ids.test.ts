/*
 * Imitates a restart an hour in the past and checks that ids still sort as made.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { newId } from './ids.ts';

afterEach(() => void vi.useRealTimers());

test('ids go on rising on a computer whose clock was set back', async () => {
  const before = newId();
  // Without this the import would share lastTime with newId above.
  vi.resetModules();
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 3_600_000 });
  const restarted = await import('./ids.ts');
  restarted.followId(before);
  const ids = [before, restarted.newId(), restarted.newId()];
  expect(ids.toSorted()).toEqual(ids);
});
