import { type RefObject, useEffect } from 'react';

/** Scrolls a list to the entry of the place that is shown, as far as needed, whenever another one is (`place`). */
export function useCurrentInView(list: RefObject<HTMLElement | null>, place: string | null | undefined) {
  useEffect(() => {
    if (place) list.current?.querySelector('[aria-current="page"]')?.scrollIntoView({ block: 'nearest' });
  }, [list, place]);
}
