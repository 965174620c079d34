import { useEffect, useEffectEvent } from 'react';

/** Calls back at this interval while somebody can see the page, and at once when they look again. */
export function useVisibleInterval(callback: () => void, ms: number): void {
  const call = useEffectEvent(callback);
  useEffect(() => {
    let timer: ReturnType<typeof setInterval> | undefined;
    const start = () => {
      clearInterval(timer);
      if (document.visibilityState === 'visible') timer = setInterval(() => call(), ms);
    };
    const follow = () => {
      if (document.visibilityState === 'visible') call();
      start();
    };
    start();
    document.addEventListener('visibilitychange', follow);
    return () => {
      clearInterval(timer);
      document.removeEventListener('visibilitychange', follow);
    };
  }, [ms]);
}
