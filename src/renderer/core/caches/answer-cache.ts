import { useCallback, useEffect, useSyncExternalStore } from 'react';
import { emptyOnSignOut } from '../stores/sign-out.ts';
import { steadyNow } from '../server-time.ts';

/** What is known of one thing. */
export interface Known<Answer> {
  /** The last answer, also while it is asked for again. */
  answer?: Answer;
  /** Why the last request failed. */
  error?: unknown;
}

interface Entry<Answer> extends Known<Answer> {
  request: Promise<Answer>;
  isLoading: boolean;
  /** In milliseconds; whoever wants it later asks again. */
  until: number;
}

interface Limits {
  /** How long an answer counts, in milliseconds. */
  maxAge?: number;
  /** How long a failure does; otherwise whoever comes next asks again. */
  failureAge?: number | ((error: unknown) => number);
  /** Entries. Of those that nobody looks at, the oldest makes room for a new one. */
  maxSize?: number;
}

const NOTHING = {};

/**
 * Keeps the server's answers by key, such as an id, so that nobody asks twice for one thing. All who want it at the
 * same time share a request. Signing out empties it.
 */
export function answerCache<Answer>(
  ask: (key: string) => Promise<Answer>,
  { maxAge = Infinity, failureAge = 0, maxSize = 200 }: Limits = {},
) {
  /** The oldest first. An answer counts only while its request still stands here. */
  const entries = new Map<string, Entry<Answer>>();
  const watchers = new Map<string, Set<() => void>>();

  /** The kept answer, or a new one. Fails like the request. */
  function get(key: string): Promise<Answer> {
    const entry = entries.get(key);
    return entry && (entry.isLoading || steadyNow() < entry.until) ? entry.request : askAnew(key);
  }

  /** For views: asks for what isn't known, and tells what comes. */
  function useAnswer(key: string): Known<Answer> {
    const known = useKnown(key);
    const isMissing = !known;
    useEffect(() => load(key), [key, isMissing]);
    return known ?? NOTHING;
  }

  /** For views: what is known, without asking; undefined for what nobody has asked for. */
  function useKnown(key: string | undefined): (Known<Answer> & { isLoading: boolean }) | undefined {
    const subscribe = useCallback((watcher: () => void) => watch(key, watcher), [key]);
    return useSyncExternalStore(subscribe, () => (key === undefined ? undefined : entries.get(key)));
  }

  /** Asks for what isn't known or too old; views hear of it. */
  const load = (key: string): void => void get(key);

  /** After it has changed on the server, or everything may have: what is looked at is asked for again. */
  function refresh(key?: string): void {
    for (const each of key === undefined ? [...entries.keys()] : [key]) {
      if (!entries.has(each)) continue;
      if (watchers.has(each)) void askAnew(each);
      else entries.delete(each);
    }
  }

  /** Everything whose key begins like this. */
  function forget(beginning = ''): void {
    for (const key of entries.keys()) if (key.startsWith(beginning)) entries.delete(key);
  }

  function askAnew(key: string): Promise<Answer> {
    const { answer: before } = entries.get(key) ?? makeRoom();
    const request = ask(key);
    const store = (entry: Omit<Entry<Answer>, 'request'>) => {
      entries.set(key, { ...entry, request });
      for (const watcher of watchers.get(key) ?? []) watcher();
    };
    const settle = (known: Known<Answer>, age: number) => {
      if (entries.get(key)?.request === request)
        store({ ...known, isLoading: false, until: steadyNow() + age });
    };
    store({ answer: before, isLoading: true, until: 0 });
    request.then(
      (answer) => settle({ answer }, maxAge),
      (error: unknown) =>
        settle({ answer: before, error }, typeof failureAge === 'function' ? failureAge(error) : failureAge),
    );
    return request;
  }

  function makeRoom(): Known<Answer> {
    for (const key of entries.keys()) {
      if (entries.size < maxSize) break;
      if (!watchers.has(key)) entries.delete(key);
    }
    return NOTHING;
  }

  function watch(key: string | undefined, watcher: () => void): () => void {
    if (key === undefined) return () => {};
    const own = watchers.get(key) ?? new Set();
    watchers.set(key, own.add(watcher));
    return () => {
      own.delete(watcher);
      if (own.size === 0 && watchers.get(key) === own) watchers.delete(key);
    };
  }

  emptyOnSignOut(forget);
  return { get, load, useAnswer, useKnown, refresh, forget };
}
