/** The messages that are on their way, or couldn't be sent. A reload forgets them. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import type { OutboxState, PendingMessage } from '../contract.ts';

export const outboxStore = createStore<OutboxState>(() => ({ items: {} }));

export const pendingIn = (channelId: Id): PendingMessage[] => outboxStore.getState().items[channelId] ?? [];

export const findPending = (channelId: Id, nonce: string): PendingMessage | undefined =>
  pendingIn(channelId).find((pending) => pending.nonce === nonce);

export const patchPending = (channelId: Id, nonce: string, change: Partial<PendingMessage>): void =>
  setPending(
    channelId,
    pendingIn(channelId).map((pending) => (pending.nonce === nonce ? { ...pending, ...change } : pending)),
  );

/** Takes a message out, whatever becomes of it. */
export const dropPending = (channelId: Id, nonce: string): void =>
  setPending(
    channelId,
    pendingIn(channelId).filter((pending) => pending.nonce !== nonce),
  );

export function setPending(channelId: Id, list: PendingMessage[]): void {
  const { [channelId]: before, ...others } = outboxStore.getState().items;
  if (!before && !list.length) return;
  outboxStore.setState({ items: list.length ? { ...others, [channelId]: list } : others });
}
