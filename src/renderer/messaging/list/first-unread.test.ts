/*
 * Checks where the line of new messages goes, how many are counted below it, and when the first
 * new one may lie before what is loaded.
 */
import { expect, test } from 'vitest';
import type { Message } from '../../../domain/records.ts';
import { findFirstUnread } from './first-unread.ts';

/**
 * Times are compared as strings: '2025-01-01T12' sorts after message 1 and before message 2, so
 * two are new.
 */
const items = ['1', '2', '3'].map((id) => ({ id, created_at: `2025-01-0${id}` }) as Message);

test.each([
  ['all is read', { readId: '3', readAt: '2025-01-03' }, true, { id: null, count: 0, isBeyond: false }],
  ['two are new', { readId: '1', readAt: '2025-01-01' }, true, { id: '2', count: 2, isBeyond: false }],
  [
    'the read one is deleted',
    { readId: 'x', readAt: '2025-01-01T12' },
    true,
    { id: '2', count: 2, isBeyond: false },
  ],
  [
    'older ones may be new too',
    { readId: 'x', readAt: '2024-12-31' },
    true,
    { id: null, count: 3, isBeyond: true },
  ],
  ['everything is new', { readId: 'x', readAt: '2024-12-31' }, false, { id: '1', count: 3, isBeyond: false }],
  ['nobody knows', { readId: 'x', readAt: null }, true, { id: null, count: 3, isBeyond: true }],
])('%s', (_, mark, hasMore, expected) => {
  expect(findFirstUnread({ items, loaded: true, hasMore, hasNewer: false }, mark)).toEqual(expected);
});
