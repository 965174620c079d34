/** Marking read and unread by hand. */
import { toast } from 'sonner';
import type { Id } from '../../../domain/records.ts';
import { apiErrorText, isMissingFeature, restApi } from '../api/index.ts';
import { translate } from '../translate.ts';
import { pause } from '../api/account-session.ts';
import { ClientStore, put } from './client-store.ts';
import { loadServer } from './load-server.ts';
import { marksFromNow } from './mark-log.ts';
import { withoutMarks } from './marks.ts';
import { openChannelId } from './open-channel.ts';
import { cancelAck, isHeldUnread, setHeldUnread } from './reading.ts';
import type { ClientActions } from './types.ts';

/** Between acknowledgements of single channels. */
const ACK_GAP_MS = 250;

export const markUnread: ClientActions['markUnread'] = async ({ id, channel_id }) => {
  cancelAck(channel_id);
  if (openChannelId() === channel_id) setHeldUnread(channel_id);
  try {
    const read = await restApi.markUnread(channel_id, id);
    ClientStore.getState().handle({ t: 'read_state', d: { ...read, unread: true } });
  } catch (error) {
    if (isHeldUnread(channel_id)) setHeldUnread(null);
    toast.error(apiErrorText(error, translate('Okunmadı olarak işaretlenemedi.')));
  }
};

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
    restApi.ack(channelId, messageId).catch(() => {});
    await pause(ACK_GAP_MS);
  }
};

/** Takes the marks of a server away, but for newer ones. Answers the read points of the channels that had some. */
function readAllChannels(serverId: Id, isNewer: (channelId: Id) => boolean): Map<Id, Id> {
  const marked = new Map<Id, Id>();
  ClientStore.setState((state) => {
    const { details, knownChannels, messages, unread, mentions } = state;
    let { readStates } = state;
    const channels = (details[serverId]?.channels ?? []).filter(({ id }) => !isNewer(id));
    for (const { id, last_message_id } of channels) {
      const window = messages[id];
      const newest = last_message_id ?? (window?.hasNewer ? undefined : window?.items.at(-1)?.id);
      if (!newest || readStates[id] === newest) continue;
      readStates = put(readStates, id, newest);
      if (unread[id] || mentions[id]) marked.set(id, newest);
    }
    const known = Object.keys(knownChannels).filter(
      (id) => knownChannels[id]?.server_id === serverId && !isNewer(id),
    );
    return { ...withoutMarks(state, [...known, ...channels.map(({ id }) => id)]), readStates };
  });
  return marked;
}
