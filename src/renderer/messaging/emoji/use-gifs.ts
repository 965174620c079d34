import { useEffect, useState } from 'react';
import type { Gif } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { translate } from '../../core/translate.ts';
import { steadyNow } from '../../core/server-time.ts';

interface Pages {
  items: readonly Gif[];
  /** The page that comes next. */
  next: number | null;
}

interface GifList extends Pages {
  isLoading: boolean;
  error?: string;
}

const KEPT_MS = 5 * 60_000;

/** What is popular now, so that it's there at once when a picker opens again. */
let trending: (Pages & { time: number }) | undefined;

/** The GIFs that fit these words, or the popular ones. For other words use another component. */
export function useGifs(words: string) {
  const [list, setList] = useState<GifList>(() =>
    !words && trending && steadyNow() - trending.time < KEPT_MS
      ? { ...trending, isLoading: false }
      : { items: [], next: 1, isLoading: true },
  );

  useEffect(() => {
    if (!list.isLoading) return;
    let isGone = false;
    restApi.gifs(words, list.next ?? 1).then(
      ({ results, next }) => {
        if (isGone) return;
        // The service repeats itself when what is popular changes between two pages.
        const byId = new Map([...list.items, ...results].map((gif) => [gif.id, gif]));
        const pages = { items: [...byId.values()], next };
        if (!words) trending = { ...pages, time: steadyNow() };
        setList({ ...pages, isLoading: false });
      },
      (error: unknown) => {
        const text = apiErrorText(error, translate('GIF’ler alınamadı.'));
        if (!isGone) setList({ ...list, isLoading: false, error: text });
      },
    );
    return () => {
      isGone = true;
    };
  }, [words, list]);

  /** Loads what comes next, also once more after a failure. */
  const loadMore = () => setList({ ...list, isLoading: true, error: undefined });
  return { ...list, loadMore };
}
