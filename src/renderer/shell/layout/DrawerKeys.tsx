import { type RefObject, useEffect, useEffectEvent, useState } from 'react';
import { isUsingKeyboard } from '../../core/hands.ts';
import { useCover } from '../../core/stores/index.ts';
import { returnFocus, trapTab } from '../kit/index.ts';

interface Props {
  drawer: RefObject<HTMLElement | null>;
  onClose(): void;
}

/**
 * Stands beside a drawer while it is open: Escape closes it, as does going somewhere, and who opened it with a key goes
 * on inside it.
 */
export function DrawerKeys({ drawer, onClose }: Props) {
  const close = useEffectEvent(onClose);
  useCover(onClose);
  const [opener] = useState(() => document.activeElement);

  useEffect(() => {
    const onKey = (event: KeyboardEvent) => {
      if (event.defaultPrevented) return;
      if (event.key === 'Escape') close();
      // What lies behind the scrim isn't there for the keyboard either.
      const box = drawer.current;
      if (event.key === 'Tab' && box?.contains(document.activeElement)) trapTab(event, box);
    };
    window.addEventListener('keydown', onKey);
    return () => window.removeEventListener('keydown', onKey);
  }, [drawer]);

  useEffect(() => {
    const box = drawer.current;
    if (!box) return;
    // A finger keeps its place, or a phone's keyboard would come and go.
    if (isUsingKeyboard()) {
      const first =
        box.querySelector<HTMLElement>('[aria-current="page"]') ?? box.querySelector<HTMLElement>('button');
      first?.focus({ preventScroll: true });
    }
    return () => {
      if (isUsingKeyboard()) returnFocus(box, opener);
    };
  }, [drawer, opener]);
  return null;
}
