import { useLayoutEffect, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { ForumPost, Id } from '../../../domain/records.ts';
import { communityApi } from '../../core/api/index.ts';
import { registerPostChannels } from '../../core/forums/index.ts';
import { ackChannelNow, ClientStore } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../channels/index.ts';
import { NameWithEmoji } from '../kit/index.ts';
import { InboxRowSkeleton } from './InboxMessageRow.tsx';
import { UnreadChannelCard } from './UnreadChannelCard.tsx';
import { useLoaded } from '../../core/use-loaded.ts';

/** The unread posts of a forum. The server marks only the forum, so its posts are asked for. */
export function ForumUnreadGroup({ forumId }: { forumId: Id }) {
  const posts = useLoaded(() => communityApi.posts(forumId, { sort: 'activity' }));
  if (posts.state === 'loading') return <ForumUnreadSkeleton forumId={forumId} />;
  if (posts.state === 'failed') return <UnreadChannelCard channelId={forumId} />;
  return <Posts forumId={forumId} posts={posts.value.posts} />;
}

function Posts({ forumId, posts }: { forumId: Id; posts: readonly ForumPost[] }) {
  // What becomes unread from now on shows at the next opening, like everything here.
  const [ids] = useState(() => [
    ...new Set([...knownUnreadPosts(forumId), ...posts.filter(({ unread }) => unread).map(({ id }) => id)]),
  ]);

  useLayoutEffect(() => {
    registerPostChannels(posts);
    const server = ClientStore.getState().knownChannels[forumId]?.server_id;
    if (ids.length) {
      const marks = Object.fromEntries(ids.map((id) => [id, true as const]));
      ClientStore.setState(({ unread }) => ({ unread: { ...unread, ...marks } }));
    } else if (server) {
      // They were all read elsewhere.
      ackChannelNow(server, forumId);
    }
  }, [forumId, posts, ids]);

  const unreadIds = ClientStore(useShallow(({ unread }) => ids.filter((id) => unread[id])));
  return unreadIds.map((id) => <UnreadChannelCard key={id} channelId={id} />);
}

function knownUnreadPosts(forumId: Id): Id[] {
  const { unread, knownChannels } = ClientStore.getState();
  return Object.keys(unread).filter((id) => knownChannels[id]?.forum === forumId);
}

function ForumUnreadSkeleton({ forumId }: { forumId: Id }) {
  const name = ClientStore(({ knownChannels }) => knownChannels[forumId]?.name) ?? translate('kanal');
  return (
    <section className="inbox-card" aria-label={name} aria-busy>
      <header>
        <span className="place">
          <ChannelKindIcon kind="forum_post" />
          <span className="name">
            <NameWithEmoji name={name} />
          </span>
        </span>
      </header>
      <InboxRowSkeleton />
    </section>
  );
}
