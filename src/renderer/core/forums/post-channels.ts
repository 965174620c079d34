/** A forum post is a channel of its own, but isn't among its server's channels. */
import type { Channel, ForumPost, Id } from '../../../domain/records.ts';
import { ClientStore, type KnownChannel } from '../store/index.ts';

/** Who has loaded some posts makes their names and forums known. */
export function registerPostChannels(posts: readonly ForumPost[]): void {
  const { knownChannels } = ClientStore.getState();
  const changed = posts.filter(({ id, server_id, title, forum_id }) => {
    const known = knownChannels[id];
    return known?.name !== title || known.forum !== forum_id || known.server_id !== server_id;
  });
  if (!changed.length) return;
  const entries = changed.map(({ id, server_id, forum_id, title }): [Id, KnownChannel] => [
    id,
    { server_id, name: title, post: true, forum: forum_id },
  ]);
  ClientStore.setState((state) => ({
    knownChannels: { ...state.knownChannels, ...Object.fromEntries(entries) },
  }));
}

/** The post as a message list and a composer take it: rights and slow mode are those of its forum. */
export const postAsChannel = (post: ForumPost, forum: Channel | undefined): Channel => ({
  id: post.id,
  server_id: post.server_id,
  name: post.title,
  kind: 'forum_post',
  topic: null,
  position: 0,
  category_id: null,
  parent_id: post.forum_id,
  overwrites: forum?.overwrites ?? [],
  slowmode: forum?.slowmode ?? 0,
  last_message_id: post.last_message_id,
});
