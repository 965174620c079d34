/*
 * Renders one timestamp under a fake clock and moves that clock past the limit for relative times
 * and then past midnight.
 */
import { act, cleanup, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { prefsStore } from '../../core/stores/index.ts';
import { Timestamp } from './Timestamp.tsx';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
  prefsStore.getState().set({ relativeTime: false });
});

test('how long ago a message was written turns into its time after six hours', () => {
  // The message is 5 hours, 59 minutes and 50 seconds old here, ten seconds short of the limit.
  vi.useFakeTimers({ now: new Date(2025, 0, 31, 17, 4, 50) });
  const iso = new Date(2025, 0, 31, 11, 5).toISOString();
  const { container } = render(<Timestamp iso={iso} />);
  expect(container.textContent).toBe('Bugün 11:05');
  act(() => prefsStore.getState().set({ relativeTime: true }));
  expect(container.textContent).toBe('5 sa önce');
  act(() => vi.advanceTimersByTime(30_000));
  expect(container.textContent).toBe('Bugün 11:05');
  // From 17:05:20 this leads to 00:05:20 on the next day.
  act(() => vi.advanceTimersByTime(7 * 3_600_000));
  expect(container.textContent).toBe('Dün 11:05');
});
