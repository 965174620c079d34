/** The unread marks of server channels: steps that give what changes of the state. The counts change in place. */
import { MAX_UNREAD } from '../../../domain/limits.ts';
import type { Id } from '../../../domain/records.ts';
import { changeInPlace, put, removeInPlace, without } from './client-store.ts';
import { moveInVoice } from './indexes.ts';
import type { ClientState } from './types.ts';

type Marks = Pick<ClientState, 'unread' | 'unreadCount' | 'mentions'>;
type Known = Pick<ClientState, 'knownChannels'>;

export const capUnread = (count: number): number => Math.min(MAX_UNREAD, count);

/** A forum is read with its posts, and with the last of them that is. */
export function withoutMarks(state: Marks & Known, channelIds: readonly Id[]): Marks {
  const { unread, unreadCount, mentions, knownChannels } = state;
  const read = new Set(channelIds);
  const waitingIn = new Set<Id>();
  const posts = Object.keys({ ...unread, ...mentions }).filter((id) => knownChannels[id]?.forum);
  for (const id of posts) {
    const forum = knownChannels[id]!.forum!;
    if (read.has(forum)) read.add(id);
    else if (!read.has(id)) waitingIn.add(forum);
  }
  for (const id of posts) {
    const forum = knownChannels[id]!.forum!;
    if (!waitingIn.has(forum)) read.add(forum);
  }
  const ids = [...read];
  return {
    unread: without(unread, ids),
    unreadCount: removeInPlace(unreadCount, ids),
    mentions: without(mentions, ids),
  };
}

/** The channel and, of a forum, all its posts. The server may tell of the point before the forum itself. */
export function readTogether({ knownChannels }: Known, channelId: Id): Id[] {
  const known = knownChannels[channelId];
  if (known && !known.isForum) return [channelId];
  return [channelId, ...Object.keys(knownChannels).filter((id) => knownChannels[id]?.forum === channelId)];
}

/** A missing count leaves the one that is known. What is new in a post is new in its forum, and counted in the post. */
export function withUnread(
  { unread, unreadCount, knownChannels }: Omit<Marks, 'mentions'> & Known,
  channelId: Id,
  count?: number,
) {
  const forum = knownChannels[channelId]?.forum;
  const marks = unread[channelId] ? unread : put(unread, channelId, true);
  return {
    unread: !forum || marks[forum] ? marks : put(marks, forum, true),
    unreadCount:
      count === undefined || unreadCount[channelId] === capUnread(count)
        ? unreadCount
        : changeInPlace(unreadCount, channelId, capUnread(count)),
  };
}

export const withMentions = ({ mentions }: Pick<Marks, 'mentions'>, channelId: Id, count = 0) => ({
  mentions: count > 0 ? put(mentions, channelId, count) : without(mentions, [channelId]),
});

/** One unread message more. */
export const countUnread = (marks: Marks & Known, channelId: Id): Omit<Marks, 'mentions'> =>
  withUnread(marks, channelId, (marks.unreadCount[channelId] ?? 0) + 1);

/**
 * The counts after messages were deleted: those behind the read point were unread, and ids sort by time. The last
 * mark stays until the server says that nothing else is unread.
 */
export function withoutDeleted(state: ClientState, channelId: Id, ids: readonly Id[]): Partial<ClientState> {
  const { readStates, unreadCount, dms } = state;
  const gone = ids.filter((id) => id > (readStates[channelId] ?? '')).length;
  const dm = dms[channelId];
  const count = dm ? dm.unread : unreadCount[channelId];
  if (!gone || !count) return {};
  const left = Math.max(1, count - gone);
  return dm ? { dms: put(dms, channelId, { ...dm, unread: left }) } : withUnread(state, channelId, left);
}

/** Everything that is kept of channels that are no more, or that I can't see any more. */
export function withoutChannels(state: ClientState, channelIds: readonly Id[]): Partial<ClientState> {
  const { knownChannels, messages, voiceStates, readStates, readAt } = state;
  // Nobody tells me when those in there leave.
  const inVoice = Object.keys(voiceStates).filter((key) =>
    channelIds.includes(voiceStates[key]?.channel_id ?? ''),
  );
  for (const key of inVoice) moveInVoice(voiceStates, voiceStates[key], undefined);
  // Of other channels the server tells anew how far they are read.
  const posts = channelIds.filter((id) => knownChannels[id]?.post);
  return {
    ...withoutMarks(state, channelIds),
    readStates: removeInPlace(readStates, posts),
    readAt: removeInPlace(readAt, posts),
    knownChannels: without(knownChannels, channelIds),
    messages: without(messages, channelIds),
    voiceStates: removeInPlace(voiceStates, inVoice),
  };
}
