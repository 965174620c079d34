/*
 * Draws the page of all members of one server: a head with counts, three tabs, a search field and
 * a table. The page reads the members from the store and holds the tab and the typed text; the
 * table gets them with a delayed copy of the text. There the members are sorted by name, searched,
 * cut down to the tab and split so that those online come first. The result goes to `VirtualRows`,
 * which draws the rows near the view. Until the server's details are in the store, placeholders
 * stand in the panel.
 */
import { Tabs } from '@base-ui/react/tabs';
import { SearchX } from 'lucide-react';
import { useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import type { Id, Member, Role, Server } from '../../../domain/records.ts';
import { useSorted } from '../../core/sorted.ts';
import { ClientStore, compareByDisplayName, useOnlineUserIds, valuesOf } from '../../core/store/index.ts';
import type { OnlineIds } from '../../core/store/who-is-online.ts';
import { translate } from '../../core/translate.ts';
import { EmptyState, SearchInput, Skeleton, Users } from '../kit/index.ts';
import { NavButton } from '../layout/index.ts';
import { findMembers } from './find-members.ts';
import './members.css';
import { MemberDirectoryRow } from './MemberDirectoryRow.tsx';
import { useDebouncedValue } from './use-debounced-value.ts';
import { VirtualRows } from './VirtualRows.tsx';

type Tab = 'all' | 'online' | 'voice';

const TABS: readonly { id: Tab; label: string }[] = [
  { id: 'all', label: translate('Tümü') },
  { id: 'online', label: translate('Çevrimiçi') },
  { id: 'voice', label: translate('Seste') },
];
/**
 * Shared empty lists, as a selector that made a new one at each call would never return the same
 * value twice, and the store would take that for a change.
 */
const NOBODY: Member[] = [];
const NO_ROLES: Role[] = [];
const NOBODY_IN_VOICE: Id[] = [];
/**
 * Only a first estimate: the rows are `measured`, so a taller one gets its real height once drawn.
 */
const ROW_HEIGHT = 56;
const SEARCH_DELAY_MS = 150;

/** Everybody in a server, with what they do and since when they are here. */
export function MemberDirectoryPage({ server }: { server: Server }) {
  // Asked apart from the members, because the empty fallback below looks like a server without
  // members.
  const isLoaded = ClientStore((state) => Boolean(state.details[server.id]));
  const members = ClientStore((state) => state.details[server.id]?.members ?? NOBODY);
  const online = useOnlineUserIds(members);
  const [tab, setTab] = useState<Tab>('all');
  const [text, setText] = useState('');
  // The field follows `text` at once, the table this value. Blank text skips the wait, so clearing
  // the field brings everybody back immediately.
  const query = useDebouncedValue(text, SEARCH_DELAY_MS, isBlank);

  // There is one panel, keyed by the tab: another tab mounts a new table, so its scroll place and
  // keyboard stop start afresh.
  return (
    <Tabs.Root
      value={tab}
      onValueChange={setTab}
      render={<section aria-label={translate('Üyeler')} className="members-page" />}
    >
      <header>
        <NavButton />
        <span className="glyph">
          <Users size={20} aria-hidden />
        </span>
        <h1>{translate('Üyeler')}</h1>
        {isLoaded && (
          <p>
            {translate('{n} üye', { n: members.length })} · {translate('{n} çevrimiçi', { n: online.size })}
          </p>
        )}
      </header>
      <div className="tools">
        <Tabs.List activateOnFocus aria-label={translate('Üyeleri süz')} className="kit-tabs">
          {TABS.map(({ id, label }) => (
            <Tabs.Tab key={id} value={id}>
              {label}
            </Tabs.Tab>
          ))}
        </Tabs.List>
        <SearchInput
          size="sm"
          value={text}
          onChange={setText}
          label={translate('Üyelerde ara')}
          placeholder={translate('Ad ya da rol ara')}
        />
      </div>
      <Tabs.Panel key={tab} value={tab} className="panel">
        {isLoaded ? (
          <MemberTable server={server} members={members} online={online} tab={tab} query={query} />
        ) : (
          <LoadingRows />
        )}
      </Tabs.Panel>
    </Tabs.Root>
  );
}

const isBlank = (text: string): boolean => !text.trim();

interface TableProps {
  server: Server;
  members: Member[];
  online: OnlineIds;
  tab: Tab;
  /**
   * The delayed words, which may lag behind the field.
   */
  query: string;
}

function MemberTable({ server, members, online, tab, query }: TableProps) {
  const roles = ClientStore((state) => state.details[server.id]?.roles ?? NO_ROLES);
  // Only this tab has to know who is in voice: elsewhere each row looks for itself.
  const inVoice = ClientStore(
    useShallow(({ voiceStates }) =>
      tab === 'voice'
        ? valuesOf(voiceStates)
            .filter(({ server_id }) => server_id === server.id)
            .map(({ user_id }) => user_id)
        : NOBODY_IN_VOICE,
    ),
  );
  const byName = useSorted(members, compareByDisplayName);
  // Sorting comes first and the later steps keep its order, so new words or another tab need no
  // new sort. With Ece and Mira online and Ali offline the order is Ece, Mira, Ali.
  const shown = useMemo(() => {
    // `useShallow` keeps the former `inVoice` array while its ids are the same, so other voice
    // news doesn't run this memo again.
    const present = new Set(inVoice);
    const inTab = { all: () => true, online: (id: Id) => online.has(id), voice: (id: Id) => present.has(id) };
    const found = findMembers(byName, roles, query).filter(({ user }) => inTab[tab](user.id));
    const isOnline = ({ user }: Member) => online.has(user.id);
    return [...found.filter(isOnline), ...found.filter((member) => !isOnline(member))];
  }, [byName, roles, query, tab, online, inVoice]);

  // The delayed query decides, so the text about the search can't appear before its result.
  if (!shown.length) return <NobodyFound tab={tab} isSearch={!isBlank(query)} />;
  return (
    <>
      <div className="columns" aria-hidden>
        <span>{translate('Üye')}</span>
        <span>{translate('Şu an')}</span>
        <span>{translate('Roller')}</span>
        <span>{translate('Katıldı')}</span>
      </div>
      <VirtualRows items={shown} keyOf={userIdOf} isStop={() => true} heightOf={() => ROW_HEIGHT} measured>
        {(member) => (
          <MemberDirectoryRow
            member={member}
            roles={roles}
            serverId={server.id}
            isOwner={member.user.id === server.owner_id}
          />
        )}
      </VirtualRows>
    </>
  );
}

/**
 * Outside the component, so that each render hands over the same function.
 */
const userIdOf = ({ user }: Member): Id => user.id;

const NobodyFound = ({ tab, isSearch }: { tab: Tab; isSearch: boolean }) =>
  isSearch ? (
    <EmptyState icon={<SearchX size={32} aria-hidden />} title={translate('Bu adla üye yok')}>
      {translate('Başka bir ad ya da rol dene.')}
    </EmptyState>
  ) : (
    <EmptyState
      icon={<Users size={32} aria-hidden />}
      title={tab === 'voice' ? translate('Şu an seste kimse yok') : translate('Şu an kimse çevrimiçi değil')}
    >
      {translate('Biri gelince burada görünür.')}
    </EmptyState>
  );

const LoadingRows = () => (
  <div role="status" aria-label={translate('Yükleniyor…')} className="grid gap-5 p-6">
    {[0, 1, 2, 3, 4].map((row) => (
      <div key={row} className="flex items-center gap-3">
        <Skeleton className="size-9 rounded-full" />
        <Skeleton className="h-4 w-40" />
      </div>
    ))}
  </div>
);
