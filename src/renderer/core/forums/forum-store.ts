/** Forums: their tags, the posts that the page has met, and the lists of them that are being read. */
import type { ForumPost, ForumTag, Id } from '../../../domain/records.ts';
import type { ForumSort } from '../api/index.ts';
import { createStore } from '../create-store.ts';
import { type ById, ClientStore } from '../store/index.ts';
import { emptyOnSignOut } from '../stores/index.ts';
import { registerPostChannels } from './post-channels.ts';

export interface ForumListState {
  /** Posts in the order of the list. */
  ids: Id[];
  hasMore: boolean;
  loading: boolean;
  sort: ForumSort;
  /** Only posts with this tag. */
  tag: Id | null;
  loaded: boolean;
  /** How many of the server's list are here: the next page begins there. */
  offset: number;
  /** Why the last page couldn't be had, as shown. */
  error?: string;
}

interface ForumState {
  /** By forum. */
  tags: ById<ForumTag[]>;
  lists: ById<ForumListState>;
  posts: ById<ForumPost>;
  /** Posts that are no more, or that I may not see. */
  missing: ById<true>;
}

const EMPTY: ForumState = { tags: {}, lists: {}, posts: {}, missing: {} };

export const forumStore = createStore<ForumState>(() => EMPTY);

emptyOnSignOut(() => forumStore.setState(EMPTY, true));

export const EMPTY_FORUM_LIST: ForumListState = {
  ids: [],
  hasMore: false,
  loading: false,
  sort: 'activity',
  tag: null,
  loaded: false,
  offset: 0,
};

export const changeList = (forumId: Id, change: Partial<ForumListState>): void =>
  forumStore.setState(({ lists }) => ({
    lists: { ...lists, [forumId]: { ...(lists[forumId] ?? EMPTY_FORUM_LIST), ...change } },
  }));

interface UpsertOptions {
  /** Something has just happened in it: it stands first. */
  top?: boolean;
}

export function upsertPost(post: ForumPost, { top = false }: UpsertOptions = {}): void {
  const { posts, lists, missing } = forumStore.getState();
  // What was on its way when it was deleted doesn't bring it back.
  if (missing[post.id]) return;
  const list = lists[post.forum_id];
  forumStore.setState({ posts: { ...posts, [post.id]: post } });
  if (list?.loaded) changeList(post.forum_id, placeInList(list, post, top));
  registerPostChannels([post]);
}

/** The list with the post where it belongs, or without it. */
export function placeInList(list: ForumListState, post: ForumPost, top = false): Partial<ForumListState> {
  const { ids, tag, hasMore } = list;
  if (tag && !post.tags.includes(tag)) return withoutPost(list, post.id);
  if (top) return { ids: [post.id, ...ids.filter((id) => id !== post.id)] };
  if (ids.includes(post.id)) return {};
  const { posts } = forumStore.getState();
  const time = sortTime(list.sort, post);
  const place = ids.findIndex((id) => sortTime(list.sort, posts[id]) < time);
  if (place >= 0) return { ids: ids.toSpliced(place, 0, post.id) };
  // It comes with its page.
  return hasMore ? {} : { ids: [...ids, post.id] };
}

const sortTime = (sort: ForumSort, post: ForumPost | undefined): string =>
  (sort === 'created' ? post?.created_at : post?.last_activity_at) ?? '';

/** The posts after it move up, also on the server. */
const withoutPost = ({ ids, offset }: ForumListState, postId: Id): Partial<ForumListState> =>
  ids.includes(postId) ? { ids: ids.filter((id) => id !== postId), offset: Math.max(0, offset - 1) } : {};

/** Whoever has it open is taken to its forum. */
export function removePost({
  id,
  server_id,
  forum_id,
}: Pick<ForumPost, 'id' | 'server_id' | 'forum_id'>): void {
  const { posts, lists, missing } = forumStore.getState();
  const { [id]: _, ...others } = posts;
  forumStore.setState({ posts: others, missing: { ...missing, [id]: true } });
  const list = lists[forum_id];
  if (list) changeList(forum_id, withoutPost(list, id));

  const { lastChannel, selectChannel, removeChannel } = ClientStore.getState();
  if (lastChannel[server_id] === id) selectChannel(server_id, forum_id);
  removeChannel(server_id, id);
}

export function markPostRead(postId: Id): void {
  const post = forumStore.getState().posts[postId];
  if (post?.unread)
    forumStore.setState(({ posts }) => ({ posts: { ...posts, [postId]: { ...post, unread: false } } }));
}

// Posts are also read in the inbox, with their whole server, and on other devices.
ClientStore.subscribe(({ unread }, before) => {
  if (unread === before.unread) return;
  for (const id of Object.keys(before.unread)) if (!unread[id]) markPostRead(id);
});
