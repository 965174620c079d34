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
  | { kind: 'blocked'; key: string; run: BlockedRun; isOpen: boolean }
  /** `isGrouped`: it continues what the same person wrote before, without a header. */
  | ({ kind: 'message'; key: string; isGrouped: boolean } & ListedMessage);

/** Consecutive messages of people whom I blocked, on one day. Its id is that of the first. */
export interface BlockedRun {
  id: Id;
  messageIds: Id[];
}

/** Messages of one person closer together than this share a header. */
const GROUP_WINDOW_MS = 7 * 60_000;

export function listEntries(
  messages: readonly ListedMessage[],
  {
    firstUnreadId,
    runs,
    isOpen,
  }: { firstUnreadId: Id | null; runs: BlockedRuns; isOpen(run: BlockedRun): boolean },
): ListEntry[] {
  const entries: ListEntry[] = [];
  let previous: Message | undefined;
  for (const listed of messages) {
    const { message } = listed;
    const { id } = message;
    const isNewDay = !previous || !isSameDay(previous.created_at, message.created_at);
    const run = runs.get(id);
    const isFolded = run && !isOpen(run);
    if (!isFolded || run.id === id) {
      if (isNewDay) entries.push({ kind: 'day', key: `day ${id}`, message });
      const isNew = isFolded
        ? run.messageIds.some((messageId) => messageId === firstUnreadId)
        : id === firstUnreadId;
      if (isNew) entries.push({ kind: 'new', key: 'new' });
      if (run?.id === id) entries.push({ kind: 'blocked', key: `blocked ${id}`, run, isOpen: !isFolded });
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

/** By message: the run that it belongs to. */
export type BlockedRuns = ReadonlyMap<Id, BlockedRun>;

export function findBlockedRuns(
  messages: readonly ListedMessage[],
  isBlocked: (userId: Id) => boolean,
): BlockedRuns {
  const runs = new Map<Id, BlockedRun>();
  let run: BlockedRun | undefined;
  let previous: Message | undefined;
  for (const { message } of messages) {
    if (!isBlocked(message.author.id)) run = undefined;
    else {
      if (!run || !isSameDay(previous!.created_at, message.created_at))
        run = { id: message.id, messageIds: [] };
      run.messageIds.push(message.id);
      runs.set(message.id, run);
    }
    previous = message;
  }
  return runs;
}
