/** The unread marks of server channels. Pure steps over the state. */
import { MAX_UNREAD } from '../../../domain/limits.ts';
import type { Id } from '../../../domain/records.ts';
import { changeInPlace, put, removeInPlace, without } from './client-store.ts';
import type { ClientState } from './types.ts';

type Marks = Pick<ClientState, 'unread' | 'unreadCount' | 'mentions'>;

export const capUnread = (count: number): number => Math.min(MAX_UNREAD, count);

export const withoutMarks = ({ unread, unreadCount, mentions }: Marks, channelIds: readonly Id[]): Marks => ({
  unread: without(unread, channelIds),
  unreadCount: removeInPlace(unreadCount, channelIds),
  mentions: without(mentions, channelIds),
});

/** A missing count leaves the one that is known. */
export const withUnread = (
  { unread, unreadCount }: Omit<Marks, 'mentions'>,
  channelId: Id,
  count?: number,
) => ({
  unread: unread[channelId] ? unread : put(unread, channelId, true),
  unreadCount:
    count === undefined || unreadCount[channelId] === capUnread(count)
      ? unreadCount
      : changeInPlace(unreadCount, channelId, capUnread(count)),
});

export const withMentions = ({ mentions }: Pick<Marks, 'mentions'>, channelId: Id, count = 0) => ({
  mentions: count > 0 ? put(mentions, channelId, count) : without(mentions, [channelId]),
});

/**
 * The server counts what waits in posts as their forum's. Those known to be unread take their part of it with them when
 * they are read.
 */
export function withPostsApart(marks: Marks, forumId: Id, postIds: readonly Id[]): Marks {
  for (const id of postIds) {
    const { unread, unreadCount, mentions } = marks;
    const [all, calls] = [unreadCount[forumId] ?? 0, mentions[forumId] ?? 0];
    const own = Math.min(all, unreadCount[id] ?? 0);
    const ownCalls = Math.min(calls, mentions[id] ?? 0);
    if (unread[forumId] && unread[id]) {
      marks = { ...marks, ...withUnread(marks, forumId, all - own) };
      marks = { ...marks, ...withUnread(marks, id, own) };
    }
    marks = { ...marks, ...withMentions(marks, forumId, calls - ownCalls) };
    marks = { ...marks, ...withMentions(marks, id, ownCalls) };
  }
  return marks;
}

/** One unread message more. */
export const countUnread = (marks: Marks, channelId: Id): Omit<Marks, 'mentions'> =>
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

/** After a connection those in posts are counted in their forum. */
export function withFewerMentions(state: ClientState, channelId: Id, gone: number) {
  const { mentions, knownChannels } = state;
  const place = mentions[channelId] ? channelId : (knownChannels[channelId]?.forum ?? channelId);
  return withMentions(state, place, (mentions[place] ?? 0) - gone);
}

/** Everything that is kept of channels that are no more, or that I can't see any more. */
export function withoutChannels(state: ClientState, channelIds: readonly Id[]): Partial<ClientState> {
  const { knownChannels, messages, voiceStates } = state;
  // Nobody tells me when those in there leave.
  const inVoice = Object.keys(voiceStates).filter((key) =>
    channelIds.includes(voiceStates[key]?.channel_id ?? ''),
  );
  return {
    ...withoutMarks(state, channelIds),
    knownChannels: without(knownChannels, channelIds),
    messages: without(messages, channelIds),
    voiceStates: without(voiceStates, inVoice),
  };
}
