import { type RefObject, useLayoutEffect, useState } from 'react';
import { returnFocus } from './return-focus.ts';

/** For a layer that takes the focus while it is open: gives it back, unless it has moved on. */
export function useBorrowedFocus(box: RefObject<HTMLElement | null>): void {
  const [before] = useState(() => document.activeElement);
  useLayoutEffect(() => {
    const element = box.current;
    return () => {
      if (element) returnFocus(element, before);
    };
  }, [box, before]);
}
