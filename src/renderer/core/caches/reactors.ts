/** Who reacted to a message with which emoji: asked for when somebody looks, and kept current while they do. */
import type { Id, Reactor } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { answerCache } from './answer-cache.ts';

const reactorKey = (messageId: Id, emoji: string) => `${messageId} ${emoji}`;

const reactorsCache = answerCache(
  (key) => {
    const [messageId, emoji] = key.split(' ') as [Id, string];
    return restApi.reactors(messageId, emoji);
  },
  // Until the user tries again.
  { failureAge: Infinity },
);

/** The people, null until they are known; `failed` when the last request did. */
export function useReactors(messageId: Id, emoji: string): { list: Reactor[] | null; failed: boolean } {
  const { answer = null, error } = reactorsCache.useAnswer(reactorKey(messageId, emoji));
  const failed = error !== undefined;
  return { list: failed ? null : answer, failed };
}

/** Asks the server unless the list is known. */
export const loadReactors = (messageId: Id, emoji: string): void =>
  reactorsCache.load(reactorKey(messageId, emoji));

/** After a reaction came or went. */
export const invalidateReactors = (messageId: Id, emoji: string): void =>
  reactorsCache.refresh(reactorKey(messageId, emoji));

export const retryReactors = invalidateReactors;

/** After the message was deleted. */
export const forgetMessageReactors = (messageId: Id): void => reactorsCache.forget(reactorKey(messageId, ''));

/** After a connection without news: what is being looked at is loaded again. */
export const resetReactorsCache = (): void => reactorsCache.refresh();
