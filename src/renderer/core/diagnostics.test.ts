/*
 * Follows events from the page's hooks through the queue to a recorded host, by both ways out: the
 * timer and `pagehide`.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { recordKorva } from '../../bridge/recording.ts';
import { diagEvent, installDiagHooks } from './diagnostics.ts';

afterEach(() => {
  vi.useRealTimers();
});

test('what happens goes to the host in lines, a second later or when the page goes', () => {
  // Lines are stamped when recorded, not when sent, so they show 09:05:00 although they leave a
  // second later.
  vi.useFakeTimers({ now: Date.UTC(2025, 0, 31, 9, 5) });
  const desktop = recordKorva();
  const lines = () => desktop.calls('diagLog').flatMap(([sent]) => sent);
  installDiagHooks();
  window.dispatchEvent(new Event('offline'));
  window.dispatchEvent(new Event('online'));
  expect(lines()).toEqual([]);
  vi.advanceTimersByTime(1000);
  expect(lines()).toEqual([
    '2025-01-31T09:05:00.000Z page network {"online":false}',
    '2025-01-31T09:05:00.000Z page network {"online":true}',
  ]);

  const round: Record<string, unknown> = { error: new Error('bozuk') };
  diagEvent('gateway.listener', { ...round });
  round.self = round;
  // Now the object contains itself and `JSON.stringify` throws; a fixed text replaces the data, so
  // the event still makes the fourth line.
  diagEvent('gateway.listener', round);
  window.dispatchEvent(new Event('pagehide'));
  expect(lines()[2]).toContain('Error: bozuk');
  expect(lines()).toHaveLength(4);
  desktop.remove();
});
