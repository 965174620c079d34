/** The categories that are folded, of all servers. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { readLocal, writeLocal } from '../../core/stores/local-data.ts';

const KEY = 'korva.collapsedCategories';

/**
 * Readers get a set in each case: whatever the storage gives back that is no array, as before the
 * first fold, becomes an empty one.
 */
function loadCollapsedCategories(): ReadonlySet<Id> {
  const stored = readLocal(KEY);
  return new Set(Array.isArray(stored) ? (stored as Id[]) : []);
}

export const foldedStore = createStore<{ folded: ReadonlySet<Id> }>(() => ({
  folded: loadCollapsedCategories(),
}));

export function setCategoriesFolded(categoryIds: readonly Id[], isFolded: boolean): void {
  // Works on a copy, so whoever still holds the state's previous set sees it unchanged.
  const folded = new Set(foldedStore.getState().folded);
  for (const id of categoryIds) {
    if (isFolded) folded.add(id);
    else folded.delete(id);
  }
  foldedStore.setState({ folded });
  // Written as an array, the one form that loading accepts.
  writeLocal(KEY, [...folded]);
}
