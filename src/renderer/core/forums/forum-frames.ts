/** Keeps forums as the server has them. */
import type { GatewayFrame, ServerFrames } from '../../../domain/frames.ts';
import { gateway } from '../gateway/index.ts';
import { ClientStore, isChannelInView, registerStoreHooks } from '../store/index.ts';
import { EMPTY_FORUM_LIST, forumStore, markPostRead, removePost, upsertPost } from './forum-store.ts';
import { findPost, loadForum, loadTags, refreshPost, setTags } from './load-forum.ts';

export function setupForums(): () => void {
  registerStoreHooks({ findPost });
  return gateway.on(takeForumFrame);
}

function takeForumFrame({ t, d }: GatewayFrame): void {
  switch (t) {
    case 'ready':
      return catchUp();
    case 'forum_post_create':
      return upsertPost(d, { top: true });
    case 'forum_post_update':
      return upsertPost(d);
    case 'forum_post_delete':
      return removePost(d);
    case 'forum_tags_update':
      return setTags(d.forum_id, d.tags);
    case 'forum_activity':
      return takeActivity(d);
    case 'read_state':
      // Whoever follows the central store doesn't hear of marks that go as soon as they come.
      if (!d.unread) markPostRead(d.channel_id);
  }
}

function takeActivity(activity: ServerFrames['forum_activity']): void {
  const { server_id, forum_id, post_id, author_id, message_id, created_at } = activity;
  const { posts, lists } = forumStore.getState();
  const post = posts[post_id];
  // The answer to an earlier request may have told of it already.
  if (!post || post.last_activity_at >= created_at) return;
  // Whoever writes in it has read it.
  const isMine = author_id === ClientStore.getState().me?.id;
  const next = {
    ...post,
    last_activity_at: created_at,
    last_message_id: message_id,
    message_count: post.message_count + 1,
    unread: !isMine && (post.unread || !isChannelInView(server_id, post_id)),
  };
  upsertPost(next, { top: (lists[forum_id] ?? EMPTY_FORUM_LIST).sort === 'activity' });
}

/** After a connection: nobody told of what happened while there was none. Other lists are loaded when they open. */
function catchUp(): void {
  const { currentServerId, lastChannel, knownChannels } = ClientStore.getState();
  const open = lastChannel[currentServerId ?? ''] ?? '';
  const forumId = knownChannels[open]?.forum ?? open;
  const { lists, tags } = forumStore.getState();
  const left = Object.entries(lists).map(([id, list]) => [id, { ...list, loaded: id === forumId }]);
  forumStore.setState({ lists: Object.fromEntries(left), tags: { [forumId]: tags[forumId] }, missing: {} });
  if (lists[forumId]) void loadForum(forumId);
  // Without a list, a post of the forum may show them.
  if (lists[forumId] || tags[forumId]) void loadTags(forumId);
  if (knownChannels[open]?.post) void refreshPost(open);
}
