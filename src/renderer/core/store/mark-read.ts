/** Reading channels without opening them. */
import type { Id, Message } from '../../../domain/records.ts';
import { pause } from '../api/account-session.ts';
import { isMissingFeature, restApi } from '../api/index.ts';
import { toast } from '../toast.ts';
import { translate } from '../translate.ts';
import { change, changeInPlace, ClientStore, peek } from './client-store.ts';
import { loadServer } from './load-server.ts';
import { marksFromNow, newestMessageId } from './mark-log.ts';
import { withMentions, withoutMarks, withUnread } from './marks.ts';
import { clearMarks, moveReadPoint, sendAck } from './reading.ts';
import type { ClientActions, ClientState } from './types.ts';

/** Between acknowledgements of single channels. */
const ACK_GAP_MS = 250;

/**
 * These messages and all before them, of which the server then hears; what came since stays unread. Without any
 * only this page counts the channel as read.
 */
export function markChannelRead(channelId: Id, read: readonly Message[]): void {
  const newest = read.at(-1);
  const hasNews = newest && (newestMessageId(channelId) ?? '') > newest.id;
  if (hasNews) change((state) => withNewsOnly(state, channelId, read.length));
  else clearMarks(channelId);
  if (newest) {
    moveReadPoint(newest);
    sendAck(channelId, newest.id);
  }
}

function withNewsOnly(state: ClientState, channelId: Id, readCount: number): Partial<ClientState> {
  const left = Math.max(1, (state.unreadCount[channelId] ?? 0) - readCount);
  const mentions = Math.min(left, state.mentions[channelId] ?? 0);
  return { ...withUnread(state, channelId, left), ...withMentions(state, channelId, mentions) };
}

/** The servers of these channels: what is muted in them, and doesn't show in the inbox, is read too. */
export async function markAllRead(channelIds: readonly Id[]): Promise<void> {
  const { knownChannels } = peek();
  const servers = new Set(channelIds.flatMap((id) => knownChannels[id]?.server_id ?? []));
  change((state) => withoutMarks(state, channelIds));
  await markServersRead([...servers], translate('Bazı kanallar okundu sayılamadı.'));
}

/** Says so when it can't be done for one of them. */
export async function markServersRead(
  serverIds: readonly Id[],
  errorText = translate('Okundu olarak işaretlenemedi.'),
): Promise<void> {
  const results = await Promise.allSettled(serverIds.map(markServerRead));
  if (results.some(({ status }) => status === 'rejected')) toast.error(errorText);
}

export const markServerRead: ClientActions['markServerRead'] = async (serverId) => {
  await loadServer(serverId);
  const isNewer = marksFromNow();
  const read = await restApi.ackServer(serverId).catch((error: unknown) => {
    if (!isMissingFeature(error)) throw error;
  });
  const marked = readAllChannels(serverId, isNewer);
  if (read) {
    for (const state of read.read_states)
      if (!isNewer(state.channel_id)) ClientStore.getState().handle({ t: 'read_state', d: state });
    return;
  }
  for (const [channelId, messageId] of marked) {
    sendAck(channelId, messageId);
    await pause(ACK_GAP_MS);
  }
};

/** Takes the marks of a server away, but for newer ones. Returns the read points of the channels that had some. */
function readAllChannels(serverId: Id, isNewer: (channelId: Id) => boolean): Map<Id, Id> {
  const marked = new Map<Id, Id>();
  ClientStore.setState((state) => {
    const { details, knownChannels, messages, unread, mentions, readStates } = state;
    const channels = (details[serverId]?.channels ?? []).filter(({ id }) => !isNewer(id));
    for (const { id, last_message_id } of channels) {
      const window = messages[id];
      const newest = last_message_id ?? (window?.hasNewer ? undefined : window?.items.at(-1)?.id);
      if (!newest || readStates[id] === newest) continue;
      changeInPlace(readStates, id, newest);
      if (unread[id] || mentions[id]) marked.set(id, newest);
    }
    const known = Object.keys(knownChannels).filter(
      (id) => knownChannels[id]?.server_id === serverId && !isNewer(id),
    );
    return withoutMarks(state, [...known, ...channels.map(({ id }) => id)]);
  });
  return marked;
}
