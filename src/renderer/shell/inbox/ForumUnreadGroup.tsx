import { useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { Id } from '../../../domain/records.ts';
import { ClientStore } from '../../core/store/index.ts';
import { UnreadChannelCard } from './UnreadChannelCard.tsx';

const SHOWN = 25;

/** The unread posts of a forum, those that call the user first. */
export function ForumUnreadGroup({ forumId }: { forumId: Id }) {
  // What becomes unread from now on shows at the next opening, like everything here.
  const [posts] = useState(() => unreadPosts(forumId));
  const ids = ClientStore(useShallow(({ unread }) => posts.filter((id) => unread[id]).slice(0, SHOWN)));
  return ids.map((id) => <UnreadChannelCard key={id} channelId={id} />);
}

function unreadPosts(forumId: Id): Id[] {
  const { unread, mentions, knownChannels } = ClientStore.getState();
  return Object.keys(unread)
    .filter((id) => knownChannels[id]?.forum === forumId)
    .toSorted((a, b) => (mentions[b] ?? 0) - (mentions[a] ?? 0));
}
