import { useCallback, useSyncExternalStore } from 'react';

/**
 * Who follows one entry of something that changes all the time, a person's presence say. A change wakes only those who
 * follow that entry, where a store would wake everybody.
 */
export class KeyedListeners {
  readonly #byKey = new Map<string, Set<() => void>>();

  follow(key: string, listener: () => void): () => void {
    const listeners = this.#byKey.get(key) ?? new Set();
    this.#byKey.set(key, listeners.add(listener));
    return () => {
      listeners.delete(listener);
      if (!listeners.size && this.#byKey.get(key) === listeners) this.#byKey.delete(key);
    };
  }

  tell(keys: Iterable<string>): void {
    for (const key of keys) for (const listener of this.#byKey.get(key) ?? []) listener();
  }

  tellAll(): void {
    this.tell(this.#byKey.keys());
  }
}

/** What `read` gives, as long as it is about this entry. It must give the same value until something has changed. */
export const useKeyed = <Value>(listeners: KeyedListeners, key: string, read: () => Value): Value =>
  useSyncExternalStore(
    useCallback((listener) => listeners.follow(key, listener), [listeners, key]),
    read,
  );
