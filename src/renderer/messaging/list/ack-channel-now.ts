import type { Id } from '../../../domain/records.ts';
import { restApi } from '../../core/api/index.ts';
import { ClientStore, newestMessageId } from '../../core/store/index.ts';

/** Marks a server's channel read without opening it, and tells the server at once. */
export function ackChannelNow(serverId: Id, channelId: Id): void {
  const { unread, mentions, details, readStates, readStatesLoaded } = ClientStore.getState();
  if (unread[channelId] || mentions[channelId]) {
    ClientStore.setState((state) => ({
      unread: without(state.unread, channelId),
      unreadCount: without(state.unreadCount, channelId),
      mentions: without(state.mentions, channelId),
    }));
  }
  const last = details[serverId] && newestMessageId(channelId);
  if (!last || !readStatesLoaded || readStates[channelId] === last) return;
  ClientStore.setState((state) => ({ readStates: { ...state.readStates, [channelId]: last } }));
  // A lost one is made good by the next.
  restApi.ack(channelId, last).catch(() => {});
}

function without<Value>(map: Record<Id, Value>, id: Id): Record<Id, Value> {
  const { [id]: _, ...others } = map;
  return others;
}
