/** The narrow window: drawers in place of side columns, swipes and long presses. */
export { installLongPressMenu } from './long-press-menu.ts';
export { navDrawerStore } from './nav-drawer-store.ts';
export { NavButton } from './NavButton.tsx';
export { NavDrawer } from './NavDrawer.tsx';
export { setupNarrowLayout } from './narrow-rules.ts';
export { PanelDrawer } from './PanelDrawer.tsx';
export { swipeHandlers } from './swipe.ts';
