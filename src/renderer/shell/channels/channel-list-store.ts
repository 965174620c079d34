/** Favourite channels and the filters of the channel list, by server. Kept here and shared with the account. */
import type { Id } from '../../../domain/records.ts';
import { createStore } from '../../core/create-store.ts';
import { gateway } from '../../core/gateway/index.ts';
import { registerSyncedGroup } from '../../core/settings-sync/index.ts';
import { isPlainObject, readLocal, writeLocal } from '../../core/stores/local-data.ts';
import { type FieldReaders, isText, mapOf, storedOver } from '../../core/stores/stored-fields.ts';
import { translate } from '../../core/translate.ts';

type ByServer<Value> = Readonly<Record<Id, Value>>;

export interface ChannelListState {
  /** In the order in which they were added. */
  favorites: ByServer<readonly Id[]>;
  /**
   * A filter that is off has no entry at all, so the maps hold no false values.
   */
  hideMuted: ByServer<true>;
  unreadOnly: ByServer<true>;
}

const CHANNEL_LIST_KEY = 'korva.channelList';
export const MAX_FAVORITE_CHANNELS = 50;
/** Servers that each of the maps remembers. */
const CHANNEL_LIST_MAP_MAX = 200;

/**
 * One shared empty list, so that servers without favourites get the same reference each time.
 */
export const NO_FAVORITES: readonly Id[] = [];

/**
 * Both the state to start from and the usual values given to the sync. Changes build new maps and
 * leave this object as it is.
 */
const EMPTY: ChannelListState = { favorites: {}, hideMuted: {}, unreadOnly: {} };
const isOn = (flag: unknown) => flag === true;
/**
 * What an entry of each map must look like. The same readers serve the local copy and the synced
 * group, so both are held to one shape.
 */
const READERS: FieldReaders<ChannelListState> = {
  favorites: mapOf((ids) => Array.isArray(ids) && ids.every(isText)),
  hideMuted: mapOf(isOn),
  unreadOnly: mapOf(isOn),
};

export const channelListStore = createStore<ChannelListState>(() => {
  // Read once, when the store is created. Anything that isn't a plain object counts as nothing
  // stored.
  const stored = readLocal(CHANNEL_LIST_KEY);
  return isPlainObject(stored) ? storedOver(EMPTY, stored, READERS) : EMPTY;
});

/** Says whether the channel is a favourite now: false also when there is no room for another one. */
export function toggleFavoriteChannel(serverId: Id, channelId: Id): boolean {
  const all = channelListStore.getState().favorites;
  const ids = all[serverId] ?? NO_FAVORITES;
  // Removal comes before the check for room, so a server with 50 favourites can still lose one.
  if (ids.includes(channelId)) {
    removeFavoriteChannel(serverId, channelId);
    return false;
  }
  // With 50 ids in the list the next one is refused and nothing is written.
  if (ids.length >= MAX_FAVORITE_CHANNELS) return false;
  change({ favorites: newest({ ...all, [serverId]: [...ids, channelId] }) });
  return true;
}

function removeFavoriteChannel(serverId: Id, channelId: Id): void {
  const all = channelListStore.getState().favorites;
  // Deleted channels come through here whether or not they were favourites; for the others neither
  // the store nor local storage is touched.
  if (!all[serverId]?.includes(channelId)) return;
  const ids = all[serverId].filter((id) => id !== channelId);
  // The last favourite takes the server's entry with it, so that empty lists don't use up the
  // places in the map.
  change({ favorites: ids.length ? { ...all, [serverId]: ids } : without(all, serverId) });
}

export const setHideMuted = (serverId: Id, on: boolean): void =>
  change({ hideMuted: withFlag(channelListStore.getState().hideMuted, serverId, on) });

export const setUnreadOnly = (serverId: Id, on: boolean): void =>
  change({ unreadOnly: withFlag(channelListStore.getState().unreadOnly, serverId, on) });

registerSyncedGroup({
  key: CHANNEL_LIST_KEY,
  label: translate('Kanal listesi: favoriler ve süzgeçler'),
  store: channelListStore,
  usual: EMPTY,
  excluded: [],
  readers: READERS,
  always: true,
});

// A deleted channel gives its place back, since an id that no longer shows would still count
// towards the limit.
gateway.onFrame('channel_delete', ({ server_id, id }) => removeFavoriteChannel(server_id, id));

function change(next: Partial<ChannelListState>): void {
  channelListStore.setState(next);
  // Read back after the merge: `next` holds just the map that changed, but all three are written,
  // as the stored value is replaced whole.
  const { favorites, hideMuted, unreadOnly } = channelListStore.getState();
  writeLocal(CHANNEL_LIST_KEY, { favorites, hideMuted, unreadOnly });
}

/**
 * Switching on a 201st server pushes out the first entry of the map.
 */
const withFlag = (map: ByServer<true>, serverId: Id, on: boolean): ByServer<true> =>
  newest(on ? { ...map, [serverId]: true } : without(map, serverId));

/**
 * Makes a copy without the key; the map in the store is left alone, so subscribers see a new
 * reference.
 */
function without<Value>(map: ByServer<Value>, serverId: Id): ByServer<Value> {
  const { [serverId]: _, ...others } = map;
  return others;
}

/** An object keeps its keys in the order in which they came. */
const newest = <Value>(map: ByServer<Value>): ByServer<Value> =>
  Object.fromEntries(Object.entries(map).slice(-CHANNEL_LIST_MAP_MAX));
