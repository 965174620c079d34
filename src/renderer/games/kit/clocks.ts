import { type RefObject, useCallback, useEffect, useRef, useSyncExternalStore } from 'react';

/** Whole seconds until a moment of `performance.now()`, never below 0; null without one. */
export function useCountdown(deadlineAt: number | null): number | null {
  const everySecond = useCallback(
    (tick: () => void) => {
      const timer = deadlineAt === null ? undefined : setInterval(tick, 1000);
      return () => clearInterval(timer);
    },
    [deadlineAt],
  );
  return useSyncExternalStore(everySecond, () => secondsUntil(deadlineAt));
}

const secondsUntil = (deadlineAt: number | null): number | null =>
  deadlineAt === null ? null : Math.max(0, Math.ceil((deadlineAt - performance.now()) / 1000));

const SETTLED_MS = 250;

/** False until the view has stood for a moment: what lies on the table by then doesn't fly in. */
export function useLiveAfterMount(): RefObject<boolean> {
  const isLive = useRef(false);
  useEffect(() => {
    const timer = setTimeout(() => (isLive.current = true), SETTLED_MS);
    return () => {
      clearTimeout(timer);
      isLive.current = false;
    };
  }, []);
  return isLive;
}
