/*
 * Checks that a token removed in another tab ends this session only if it was the same token.
 */
import { expect, test } from 'vitest';
import { apiConfig } from '../core/api/index.ts';
import { ClientStore } from '../core/store/index.ts';
import { atTheTable } from '../core/store/records-for-tests.ts';
import { signOutWithOtherTabs } from './other-tabs.ts';

test('signing out in one tab signs out the others of that account', () => {
  const end = signOutWithOtherTabs();
  ClientStore.setState(atTheTable());
  apiConfig.token = 'ali';
  // Browsers send storage events to the other tabs, not to the one that made the change, so the
  // test dispatches one itself.
  const otherTabForgets = (oldValue: string) =>
    window.dispatchEvent(new StorageEvent('storage', { key: 'korva.token', oldValue, newValue: null }));
  otherTabForgets('veli');
  expect(ClientStore.getState().me?.id).toBe('ali');
  otherTabForgets('ali');
  expect([ClientStore.getState().me, apiConfig.token]).toEqual([null, null]);
  end();
});
