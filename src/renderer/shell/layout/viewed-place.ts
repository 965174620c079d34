import type { Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';

interface ViewedPlace {
  server: Id | null;
  /** The server's channel, or the conversation of the home view. */
  place: Id | null | undefined;
}

/** What the main area shows. */
export function viewedPlace(): ViewedPlace {
  const { currentServerId: server, lastChannel, homeView } = ClientStore.getState();
  return { server, place: server === null ? homeView : lastChannel[server] };
}
