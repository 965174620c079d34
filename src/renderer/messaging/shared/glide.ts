import { prefersReducedMotion } from '../../shell/kit/index.ts';

const LONGEST_MS = 1500;

/** Older Safaris don't tell when a smooth way has ended, and what came meanwhile would stay out of sight. */
export const canGlide = (): boolean => !prefersReducedMotion() && 'onscrollend' in window;

/**
 * Scrolls a list smoothly. Whatever arrives on the way can stop that short: then the rest is done at once, unless
 * the reader has taken over.
 */
export function glide(list: Element, go: (behavior: ScrollBehavior) => void): void {
  if (!canGlide()) {
    go('instant');
    return;
  }
  const way = new AbortController();
  const options = { signal: way.signal, passive: true };
  for (const type of ['wheel', 'touchmove', 'pointerdown', 'keydown']) {
    list.addEventListener(type, () => way.abort(), options);
  }
  const arrive = () => {
    way.abort();
    go('instant');
  };
  list.addEventListener('scrollend', arrive, options);
  setTimeout(() => way.abort(), LONGEST_MS);
  go('smooth');
}
