/*
 * Looks a channel up in two places of the client store and gives the caller its server, name and
 * kind, following both as they change.
 */
import type { ChannelKind, Id } from '../../../domain/records.ts';
import { ClientStore, type KnownChannel } from '../../core/store/index.ts';
import { channelIndex } from '../../core/store/indexes.ts';

interface NamedChannel {
  serverId: Id;
  name: string;
  kind: ChannelKind;
}

/** Where a channel is and what it is called; nothing for one that I can't see. */
export function useChannelPlace(channelId: Id): NamedChannel | undefined {
  const known = ClientStore((state) => state.knownChannels[channelId]);
  const loaded = ClientStore((state) => channelIndex(state.details).get(channelId)?.channel);
  const channel = known ?? loaded;
  // The known entry wins for server and name, the loaded one for the kind: kindOf has only flags
  // to go by.
  return channel && { serverId: channel.server_id, name: channel.name, kind: loaded?.kind ?? kindOf(known) };
}

const kindOf = (known: KnownChannel | undefined): ChannelKind =>
  known?.voice ? 'voice' : known?.isForum ? 'forum' : known?.post ? 'forum_post' : 'text';
