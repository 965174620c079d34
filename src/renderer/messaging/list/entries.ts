/** What a message list shows from top to bottom: messages, and what stands between them. Pure functions. */
import type { Id, Message } from '../../../domain/records.ts';
import { isSameDay } from '../../core/tokens/index.ts';
import type { PendingMessage } from '../outbox/outbox-store.ts';

export interface ListedMessage {
  message: Message;
  /** Only of messages that are on their way. */
  outgoing?: PendingMessage;
}

export type ListEntry =
  | { kind: 'day'; key: string; message: Message }
  | { kind: 'new'; key: string }
  | { kind: 'blocked'; key: string; group: BlockedGroup; isOpen: boolean }
  /** `isGrouped`: it continues what the same person wrote before, without a header. */
  | ({ kind: 'message'; key: string; isGrouped: boolean } & ListedMessage);

/** Consecutive messages of people whom I blocked, on one day. Its id is that of the first. */
export interface BlockedGroup {
  id: Id;
  messageIds: Id[];
}

/** Messages of one person closer together than this share a header. */
const GROUP_WINDOW_MS = 7 * 60_000;

export function listEntries(
  messages: readonly ListedMessage[],
  {
    firstUnreadId,
    groups,
    isOpen,
  }: { firstUnreadId: Id | null; groups: BlockedGroups; isOpen(group: BlockedGroup): boolean },
): ListEntry[] {
  const entries: ListEntry[] = [];
  let previous: Message | undefined;
  for (const listed of messages) {
    const { message } = listed;
    const { id } = message;
    const isNewDay = !previous || !isSameDay(previous.created_at, message.created_at);
    const group = groups.get(id);
    const isFolded = group && !isOpen(group);
    if (!isFolded || group.id === id) {
      if (isNewDay) entries.push({ kind: 'day', key: `day ${id}`, message });
      const isNew = isFolded
        ? group.messageIds.some((messageId) => messageId === firstUnreadId)
        : id === firstUnreadId;
      if (isNew) entries.push({ kind: 'new', key: 'new' });
      if (group?.id === id) entries.push({ kind: 'blocked', key: `blocked ${id}`, group, isOpen: !isFolded });
    }
    if (!isFolded) {
      const isGrouped = !isNewDay && id !== firstUnreadId && continues(previous!, message);
      entries.push({ kind: 'message', key: id, isGrouped, ...listed });
    }
    previous = message;
  }
  return entries;
}

const continues = (previous: Message, message: Message): boolean =>
  previous.author.id === message.author.id &&
  !message.reply_to_id &&
  previous.kind !== 'join' &&
  message.kind !== 'join' &&
  Math.abs(Date.parse(message.created_at) - Date.parse(previous.created_at)) < GROUP_WINDOW_MS;

/** By message: the group that it belongs to. */
export type BlockedGroups = ReadonlyMap<Id, BlockedGroup>;

export function findBlockedGroups(
  messages: readonly ListedMessage[],
  isBlocked: (userId: Id) => boolean,
): BlockedGroups {
  const groups = new Map<Id, BlockedGroup>();
  let group: BlockedGroup | undefined;
  let previous: Message | undefined;
  for (const { message } of messages) {
    if (!isBlocked(message.author.id)) group = undefined;
    else {
      if (!group || !isSameDay(previous!.created_at, message.created_at))
        group = { id: message.id, messageIds: [] };
      group.messageIds.push(message.id);
      groups.set(message.id, group);
    }
    previous = message;
  }
  return groups;
}
