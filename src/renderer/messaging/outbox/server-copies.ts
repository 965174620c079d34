/**
 * Which stored messages are the copies of pending ones. A copy can arrive as the answer, through the gateway or
 * with a later page, and names no pending message: what tells it are its author, text, files and place.
 */
import { QUOTE_LENGTH } from '../../../domain/limits.ts';
import type { Id, Message, User } from '../../../domain/records.ts';
import type { PendingMessage } from './outbox-store.ts';

/** A pending message and the message that stands for it in the list. `pendingRows` gives them. */
interface PendingRow {
  outgoing: PendingMessage;
  message: Message;
}

/** What the id of a pending message's row begins with; its nonce follows. */
export const PENDING_PREFIX = 'pending:';
/** How much earlier than the pending message its copy may seem to be: two clocks. */
export const ECHO_WINDOW_MS = 5000;
/** More than a channel shows at once: older ones are mistaken for nothing any more. */
const MOST_CLAIMED = 1000;

/** Copies of messages that have left the outbox, and of which: they stand for no other one. */
const claimed = new Map<Id, PendingMessage>();

export function claimCopy(messageId: Id, pending: PendingMessage): void {
  claimed.set(messageId, pending);
  if (claimed.size > MOST_CLAIMED) claimed.delete(claimed.keys().next().value!);
}
export const claimantOf = (messageId: Id): PendingMessage | undefined => claimed.get(messageId);
export const forgetClaims = (): void => claimed.clear();

/** By nonce. Each copy belongs to one pending message only, to the oldest that it fits. */
export function findCopies(
  pending: readonly PendingMessage[],
  stored: readonly Message[],
  myId: Id,
): Map<string, Message> {
  const used = new Set(claimed.keys());
  const copies = new Map<string, Message>();
  for (const outgoing of pending) {
    const copy = matchEcho(outgoing, stored, myId, used);
    if (!copy) continue;
    used.add(copy.id);
    copies.set(outgoing.nonce, copy);
  }
  return copies;
}

function matchEcho(
  outgoing: PendingMessage,
  stored: readonly Message[],
  myId: Id,
  used: ReadonlySet<Id>,
): Message | undefined {
  const { after, since, content, attachments } = outgoing;
  const anchor = after ? stored.findLastIndex(({ id }) => id === after) : -1;
  const earliest = after === null || anchor >= 0 ? '' : new Date(since - ECHO_WINDOW_MS).toISOString();
  const files = String(attachments.map(({ id }) => id));
  return stored
    .slice(anchor + 1)
    .find(
      (message) =>
        message.author.id === myId &&
        message.content === content &&
        message.created_at >= earliest &&
        !used.has(message.id) &&
        String(message.attachments.map(({ id }) => id)) === files,
    );
}

/** The pending messages that the list shows after the stored ones: those without a copy among them. */
export function pendingRows(
  pending: readonly PendingMessage[] | undefined,
  stored: readonly Message[],
  me: User | null,
): PendingRow[] {
  if (!pending || !me) return [];
  const copies = findCopies(pending, stored, me.id);
  return pending
    .filter(({ nonce }) => !copies.has(nonce))
    .map((outgoing) => ({ outgoing, message: toMessage(outgoing, me) }));
}

function toMessage(
  { nonce, channelId, content, at, replyTo, attachments }: PendingMessage,
  me: User,
): Message {
  return {
    id: PENDING_PREFIX + nonce,
    channel_id: channelId,
    author: me,
    content,
    created_at: new Date(at).toISOString(),
    edited_at: null,
    kind: 'default',
    reply_to_id: replyTo?.id ?? null,
    reply_to: replyTo && {
      id: replyTo.id,
      author: replyTo.author,
      content: replyTo.content.slice(0, QUOTE_LENGTH),
      has_attachments: replyTo.attachments.length > 0,
    },
    attachments,
    reactions: [],
    pinned: false,
  };
}
