import { useEffect } from 'react';
import type { ForumPost, ForumTag, Id } from '../../../domain/records.ts';
import { ClientStore, type KnownChannel } from '../store/index.ts';
import { forumStore } from './forum-store.ts';
import { loadTags, probePost } from './load-forum.ts';

const NO_TAGS: ForumTag[] = [];

/** None until they have come; asks for them. */
export function useForumTags(forumId: Id): ForumTag[] {
  const tags = forumStore((state) => state.tags[forumId]);
  const isMissing = !tags;
  useEffect(() => {
    if (isMissing) void loadTags(forumId);
  }, [forumId, isMissing]);
  return tags ?? NO_TAGS;
}

/** Nothing until it has come; asks for it. */
export function useForumPost(postId: Id | undefined): ForumPost | undefined {
  const post = forumStore((state) => (postId ? state.posts[postId] : undefined));
  const isMissing = !post;
  useEffect(() => {
    if (postId && isMissing) void probePost(postId);
  }, [postId, isMissing]);
  return post;
}

/** What is known of a channel. If it may be a post that nobody has looked at here, that is asked for. */
export function useKnownChannel(channelId: Id): KnownChannel | undefined {
  const known = ClientStore(({ knownChannels }) => knownChannels[channelId]);
  const isConversation = ClientStore(({ dms }) => dms[channelId] !== undefined);
  useForumPost(known || isConversation ? undefined : channelId);
  return known;
}
