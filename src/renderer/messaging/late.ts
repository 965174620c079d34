/** What nobody needs for the first look at a channel: one file, fetched as soon as that stands. */
import type { ComponentType } from 'react';
import { createStore } from '../core/create-store.ts';
import { lazyWithRetry, loadSoon } from '../core/lazy.ts';

type Pieces = typeof import('./late-pieces.ts');

const store = createStore<{ pieces?: Pieces }>(() => ({}));

export async function loadLatePieces(): Promise<Pieces> {
  const pieces = await import('./late-pieces.ts');
  if (!store.getState().pieces) store.setState({ pieces });
  return pieces;
}

loadSoon(loadLatePieces);

/** Nothing until they have come. */
export const useLatePieces = (): Pieces | undefined => store(({ pieces }) => pieces);

const late = <Props extends object>(pick: (all: Pieces) => ComponentType<Props>): ComponentType<Props> =>
  lazyWithRetry(async () => pick(await loadLatePieces()), { soon: true });

export const MessageContextMenu = late((all) => all.MessageContextMenu);
export const MessageEditor = late((all) => all.MessageEditor);
export const MessageToolbarHost = late((all) => all.MessageToolbarHost);
export const ImageViewer = late((all) => all.ImageViewer);
export const SuggestionList = late((all) => all.SuggestionList);
export const LinkEmbedCard = late((all) => all.LinkEmbedCard);
export const SpotifyCard = late((all) => all.SpotifyCard);
export const UploadTiles = late((all) => all.UploadTiles);
