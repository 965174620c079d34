import type { Anchor } from './anchor.ts';
import type { MenuItemRecord } from './menu-items.ts';
import { latePopup } from './late-popup.tsx';

export interface MenuProps {
  /** An element, or the point of a right click. */
  anchor: Anchor;
  /** Gets the focus back when the menu closes; the anchor itself when nothing is given. */
  trigger?: HTMLElement | null;
  onClose(): void;
  items: readonly MenuItemRecord[];
  align?: 'start' | 'end';
  side?: 'bottom' | 'left' | 'right';
  /** In pixels, or as wide as the anchor. */
  width?: number | 'anchor';
}

/** Open as long as it is mounted: at its anchor, or as a sheet from below in a narrow window. */
export const Menu = latePopup<MenuProps>(async () => (await import('./MenuPanel.tsx')).MenuPanel, {
  soon: true,
});
