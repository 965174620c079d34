/** Which channels the user's filters leave in the list. */
import { useShallow } from 'zustand/react/shallow';
import type { Channel, Id } from '../../../domain/records.ts';
import { isMuteActive, type NotifyState, notifyStore } from '../../core/notices/index.ts';
import { type ClientState, ClientStore, valuesOf } from '../../core/store/index.ts';
import { type VoiceSession, voiceSessionStore } from '../../core/voice/index.ts';
import { type ChannelListState, channelListStore } from './channel-list-store.ts';

interface FilterFacts {
  list: Pick<ChannelListState, 'hideMuted' | 'unreadOnly'>;
  client: Pick<ClientState, 'lastChannel' | 'unread' | 'mentions' | 'voiceStates'>;
  mutes: NotifyState['channels'];
  voice: Pick<VoiceSession, 'status' | 'channelId'>;
}

/** The channel that is shown and the one I talk in are never hidden. */
export function isChannelShown(
  channel: Pick<Channel, 'id' | 'server_id' | 'kind'>,
  facts: FilterFacts,
): boolean {
  const { id, server_id: serverId, kind } = channel;
  const { list, client, mutes, voice } = facts;
  if (client.lastChannel[serverId] === id || joinedChannel(voice) === id) return true;
  if (list.hideMuted[serverId] && isMuteActive(mutes[id])) return false;
  if (!list.unreadOnly[serverId] || client.unread[id] || client.mentions[id]) return true;
  return kind === 'voice' && valuesOf(client.voiceStates).some((state) => state.channel_id === id);
}

/** The voice channel I am in, or on my way into. */
export const joinedChannel = ({ status, channelId }: FilterFacts['voice']): Id | null =>
  status === 'idle' ? null : channelId;

export const currentFacts = (): FilterFacts => ({
  list: channelListStore.getState(),
  client: ClientStore.getState(),
  mutes: notifyStore.getState().channels,
  voice: voiceSessionStore.getState(),
});

export const useIsFiltered = (serverId: Id): boolean =>
  channelListStore(({ hideMuted, unreadOnly }) => Boolean(hideMuted[serverId] || unreadOnly[serverId]));

const NOTHING: Id[] = [];

/** Which channels the filter hides: the same list until one comes or goes. */
export function useHiddenChannels(serverId: Id, channels: readonly Channel[]): readonly Id[] {
  const isFiltered = useIsFiltered(serverId);
  const list = channelListStore();
  const voice = voiceSessionStore(useShallow(({ status, channelId }) => ({ status, channelId })));
  // `tick` brings back a channel whose mute has ended.
  const { channels: mutes } = notifyStore(
    useShallow(({ channels: ends, tick }) => ({ channels: ends, tick })),
  );
  return ClientStore(
    useShallow((client) =>
      isFiltered
        ? channels
            .filter((channel) => !isChannelShown(channel, { list, client, mutes, voice }))
            .map(({ id }) => id)
        : NOTHING,
    ),
  );
}
