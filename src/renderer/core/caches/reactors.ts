/** Who reacted to a message with which emoji: asked for when somebody looks, and kept current while they do. */
import type { Id, Reactor } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { answerCache } from './answer-cache.ts';

const reactorKey = (messageId: Id, emoji: string) => `${messageId} ${emoji}`;

const reactors = answerCache(
  (key) => {
    const [messageId, emoji] = key.split(' ') as [Id, string];
    return restApi.reactors(messageId, emoji);
  },
  // Until the user tries again.
  { failureAge: Infinity },
);

/** The people, null until they are known; `failed` when the last request did. */
export function useReactors(messageId: Id, emoji: string): { list: Reactor[] | null; failed: boolean } {
  const { answer = null, error } = reactors.useAnswer(reactorKey(messageId, emoji));
  const failed = error !== undefined;
  return { list: failed ? null : answer, failed };
}

/** Asks the server unless the list is known. */
export const loadReactors = (messageId: Id, emoji: string): void =>
  reactors.load(reactorKey(messageId, emoji));

/** After a reaction came or went. */
export const invalidateReactors = (messageId: Id, emoji: string): void =>
  reactors.refresh(reactorKey(messageId, emoji));

export const retryReactors = invalidateReactors;

/** After the message was deleted. */
export const forgetMessageReactors = (messageId: Id): void => reactors.forget(reactorKey(messageId, ''));

/** After a connection without news: what is being looked at is loaded again. */
export const resetReactorsCache = (): void => reactors.refresh();
