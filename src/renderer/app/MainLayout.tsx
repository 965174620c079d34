import { type ReactNode, useEffect, useMemo } from 'react';
import type { Server } from '../../domain/records.ts';
import { isBuilt } from '../core/is-built.ts';
import { lazyWithRetry } from '../core/lazy.ts';
import { ClientStore, MEMBERS_VIEW } from '../core/store/index.ts';
import { uiStore } from '../core/stores/index.ts';
import { TextChannelView } from '../messaging/index.ts';
import { ChannelList } from '../shell/channels/index.ts';
import { NavDrawer, navDrawerStore, swipeHandlers } from '../shell/layout/index.ts';
import { MemberListPanel } from '../shell/members/index.ts';
import { ServerRail } from '../shell/rail/index.ts';
import { EmailPrompt, MicIssueBanner } from '../shell/titlebar/index.ts';
import './main-layout.css';
import {
  ChannelLoading,
  ForumPlaceholder,
  NoServer,
  NoTextChannel,
  ServerLoadError,
} from './placeholders.tsx';

const MemberDirectoryPage = lazyWithRetry(
  async () => (await import('../shell/members/MemberDirectoryPage.tsx')).MemberDirectoryPage,
  { soon: true },
);

/** The signed-in window: servers and channels on the left, what is open beside them. */
export function MainLayout() {
  const server = ClientStore(({ servers, currentServerId }) => servers.find((s) => s.id === currentServerId));
  const firstServer = ClientStore(({ servers }) => servers[0]?.id);
  useEffect(() => {
    // Without a home view there is nowhere else to be.
    if (!isBuilt.home && !server && firstServer) void ClientStore.getState().selectServer(firstServer);
  }, [server, firstServer]);
  const swipe = useMemo(() => swipeHandlers('right', () => navDrawerStore.getState().setOpen(true)), []);
  return (
    <>
      <MicIssueBanner />
      <EmailPrompt />
      <div className="flex min-h-0 flex-1" {...swipe}>
        <NavDrawer>
          <ServerRail />
          {server && <ChannelList key={server.id} server={server} />}
        </NavDrawer>
        <div className="desk">
          {server ? (
            <ServerMain key={server.id} server={server} />
          ) : (
            <Sheet>
              <NoServer />
            </Sheet>
          )}
        </div>
      </div>
    </>
  );
}

const Sheet = ({ children }: { children: ReactNode }) => <main className="main-sheet">{children}</main>;

/** What is open in a server, and the people beside it. */
function ServerMain({ server }: { server: Server }) {
  const channels = ClientStore((state) => state.details[server.id]?.channels);
  const error = ClientStore((state) => state.serverErrors[server.id]);
  const last = ClientStore((state) => state.lastChannel[server.id]);
  const showMembers = uiStore((state) => state.showMembers);

  if (last === MEMBERS_VIEW && (channels || !error)) {
    return (
      <Sheet>
        <MemberDirectoryPage server={server} />
      </Sheet>
    );
  }
  const channel = channels?.find(({ id }) => id === last) ?? channels?.find(({ kind }) => kind === 'text');
  return (
    <>
      <Sheet>
        {channel?.kind === 'forum' ? (
          <ForumPlaceholder channel={channel} />
        ) : channel ? (
          <TextChannelView key={channel.id} channel={channel} />
        ) : channels ? (
          <NoTextChannel hasVoice={channels.some(({ kind }) => kind === 'voice')} />
        ) : error ? (
          <ServerLoadError serverId={server.id} message={error} />
        ) : (
          <ChannelLoading />
        )}
      </Sheet>
      {showMembers && channel && <MemberListPanel server={server} />}
    </>
  );
}
