import { afterEach, expect, test, vi } from 'vitest';
import type { ActivityRecord, KorvaBridge } from '../../../bridge/korva.ts';
import { gateway } from '../gateway/index.ts';
import { ClientStore } from '../store/index.ts';
import { prefsStore } from '../stores/index.ts';
import { focusStore, setupActivityReporting } from './index.ts';

afterEach(() => void delete window.korva);

test('others see my game as far as I let them', () => {
  const send = vi.spyOn(gateway, 'send').mockImplementation(() => {});
  const report: { activity?: (found: ActivityRecord | null) => void } = {};
  const nothing = () => () => {};
  window.korva = new Proxy({} as KorvaBridge, {
    get: (_, name) =>
      name === 'onActivity'
        ? (listener: typeof report.activity) => {
            report.activity = listener;
            return () => {};
          }
        : String(name).startsWith('current')
          ? async () => null
          : nothing,
  });
  const end = setupActivityReporting();
  const lastSent = () => send.mock.lastCall;
  const playing = { name: 'Satranç', started_at: '2025-01-31T09:05:00.000Z' };

  report.activity!(playing);
  expect(lastSent()).toEqual(['activity', { ...playing, icon: null }]);
  report.activity!({ ...playing, hidden: true });
  expect(lastSent()).toEqual(['activity', { name: null, started_at: null, icon: null }]);
  expect(focusStore.getState().game).toBe('Satranç');

  report.activity!(playing);
  send.mockClear();
  ClientStore.setState({ myPresence: { status: 'invisible', custom_status: null } });
  expect(send.mock.calls).toEqual([
    ['activity', { name: null, started_at: null, icon: null }],
    ['listening', null],
  ]);
  ClientStore.setState({ myPresence: { status: 'online', custom_status: null } });
  expect(send.mock.calls[2]).toEqual(['activity', { ...playing, icon: null }]);

  prefsStore.getState().set({ shareActivity: false });
  report.activity!(playing);
  expect(lastSent()).toEqual(['activity', { name: null, started_at: null, icon: null }]);
  end();
});
