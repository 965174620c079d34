import { type RefObject, useEffect, useState } from 'react';

/** Whether an element in the list of GIFs can be seen, or is at most so many pixels away from that. */
export function useIsNear(ref: RefObject<HTMLElement | null>, distance: number): boolean {
  const [isNear, setIsNear] = useState(false);
  useEffect(() => {
    const element = ref.current!;
    const observer = new IntersectionObserver((changes) => setIsNear(changes.at(-1)!.isIntersecting), {
      root: element.closest('.gifs'),
      rootMargin: `${distance}px 0px`,
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [ref, distance]);
  return isNear;
}
