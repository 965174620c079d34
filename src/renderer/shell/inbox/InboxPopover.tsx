import { type CSSProperties, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import { translate } from '../../core/translate.ts';
import {
  type Anchor,
  anchorRect,
  containedEvents,
  trapTab,
  useBorrowedFocus,
  useDismiss,
  useNarrowLayout,
  useZIndex,
  ZLayer,
  OPEN_DIALOG,
} from '../kit/index.ts';
import { CloseInbox } from './go-to.ts';
import './inbox.css';
import { InboxTabs } from './InboxTabs.tsx';
import { loadSaved } from './saved-store.ts';

/** Everything that waits for the user, under the button that it belongs to. */
export function InboxPopover({ anchor, onClose }: { anchor: Anchor; onClose(): void }) {
  const box = useRef<HTMLDivElement>(null);
  const z = useZIndex(60);
  const style = usePlace(anchor);
  useDismiss(box, onClose, anchor instanceof Element ? anchor : null);
  useKeys(box, onClose);
  useBorrowedFocus(box);
  useEffect(() => void loadSaved(), []);
  useEffect(() => {
    // Only then the tabs know their places, and the arrows go on from the right one.
    const frame = requestAnimationFrame(() => {
      box.current?.querySelector<HTMLElement>('[aria-selected="true"]')?.focus({ preventScroll: true });
    });
    return () => cancelAnimationFrame(frame);
  }, []);

  return createPortal(
    <ZLayer z={z}>
      <CloseInbox value={onClose}>
        <div
          ref={box}
          role="dialog"
          aria-label={translate('Gelen kutusu')}
          className="inbox"
          style={{ ...style, zIndex: z }}
          {...containedEvents}
        >
          <InboxTabs />
        </div>
      </CloseInbox>
    </ZLayer>,
    document.body,
  );
}

const WIDTH = 460;
const EDGE = 8;
const GAP = 6;

/** Below the button, their right edges in line; all over a narrow window. */
function usePlace(anchor: Anchor): CSSProperties | undefined {
  const [rect] = useState(() => anchorRect(anchor));
  const isNarrow = useNarrowLayout();
  if (isNarrow) return undefined;
  const right = 'right' in rect ? rect.right : rect.x;
  const bottom = 'bottom' in rect ? rect.bottom : rect.y;
  const width = Math.min(WIDTH, window.innerWidth - 2 * EDGE);
  const left = Math.max(EDGE, Math.min(right, window.innerWidth - EDGE) - width);
  return { left, top: bottom + GAP, width };
}

/** Before anybody else sees them. A menu or a dialog over the inbox comes first. */
function useKeys(box: RefObject<HTMLElement | null>, onClose: () => void): void {
  const close = useEffectEvent(onClose);
  useEffect(() => {
    const handle = (event: KeyboardEvent) => {
      const element = box.current;
      if (!element || event.isComposing) return;
      if (document.querySelector(`[role="menu"], ${OPEN_DIALOG}`)) return;
      // The rest of the page is far away from here in the document.
      if (event.key === 'Tab' && element.contains(document.activeElement)) trapTab(event, element);
      if (event.key !== 'Escape') return;
      event.preventDefault();
      event.stopImmediatePropagation();
      close();
    };
    window.addEventListener('keydown', handle, true);
    return () => window.removeEventListener('keydown', handle, true);
  }, [box]);
}
