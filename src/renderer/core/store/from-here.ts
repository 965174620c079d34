/** What the main area shows, and whether somebody has left it since they asked for something. */
import type { Id } from '../../../domain/records.ts';
import { hasTypedSince } from '../hands.ts';
import { peek } from './client-store.ts';
import { HOME_KEY } from './constants.ts';

interface ViewedPlace {
  server: Id | null;
  /** The server's channel, or the conversation of the home view. */
  place: Id | null | undefined;
}

export function viewedPlace(): ViewedPlace {
  const { currentServerId: server, lastChannel, homeView } = peek();
  // The last conversation opens by itself once the conversations are known.
  return { server, place: server === null ? (homeView ?? lastChannel[HOME_KEY]) : lastChannel[server] };
}

/**
 * Taken before a request. Tells when its answer is here whether the user is still where they asked: who has gone on, or
 * writes by now, isn't taken away.
 */
export function fromHere(): () => boolean {
  const asked = performance.now();
  const { server, place } = viewedPlace();
  // Until a server is loaded, the page itself chooses a channel there.
  const isLoaded = server === null || peek().details[server] !== undefined;
  return () => {
    const now = viewedPlace();
    return !hasTypedSince(asked) && now.server === server && (now.place === place || !isLoaded);
  };
}
