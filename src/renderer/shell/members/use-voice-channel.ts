import type { Id } from '../../../domain/records.ts';
import { ClientStore, voiceStateKey } from '../../core/store/index.ts';

/** The name of the voice channel that somebody is in, empty for one that I can't see; undefined: in none. */
export const useVoiceChannelName = (serverId: Id, userId: Id): string | undefined =>
  ClientStore(({ voiceStates, details }) => {
    const channelId = voiceStates[voiceStateKey({ server_id: serverId, user_id: userId })]?.channel_id;
    if (!channelId) return undefined;
    return details[serverId]?.channels.find(({ id }) => id === channelId)?.name ?? '';
  });
