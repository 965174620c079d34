/*
 * Draws the friends page: a row of tabs, then the add form, the blocked list or a searched list of
 * friends. The chosen tab and the query are state of the page, while the people come from
 * ClientStore and the blocked list. useAskedTab settles the tab first, the page then counts
 * requests and picks the panel, and the lists turn their entries into rows for VirtualRows. The
 * add form has neither a search field nor a list.
 */
import { Tabs } from '@base-ui/react/tabs';
import { useEffect, useMemo, useState } from 'react';
import type { BlockedEntry, FriendEntry, Id } from '../../../domain/records.ts';
import { blockedStore, peopleFinder, useBlockedList } from '../../core/people/index.ts';
import { ClientStore, compareByDisplayName, valuesOf } from '../../core/store/index.ts';
import { uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { MentionBadge, SearchInput, Skeleton, Users } from '../../shell/kit/index.ts';
import { NavButton } from '../../shell/layout/index.ts';
import { VirtualRows } from '../../shell/members/VirtualRows.tsx';
import { AddFriendForm } from './AddFriendForm.tsx';
import { BlockedEmpty, BlockedUserRow } from './BlockedUserRow.tsx';
import { FriendRow } from './FriendRow.tsx';
import { FriendsEmpty } from './FriendsEmpty.tsx';

/**
 * The order of the keys is the order of the tabs on screen, since the page goes over Object.keys.
 * The title is the heading above a list, which is why 'add', having no list, leaves it empty.
 */
const TABS = {
  online: { label: translate('Çevrimiçi'), title: translate('Çevrimiçi') },
  all: { label: translate('Tümü'), title: translate('Tüm arkadaşlar') },
  pending: { label: translate('Beklemede'), title: translate('Bekleyen istekler') },
  blocked: { label: translate('Engellenen'), title: translate('Engellenenler') },
  add: { label: translate('Arkadaş ekle'), title: '' },
};

type Tab = keyof typeof TABS;
export type FriendListTab = Exclude<Tab, 'blocked' | 'add'>;

/**
 * Object.hasOwn keeps out inherited names such as 'toString', which the in operator would let
 * through.
 */
const isTab = (name: string | null): name is Tab => name !== null && Object.hasOwn(TABS, name);

/**
 * A friend who is online belongs to both 'online' and 'all'. Whatever isn't yet a friendship
 * counts as pending, so requests in both directions land there.
 */
const BELONGS: Record<FriendListTab, (friend: FriendEntry) => boolean> = {
  online: ({ status, online }) => status === 'friend' && online,
  all: ({ status }) => status === 'friend',
  pending: ({ status }) => status !== 'friend',
};
const ROW_HEIGHT = 56;

/** My friends, who wants to be one, and whom I blocked. */
export function FriendsPage() {
  const [tab, setTab] = useAskedTab();
  // Kept here and not in the panel: the panel's key is the tab, so it mounts anew on a change of
  // tab and would lose the text.
  const [query, setQuery] = useState('');
  const friends = ClientStore((state) => state.friends);
  const hasBlocked = blockedStore(({ blocked }) => Object.keys(blocked).length > 0);
  // While this is false the placeholder rows stand in, but only if the tab has no people yet.
  // Entries already at hand are drawn without waiting.
  const isLoaded = ClientStore(({ readStatesLoaded }) => readStatesLoaded);
  // Counts requests to me alone: two incoming and one outgoing give a badge of 2.
  const requests = valuesOf(friends).filter(({ status }) => status === 'incoming').length;
  // The blocked tab shows once somebody is blocked. The last condition keeps it while it is open;
  // without that, unblocking the last person would take the selected tab away from under its
  // panel.
  const tabs = (Object.keys(TABS) as Tab[]).filter((id) => id !== 'blocked' || hasBlocked || tab === id);
  // Asks whether the tab has somebody before the search narrows it. On 'pending' the right side is
  // false, so a status other than 'friend' matches; on the others it is true. Online isn't looked
  // at: with one friend, who is offline, the 'online' tab is empty but keeps its search field.
  const hasPeople =
    tab === 'blocked'
      ? hasBlocked
      : valuesOf(friends).some(({ status }) => (status === 'friend') === (tab !== 'pending'));

  return (
    <Tabs.Root
      value={tab}
      onValueChange={setTab}
      render={<section aria-label={translate('Arkadaşlar')} className="friends-page" />}
    >
      <header className="view-head">
        <NavButton />
        <span className="kind">
          <Users size={20} aria-hidden />
        </span>
        <h1>{translate('Arkadaşlar')}</h1>
        <Tabs.List activateOnFocus aria-label={translate('Arkadaş listesi')} className="kit-tabs">
          {tabs.map((id) => (
            <Tabs.Tab
              key={id}
              value={id}
              className={id === 'add' ? 'kit-button primary small add' : undefined}
            >
              {TABS[id].label}
              {id === 'pending' && requests > 0 && (
                <MentionBadge
                  count={requests}
                  label={translate('{n} gelen arkadaşlık isteği', { n: requests })}
                />
              )}
            </Tabs.Tab>
          ))}
        </Tabs.List>
      </header>
      <Tabs.Panel key={tab} value={tab} className="panel" tabIndex={-1}>
        {tab === 'add' ? (
          <AddFriendForm />
        ) : (
          <>
            {(query || hasPeople) && (
              <SearchInput
                value={query}
                onChange={setQuery}
                placeholder={translate('Ara')}
                label={tab === 'blocked' ? translate('Engellenenlerde ara') : translate('Arkadaşlarda ara')}
              />
            )}
            {!isLoaded && !hasPeople ? (
              <LoadingRows />
            ) : tab === 'blocked' ? (
              <BlockedList query={query} />
            ) : (
              <FriendList tab={tab} query={query} onAdd={() => setTab('add')} />
            )}
          </>
        )}
      </Tabs.Panel>
    </Tabs.Root>
  );
}

/** The chosen tab; another place of the program can ask for one, once. */
function useAskedTab(): [Tab, (tab: Tab) => void] {
  const asked = uiStore(({ friendsTab }) => friendsTab);
  const [tab, setTab] = useState<Tab>(isTab(asked) ? asked : 'online');
  // The last request already acted on. Comparing with it while rendering changes the tab before
  // the old one is painted, and storing it keeps the render from repeating without end.
  const [taken, setTaken] = useState(asked);
  if (asked !== taken) {
    setTaken(asked);
    // When a request is cleared, asked becomes null: taken follows it and the tab stays. So
    // 'pending', null, 'pending' counts as two requests, and the second one switches again.
    if (isTab(asked)) setTab(asked);
  }
  // Hands the request back once it is taken, so the page starts on 'online' when it is next
  // opened. The check for null keeps the effect from answering its own clearing.
  useEffect(() => {
    if (asked !== null) uiStore.getState().openFriends(null);
  }, [asked]);
  return [tab, setTab];
}

interface FriendListProps {
  tab: FriendListTab;
  query: string;
  onAdd(): void;
}

function FriendList({ tab, query, onAdd }: FriendListProps) {
  const friends = ClientStore((state) => state.friends);
  // Sorting is kept apart from filtering, so typing a letter or changing the tab only filters a
  // list already in order.
  const sorted = useMemo(() => valuesOf(friends).toSorted(requestsFirst), [friends]);
  const shown = useMemo(() => {
    // The finder is made once for the query and then asked about the friends the tab lets through.
    const isFound = peopleFinder(query);
    return sorted.filter((friend) => BELONGS[tab](friend) && isFound(friend.user));
  }, [sorted, tab, query]);
  // A query of nothing but spaces isn't a search here, so the words of the tab appear and not
  // those for a search without a match.
  if (!shown.length) return <FriendsEmpty tab={tab} searching={query.trim() !== ''} onAdd={onAdd} />;
  return (
    <>
      <ListHeading tab={tab} count={shown.length} />
      <VirtualRows items={shown} keyOf={userIdOf} heightOf={() => ROW_HEIGHT}>
        {(friend) => <FriendRow friend={friend} />}
      </VirtualRows>
    </>
  );
}

/** Those who wait for my answer, then the others, each by name. */
const requestsFirst = (a: FriendEntry, b: FriendEntry): number =>
  Number(b.status === 'incoming') - Number(a.status === 'incoming') || compareByDisplayName(a, b);

/**
 * Neither sorts nor filters: useBlockedList takes the query, and its answer is drawn in the order
 * it comes.
 */
function BlockedList({ query }: { query: string }) {
  const shown = useBlockedList(query);
  if (!shown.length) return <BlockedEmpty searching={query.trim() !== ''} />;
  return (
    <>
      <ListHeading tab="blocked" count={shown.length} />
      <VirtualRows items={shown} keyOf={userIdOf} heightOf={() => ROW_HEIGHT}>
        {(entry) => <BlockedUserRow entry={entry} />}
      </VirtualRows>
    </>
  );
}

const userIdOf = ({ user }: FriendEntry | BlockedEntry): Id => user.id;

/**
 * Callers pass the number of rows left after the search: if 3 of 12 friends match, the heading
 * says 3.
 */
const ListHeading = ({ tab, count }: { tab: Tab; count: number }) => (
  <h2>
    {TABS[tab].title} — {count}
  </h2>
);

const LoadingRows = () => (
  <div role="status" aria-label={translate('Yükleniyor…')} className="grid gap-5 p-6">
    {[0, 1, 2, 3].map((row) => (
      <div key={row} className="flex items-center gap-3">
        <Skeleton className="size-9 rounded-full" />
        <Skeleton className="h-4 w-40" />
      </div>
    ))}
  </div>
);
