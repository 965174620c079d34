/*
 * Searches GIFs and lays them out in two columns that load further pages as their end comes near.
 * Typed text becomes the searched words after a pause, and the words are the key of the results,
 * so a new search starts with fresh state instead of the old list. Pages, loading and errors come
 * from useGifs; a picked GIF goes straight from its tile to onPick.
 */
import { useEffect, useRef, useState } from 'react';
import { hasScreenKeyboard } from '../../core/hands.ts';
import type { Gif } from '../../../domain/records.ts';
import { translate } from '../../core/translate.ts';
import { Button, EmptyState, SearchInput, Skeleton } from '../../shell/kit/index.ts';
import { gifOfferStore } from './gif-offer.ts';
import { type GifTileProps, GifTile, heightRatio } from './GifTile.tsx';
import { useGifs } from './use-gifs.ts';
import { useIsNear } from './use-is-near.ts';

const TYPING_MS = 320;
const PROVIDERS = { giphy: translate('GIPHY ile'), klipy: translate('KLIPY ile') };

/** GIFs by words, and the popular ones as long as there are none. */
export function GifTab({ onPick }: Pick<GifTileProps, 'onPick'>) {
  const provider = gifOfferStore(({ gifProvider }) => gifProvider);
  const [typed, setTyped] = useState('');
  const [words, setWords] = useState('');
  // Each change clears the timer before it, so words follow only after 320 ms without typing. A
  // space added at the end is trimmed and leaves the results mounted.
  useEffect(() => {
    const timer = setTimeout(() => setWords(typed.trim()), TYPING_MS);
    return () => clearTimeout(timer);
  }, [typed]);

  return (
    <div className="choices">
      <SearchInput
        size="sm"
        autoFocus={!hasScreenKeyboard()}
        label={translate('GIF ara')}
        value={typed}
        onChange={setTyped}
      />
      <GifResults key={words} words={words} onPick={onPick} />
      <footer>{provider && PROVIDERS[provider]}</footer>
    </div>
  );
}

const NEAR_THE_END = 240;

function GifResults({ words, onPick }: { words: string } & Pick<GifTileProps, 'onPick'>) {
  const { items, next, isLoading, error, loadMore } = useGifs(words);
  const end = useRef<HTMLDivElement>(null);
  const isEndNear = useIsNear(end, NEAR_THE_END);
  // An error stops the loading by itself, or a failing page would be asked for again and again;
  // the button below then calls loadMore.
  const isMoreWanted = isEndNear && items.length > 0 && next !== null && !isLoading && !error;
  // Without dependencies this is checked after every render, so when a short page leaves the end
  // still near, the next one follows without any scrolling.
  useEffect(() => {
    if (isMoreWanted) loadMore();
  });

  return (
    <div className="gifs" aria-busy={isLoading}>
      {!words && <h3>{translate('Trendler')}</h3>}
      <div className="columns">
        {inColumns(items).map((column, place) => (
          <div key={place}>
            {column.map((gif) => (
              <GifTile key={gif.id} gif={gif} onPick={onPick} />
            ))}
            {isLoading && <Skeleton />}
          </div>
        ))}
      </div>
      {error ? (
        <EmptyState
          title={error}
          action={
            <Button variant="secondary" size="sm" onClick={loadMore}>
              {translate('Tekrar dene')}
            </Button>
          }
        />
      ) : (
        !isLoading &&
        !items.length && (
          <EmptyState
            title={words ? translate('Bu aramada GIF yok.') : translate('Şu an gösterilecek GIF yok.')}
          />
        )
      )}
      <div ref={end} />
    </div>
  );
}

/** Each goes where there is less above it. */
function inColumns(items: readonly Gif[]): Gif[][] {
  const left = { gifs: [] as Gif[], height: 0 };
  const right = { gifs: [] as Gif[], height: 0 };
  // Heights are in column widths. Ratios 1, 0.5, 0.5 and 1 go left, right, right and, at 1 to 1,
  // left again. Items added at the end never move the earlier ones.
  for (const gif of items) {
    const column = left.height <= right.height ? left : right;
    column.gifs.push(gif);
    column.height += heightRatio(gif);
  }
  return [left.gifs, right.gifs];
}
