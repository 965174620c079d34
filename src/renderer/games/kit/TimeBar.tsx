import { useEffect, useRef } from 'react';
import { joinClassNames } from '../../core/classes.ts';

interface TimeBarProps {
  deadlineAt: number | null;
  /** The whole time in milliseconds; without it the bar is empty. */
  total: number | undefined;
  className?: string;
}

/** A thin bar that empties until the deadline: one movement for each. */
export function TimeBar({ deadlineAt, total, className }: TimeBarProps) {
  const ref = useRef<HTMLSpanElement>(null);
  useEffect(() => {
    if (deadlineAt === null || !total) return;
    const left = Math.max(0, deadlineAt - performance.now());
    const running = ref.current!.animate(
      [{ transform: `scaleX(${Math.min(1, left / total)})` }, { transform: 'scaleX(0)' }],
      { duration: left, fill: 'forwards' },
    );
    return () => running.cancel();
  }, [deadlineAt, total]);
  return <span ref={ref} className={joinClassNames('time-bar', className)} aria-hidden />;
}
