import { useEffect, useState } from 'react';

const GRACE_MS = 50;

/** Whether this moment (in milliseconds) is still to come; drawn again once it has passed. */
export function useIsBefore(moment: number): boolean {
  const [seen, setSeen] = useState(() => Date.now());
  const isBefore = seen < moment;
  useEffect(() => {
    if (!isBefore) return;
    const timer = setTimeout(() => setSeen(Date.now()), Math.max(0, moment - Date.now()) + GRACE_MS);
    return () => clearTimeout(timer);
  }, [isBefore, moment]);
  return isBefore;
}
