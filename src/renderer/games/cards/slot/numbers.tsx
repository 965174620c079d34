/*
 * Animates amounts frame by frame, counting from the value last reached to the new target.
 */
import { useEffect, useRef, useState } from 'react';
import { formatChips, prefersReducedMotion } from '../../kit/index.ts';

/** Counts up to each new number; a lower one is there at once. */
export function useCountUpNumber(target: number, ms: number, start = target): number {
  const [shown, setShown] = useState(start);
  // The unrounded value of the latest frame, so a target that changes midway goes on from there.
  const reached = useRef(start);
  // Kept in a ref so that a new duration doesn't restart a count in progress.
  const time = useRef(ms);
  useEffect(() => {
    time.current = ms;
  });
  useEffect(() => {
    const from = reached.current;
    const began = performance.now();
    const show = (value: number) => {
      reached.current = value;
      setShown(Math.round(value));
    };
    if (target <= from || prefersReducedMotion()) return show(target);
    let frame = requestAnimationFrame(function count(now) {
      const part = Math.min(1, Math.max(0, now - began) / time.current);
      // Fast at first, then slowing: from 0 to 1000, half the time already shows 875.
      show(from + (target - from) * (1 - (1 - part) ** 3));
      if (part < 1) frame = requestAnimationFrame(count);
    });
    return () => cancelAnimationFrame(frame);
  }, [target]);
  return shown;
}

interface JackpotNumberProps {
  value: number;
  ms: number;
  start?: number;
}

export const JackpotNumber = ({ value, ms, start }: JackpotNumberProps) => (
  <b className="number">{formatChips(useCountUpNumber(value, ms, start))}</b>
);
