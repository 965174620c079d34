/** What the server tells of web pages, kept for as long as the page lives. */
import { useCallback, useSyncExternalStore } from 'react';
import type { LinkCard } from '../../../domain/records.ts';
import { ApiError, restApi } from '../../core/api/index.ts';

export type EmbedCacheEntry = { state: 'loading' | 'none' } | { state: 'ok'; embed: LinkCard };

interface Kept {
  entry: EmbedCacheEntry;
  /** When it was last asked for, in milliseconds. */
  askedAt: number;
}

const CACHE_MAX = 400;
const MAX_AGE_MS = 86_400_000;
const RETRY_MS = 30_000;

/** The oldest first. */
const cache = new Map<string, Kept>();
const watchers = new Map<string, Set<() => void>>();

/** What is known of an address now; asks for nothing. */
export function useLinkEmbed(address: string | undefined): EmbedCacheEntry | null {
  const subscribe = useCallback((watcher: () => void) => watch(address, watcher), [address]);
  return useSyncExternalStore(subscribe, () => (address && cache.get(address)?.entry) || null);
}

/** Called when the card's place comes near: asks once, and again for what is a day old. */
export function loadLinkEmbed(address: string): void {
  const kept = cache.get(address);
  if (!kept) {
    makeRoom();
    store(address, { state: 'loading' }, Date.now());
    void load(address);
  } else if (kept.entry.state === 'ok' && Date.now() - kept.askedAt > MAX_AGE_MS) {
    kept.askedAt = Date.now();
    void refresh(address);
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
      setTimeout(() => cache.get(address)?.entry.state === 'none' && cache.delete(address), RETRY_MS);
    }
  }
}

/** The old card stays until there is a new one. */
async function refresh(address: string): Promise<void> {
  try {
    const embed = await restApi.linkEmbed(address);
    if (isCard(embed) && cache.has(address)) store(address, { state: 'ok', embed });
  } catch {
    // The next day brings the next attempt.
  }
}

/** Its address becomes a link, so it must be one that leads to the web. */
const isCard = (answer: LinkCard | null): boolean =>
  ['link', 'video', 'image'].includes(answer?.kind ?? '') && /^https?:\/\//i.test(String(answer?.url));

const isPassing = (error: unknown): boolean =>
  !(error instanceof ApiError) || error.status === 0 || error.status === 429 || error.status >= 500;

function store(address: string, entry: EmbedCacheEntry, askedAt = cache.get(address)?.askedAt ?? 0): void {
  cache.set(address, { entry, askedAt });
  for (const watcher of watchers.get(address) ?? []) watcher();
}

/** What is on the screen stays. */
function makeRoom(): void {
  for (const address of cache.keys()) {
    if (cache.size < CACHE_MAX || watchers.has(address)) return;
    cache.delete(address);
  }
}

function watch(address: string | undefined, watcher: () => void): () => void {
  if (!address) return () => {};
  const own = watchers.get(address) ?? new Set();
  watchers.set(address, own.add(watcher));
  return () => {
    own.delete(watcher);
    if (own.size === 0 && watchers.get(address) === own) watchers.delete(address);
  };
}
