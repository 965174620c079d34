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

const REACTORS_CACHE_MAX = 200;

/** The oldest first. An answer counts only while the entry of its request still stands here. */
const reactorsCache = new Map<string, Entry>();
const reactorWatchers = new Map<string, Set<() => void>>();

/** The people, null until they are known; `failed` when the last request did. */
export function useReactors(messageId: Id, emoji: string): { list: Reactor[] | null; failed: boolean } {
  const key = reactorKey(messageId, emoji);
  const subscribe = useCallback((watcher: () => void) => watch(key, watcher), [key]);
  const entry = useSyncExternalStore(subscribe, () => reactorsCache.get(key));
  useEffect(() => {
    if (!entry) loadReactors(messageId, emoji);
  }, [entry, messageId, emoji]);
  return { list: entry?.list ?? null, failed: entry?.state === 'error' };
}

/** Asks the server unless the list is known; with `force` in any case. */
export function loadReactors(messageId: Id, emoji: string, force = false): void {
  const key = reactorKey(messageId, emoji);
  const known = reactorsCache.get(key);
  if (known && !force) return;
  if (!known) makeRoom();
  const loading: Entry = { state: 'loading', list: known?.list ?? null };
  const settle = (entry: Entry) => {
    if (reactorsCache.get(key) === loading) store(key, entry);
  };
  store(key, loading);
  restApi.reactors(messageId, emoji).then(
    (list) => settle({ state: 'ok', list }),
    () => settle({ state: 'error', list: null }),
  );
}

export function retryReactors(messageId: Id, emoji: string): void {
  if (reactorsCache.get(reactorKey(messageId, emoji))?.state === 'error')
    loadReactors(messageId, emoji, true);
}

/** After a reaction came or went. */
export function invalidateReactors(messageId: Id, emoji: string): void {
  const key = reactorKey(messageId, emoji);
  if (!reactorsCache.has(key)) return;
  if (reactorWatchers.has(key)) loadReactors(messageId, emoji, true);
  else reactorsCache.delete(key);
}

/** After the message was deleted. */
export function forgetMessageReactors(messageId: Id): void {
  for (const key of reactorsCache.keys())
    if (key.startsWith(reactorKey(messageId, ''))) reactorsCache.delete(key);
}

/** Forgets everything; what is being looked at is then loaded again, unless `wake` is false. */
export function resetReactorsCache(wake = true): void {
  reactorsCache.clear();
  if (wake) for (const key of reactorWatchers.keys()) notifyReactorWatchers(key);
}

emptyOnSignOut(() => resetReactorsCache(false));

const reactorKey = (messageId: Id, emoji: string) => `${messageId} ${emoji}`;

function makeRoom(): void {
  for (const key of reactorsCache.keys()) {
    if (reactorsCache.size < REACTORS_CACHE_MAX || reactorWatchers.has(key)) return;
    reactorsCache.delete(key);
  }
}

function store(key: string, entry: Entry): void {
  reactorsCache.set(key, entry);
  notifyReactorWatchers(key);
}

function notifyReactorWatchers(key: string): void {
  for (const watcher of reactorWatchers.get(key) ?? []) watcher();
}

function watch(key: string, watcher: () => void): () => void {
  const own = reactorWatchers.get(key) ?? new Set();
  reactorWatchers.set(key, own.add(watcher));
  return () => {
    own.delete(watcher);
    if (own.size === 0 && reactorWatchers.get(key) === own) reactorWatchers.delete(key);
  };
}
