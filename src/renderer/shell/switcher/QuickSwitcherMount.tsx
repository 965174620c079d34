import { uiStore } from '../../core/stores/index.ts';
import { latePopup } from '../kit/index.ts';

// Who types right after its keys must not type into the page.
const LazyQuickSwitcher = latePopup(async () => (await import('./QuickSwitcher.tsx')).QuickSwitcher, {
  soon: true,
});

/** Shows the quick switcher whenever it is asked for. Mounted once, in the signed-in window. */
export function QuickSwitcherMount() {
  const isOpen = uiStore((state) => state.switcher);
  return isOpen ? <LazyQuickSwitcher onClose={close} /> : null;
}

const close = () => uiStore.getState().toggleSwitcher(false);
