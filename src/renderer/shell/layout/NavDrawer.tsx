import { type MouseEvent, type ReactNode, useRef } from 'react';
import { viewedPlace } from '../../core/store/index.ts';
import { translate } from '../../core/translate.ts';
import { useNarrowLayout, ZLayer } from '../kit/index.ts';
import { DrawerKeys } from './DrawerKeys.tsx';
import './layout.css';
import { navDrawerStore } from './nav-drawer-store.ts';
import { swipeHandlers } from './swipe.ts';

/** Servers and channels: in place in a wide window, in a drawer from the left in a narrow one. */
export function NavDrawer({ children }: { children: ReactNode }) {
  const isNarrow = useNarrowLayout();
  const { open, setOpen } = navDrawerStore();
  const drawer = useRef<HTMLElement>(null);
  if (!isNarrow) return children;
  return (
    <ZLayer z={50}>
      <div
        className="drawer-scrim"
        data-open={open || undefined}
        aria-hidden
        onClick={() => setOpen(false)}
      />
      <nav
        ref={drawer}
        className="nav-drawer"
        data-open={open || undefined}
        inert={!open}
        aria-label={translate('Sunucular ve kanallar')}
        onClickCapture={closeDrawerAfterNavigate}
        {...swipeHandlers('left', () => setOpen(false))}
      >
        {children}
      </nav>
      {open && <DrawerKeys drawer={drawer} onClose={() => setOpen(false)} />}
    </ZLayer>
  );
}

/** Closes the drawer once a channel was chosen; another server's icon leaves it open, to choose one there. */
function closeDrawerAfterNavigate({ target }: MouseEvent): void {
  const before = viewedPlace();
  const isCurrent = target instanceof Element && target.closest('[aria-current="page"]') !== null;
  setTimeout(() => {
    const now = viewedPlace();
    if (now.server === before.server && (isCurrent || now.place !== before.place)) {
      navDrawerStore.getState().setOpen(false);
    }
  });
}
