/** Reading channels without opening them. */
import type { Id, Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { type ClientState, ClientStore, newestMessageId } from '../../core/store/index.ts';
import { withMentions, withoutMarks, withUnread } from '../../core/store/marks.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';

/**
 * These messages and all before them, of which the server then hears; what came since stays unread. Without any
 * only this page counts the channel as read.
 */
export function markChannelRead(channelId: Id, read: readonly Message[]): void {
  const newest = read.at(-1);
  const hasNews = newest && (newestMessageId(channelId) ?? '') > newest.id;
  ClientStore.setState((state) => ({
    ...(hasNews ? withNewsOnly(state, channelId, read.length) : withoutMarks(state, [channelId])),
    ...(newest && {
      readStates: { ...state.readStates, [channelId]: newest.id },
      readAt: { ...state.readAt, [channelId]: newest.created_at },
    }),
  }));
  readForumOf(channelId);
  // A lost one is made good by the next.
  if (newest) restApi.ack(channelId, newest.id).catch(() => {});
}

function withNewsOnly(state: ClientState, channelId: Id, readCount: number): Partial<ClientState> {
  const left = Math.max(1, (state.unreadCount[channelId] ?? 0) - readCount);
  const mentions = Math.min(left, state.mentions[channelId] ?? 0);
  return { ...withUnread(state, channelId, left), ...withMentions(state, channelId, mentions) };
}

/** A forum is read with the last of its posts. */
function readForumOf(postId: Id): void {
  const { knownChannels, unread } = ClientStore.getState();
  const post = knownChannels[postId];
  if (!post?.forum || !unread[post.forum]) return;
  const hasMore = Object.keys(unread).some((id) => knownChannels[id]?.forum === post.forum);
  if (!hasMore) ackChannelNow(post.server_id, post.forum);
}

/** A server's channel, up to its newest message, and without waiting for other reads as opening it would. */
export function ackChannelNow(serverId: Id, channelId: Id): void {
  const { details, readStates, readStatesLoaded } = ClientStore.getState();
  const known = (details[serverId] && newestMessageId(channelId)) ?? '';
  const read = newestReadInPosts(channelId);
  const newest = known > read ? known : read;
  const isNews = readStatesLoaded && newest > (readStates[channelId] ?? '');
  ClientStore.setState((state) => ({
    ...withoutMarks(state, [channelId]),
    ...(isNews && { readStates: { ...state.readStates, [channelId]: newest } }),
  }));
  if (isNews) restApi.ack(channelId, newest).catch(() => {});
}

/** What a forum's record says of its newest message may be old, or not loaded. */
function newestReadInPosts(forumId: Id): Id {
  const { knownChannels, readStates } = ClientStore.getState();
  return Object.entries(readStates).reduce(
    (newest, [id, read = '']) => (knownChannels[id]?.forum === forumId && read > newest ? read : newest),
    '',
  );
}

/** Whole servers: what is muted in them, and doesn't show in the inbox, is read too. */
export async function markAllRead(channelIds: readonly Id[]): Promise<void> {
  const { knownChannels, markServerRead } = ClientStore.getState();
  const servers = new Set(channelIds.flatMap((id) => knownChannels[id]?.server_id ?? []));
  ClientStore.setState((state) => withoutMarks(state, channelIds));
  const results = await Promise.allSettled([...servers].map(markServerRead));
  if (results.some(({ status }) => status === 'rejected'))
    toast.error(translate('Bazı kanallar okundu sayılamadı.'));
}
