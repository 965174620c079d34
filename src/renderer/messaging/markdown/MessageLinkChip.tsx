/*
 * Draws a link to a message as a chip with the name of its conversation or channel, or as the bare
 * address while no name is found. Both forms share the props in `link`, whose handlers keep the
 * click from the browser and from the elements around, and hand the target to `openMessageLink`.
 */
import { ChevronRight, MessageCircle, MessageSquareText } from 'lucide-react';
import type { MouseEvent } from 'react';
import { notesStore } from '../../core/people/index.ts';
import { ClientStore, DM_SCOPE, dmDisplayName } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { ChannelKindIcon } from '../../shell/channels/ChannelKindIcon.tsx';
import type { MessageLinkTarget } from './message-links.ts';
import { openMessageLink } from './message-links.ts';
import { useChannelPlace } from './use-channel-place.ts';

/** A link to a message, by the name of the place where it stands. It never leads to a browser. */
export function MessageLinkChip({ address, target }: { address: string; target: MessageLinkTarget }) {
  const { serverId, channelId } = target;
  const isConversation = serverId === DM_SCOPE;
  const dm = ClientStore(({ dms }) => (isConversation ? dms[channelId] : undefined));
  const conversation = notesStore(() => dm && dmDisplayName(dm));
  const place = useChannelPlace(channelId);
  // The channel has to stand in the server that the link names: with server 1 in the link and 2 in
  // `place`, there is no name. A channel's name therefore implies a `place`, on which the icon
  // below relies.
  const name = isConversation ? conversation : place?.serverId === serverId ? place.name : undefined;
  const open = (event: MouseEvent) => {
    event.preventDefault();
    event.stopPropagation();
    void openMessageLink(target);
  };
  const link = {
    href: address,
    onClick: open,
    // A middle click is button 1 and opens the message like a plain click; the right button, 2,
    // keeps its menu.
    onAuxClick: (event: MouseEvent) => event.button === 1 && open(event),
  };
  if (!name) {
    return (
      <a {...link} className="text-link">
        {address}
      </a>
    );
  }
  return (
    <a {...link} aria-label={translate('Mesaja git: {name}', { name })} className="place-chip">
      {isConversation ? (
        <MessageCircle size={14} aria-hidden />
      ) : (
        <ChannelKindIcon kind={place!.kind} size={14} />
      )}
      {name}
      <ChevronRight size={12} aria-hidden />
      <MessageSquareText size={14} aria-hidden />
    </a>
  );
}
