/** What the server tells of web pages. */
import type { LinkEmbed } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';
import { answerCache } from '../../core/caches/index.ts';

type EmbedCacheEntry = { state: 'loading' | 'none' } | { state: 'ok'; embed: LinkEmbed };

const LINK_EMBED_CACHE_MAX = 400;
const LINK_EMBED_MAX_AGE_MS = 86_400_000;
const RETRY_MS = 30_000;

const linkEmbedCache = answerCache(fetchCard, {
  maxAge: LINK_EMBED_MAX_AGE_MS,
  failureAge: (error) => (isPassing(error) ? RETRY_MS : Infinity),
  maxSize: LINK_EMBED_CACHE_MAX,
});

/** What is known of an address now; asks for nothing. */
export function useLinkEmbed(address: string | undefined): EmbedCacheEntry | null {
  const known = linkEmbedCache.useKnown(address);
  if (!known) return null;
  if (known.answer) return { state: 'ok', embed: known.answer };
  return { state: known.isLoading ? 'loading' : 'none' };
}

/** Called when the card's place comes near. */
export const loadLinkEmbed = linkEmbedCache.load;

async function fetchCard(address: string): Promise<LinkEmbed> {
  const embed = await restApi.linkEmbed(address);
  if (!isCard(embed)) throw new Error('The page has no card');
  return embed;
}

/** Its address becomes a link, so it must be one that leads to the web. */
const isCard = (answer: LinkEmbed | null): boolean =>
  ['link', 'video', 'image'].includes(answer?.kind ?? '') && /^https?:\/\//i.test(String(answer?.url));

const isPassing = (error: unknown): boolean =>
  error instanceof ApiError && (error.status === 0 || error.status === 429 || error.status >= 500);
