import { useCallback, useSyncExternalStore } from 'react';
import { serverNow } from './server-time.ts';

/** Where a clock gets its time from. */
interface TimeSource {
  now(): number;
  /** Calls back again and again. Returns what ends it. */
  every(callback: () => void, ms: number): () => void;
}

interface Ticker {
  now(): number;
  subscribe(listener: () => void): () => void;
}

const STALE_MS = 1000;

const systemTime: TimeSource = {
  now: () => serverNow(),
  every(callback, ms) {
    const timer = setInterval(callback, ms);
    return () => clearInterval(timer);
  },
};

/** A clock that everybody reads alike: while somebody listens, its time changes only at its ticks. */
export function createTicker(interval: number, source = systemTime): Ticker {
  const listeners = new Set<() => void>();
  let reading = source.now();
  let stop: (() => void) | undefined;

  const isStale = () => source.now() - reading > STALE_MS;
  const tick = () => {
    reading = source.now();
    for (const listener of listeners) listener();
  };

  return {
    now() {
      if (!listeners.size && isStale()) reading = source.now();
      return reading;
    },
    subscribe(listener) {
      listeners.add(listener);
      stop ??= source.every(tick, interval);
      if (isStale()) tick();
      return () => {
        listeners.delete(listener);
        if (listeners.size) return;
        stop?.();
        stop = undefined;
      };
    },
  };
}

const tickers = new Map<number, Ticker>();

export function tickerFor(interval: number): Ticker {
  const known = tickers.get(interval);
  if (known) return known;
  const ticker = createTicker(interval);
  tickers.set(interval, ticker);
  return ticker;
}

const ignore = () => () => {};

/** The server's time in milliseconds, moving on every `interval`; 0 while not enabled. */
export function useNow(interval = 30_000, enabled = true): number {
  const ticker = tickerFor(interval);
  const subscribe = useCallback((listener: () => void) => ticker.subscribe(listener), [ticker]);
  return useSyncExternalStore(enabled ? subscribe : ignore, enabled ? ticker.now : () => 0);
}
