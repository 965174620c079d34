/** What the server tells of web pages, kept for as long as the page lives. */
import { useCallback, useSyncExternalStore } from 'react';
import type { LinkEmbed } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';

export type EmbedCacheEntry = { state: 'loading' | 'none' } | { state: 'ok'; embed: LinkEmbed };

interface Kept {
  entry: EmbedCacheEntry;
  /** When it was last asked for, in milliseconds. */
  askedAt: number;
}

const LINK_EMBED_CACHE_MAX = 400;
const LINK_EMBED_MAX_AGE_MS = 86_400_000;
const RETRY_MS = 30_000;

/** The oldest first. */
const linkEmbedCache = new Map<string, Kept>();
const embedListeners = new Map<string, Set<() => void>>();

/** What is known of an address now; asks for nothing. */
export function useLinkEmbed(address: string | undefined): EmbedCacheEntry | null {
  const subscribe = useCallback((watcher: () => void) => subscribeEmbed(address, watcher), [address]);
  return useSyncExternalStore(subscribe, () => (address && linkEmbedCache.get(address)?.entry) || null);
}

/** Called when the card's place comes near: asks once, and again for what is a day old. */
export function loadLinkEmbed(address: string): void {
  const kept = linkEmbedCache.get(address);
  if (!kept) {
    makeRoom();
    store(address, { state: 'loading' }, Date.now());
    void load(address);
  } else if (kept.entry.state === 'ok' && Date.now() - kept.askedAt > LINK_EMBED_MAX_AGE_MS) {
    kept.askedAt = Date.now();
    void refreshLinkEmbed(address);
  }
}

async function load(address: string): Promise<void> {
  try {
    const embed = await restApi.linkEmbed(address);
    store(address, isCard(embed) ? { state: 'ok', embed } : { state: 'none' });
  } catch (error) {
    store(address, { state: 'none' });
    if (isPassing(error)) {
      // Who sees the place again then asks again.
      setTimeout(
        () => linkEmbedCache.get(address)?.entry.state === 'none' && linkEmbedCache.delete(address),
        RETRY_MS,
      );
    }
  }
}

/** The old card stays until there is a new one. */
async function refreshLinkEmbed(address: string): Promise<void> {
  try {
    const embed = await restApi.linkEmbed(address);
    if (isCard(embed) && linkEmbedCache.has(address)) store(address, { state: 'ok', embed });
  } catch {
    // The next day brings the next attempt.
  }
}

/** Its address becomes a link, so it must be one that leads to the web. */
const isCard = (answer: LinkEmbed | null): boolean =>
  ['link', 'video', 'image'].includes(answer?.kind ?? '') && /^https?:\/\//i.test(String(answer?.url));

const isPassing = (error: unknown): boolean =>
  !(error instanceof ApiError) || error.status === 0 || error.status === 429 || error.status >= 500;

function store(
  address: string,
  entry: EmbedCacheEntry,
  askedAt = linkEmbedCache.get(address)?.askedAt ?? 0,
): void {
  linkEmbedCache.set(address, { entry, askedAt });
  for (const watcher of embedListeners.get(address) ?? []) watcher();
}

/** What is on the screen stays. */
function makeRoom(): void {
  for (const address of linkEmbedCache.keys()) {
    if (linkEmbedCache.size < LINK_EMBED_CACHE_MAX || embedListeners.has(address)) return;
    linkEmbedCache.delete(address);
  }
}

function subscribeEmbed(address: string | undefined, watcher: () => void): () => void {
  if (!address) return () => {};
  const own = embedListeners.get(address) ?? new Set();
  embedListeners.set(address, own.add(watcher));
  return () => {
    own.delete(watcher);
    if (own.size === 0 && embedListeners.get(address) === own) embedListeners.delete(address);
  };
}
