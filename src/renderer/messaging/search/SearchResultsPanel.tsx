/*
 * Shows what the open search has found, with its sorting and filters. The request comes in as a
 * prop and useSearchResults turns it into messages, counts and a loading state, from which the
 * panel picks a skeleton, the hits, an error or an empty notice. Sorting doesn't reorder the
 * messages here: it hands an altered request to search, as the filters do.
 */
import { ChevronDown, SearchX, X } from 'lucide-react';
import { useState } from 'react';
import { MAX_SEARCH_RESULTS } from '../../../domain/limits.ts';
import type { Id, Message } from '../../../domain/records.ts';
import { useKnownChannel } from '../../core/forums/index.ts';
import { blockedStore } from '../../core/people/index.ts';
import { type SearchRequest, uiStore } from '../../core/stores/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../../shell/channels/ChannelKindIcon.tsx';
import {
  Button,
  EmptyState,
  IconButton,
  Menu,
  NameWithEmoji,
  Skeleton,
  useAnchor,
  useNarrowLayout,
} from '../../shell/kit/index.ts';
import { PanelDrawer } from '../../shell/layout/index.ts';
import { search } from './requests.ts';
import './search-results.css';
import { SearchFilters } from './SearchFilters.tsx';
import { SearchResultItem, type SearchResultItemProps } from './SearchResultItem.tsx';
import { searchTerms } from './search-texts.tsx';
import { useSearchResults } from './use-search-results.ts';

/** Beside the chat: what the open search has found. */
export function SearchResultsPanel({ request }: { request: SearchRequest }) {
  // The button for more stays while reached is below both total and MAX_SEARCH_RESULTS: with a
  // total of 30 under that limit it shows at 25 and is gone at 30. An error doesn't displace hits
  // that are already there, but appears below them.
  const { messages, total, reached, isLoading, error, loadMore } = useSearchResults(request);
  // Read once without subscribing, as just the action is needed.
  const { closeSearch } = uiStore.getState();
  const isNarrow = useNarrowLayout();
  // Tells a first load from a later one. Empty and loading shows the skeleton; loading with hits
  // keeps them and makes the button busy. The notice of no results also waits until there is no
  // error, so a failed search isn't reported as an empty one.
  const isEmpty = !messages.length;
  // At the limit the number is no longer taken as exact. The text is written out, so it has to
  // change along with MAX_SEARCH_RESULTS.
  const count = total >= MAX_SEARCH_RESULTS ? '1000+' : total;
  return (
    <PanelDrawer label={translate('Arama sonuçları')} onClose={closeSearch}>
      <aside aria-label={translate('Arama sonuçları')} className="search-results">
        <header>
          <strong role="status">
            {isLoading && isEmpty ? translate('Aranıyor…') : translate('{n} sonuç', { n: count })}
          </strong>
          <SortButton request={request} />
          {/* A drawer has its own. */}
          {!isNarrow && (
            <IconButton label={translate('Aramayı kapat')} tooltipSide="bottom" onClick={closeSearch}>
              <X size={18} aria-hidden />
            </IconButton>
          )}
        </header>
        <SearchFilters request={request} />
        <div className="hits">
          <ResultList key={JSON.stringify(request)} request={request} messages={messages} />
          {error && (
            <p role="alert" className="failure">
              {error}
            </p>
          )}
          {isEmpty && isLoading && <SearchSkeleton />}
          {isEmpty && !isLoading && !error && (
            <EmptyState icon={<SearchX size={32} aria-hidden />} title={translate('Sonuç yok')}>
              {translate(
                'Başka bir kelime dene ya da süzgeçleri kaldır. Kelimenin başı yeter: “oyu” yazınca “oyun” da bulunur.',
              )}
            </EmptyState>
          )}
          {!isEmpty && reached < Math.min(total, MAX_SEARCH_RESULTS) && (
            <Button
              variant="secondary"
              size="sm"
              busy={isLoading && translate('Yükleniyor…')}
              onClick={loadMore}
            >
              {translate('Daha fazla göster')}
            </Button>
          )}
        </div>
      </aside>
    </PanelDrawer>
  );
}

function SortButton({ request }: { request: SearchRequest }) {
  const { anchor, toggle, close } = useAnchor();
  // A request that never set oldest counts as false here, so newest first is marked from the
  // start.
  const item = (label: string, oldest: boolean) => ({
    label,
    selected: Boolean(request.oldest) === oldest,
    onSelect: () => search({ ...request, oldest }),
  });
  return (
    <>
      <button
        type="button"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        className="sort"
        onClick={toggle}
      >
        {request.oldest ? translate('En eski') : translate('En yeni')}
        <ChevronDown size={14} aria-hidden />
      </button>
      {anchor && (
        <Menu
          anchor={anchor}
          align="end"
          width={200}
          onClose={close}
          items={[item(translate('En yeni önce'), false), item(translate('En eski önce'), true)]}
        />
      )}
    </>
  );
}

/** In a server with the channels between them. */
function ResultList({ request, messages }: { request: SearchRequest; messages: readonly Message[] }) {
  // Subscribed to, so blocking or unblocking someone while the results are open changes their hits
  // at once.
  const blocked = blockedStore((state) => state.blocked);
  // Worked out once for the list, as every hit shares the same words.
  const terms = searchTerms(request.q);
  return messages.map((message, place) => {
    const { id, channel_id, author } = message;
    // A heading appears wherever the channel differs from that of the hit before. The messages
    // aren't grouped: channels A, A, B, A give headings above the first, third and fourth. The
    // first hit has none before it, so it gets one too.
    const isElsewhere = request.scope.kind === 'server' && channel_id !== messages[place - 1]?.channel_id;
    // Both components take the same props, so the choice is made per author and the rest of the
    // row stays the same.
    const Item = blocked[author.id] ? BlockedSearchResult : SearchResultItem;
    return (
      <div key={id}>
        {isElsewhere && <ChannelHeading channelId={channel_id} />}
        <Item message={message} terms={terms} />
      </div>
    );
  });
}

function ChannelHeading({ channelId }: { channelId: Id }) {
  // May be undefined; the heading then falls back to the text icon and a general word for a
  // channel.
  const known = useKnownChannel(channelId);
  return (
    <h3>
      <ChannelKindIcon kind={known?.voice ? 'voice' : known?.post ? 'forum_post' : 'text'} size={14} />
      <NameWithEmoji name={known?.name ?? translate('kanal')} />
    </h3>
  );
}

/** Shows what a blocked person wrote only to those who want to see it. */
function BlockedSearchResult(props: SearchResultItemProps) {
  // Folded at first, and until it is opened the message isn't rendered at all. The panel keys the
  // list by its request, so another sorting or filter folds everything again, while hits added
  // under the same request leave opened ones open.
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <button type="button" aria-expanded={isOpen} className="blocked-hit" onClick={() => setOpen(!isOpen)}>
        {translate('Engellenen kullanıcının mesajı')}
        <ChevronDown size={14} aria-hidden />
      </button>
      {isOpen && <SearchResultItem {...props} />}
    </>
  );
}

/**
 * Four grey rows in the look of real hits. They are hidden from screen readers, which get the
 * state of the search from the header's status text.
 */
const SearchSkeleton = () =>
  [0, 1, 2, 3].map((place) => (
    <div key={place} aria-hidden className="search-hit">
      <span className="byline">
        <Skeleton className="size-6 rounded-full" />
        <Skeleton className="h-3 w-24" />
      </span>
      <Skeleton className="h-3 w-9/10" />
      <Skeleton className="h-3 w-3/5" />
    </div>
  ));
