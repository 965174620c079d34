import { useEffect, useMemo, useRef } from 'react';
import { prefsStore } from '../../core/stores/index.ts';
import { linkEmbedUrls } from './addresses.ts';
import { loadLinkEmbed, useLinkEmbed } from './link-cards.ts';
import { LinkEmbedCard } from '../late.ts';
import './embeds.css';

/** How near the view a card is loaded. */
const NEAR = '600px 0px';

/** The cards of the links in a text. */
export function LinkEmbeds({ text }: { text: string }) {
  const isWanted = prefsStore(({ inviteEmbeds, linkEmbeds }) => inviteEmbeds && linkEmbeds);
  const addresses = useMemo(() => (isWanted ? linkEmbedUrls(text) : []), [text, isWanted]);
  return addresses.map((address) => <LazyLinkEmbed key={address} address={address} />);
}

function LazyLinkEmbed({ address }: { address: string }) {
  const place = useRef<HTMLDivElement>(null);
  const card = useLinkEmbed(address);

  useEffect(() => {
    const element = place.current!;
    const observer = new IntersectionObserver(
      (changes) => changes.some(({ isIntersecting }) => isIntersecting) && loadLinkEmbed(address),
      // The margin reaches only over the edge of the element that is named.
      { root: element.closest('[data-chat-log]'), rootMargin: NEAR },
    );
    observer.observe(element);
    return () => observer.disconnect();
  }, [address]);

  return (
    <div ref={place} className="link-embed">
      {card?.state === 'ok' && <LinkEmbedCard embed={card.embed} />}
    </div>
  );
}
