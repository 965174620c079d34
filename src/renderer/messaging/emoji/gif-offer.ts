/** Whether the server has GIFs to choose from, and whose they are. */
import type { Features } from '../../../domain/frames.ts';
import { createStore } from '../../core/create-store.ts';
import { gateway } from '../../core/gateway/index.ts';

export const gifOfferStore = createStore<{ gifs: boolean; gifProvider: Features['gif_provider'] }>(() => ({
  gifs: false,
  gifProvider: null,
}));

gateway.onFrame('ready', ({ features }) =>
  gifOfferStore.setState({ gifs: features.gifs, gifProvider: features.gif_provider }),
);
