import { type RefObject, useEffect, useEffectEvent } from 'react';
import { useCover } from '../../core/stores/index.ts';
import { OPEN_DIALOG, trapTab } from '../kit/index.ts';

/** Screens that fill the window carry `data-screen`. The last of them has the keys. */
function isTopScreen(element: Element | null): boolean {
  return element !== null && element === [...document.querySelectorAll('[data-screen]')].at(-1);
}

const ABOVE = `${OPEN_DIALOG}, [role="menu"], [data-esc-layer]`;

/** Escape closes a screen that fills the window, as does going somewhere, and Tab stays inside. */
export function useScreenKeys(screen: RefObject<HTMLElement | null>, onClose: () => boolean | void): void {
  const close = useEffectEvent(onClose);
  useCover(onClose);

  useEffect(() => {
    let isCovered = false;
    // A menu closes on Escape before the key arrives here, so what lies above is looked up first.
    const lookAbove = () => {
      isCovered = document.querySelector(ABOVE) !== null;
    };
    const handle = (event: KeyboardEvent) => {
      const element = screen.current;
      if (!element || event.defaultPrevented || event.isComposing || !isTopScreen(element)) return;
      if (event.key === 'Tab' && !document.querySelector(OPEN_DIALOG)) trapTab(event, element);
      if (event.key === 'Escape' && !event.repeat && !isCovered) close();
    };
    window.addEventListener('keydown', lookAbove, true);
    window.addEventListener('keydown', handle);
    return () => {
      window.removeEventListener('keydown', lookAbove, true);
      window.removeEventListener('keydown', handle);
    };
  }, [screen]);
}
