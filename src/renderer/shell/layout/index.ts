/** The narrow window: drawers in place of side columns, swipes and long presses. */
import { applySidebarWidth, sidebarWidthStore } from '../channels/sidebar-width.ts';
import { installLongPressMenu } from './long-press-menu.ts';
import { setupNarrowLayout } from './narrow-rules.ts';

export { MainSheet } from './MainSheet.tsx';
export { navDrawerStore } from './nav-drawer-store.ts';
export { NavButton } from './NavButton.tsx';
export { NavDrawer } from './NavDrawer.tsx';
export { PanelDrawer } from './PanelDrawer.tsx';
export { swipeHandlers } from './swipe.ts';

export function setupLayout(): void {
  applySidebarWidth(sidebarWidthStore.getState().width);
  setupNarrowLayout();
  installLongPressMenu();
}
