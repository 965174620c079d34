import { useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { Id } from '../../../domain/records.ts';
import { ClientStore, newestMessageId } from '../../core/store/index.ts';
import { UnreadChannelCard } from './UnreadChannelCard.tsx';

const SHOWN = 25;

/** The unread posts of a forum: those that call the user, then where somebody wrote last. */
export function ForumUnreadGroup({ forumId }: { forumId: Id }) {
  // What becomes unread from now on shows at the next opening, like everything here.
  const [posts] = useState(() => unreadPosts(forumId));
  const ids = ClientStore(useShallow(({ unread }) => posts.filter((id) => unread[id]).slice(0, SHOWN)));
  return ids.map((id) => <UnreadChannelCard key={id} channelId={id} />);
}

function unreadPosts(forumId: Id): Id[] {
  const { unread, mentions, knownChannels } = ClientStore.getState();
  // Nothing is known of those that were new at the start: they come in the right order.
  const newest = (id: Id) => newestMessageId(id) ?? '';
  return Object.keys(unread)
    .filter((id) => knownChannels[id]?.forum === forumId)
    .toSorted((a, b) => (mentions[b] ?? 0) - (mentions[a] ?? 0) || newest(b).localeCompare(newest(a)));
}
