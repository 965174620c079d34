/** Channels and categories: both have rights of their own, and settings. */
import type { Category, Channel, Id } from '../../../domain/records.ts';
import { announceChanges, ClientStore, valuesOf } from '../../core/store/index.ts';

/** The channel or category with this id, in whichever server. */
export const usePlace = (id: Id | undefined): Channel | Category | undefined =>
  ClientStore(({ details }) => {
    for (const { channels, categories } of id ? valuesOf(details) : []) {
      const place = [...channels, ...categories].find((one) => one.id === id);
      if (place) return place;
    }
    return undefined;
  });

export const isChannel = (place: Channel | Category): place is Channel => 'kind' in place;

/**
 * Shows what the server answers to a change. What has gone meanwhile, deleted or hidden from me, stays away: should I
 * see it again, the server tells.
 */
export function showChanged(answer: Channel | Category): void {
  const { details, handle } = ClientStore.getState();
  const isThere = (places: readonly { id: Id }[] = []) => places.some(({ id }) => id === answer.id);
  const loaded = details[answer.server_id];
  if (!isChannel(answer)) {
    if (isThere(loaded?.categories)) handle({ t: 'category_update', d: answer });
  } else if (isThere(loaded?.channels)) {
    handle({ t: 'channel_update', d: answer });
  }
  // A draft that is now forgotten would give way to the old value for a moment.
  announceChanges();
}
