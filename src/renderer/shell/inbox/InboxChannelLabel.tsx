import { MessageCircle } from 'lucide-react';
import type { Id } from '../../../domain/records.ts';
import { useKnownChannel } from '../../core/forums/index.ts';
import { ClientStore, dmDisplayName, type KnownChannel, channelById } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../channels/index.ts';
import { NameWithEmoji } from '../kit/index.ts';

/** Where a message stands: the channel and its server, or the conversation. */
export function InboxChannelLabel({ channelId, serverId }: { channelId: Id; serverId?: Id | null }) {
  const dm = ClientStore((state) => state.dms[channelId]);
  const known = useKnownChannel(channelId);
  const server = ClientStore(({ servers }) =>
    servers.find(({ id }) => id === (serverId ?? known?.server_id)),
  );
  return (
    <span className="inbox-place">
      {dm ? (
        <>
          <MessageCircle size={14} aria-hidden />
          <span className="truncate">{dmDisplayName(dm)}</span>
        </>
      ) : (
        <>
          <ChannelKindIcon kind={kindOf(channelId, known)} size={14} />
          <NameWithEmoji name={known?.name ?? translate('kanal')} />
          {server && <span className="server">· {server.name}</span>}
        </>
      )}
    </span>
  );
}

/** Of a server that isn't loaded only the rough kind is known. */
export const kindOf = (channelId: Id, known: KnownChannel | undefined): string =>
  channelById(channelId)?.kind ??
  (known?.voice ? 'voice' : known?.isForum ? 'forum' : known?.post ? 'forum_post' : 'text');
