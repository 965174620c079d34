/** A message that is nothing but the address of a GIF shows the GIF, and the address only when that fails. */
import type { ReactNode } from 'react';
import { prefsStore } from '../../core/stores/index.ts';
import { linkEmbedUrls, useLinkEmbed } from '../shared/pieces/embeds.tsx';

/** The media hosts of the services that GIFs are picked from. */
const GIF_ADDRESS =
  /^https:\/\/(?:static\.klipy\.com|media\d*\.giphy\.com|i\.giphy\.com|media\.tenor\.com)\/\S+$/i;

export const isGifUrl = (text: string): boolean => GIF_ADDRESS.test(text.trim());

/** Hides the address while its card loads or shows. */
export function UnlessGifShows({ text, children }: { text: string; children: ReactNode }) {
  const showsCards = prefsStore(({ inviteEmbeds, linkEmbeds }) => inviteEmbeds && linkEmbeds);
  const card = useLinkEmbed(linkEmbedUrls(text)[0]);
  return showsCards && card && card.state !== 'none' ? null : children;
}
