import { Tabs } from '@base-ui/react/tabs';
import { CheckCheck, Inbox, X } from 'lucide-react';
import { use, useMemo, useState } from 'react';
import type { Id } from '../../../domain/records.ts';
import { ClientStore, markAllRead } from '../../core/store/index.ts';
import { readLocalText, writeLocalText } from '../../core/stores/local-data.ts';
import { translate } from '../../core/translate.ts';
import { EmptyState, IconButton, useNarrowLayout } from '../kit/index.ts';
import { ServerPicture } from '../rail/index.ts';
import { ForumUnreadGroup } from './ForumUnreadGroup.tsx';
import { FriendRequestsButton } from './FriendRequestsButton.tsx';
import { CloseInbox } from './go-to.ts';
import { MentionsTab } from './MentionsTab.tsx';
import { listReminders, listSaved } from './saved-lists.ts';
import { dueReminders, savedStore } from './saved-store.ts';
import { SavedTab } from './SavedTab.tsx';
import { UnreadChannelCard } from './UnreadChannelCard.tsx';
import { useInboxUnreadChannels } from './unread-channels.ts';

const TABS = ['unread', 'mentions', 'saved', 'reminders'] as const;
type Tab = (typeof TABS)[number];

const TAB_KEY = 'korva.inbox.tab';
const PANEL_ID = 'inbox-panel';

/** The title, the tabs, and the list of the chosen one, which is made anew each time. */
export function InboxTabs() {
  const [tab, setTab] = useState(firstTab);
  const unread = useInboxUnreadChannels();
  // There it covers the button that opened it.
  const isNarrow = useNarrowLayout();
  const close = use(CloseInbox);
  const saved = savedStore((state) => state.saved);
  const lists = useMemo(() => {
    const entries = Object.values(saved);
    return { saved: listSaved(entries), reminders: listReminders(entries) };
  }, [saved]);

  const choose = (next: Tab) => {
    setTab(next);
    writeLocalText(TAB_KEY, next);
  };

  return (
    <>
      <div className="head">
        <Inbox size={20} aria-hidden />
        <h2>{translate('Gelen kutusu')}</h2>
        <FriendRequestsButton />
        {tab === 'unread' && unread.length > 0 && (
          <IconButton
            label={translate('Tümünü okundu say')}
            tooltipSide="bottom"
            onClick={() => void markAllRead(unread)}
          >
            <CheckCheck size={18} aria-hidden />
          </IconButton>
        )}
        {isNarrow && (
          <IconButton label={translate('Kapat')} tooltipSide="bottom" onClick={close}>
            <X size={18} aria-hidden />
          </IconButton>
        )}
      </div>
      <Tabs.Root value={tab} onValueChange={choose} className="contents">
        <Tabs.List activateOnFocus aria-label={translate('Gelen kutusu')} className="kit-tabs">
          <InboxTab tab="unread" label={translate('Okunmamışlar')} count={unread.length} />
          <InboxTab tab="mentions" label={translate('Bahsedilmeler')} />
          <InboxTab tab="saved" label={translate('İşaretler')} count={lists.saved.length} />
          <InboxTab
            tab="reminders"
            label={translate('Hatırlatmalar')}
            count={lists.reminders.length}
            isDue={dueReminders(saved).length > 0}
          />
        </Tabs.List>
        <Tabs.Panel key={tab} value={tab} id={PANEL_ID} className="panel">
          {tab === 'unread' ? (
            <UnreadChannelList ids={unread} />
          ) : tab === 'mentions' ? (
            <MentionsTab />
          ) : (
            <SavedTab tab={tab} list={lists[tab]} />
          )}
        </Tabs.Panel>
      </Tabs.Root>
    </>
  );
}

/** What has come due is shown first, without forgetting where the user likes to begin. */
function firstTab(): Tab {
  if (dueReminders(savedStore.getState().saved).length) return 'reminders';
  const stored = readLocalText(TAB_KEY);
  return TABS.find((tab) => tab === stored) ?? 'unread';
}

interface InboxTabProps {
  tab: Tab;
  label: string;
  count?: number;
  isDue?: boolean;
}

const InboxTab = ({ tab, label, count = 0, isDue }: InboxTabProps) => (
  <Tabs.Tab value={tab} id={`inbox-tab-${tab}`} aria-controls={PANEL_ID}>
    {label}
    {isDue ? (
      <i role="img" aria-label={translate('Zamanı geldi')} className="due" />
    ) : (
      count > 0 && <span className="count">{count > 99 ? '99+' : count}</span>
    )}
  </Tabs.Tab>
);

function UnreadChannelList({ ids }: { ids: readonly string[] }) {
  const known = ClientStore((state) => state.knownChannels);
  if (!ids.length) {
    return (
      <EmptyState icon={<CheckCheck size={32} aria-hidden />} title={translate('Hepsini okudun')}>
        {translate(
          'Yeni mesaj gelen kanallar burada toplanır; her birini buradan okuyup okundu sayabilirsin.',
        )}
      </EmptyState>
    );
  }
  const servers = new Set(ids.map((id) => known[id]?.server_id));
  return Array.from(servers, (serverId) => (
    <section key={serverId} className="inbox-server">
      <ServerHeading serverId={serverId} />
      {ids
        .filter((id) => known[id]?.server_id === serverId)
        .map((id) =>
          known[id]?.isForum ? (
            <ForumUnreadGroup key={id} forumId={id} />
          ) : (
            <UnreadChannelCard key={id} channelId={id} />
          ),
        )}
    </section>
  ));
}

function ServerHeading({ serverId }: { serverId?: Id }) {
  const server = ClientStore(({ servers }) => servers.find(({ id }) => id === serverId));
  return server ? (
    <h3>
      <ServerPicture server={server} short />
      <span className="truncate">{server.name}</span>
    </h3>
  ) : null;
}
