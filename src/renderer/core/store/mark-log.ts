/** Which channels were marked by new messages, in order: an older answer must not take such a mark away. */
import type { Id } from '../../../domain/records.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { channelById } from './lookups.ts';

let unreadMarkSeq = 0;
const lastMarks = new Map<Id, { place: number; messageId: Id }>();

export const logMark = (channelId: Id, messageId: Id): void =>
  void lastMarks.set(channelId, { place: ++unreadMarkSeq, messageId });

/** Tells later whether a channel was marked since now. */
export function marksFromNow(): (channelId: Id) => boolean {
  const start = unreadMarkSeq;
  return (channelId) => (lastMarks.get(channelId)?.place ?? 0) > start;
}

/** The newest message of a channel, also of one whose messages aren't loaded. */
export const newestMessageId = (channelId: Id): Id | null | undefined =>
  lastMarks.get(channelId)?.messageId ?? channelById(channelId)?.last_message_id;

/** What the server tells of the channel is newer. */
export const forgetMark = (channelId: Id): void => void lastMarks.delete(channelId);

emptyOnSignOut(() => lastMarks.clear());
