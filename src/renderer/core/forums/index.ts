/** Forums and their posts. */
export { setupForums } from './forum-frames.ts';
export {
  type ForumListState,
  forumStore,
  markPostRead,
  EMPTY_FORUM_LIST,
  removePost,
  upsertPost,
} from './forum-store.ts';
export { findPost, loadForum, loadMore, probePost, retryForum, setTags } from './load-forum.ts';
export { postAsChannel } from './post-channels.ts';
export { useForumPost, useForumTags, useKnownChannel } from './views.ts';
