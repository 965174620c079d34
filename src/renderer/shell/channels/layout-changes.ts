/** Moving channels and categories of a loaded server: shown at once, then sent. */
import type { LayoutChange } from '../../../domain/frames.ts';
import type { Channel, Id } from '../../../domain/records.ts';
import { apiErrorText, restApi } from '../../core/api/index.ts';
import { changeAtOnce } from '../../core/own-changes.ts';
import { ClientStore, joinLayouts } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { toast } from '../kit/index.ts';
import { currentFacts, isChannelShown } from './channel-filter.ts';
import { channelListStore } from './channel-list-store.ts';
import { type ChannelOrder, channelOrder, listOf, moveCategory, moveChannel } from './channel-order.ts';
import { tellWhoSees } from './tell-who-sees.ts';

/**
 * A server whose details are not loaded counts as one without channels and categories.
 */
export function currentOrder(serverId: Id): ChannelOrder {
  const details = ClientStore.getState().details[serverId];
  return channelOrder(details?.channels ?? [], details?.categories ?? []);
}

export async function saveChannelLayout(serverId: Id, change: LayoutChange): Promise<void> {
  // A change that moves nothing sends no request.
  if (!change.categories.length && !change.channels.length) return;
  // Read before anything is shown, so `categories` and `channels` below stay the old layout. Both
  // `before` and the comparison after the save depend on that.
  const { details, handle, loadServer } = ClientStore.getState();
  const { categories = [], channels = [] } = details[serverId] ?? {};
  try {
    // `before` covers the whole layout, while `value` may name just the places that change.
    // Showing goes through the store's own frame handler, as if the server had sent a
    // `layout_update`.
    await changeAtOnce({
      subject: `layout ${serverId}`,
      before: {
        categories: categories.map(({ id, position }) => ({ id, position })),
        channels: channels.map(({ id, position, category_id }) => ({ id, position, category_id })),
      },
      value: change,
      join: joinLayouts,
      show: (layout) => handle({ t: 'layout_update', d: { server_id: serverId, ...layout } }),
      send: (layout) => restApi.updateLayout(serverId, layout),
    });
    // Undefined for a channel outside of all categories.
    const categoryOf = ({ category_id }: Pick<Channel, 'category_id'>) =>
      categories.find(({ id }) => id === category_id);
    // Reached only once the change went through. `moved` is the record from before it, so its
    // `category_id` is the old one; a channel that merely changed its place within a category is
    // passed over.
    for (const place of change.channels) {
      const moved = channels.find(({ id }) => id === place.id);
      if (moved && moved.category_id !== place.category_id) {
        tellWhoSees(moved, categoryOf(moved), categoryOf(place));
      }
    }
  } catch (error) {
    toast.error(apiErrorText(error, translate('Sıralama kaydedilemedi.')));
    // Something must have changed that this page doesn't know of.
    await loadServer(serverId).catch(() => {});
  }
}

type Action = (() => void) | undefined;

/** Moves a channel past the next one that is shown in its list; undefined where there is none. */
export function channelStepAction(channel: Channel, step: -1 | 1): Action {
  // Taken when the action is built, not when it is run: the menu item moves the channel within the
  // order that decided whether there is a way.
  const order = currentOrder(channel.server_id);
  const key = listOf(order, channel.id);
  if (key === undefined) return undefined;
  const facts = currentFacts();
  const favorites = channelListStore.getState().favorites[channel.server_id];
  const list = order.lists.get(key)!;
  // The channel itself stays in even if it is a favorite or filtered out, since its own index is
  // needed next.
  const shown = list.filter(
    (other) => other.id === channel.id || (!favorites?.includes(other.id) && isChannelShown(other, facts)),
  );
  // With a list of a, b, c where b is hidden, `shown` is a, c. A step of 1 from a finds c, and the
  // place below is 2, c's index in the full list, so one step also passes b. A step of -1 from a
  // looks up index -1, which gives undefined.
  const neighbour = shown[shown.findIndex(({ id }) => id === channel.id) + step];
  if (!neighbour) return undefined;
  const place = list.indexOf(neighbour);
  return () => void saveChannelLayout(channel.server_id, moveChannel(order, channel.id, key, place));
}

export function categoryStepAction(serverId: Id, categoryId: Id, step: -1 | 1): Action {
  const order = currentOrder(serverId);
  const place = order.categories.findIndex(({ id }) => id === categoryId) + step;
  // Before the first and after the last category there is no entry, so the menu gets no item for
  // that direction.
  if (!order.categories[place]) return undefined;
  return () => void saveChannelLayout(serverId, moveCategory(order, categoryId, place));
}
