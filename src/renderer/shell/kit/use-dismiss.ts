import { type RefObject, useEffect, useEffectEvent } from 'react';
import { hasScreenKeyboard } from '../../core/hands.ts';

/** What opens from popups, and lies over them. */
export const OPENED_FROM_POPUPS = '[role="menu"], [data-emoji-picker]';

/**
 * Closes a popup on a press outside of it, when the window loses the focus, and on a resize. A press inside a
 * menu or an emoji picker that was opened from the popup doesn't count.
 */
export function useDismiss(
  container: RefObject<HTMLElement | null>,
  onClose: () => void,
  trigger?: Element | null,
) {
  const close = useEffectEvent(onClose);
  useWindowLeave(onClose);

  useEffect(() => {
    const closeOutside = ({ target }: PointerEvent) => {
      const box = container.current;
      if (!(target instanceof Element) || !box || box.contains(target) || trigger?.contains(target)) return;
      if (!box.closest(OPENED_FROM_POPUPS) && target.closest(OPENED_FROM_POPUPS)) return;
      close();
    };
    window.addEventListener('pointerdown', closeOutside, true);
    return () => window.removeEventListener('pointerdown', closeOutside, true);
  }, [container, trigger]);
}

/** Closes a popup when the window loses the focus, and on a resize. */
export function useWindowLeave(onClose: () => void) {
  const close = useEffectEvent(onClose);

  useEffect(() => {
    const leave = () => close();
    const width = window.innerWidth;
    // That keyboard comes and goes with the focus, and only changes the height.
    const resize = () => (window.innerWidth !== width || !hasScreenKeyboard()) && close();
    window.addEventListener('blur', leave);
    window.addEventListener('resize', resize);
    return () => {
      window.removeEventListener('blur', leave);
      window.removeEventListener('resize', resize);
    };
  }, []);
}
