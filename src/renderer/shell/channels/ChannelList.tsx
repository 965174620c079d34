/*
 * Draws the sidebar of one server. ChannelList is the frame with header, accent line, user panel
 * and resize slot, while Channels gathers channels, categories, favourites, filters, folding and
 * dragging from their stores and works out which row stands where. Favourites come first, then the
 * channels without a category, then the categories in the order that channelOrder gives. A
 * favourite is left out of its own category, so a channel doesn't get two rows.
 */
import { Star } from 'lucide-react';
import { type CSSProperties, useMemo, useRef } from 'react';
import type { Channel, Id, Server } from '../../../domain/records.ts';
import { ClientStore, MEMBERS_VIEW, useServerPermissions } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { voiceSessionStore } from '../../core/voice/index.ts';
import { Skeleton, useCurrentInView, useOneTabStop } from '../kit/index.ts';
import { Slot } from '../slots.tsx';
import { useServerAccent } from '../theme/index.ts';
import { CategoryHeader } from './CategoryHeader.tsx';
import { channelDragStore } from './channel-drag.ts';
import { joinedChannel, useHiddenChannels, useIsFiltered } from './channel-filter.ts';
import { channelListStore, NO_FAVORITES } from './channel-list-store.ts';
import { channelOrder, NO_CHANNELS } from './channel-order.ts';
import { ChannelListHeader } from './ChannelListHeader.tsx';
import { ChannelRow } from './ChannelRow.tsx';
import './channels.css';
import { CategoryDropZone } from './CategoryDropZone.tsx';
import { foldedStore } from './folded-categories.ts';
import { ChannelFilterNotice, MembersEntry, RulesEntry } from './side-entries.tsx';
import './sidebar.css';
import { SIDEBAR_WIDTH_CSS } from './sidebar-width.ts';
import { SidebarResizeSlot } from './SidebarResizeHandle.tsx';
import { UserPanel } from './UserPanel.tsx';

/** The list beside the rail: one server's places. */
export function ChannelList({ server }: { server: Server }) {
  const accent = useServerAccent(server);
  const rights = useServerPermissions(server.id);
  return (
    <aside
      aria-label={translate('Kanallar')}
      className="sidebar"
      style={{ width: SIDEBAR_WIDTH_CSS, '--server-accent': accent } as CSSProperties}
    >
      <ChannelListHeader server={server} rights={rights} />
      {accent && <div aria-hidden className="mx-4 mb-1 h-0.5 flex-none rounded-sm bg-(--server-accent)" />}
      <Channels server={server} />
      <UserPanel />
      <SidebarResizeSlot />
      <Slot name="rulesGate" serverId={server.id} />
    </aside>
  );
}

