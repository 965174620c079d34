/** The messages that are on their way, or couldn't be sent. A reload leaves only the texts of the latter, as drafts. */
import type { Attachment, Id, Message } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { holdWork } from '../../core/unfinished.ts';

/** A message on its way. */
export interface PendingMessage {
  /** Unique; its row's message id is `PENDING_PREFIX` and this. */
  nonce: string;
  channelId: Id;
  /** As it is sent, with tokens. */
  content: string;
  replyTo: Message | null;
  attachments: Attachment[];
  /** When the current attempt began, and when the message was queued; milliseconds. */
  at: number;
  since: number;
  /** The newest message when it was queued, null in an empty channel; missing: not known. */
  after?: Id | null;
  /** Sent: the server has it, and its row stands for it until the history is there. */
  status: 'sending' | 'sent' | 'failed';
  /** Why it failed, as shown. */
  error?: string;
}

/** `outboxStore`. A channel is in it only while something is pending there; the oldest first. */
interface OutboxState {
  items: Record<Id, PendingMessage[] | undefined>;
}

export const outboxStore = createStore<OutboxState>(() => ({ items: {} }));

holdWork(() => Object.keys(outboxStore.getState().items).length > 0);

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
