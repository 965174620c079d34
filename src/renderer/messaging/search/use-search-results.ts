import { useCallback, useEffect, useRef, useState } from 'react';
import { SEARCH_PAGE_SIZE } from '../../../domain/limits.ts';
import type { Message } from '../../../domain/records.ts';
import { apiErrorText, restApi, type SearchFields } from '../../core/api/index.ts';
import { joinPages } from '../../core/join-pages.ts';
import type { SearchRequest } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { parseDayKey } from '../../core/local-time.ts';

interface Results {
  messages: readonly Message[];
  /** Of all pages. */
  total: number;
  /** How many the pages had: one may repeat what the one before it showed, when new messages have moved the list. */
  reached: number;
  isLoading: boolean;
  error?: string;
}

const NOTHING_YET: Results = { messages: [], total: 0, reached: 0, isLoading: true };

/** What a search finds, page by page; begins anew when the search changes. */
export function useSearchResults(request: SearchRequest) {
  const [results, setResults] = useState(NOTHING_YET);
  const newest = useRef(0);

  const load = useCallback(
    async (before: Results) => {
      const turn = ++newest.current;
      // What comes after a newer question was asked answers nobody.
      const show = (next: Results) => turn === newest.current && setResults(next);
      show({ ...before, isLoading: true, error: undefined });
      try {
        const page = await restApi.search({ ...searchFields(request), offset: before.reached });
        show({
          messages: joinPages(before.messages, page.messages),
          total: page.total,
          reached: before.reached + page.messages.length,
          isLoading: false,
        });
      } catch (error) {
        show({ ...before, isLoading: false, error: apiErrorText(error, translate('Arama yapılamadı.')) });
      }
    },
    [request],
  );
  useEffect(() => {
    // oxlint-disable-next-line react/set-state-in-effect
    void load(NOTHING_YET);
    return () => void (newest.current += 1);
  }, [load]);

  return { ...results, loadMore: () => void load(results) };
}

const searchFields = ({ scope, q, ...filters }: SearchRequest): SearchFields => ({
  q,
  ...(scope.kind === 'server' ? { server_id: scope.id, voice: true } : { channel_id: scope.id }),
  author_id: filters.author,
  has: filters.has,
  pinned: filters.pinned,
  after: filters.from && parseDayKey(filters.from).toISOString(),
  before: filters.until && parseDayKey(filters.until).toISOString(),
  mentions: filters.mentions ? 'me' : undefined,
  sort: filters.oldest ? 'asc' : undefined,
  limit: SEARCH_PAGE_SIZE,
});
