import { type RefObject, useLayoutEffect, useState } from 'react';

/** For a layer that takes the focus while it is open: gives it back, unless it has moved on. */
export function useBorrowedFocus(box: RefObject<HTMLElement | null>): void {
  const [before] = useState(() => document.activeElement);
  useLayoutEffect(() => {
    const element = box.current;
    return () => {
      const focused = document.activeElement;
      const isStillHere = focused === document.body || element?.contains(focused);
      if (isStillHere && before instanceof HTMLElement) before.focus({ preventScroll: true });
    };
  }, [box, before]);
}
