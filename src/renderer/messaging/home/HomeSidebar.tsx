/*
 * Draws the sidebar of the home view: a search button on top, a scrolling list of friends, message
 * requests and conversations, and the user's panel below. The pieces pass nothing to one another;
 * they read the client store themselves, and a click changes that store or opens something through
 * the UI store. Until the read states have come, placeholder rows stand where the conversations
 * will be.
 */
import { Plus } from 'lucide-react';
import { useRef, useState } from 'react';
import { ClientStore, valuesOf } from '../../core/store/index.ts';
import { openDialog, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { SIDEBAR_WIDTH_CSS, SidebarResizeSlot, UserPanel } from '../../shell/channels/index.ts';
import { Button, IconButton, MentionBadge, Skeleton, useOneTabStop, Users } from '../../shell/kit/index.ts';
import { DmList } from './DmList.tsx';
import './home.css';
import { MessageRequestsSection } from './MessageRequestsSection.tsx';
import { NewDmPicker } from './NewDmPicker.tsx';

/** The list beside the rail while no server is open: friends, and the conversations with them. */
export function HomeSidebar() {
  // Selecting a boolean instead of the array means that going from one server to two doesn't draw
  // the sidebar again.
  const hasServer = ClientStore(({ servers }) => servers.length > 0);
  // Tells "not known yet" from "no conversations", so an empty list isn't shown while the data is
  // still on its way.
  const isLoaded = ClientStore(({ readStatesLoaded }) => readStatesLoaded);
  const list = useRef<HTMLDivElement>(null);
  // The ref sits on the scrolling part, so the search button above and the user panel below stay
  // outside what the hook handles.
  useOneTabStop(list);
  return (
    <aside aria-label={translate('Ana sayfa')} className="sidebar" style={{ width: SIDEBAR_WIDTH_CSS }}>
      <FindButton />
      <div ref={list} className="side-scroll">
        <FriendsEntry />
        <MessageRequestsSection />
        <DmListHeading />
        {isLoaded ? <DmList /> : <LoadingRows />}
        {!hasServer && <NoServerCard />}
      </div>
      <UserPanel />
      <SidebarResizeSlot label={translate('Sohbet listesinin genişliği')} />
    </aside>
  );
}

/**
 * The key shown is just a hint; the click opens the switcher by itself. Without window.korva the
 * platform is undefined, which gives "Ctrl K".
 */
const FindButton = () => (
  <button type="button" className="find-talk" onClick={() => uiStore.getState().toggleSwitcher(true)}>
    <span className="truncate">{translate('Sohbet bul ya da başlat')}</span>
    <small>{window.korva?.platform === 'darwin' ? '⌘K' : 'Ctrl K'}</small>
  </button>
);

function FriendsEntry() {
  const isOpen = ClientStore(({ homeView }) => homeView === null);
  // Hands out a number, because a filtered array would be a new object on each run and look like a
  // change. Two incoming requests and one friend give 2; at 0 the badge is left out.
  const requests = ClientStore(
    ({ friends }) => valuesOf(friends).filter(({ status }) => status === 'incoming').length,
  );
  return (
    <div className="talk place">
      <button
        type="button"
        aria-current={isOpen ? 'page' : undefined}
        className="side-row"
        onClick={() => ClientStore.getState().showFriends()}
      >
        <Users size={18} aria-hidden />
        <span className="truncate">{translate('Arkadaşlar')}</span>
        {requests > 0 && (
          <span className="end">
            <MentionBadge
              count={requests}
              label={translate('{n} gelen arkadaşlık isteği', { n: requests })}
            />
          </span>
        )}
      </button>
    </div>
  );
}

/**
 * The picker gets no group here, so the chosen friends get a new conversation. It stays in the
 * tree while closed and is told through its open prop.
 */
function DmListHeading() {
  const [isPicking, setPicking] = useState(false);
  return (
    <div className="talk-heading">
      <h2>{translate('Özel mesajlar')}</h2>
      <IconButton label={translate('Özel mesaj başlat')} onClick={() => setPicking(true)}>
        <Plus size={16} aria-hidden />
      </IconButton>
      <NewDmPicker open={isPicking} onClose={() => setPicking(false)} />
    </div>
  );
}

/**
 * The widths also serve as React keys, so they have to differ from one another.
 */
const LoadingRows = () => (
  <div role="status" aria-label={translate('Yükleniyor…')}>
    {[60, 45, 70].map((width) => (
      <div key={width} className="flex h-11 items-center gap-3 px-2">
        <Skeleton className="size-8 rounded-full" />
        <Skeleton className="h-4" style={{ width: `${width}%` }} />
      </div>
    ))}
  </div>
);

const NoServerCard = () => (
  <section className="no-server">
    <strong>{translate('Henüz bir sunucun yok')}</strong>
    <p>{translate('Arkadaşlarınla konuşmak için bir sunucu kur ya da davet bağlantısıyla katıl.')}</p>
    <Button size="sm" onClick={() => openDialog({ kind: 'server' })}>
      {translate('Sunucu kur ya da katıl')}
    </Button>
  </section>
);
