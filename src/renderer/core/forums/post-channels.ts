/** A forum post is a channel of its own, but isn't among its server's channels. */
import type { Channel, ForumPost } from '../../../domain/records.ts';
import { ClientStore, rememberChannel } from '../store/index.ts';

/** Who has loaded some posts makes their names and forums known. */
export function registerPostChannels(posts: readonly ForumPost[]): void {
  const { knownChannels: before } = ClientStore.getState();
  const knownChannels = posts.reduce(
    (known, { id, server_id, forum_id, title }) =>
      rememberChannel(known, id, { server_id, name: title, post: true, forum: forum_id }),
    before,
  );
  if (knownChannels !== before) ClientStore.setState({ knownChannels });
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
