/** Asking the server for posts and tags. */
import type { ForumPost, ForumTag, Id } from '../../../domain/records.ts';
import { ApiError, apiErrorText, communityApi, type ForumSort } from '../api/index.ts';
import { ClientStore } from '../store/index.ts';
import { emptyOnSignOut } from '../stores/index.ts';
import { sameSet } from '../store/indexes.ts';
import { translate } from '../translate.ts';
import {
  changeList,
  type ForumListState,
  forumStore,
  EMPTY_FORUM_LIST,
  placeInList,
  removePost,
  upsertPost,
} from './forum-store.ts';
import { registerPostChannels } from './post-channels.ts';

/** The latest load of each forum's first page: what belongs to an earlier one is dropped. */
const loads = new Map<Id, number>();
let lastLoad = 0;
/** Posts that are being looked up. */
const forumPostProbes = new Map<Id, Promise<void>>();

emptyOnSignOut(() => {
  loads.clear();
  forumPostProbes.clear();
});

const listOf = (forumId: Id): ForumListState => forumStore.getState().lists[forumId] ?? EMPTY_FORUM_LIST;

/** The first page. What isn't given stays as it was; the tag null shows all posts. */
export async function loadForum(
  forumId: Id,
  { sort, tag }: { sort?: ForumSort; tag?: Id | null } = {},
): Promise<void> {
  const before = listOf(forumId);
  const order = { sort: sort ?? before.sort, tag: tag === undefined ? before.tag : tag };
  const isSameOrder = order.sort === before.sort && order.tag === before.tag;
  changeList(forumId, { ...order, loading: true, error: undefined });
  const load = ++lastLoad;
  const answer = await askForPage(forumId, order, 0, load);
  if (!answer) {
    // What is left of the old choice isn't what was asked for.
    if (!isSameOrder && loads.get(forumId) === load)
      changeList(forumId, { ids: [], hasMore: false, loaded: false, offset: 0 });
    return;
  }

  const received = takePosts(answer.posts);
  const { ids, hasMore, offset } = listOf(forumId);
  // Who comes back to a list that is still the same finds all the pages they had read.
  const isSame =
    before.loaded && isSameOrder && sameSet(new Set(received), new Set(ids.slice(0, received.length)));
  const pages = isSame
    ? { ids: [...received, ...ids.slice(received.length)], hasMore, offset }
    : { ids: received, hasMore: answer.has_more, offset: received.length };
  changeList(forumId, { ...pages, loading: false, loaded: true });

  // The answer may lack what came while it was on its way.
  const { posts } = forumStore.getState();
  for (const id of ids) {
    const post = before.ids.includes(id) ? undefined : posts[id];
    if (post) changeList(forumId, placeInList(listOf(forumId), post));
  }
}

/** When it couldn't be had: its tags may have been lost with it. */
export function retryForum(forumId: Id): Promise<void> {
  if (!forumStore.getState().tags[forumId]) void loadTags(forumId);
  return loadForum(forumId);
}

export async function loadMore(forumId: Id): Promise<void> {
  const { hasMore, loading, offset, sort, tag } = listOf(forumId);
  if (loading || !hasMore) return;
  changeList(forumId, { loading: true, error: undefined });
  const answer = await askForPage(forumId, { sort, tag }, offset, loads.get(forumId));
  if (!answer) return;
  const received = takePosts(answer.posts);
  const list = listOf(forumId);
  changeList(forumId, {
    ids: [...new Set([...list.ids, ...received])],
    hasMore: answer.has_more,
    offset: list.offset + answer.posts.length,
    loading: false,
  });
}

/** Nothing when it can't be had, which the list then tells, or when the forum has been loaded anew meanwhile. */
async function askForPage(
  forumId: Id,
  order: Pick<ForumListState, 'sort' | 'tag'>,
  offset: number,
  load = 0,
): Promise<{ posts: ForumPost[]; has_more: boolean } | undefined> {
  loads.set(forumId, load);
  const isCurrent = () => loads.get(forumId) === load;
  const { missing } = forumStore.getState();
  try {
    const { posts, has_more } = await communityApi.posts(forumId, { ...order, offset });
    if (!isCurrent()) return undefined;
    // Deleted while the answer was on its way. What was missing before is there again.
    const isGone = ({ id }: ForumPost) => forumStore.getState().missing[id] && !missing[id];
    return { posts: posts.filter((post) => !isGone(post)), has_more };
  } catch (error) {
    const text = apiErrorText(error, translate('Gönderiler yüklenemedi.'));
    if (isCurrent()) changeList(forumId, { loading: false, error: text });
    return undefined;
  }
}

/** Keeps posts that have come. Returns their ids. */
function takePosts(received: readonly ForumPost[]): Id[] {
  const { posts, missing } = forumStore.getState();
  const entries = received.map((post) => [post.id, post]);
  const ids = received.map(({ id }) => id);
  forumStore.setState({
    posts: { ...posts, ...Object.fromEntries(entries) },
    missing: Object.fromEntries(Object.entries(missing).filter(([id]) => !ids.includes(id))),
  });
  registerPostChannels(received);
  return ids;
}

export const setTags = (forumId: Id, tags: ForumTag[]): void => {
  forumStore.setState((state) => ({ tags: { ...state.tags, [forumId]: tags } }));
  const { tag } = listOf(forumId);
  // Nobody could take back a filter that isn't shown.
  if (tag && !tags.some(({ id }) => id === tag)) void loadForum(forumId, { tag: null });
};

/** Without them a forum just has no filter. */
export const loadTags = (forumId: Id): Promise<void> =>
  communityApi.tags(forumId).then(
    (tags) => setTags(forumId, tags),
    () => {},
  );

/** Looks up a post that isn't known yet. */
export function probePost(postId: Id): Promise<void> {
  const { posts, missing } = forumStore.getState();
  if (posts[postId] || missing[postId]) return Promise.resolve();
  const running = forumPostProbes.get(postId);
  if (running) return running;
  const probe = refreshPost(postId).finally(() => forumPostProbes.delete(postId));
  forumPostProbes.set(postId, probe);
  return probe;
}

/** To be waited for before somebody is led to a channel: it may be a post that nobody has looked at here. */
export async function findPost(channelId: Id): Promise<void> {
  const { dms, knownChannels } = ClientStore.getState();
  if (!dms[channelId] && !knownChannels[channelId]) await probePost(channelId);
}

/** A post that is refused is gone; without an answer nothing is known. */
export async function refreshPost(postId: Id): Promise<void> {
  try {
    upsertPost(await communityApi.post(postId));
  } catch (error) {
    if (!(error instanceof ApiError) || (error.status !== 403 && error.status !== 404)) return;
    const known = ClientStore.getState().knownChannels[postId];
    if (known?.forum) removePost({ id: postId, server_id: known.server_id, forum_id: known.forum });
    else forumStore.setState(({ missing }) => ({ missing: { ...missing, [postId]: true } }));
  }
}
