/** What nobody needs for the first look at a channel: one file, fetched as soon as that stands. */
import { type ComponentType, createElement, useEffect } from 'react';
import { createStore } from '../core/create-store.ts';
import { lazyWithRetry } from '../core/lazy.ts';
import { loadSoon } from '../core/load-soon.ts';
import { latePopup } from '../shell/kit/index.ts';

type Pieces = typeof import('./late-pieces.ts');

const store = createStore<{ pieces?: Pieces }>(() => ({}));

export async function loadLatePieces(): Promise<Pieces> {
  const pieces = await import('./late-pieces.ts');
  if (!store.getState().pieces) store.setState({ pieces });
  return pieces;
}

loadSoon(loadLatePieces);

/** Nothing until they have come; asks for them when they are wanted. */
export function useLatePieces(isWanted: boolean): Pieces | undefined {
  const pieces = store((state) => state.pieces);
  const isMissing = isWanted && !pieces;
  useEffect(() => {
    if (isMissing) loadLatePieces().catch(() => {});
  }, [isMissing]);
  return pieces;
}

/** Says so when it can't be had. */
const late = <Props extends object>(pick: (all: Pieces) => ComponentType<Props>): ComponentType<Props> =>
  lazyWithRetry(async () => pick(await loadLatePieces()), { soon: true });

const popup = <Props extends object>(pick: (all: Pieces) => ComponentType<Props>): ComponentType<Props> =>
  latePopup(async () => pick(await loadLatePieces()), { soon: true });

/** A message is whole without it: when it can't be had, it just isn't there. */
const extra = <Props extends object>(pick: (all: Pieces) => ComponentType<Props>): ComponentType<Props> =>
  function Extra(props: Props) {
    const pieces = useLatePieces(true);
    return pieces ? createElement(pick(pieces), props) : null;
  };

export const EmojiPicker = popup((all) => all.EmojiPicker);
export const ForumView = late((all) => all.ForumView);
export const ForumPostView = late((all) => all.ForumPostView);
export const MessageEditor = late((all) => all.MessageEditor);
export const ForwardDialog = popup((all) => all.ForwardDialog);
export const ImageLightbox = popup((all) => all.ImageLightbox);
export const PollDialog = popup((all) => all.PollDialog);
export const RemindDialog = popup((all) => all.RemindDialog);
export const SearchResultsPanel = late((all) => all.SearchResultsPanel);
export const UploadTiles = late((all) => all.UploadTiles);

export const MessageContextMenu = extra((all) => all.MessageContextMenu);
export const MessageToolbarHost = extra((all) => all.MessageToolbarHost);
export const SuggestionList = extra((all) => all.SuggestionList);
export const LinkEmbedCard = extra((all) => all.LinkEmbedCard);
export const SpotifyCard = extra((all) => all.SpotifyCard);
