import { type RefObject, useEffect, useRef } from 'react';

/**
 * Closes a popup on a press outside of it, when the window loses the focus, and on a resize. A press inside a
 * menu that was opened from the popup doesn't count.
 */
export function useDismiss(
  container: RefObject<HTMLElement | null>,
  onClose: () => void,
  trigger?: Element | null,
) {
  const latest = useRef(onClose);
  useEffect(() => {
    latest.current = onClose;
  });

  useEffect(() => {
    const close = () => latest.current();
    const closeOutside = ({ target }: PointerEvent) => {
      const box = container.current;
      if (!(target instanceof Element) || !box || box.contains(target) || trigger?.contains(target)) return;
      if (!box.closest('[role="menu"]') && target.closest('[role="menu"]')) return;
      close();
    };
    window.addEventListener('pointerdown', closeOutside, true);
    window.addEventListener('blur', close);
    window.addEventListener('resize', close);
    return () => {
      window.removeEventListener('pointerdown', closeOutside, true);
      window.removeEventListener('blur', close);
      window.removeEventListener('resize', close);
    };
  }, [container, trigger]);
}
