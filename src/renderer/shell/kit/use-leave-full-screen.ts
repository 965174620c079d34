import { type RefObject, useEffect } from 'react';
import { firstStop } from './modal-focus.ts';

/** For everything that opens over the page: behind a full-screen stream it would be open unseen. */
export function useLeaveFullScreen(box: RefObject<HTMLElement | null>, open = true): void {
  useEffect(() => {
    const { fullscreenElement } = document;
    if (!open || !fullscreenElement || fullscreenElement.contains(box.current)) return;
    // Until then nothing else can have the focus.
    const focus = () => {
      if (!box.current?.contains(document.activeElement)) firstStop(box.current)?.focus();
    };
    document.exitFullscreen().then(focus, () => {});
  }, [box, open]);
}
