import { useEffect } from 'react';
import type { ForumPost, ForumTag, Id } from '../../../domain/records.ts';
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