function Channels({ server }: { server: Server }) {
  const serverId = server.id;
  const rights = useServerPermissions(serverId);
  // Undefined means that the channels haven't arrived, which is different from an empty list: only
  // the first shows the loading rows.
  const channels = ClientStore((state) => state.details[serverId]?.channels);
  const categories = ClientStore((state) => state.details[serverId]?.categories);
  // Stops the loading rows after a failure; the channels are still undefined then, and the
  // skeleton would stay.
  const hasFailed = ClientStore((state) => Boolean(state.serverErrors[serverId]));
  const selected = ClientStore((state) => state.lastChannel[serverId]);
  const joined = voiceSessionStore(joinedChannel);
  // The shared constant gives the same reference on each run while a server has no favourites. A
  // literal [] would be a new one each time and look like a change to a comparison by identity.
  const favorites = channelListStore((state) => state.favorites[serverId] ?? NO_FAVORITES);
  const folded = foldedStore((state) => state.folded);
  // Null for a drag of any other type, so only a dragged channel brings out the extra drop zones.
  // `every` in `rows` is true for an empty list, so an empty category gets a zone, and so does one
  // whose only shown row is the dragged channel itself.
  const dragged = channelDragStore(({ drag }) => (drag?.type === 'channel' ? drag.id : null));
  const isFiltered = useIsFiltered(serverId);
  const list = useRef<HTMLDivElement>(null);
  // The second argument stays undefined until the channels are there, because before that the
  // selected id has no row to bring into view.
  useCurrentInView(list, channels && selected);
  useOneTabStop(list);
  const hidden = useHiddenChannels(serverId, channels ?? NO_CHANNELS);

  // Depends on the raw store values. The [] that stands in for missing categories is made inside
  // the memo, so it can't cause a new calculation by itself.
  const order = useMemo(
    () => channelOrder(channels ?? NO_CHANNELS, categories ?? []),
    [channels, categories],
  );
  const isShown = ({ id }: Channel) => !hidden.includes(id);
  // The assertion relies on channelOrder making a list for null and for each category it returns,
  // even when it is empty; a missing key would throw here.
  const shownIn = (categoryId: Id | null) =>
    order.lists.get(categoryId)!.filter((channel) => isShown(channel) && !favorites.includes(channel.id));
  // Walks the favourites and not the channels, so their stored order wins: favourites [c, a] with
  // channels a, b, c give the rows c, a. An id whose channel is gone or hidden yields nothing and
  // drops out.
  const shownFavorites = favorites.flatMap(
    (id) => channels?.filter((other) => other.id === id && isShown(other)) ?? [],
  );

  /** Rows, and while a channel is dragged a place for it where there would be none. */
  const rows = (categoryId: Id | null, shown: readonly Channel[]) => (
    <>
      {shown.map((channel) => (
        <ChannelRow key={channel.id} channel={channel} rights={rights} />
      ))}
      {dragged && shown.every(({ id }) => id === dragged) && <CategoryDropZone categoryId={categoryId} />}
    </>
  );

  return (
    <div ref={list} className="side-scroll" data-channel-scroll>
      <MembersEntry server={server} selected={selected === MEMBERS_VIEW} />
      <RulesEntry serverId={serverId} />
      <Slot name="serverEvents" serverId={serverId} />
      <ChannelFilterNotice serverId={serverId} hidden={hidden.length} />
      {!channels && !hasFailed && <LoadingRows />}

      {shownFavorites.length > 0 && (
        <section aria-label={translate('Favoriler')}>
          <FavoritesHeader />
          {shownFavorites.map((channel) => (
            <ChannelRow key={channel.id} channel={channel} rights={rights} fixed />
          ))}
        </section>
      )}
      <div className="loose">{rows(null, shownIn(null))}</div>
      {order.categories.map((category) => {
        const all = shownIn(category.id);
        // A filter removes a category only if it has channels and none is left for it: with 3
        // channels, all hidden or among the favourites, it goes, but with 0 channels it stays.
        // While a channel is dragged it stays in any case, so that it can take the drop.
        if (isFiltered && !dragged && !all.length && order.lists.get(category.id)!.length) return null;
        const isFolded = folded.has(category.id);
        // Folding spares the selected and the joined channel. Of channels 1 to 4 with 2 selected
        // and 4 joined, a folded category still shows 2 and 4.
        const shown = isFolded ? all.filter(({ id }) => id === selected || id === joined) : all;
        return (
          <section key={category.id} aria-label={category.name}>
            <CategoryHeader category={category} folded={isFolded} rights={rights} />
            {rows(category.id, shown)}
          </section>
        );
      })}
    </div>
  );
}

/**
 * Each width is its row's React key as well, so the numbers must stay different from one another.
 */
const LoadingRows = () => (
  <div className="grid gap-4 px-2 pt-4" role="status" aria-label={translate('Yükleniyor…')}>
    {[60, 45, 70, 50, 35].map((width) => (
      <Skeleton key={width} className="h-4" style={{ width: `${width}%` }} />
    ))}
  </div>
);

const FavoritesHeader = () => (
  <h2 className="channel-category">
    <span className="fold">
      <Star size={14} aria-hidden />
      {translate('Favoriler')}
    </span>
  </h2>
);
