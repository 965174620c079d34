/** Who reacted to a message with which emoji: asked for when somebody looks, and kept current while they do. */
import { useCallback, useEffect, useSyncExternalStore } from 'react';
import type { Id, Reactor } from '../../../domain/records.ts';
import { restApi } from '../api/index.ts';
import { emptyOnSignOut } from '../stores/sign-out.ts';

interface Entry {
  state: 'loading' | 'ok' | 'error';
  /** While loading: the list known before. */
  list: Reactor[] | null;
}

const CACHE_MAX = 200;

/** The oldest first. An answer counts only while the entry of its request still stands here. */
const cache = new Map<string, Entry>();
const watchers = new Map<string, Set<() => void>>();

/** The people, null until they are known; `failed` when the last request did. */
export function useReactors(messageId: Id, emoji: string): { list: Reactor[] | null; failed: boolean } {
  const key = keyOf(messageId, emoji);
  const subscribe = useCallback((watcher: () => void) => watch(key, watcher), [key]);
  const entry = useSyncExternalStore(subscribe, () => cache.get(key));
  useEffect(() => {
    if (!entry) loadReactors(messageId, emoji);
  }, [entry, messageId, emoji]);
  return { list: entry?.list ?? null, failed: entry?.state === 'error' };
}

/** Asks the server unless the list is known; with `force` in any case. */
export function loadReactors(messageId: Id, emoji: string, force = false): void {
  const key = keyOf(messageId, emoji);
  const known = cache.get(key);
  if (known && !force) return;
  if (!known) makeRoom();
  const loading: Entry = { state: 'loading', list: known?.list ?? null };
  const settle = (entry: Entry) => {
    if (cache.get(key) === loading) store(key, entry);
  };
  store(key, loading);
  restApi.reactors(messageId, emoji).then(
    (list) => settle({ state: 'ok', list }),
    () => settle({ state: 'error', list: null }),
  );
}

export function retryReactors(messageId: Id, emoji: string): void {
  if (cache.get(keyOf(messageId, emoji))?.state === 'error') loadReactors(messageId, emoji, true);
}

/** After a reaction came or went. */
export function invalidateReactors(messageId: Id, emoji: string): void {
  const key = keyOf(messageId, emoji);
  if (!cache.has(key)) return;
  if (watchers.has(key)) loadReactors(messageId, emoji, true);
  else cache.delete(key);
}

/** After the message was deleted. */
export function forgetMessageReactors(messageId: Id): void {
  for (const key of cache.keys()) if (key.startsWith(keyOf(messageId, ''))) cache.delete(key);
}

/** Forgets everything; what is being looked at is then loaded again, unless `wake` is false. */
export function resetReactorsCache(wake = true): void {
  cache.clear();
  if (wake) for (const key of watchers.keys()) notify(key);
}

emptyOnSignOut(() => resetReactorsCache(false));

const keyOf = (messageId: Id, emoji: string) => `${messageId} ${emoji}`;

function makeRoom(): void {
  for (const key of cache.keys()) {
    if (cache.size < CACHE_MAX || watchers.has(key)) return;
    cache.delete(key);
  }
}

function store(key: string, entry: Entry): void {
  cache.set(key, entry);
  notify(key);
}

function notify(key: string): void {
  for (const watcher of watchers.get(key) ?? []) watcher();
}

function watch(key: string, watcher: () => void): () => void {
  const own = watchers.get(key) ?? new Set();
  watchers.set(key, own.add(watcher));
  return () => {
    own.delete(watcher);
    if (own.size === 0 && watchers.get(key) === own) watchers.delete(key);
  };
}
