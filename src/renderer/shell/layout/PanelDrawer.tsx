/*
 * Passes a panel's content through bare in a wide layout, and wraps it in a scrim, a titled dialog
 * and key handling in a narrow one. It has no open state of its own: it is open while it is
 * mounted. The scrim, the close button, the swipe and `DrawerKeys` only call `onClose`, and the
 * parent has to take the panel away.
 */
import { X } from 'lucide-react';
import { type ReactNode, useRef } from 'react';
import { translate } from '../../core/translate.ts';
import { IconButton, useNarrowLayout, ZLayer } from '../kit/index.ts';
import { DrawerKeys } from './DrawerKeys.tsx';
import './layout.css';
import { swipeHandlers } from './swipe.ts';

interface Props {
  label: string;
  onClose(): void;
  children: ReactNode;
}

/** A side panel: in place in a wide window, in a drawer from the right in a narrow one. */
export function PanelDrawer({ label, onClose, children }: Props) {
  const isNarrow = useNarrowLayout();
  const drawer = useRef<HTMLDivElement>(null);
  if (!isNarrow) return children;
  return (
    <ZLayer z={50}>
      <div className="drawer-scrim" data-open aria-hidden onClick={onClose} />
      <div
        ref={drawer}
        role="dialog"
        aria-label={label}
        className="panel-drawer"
        {...swipeHandlers('right', onClose)}
      >
        <header className="flex h-13 flex-none items-center justify-between pr-2 pl-4 font-semibold">
          {label}
          <IconButton label={translate('Kapat')} onClick={onClose}>
            <X size={18} />
          </IconButton>
        </header>
        {children}
      </div>
      <DrawerKeys drawer={drawer} onClose={onClose} />
    </ZLayer>
  );
}
