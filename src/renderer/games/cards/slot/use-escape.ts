import { type RefObject, useEffect, useEffectEvent } from 'react';

/** Closes a sheet by Escape while the focus is in it, and not the window's other layers too. */
export function useEscape(sheet: RefObject<HTMLElement | null>, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    const element = sheet.current!;
    const listen = (event: KeyboardEvent) => {
      if (event.key !== 'Escape') return;
      event.stopPropagation();
      close();
    };
    element.addEventListener('keydown', listen);
    return () => element.removeEventListener('keydown', listen);
  }, [sheet]);
}
