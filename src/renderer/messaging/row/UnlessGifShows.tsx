import { type ReactNode, useState } from 'react';
import { prefsStore } from '../../core/stores/index.ts';
import { linkEmbedUrls } from '../embeds/addresses.ts';
import { useLinkEmbed } from '../embeds/link-cards.ts';

/** The address of a GIF as a message's whole text: it shows only when the GIF itself doesn't. */
export function UnlessGifShows({ text, children }: { text: string; children: ReactNode }) {
  const showsCards = prefsStore(({ inviteEmbeds, linkEmbeds }) => inviteEmbeds && linkEmbeds);
  const [address] = linkEmbedUrls(text);
  const card = useLinkEmbed(address);
  const [hasFailed, setFailed] = useState(false);
  const isNone = card?.state === 'none';
  if (isNone && !hasFailed) setFailed(true);
  // One that nobody has asked for yet will be: the address would only flash up.
  const isOnItsWay = card ? !isNone : !hasFailed;
  return showsCards && address && isOnItsWay ? null : children;
}
