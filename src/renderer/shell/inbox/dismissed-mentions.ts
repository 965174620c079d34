/** Mentions that the user has put away, on this device. */
import type { Id } from '../../../domain/records.ts';
import { readLocal, writeLocal } from '../../core/stores/local-data.ts';

const KEY = 'korva.inbox.dismissed';
const MAX_KEPT = 500;

/** In the order in which they were dismissed. */
export function readDismissedMentions(): ReadonlySet<Id> {
  const stored = readLocal(KEY);
  return new Set(Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : []);
}

export const keepDismissedMentions = (ids: ReadonlySet<Id>): void =>
  writeLocal(KEY, [...ids].slice(-MAX_KEPT));
