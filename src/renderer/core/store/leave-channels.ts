import type { Id } from '../../../domain/records.ts';
import { ClientStore, peek } from './client-store.ts';
import { storeHooks } from './store-hooks.ts';

/**
 * For the moment before channels of a server go. Gives what is to be done once they have gone: whoever was in one is
 * told, and where one was shown, the channel that has taken its place is opened.
 */
export function leaveChannels(serverId: Id, channelIds: readonly Id[]): () => void {
  const { currentServerId, lastChannel } = peek();
  const wasShown = currentServerId === serverId && channelIds.includes(lastChannel[serverId] ?? '');
  return () => {
    const { lastChannel: shown, selectChannel } = ClientStore.getState();
    const next = shown[serverId];
    if (wasShown && next) selectChannel(serverId, next);
    for (const id of channelIds) storeHooks.channelDeleted?.(id);
  };
}
