/** Channels and categories: both have rights of their own, and settings. */
import type { Category, Channel, Id } from '../../../domain/records.ts';
import { gateway } from '../../core/gateway/index.ts';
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
 * Shows what the server answers to a change, unless the connection has told of the place since: it tells all in order,
 * and the answer may be older than what others have changed meanwhile. What has gone stays away.
 */
export async function showChanged(before: Channel | Category, answer: Channel | Category): Promise<void> {
  await gateway.caughtUp();
  const { details, handle } = ClientStore.getState();
  const { channels = [], categories = [] } = details[answer.server_id] ?? {};
  const isUntold = [...channels, ...categories].includes(before);
  if (isUntold && isChannel(answer)) handle({ t: 'channel_update', d: answer });
  else if (isUntold) handle({ t: 'category_update', d: answer as Category });
  // A draft that is now forgotten would give way to the old value for a moment.
  announceChanges();
}
