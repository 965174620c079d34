import type { ForumPost, Id } from '../../../domain/records.ts';
import { ClientStore, type KnownChannel } from '../../core/store/index.ts';

/** Forum posts aren't among a server's channels: who has loaded some makes their names and forums known. */
export function registerPostChannels(posts: readonly ForumPost[]): void {
  const { knownChannels } = ClientStore.getState();
  const changed = posts.filter(({ id, title, forum_id }) => {
    const known = knownChannels[id];
    return known?.name !== title || known.forum !== forum_id;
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
