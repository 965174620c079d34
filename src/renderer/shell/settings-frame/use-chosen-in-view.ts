import { type RefObject, useEffect, useRef } from 'react';
import { prefersReducedMotion } from '../kit/index.ts';

/**
 * For a list and, after it, the form of what is chosen in it. In a narrow window that stands below, perhaps out of
 * sight: then it comes into view whenever something else is chosen.
 */
export function useChosenInView(chosen: string | undefined): RefObject<HTMLDivElement | null> {
  const frame = useRef<HTMLDivElement>(null);
  const last = useRef(chosen);
  useEffect(() => {
    const isOther = last.current !== undefined && last.current !== chosen;
    last.current = chosen;
    const [list, form] = frame.current?.children ?? [];
    if (!isOther || !list || !form) return;
    if (form.getBoundingClientRect().top < list.getBoundingClientRect().bottom) return;
    const behavior = prefersReducedMotion() ? 'instant' : 'smooth';
    // With half a window of it, and the end of the list still above.
    form.querySelector('header')?.scrollIntoView({ block: 'center', behavior });
  }, [chosen]);
  return frame;
}
