import { useCallback, useState } from 'react';

/** Where a popup opens: beside an element, or at a point of the window. */
export type Anchor = Element | Point;

export interface Point {
  x: number;
  y: number;
}

export const anchorRect = (anchor: Anchor): DOMRect | Point =>
  anchor instanceof Element ? anchor.getBoundingClientRect() : anchor;

/** The state of a button's popup: it is open exactly while there is an anchor. */
export function useAnchor() {
  const [anchor, setAnchor] = useState<HTMLElement | null>(null);
  const toggle = useCallback((event: { currentTarget: HTMLElement }) => {
    const element = event.currentTarget;
    setAnchor((open) => (open === element ? null : element));
  }, []);
  const close = useCallback(() => setAnchor(null), []);
  return { anchor, toggle, close };
}
