import type { ReactNode } from 'react';
import { prefsStore } from '../../core/stores/index.ts';
import { linkEmbedUrls } from '../embeds/addresses.ts';
import { useLinkEmbed } from '../embeds/link-cards.ts';

/** The address of a GIF as a message's whole text: it shows only when the GIF itself doesn't. */
export function UnlessGifShows({ text, children }: { text: string; children: ReactNode }) {
  const showsCards = prefsStore(({ inviteEmbeds, linkEmbeds }) => inviteEmbeds && linkEmbeds);
  const card = useLinkEmbed(linkEmbedUrls(text)[0]);
  return showsCards && card && card.state !== 'none' ? null : children;
}
