import type { User } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { type SearchRequest, uiStore } from '../../core/stores/index.ts';

export type SearchScope = SearchRequest['scope'];

/** The search that is open in this place. */
export const useOpenSearch = ({ kind, id }: SearchScope): SearchRequest | null =>
  uiStore(({ search }) => (search?.scope.kind === kind && search.scope.id === id ? search : null));

/** Shows what it finds; a search for nothing closes the results. */
export function search(request: SearchRequest): void {
  const { openSearch, closeSearch } = uiStore.getState();
  const { scope: _, oldest: __, ...filters } = request;
  if (Object.values(filters).some(Boolean)) openSearch(request);
  else closeSearch();
}

/** Whose messages can be found there. */
export function peopleIn({ kind, id }: SearchScope): User[] {
  const { details, dms, me } = ClientStore.getState();
  if (kind === 'server') return details[id]?.members.map(({ user }) => user) ?? [];
  return [...(me ? [me] : []), ...(dms[id]?.recipients ?? [])];
}
