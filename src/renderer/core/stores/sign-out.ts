/** What belongs to the signed-in account: each store that holds some of it adds here how it is emptied. */

const resets = new Set<() => void>();

export function emptyOnSignOut(reset: () => void): () => void {
  resets.add(reset);
  return () => resets.delete(reset);
}

/** Nothing of this account is left for the next one. Called by the central store's `signOut`. */
export function emptyAccountData(): void {
  for (const reset of resets) reset();
}
