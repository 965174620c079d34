/** Reading channels without opening them. */
import type { Id, Message } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore, newestMessageId } from '../../core/store/index.ts';
import { withoutMarks } from '../../core/store/marks.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';

/** Up to this message, which the server then hears of. Without one only this page counts the channel as read. */
export function markChannelRead(channelId: Id, newest?: Message): void {
  ClientStore.setState((state) => ({
    ...withoutMarks(state, [channelId]),
    ...(newest && {
      readStates: { ...state.readStates, [channelId]: newest.id },
      readAt: { ...state.readAt, [channelId]: newest.created_at },
    }),
  }));
  readForumOf(channelId);
  // A lost one is made good by the next.
  if (newest) restApi.ack(channelId, newest.id).catch(() => {});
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
  const newest = details[serverId] && newestMessageId(channelId);
  const isNews = newest && readStatesLoaded && readStates[channelId] !== newest;
  ClientStore.setState((state) => ({
    ...withoutMarks(state, [channelId]),
    ...(isNews && { readStates: { ...state.readStates, [channelId]: newest } }),
  }));
  if (isNews) restApi.ack(channelId, newest).catch(() => {});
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
