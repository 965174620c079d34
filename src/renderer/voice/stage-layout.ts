/** How I arranged the people and streams of a voice channel. */
import type { Id } from '../../domain/records.ts';
import { createStore } from '../core/create-store.ts';
import {
  isPlainObject,
  readLocal,
  readLocalText,
  withoutActions,
  writeLocal,
} from '../core/stores/local-data.ts';

/** The person kept large, and the voice channel where that holds. */
export const pinnedTileStore = createStore<{ channel: Id | null; user: Id | null }>(() => ({
  channel: null,
  user: null,
}));

/** No user: nobody is kept large. */
export const setPinnedTile = (channel: Id | null, user: Id | null): void =>
  pinnedTileStore.setState({ channel, user });

/** Where a streamer's camera shows while their stream is watched. */
export interface StreamCam {
  layout: 'corner' | 'side' | 'hidden';
  /** The camera is large and the stream small. */
  swapped: boolean;
}

const STREAM_CAM_KEY = 'korva.streamCam';

export function loadStreamCam(): StreamCam {
  const stored = readLocal(STREAM_CAM_KEY);
  const { layout, swapped } = isPlainObject(stored) ? stored : {};
  return { layout: layout === 'side' || layout === 'hidden' ? layout : 'corner', swapped: swapped === true };
}

export const streamCamStore = createStore<StreamCam & { set(change: Partial<StreamCam>): void }>(
  (merge, get) => ({
    ...loadStreamCam(),
    set(change) {
      merge(change);
      writeLocal(STREAM_CAM_KEY, withoutActions(get()));
    },
  }),
);

/** Whether the row of people under the stage is hidden. */
export const readHideStrip = (): boolean => readLocalText(HIDE_STRIP_KEY) === '1';

export const HIDE_STRIP_KEY = 'korva.hideStrip';
