/*
 * Draws the signed-in window from store state: the current server, or home without one, decides
 * both the sidebar and the main area. ServerMain looks up the server's last opened id among its
 * channels, then tries it as a forum post, and otherwise falls back to the first text channel. The
 * same values decide whether search results, the member list or nothing stands beside it. The keys
 * on server, channel and post make React mount a new view when the id changes, so local state
 * doesn't carry over.
 */
import { useMemo } from 'react';
import type { Server } from '../../domain/records.ts';
import { forumStore, useForumPost } from '../core/forums/index.ts';
import { lazyWithRetry } from '../core/lazy.ts';
import { ClientStore, MEMBERS_VIEW } from '../core/store/index.ts';
import { uiStore } from '../core/stores/index.ts';
import {
  ForumPostView,
  ForumView,
  HomeMain,
  HomeSidebar,
  SearchResultsPanel,
  TextChannelView,
  useOpenSearch,
} from '../messaging/index.ts';
import { ChannelList } from '../shell/channels/index.ts';
import { MainSheet, NavDrawer, navDrawerStore, swipeHandlers } from '../shell/layout/index.ts';
import { MemberListPanel } from '../shell/members/index.ts';
import { ServerRail } from '../shell/rail/index.ts';
import { EmailPrompt, MicIssueBanner } from '../shell/titlebar/index.ts';
import { VoiceChannelView } from '../voice/index.ts';
import './main-layout.css';
import { ChannelLoading, NoTextChannel, ServerLoadError } from './placeholders.tsx';

const MemberDirectoryPage = lazyWithRetry(
  async () => (await import('../shell/members/MemberDirectoryPage.tsx')).MemberDirectoryPage,
  { soon: true },
);

/** The signed-in window: servers and channels on the left, what is open beside them. */
export function MainLayout() {
  // An id that matches none of the servers gives undefined, which leads to the home views.
  const server = ClientStore(({ servers, currentServerId }) => servers.find((s) => s.id === currentServerId));
  // The handlers are made once and kept between renders; the drawer's store is read only when a
  // swipe calls back.
  const swipe = useMemo(() => swipeHandlers('right', () => navDrawerStore.getState().setOpen(true)), []);
  return (
    <>
      <MicIssueBanner />
      <EmailPrompt />
      <div className="flex min-h-0 flex-1" {...swipe}>
        <NavDrawer>
          <ServerRail />
          {server ? <ChannelList key={server.id} server={server} /> : <HomeSidebar />}
        </NavDrawer>
        <div className="desk">{server ? <ServerMain key={server.id} server={server} /> : <HomeMain />}</div>
      </div>
    </>
  );
}

/** What is open in a server, and the people beside it. */
function ServerMain({ server }: { server: Server }) {
  const channels = ClientStore((state) => state.details[server.id]?.channels);
  const error = ClientStore((state) => state.serverErrors[server.id]);
  const last = ClientStore((state) => state.lastChannel[server.id]);
  // Undefined in two cases that are told apart below by `channels`: the list hasn't come yet, or
  // the id isn't in it.
  const chosen = channels?.find(({ id }) => id === last);
  // Ends the wait for a post that can't be had. With `last` 'p1' outside the channels, `postId` is
  // 'p1' and the view keeps loading; once `missing.p1` is set, `postId` is undefined and the first
  // text channel opens.
  const isGone = forumStore(({ missing }) => Boolean(last && missing[last]));
  // Posts aren't among the server's channels: it may be one.
  const postId = channels && !chosen && !isGone && last !== MEMBERS_VIEW ? last : undefined;
  // Called even without an id, and before the early return below, because React needs the same
  // hooks in the same order at every render.
  const post = useForumPost(postId);
  const search = useOpenSearch({ kind: 'server', id: server.id });
  const showMembers = uiStore((state) => state.showMembers);
  const isVoiceChatOpen = ClientStore(({ voiceChatOpen }) => voiceChatOpen);
  // Needed while `channels` is still undefined: `knownChannels` can already tell that a voice
  // channel is coming, which gets no member list.
  const isLastVoice = ClientStore(({ knownChannels }) => Boolean(last && knownChannels[last]?.voice));

  // The directory may open before the channels are there. If they failed to load, this is passed
  // over and the error is shown instead.
  if (last === MEMBERS_VIEW && (channels || !error)) {
    return (
      <MainSheet>
        <MemberDirectoryPage server={server} />
      </MainSheet>
    );
  }
  // No fallback while a post is being looked for, or the first text channel would show until the
  // post arrives.
  const channel = chosen ?? (postId ? undefined : channels?.find(({ kind }) => kind === 'text'));
  // While all is loading the members keep their place, so that the conversation doesn't move when it comes.
  const isLoading = !channels && !error;
  // Used as a condition only, since it may be undefined: a text or forum channel or a post gives
  // true, a voice channel false, and neither channel nor post undefined.
  const hasPanel = isLoading ? !isLastVoice : (channel ?? post) && channel?.kind !== 'voice';
  // What was found may stand in the chat of a voice channel: the other results stay beside it.
  const hasResults = hasPanel || (channel && isVoiceChatOpen);
  // The order of the cases counts. A channel that was found wins over a recorded error; the error
  // shows only when the channels are absent or a post is still awaited.
  return (
    <>
      <MainSheet>
        {channel?.kind === 'voice' ? (
          <VoiceChannelView key={channel.id} channel={channel} />
        ) : channel?.kind === 'forum' ? (
          <ForumView key={channel.id} channel={channel} />
        ) : channel ? (
          <TextChannelView key={channel.id} channel={channel} />
        ) : channels && post ? (
          <ForumPostView key={post.id} post={post} />
        ) : channels && !postId ? (
          <NoTextChannel hasVoice={channels.some(({ kind }) => kind === 'voice')} />
        ) : error ? (
          <ServerLoadError serverId={server.id} message={error} />
        ) : (
          <ChannelLoading />
        )}
      </MainSheet>
      {hasResults && search ? (
        <SearchResultsPanel request={search} />
      ) : (
        hasPanel && showMembers && <MemberListPanel server={server} />
      )}
    </>
  );
}
