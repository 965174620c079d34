import type { ReactNode } from 'react';

/** One entry of a menu. */
export type MenuItemRecord = MenuAction | MenuSeparator | MenuLabel | MenuCustom;

export interface MenuAction {
  kind?: undefined;
  label: ReactNode;
  onSelect(): void;
  /** A 16 px glyph at the right end. */
  icon?: ReactNode;
  /** Small content before the label: a colour dot, an avatar. */
  lead?: ReactNode;
  /** A short text at the right. */
  hint?: ReactNode;
  /** A smaller second line. */
  description?: ReactNode;
  /** Present: the row is a checkbox. */
  checked?: boolean;
  /** Present: the row is one of several radio rows. */
  selected?: boolean;
  /** The menu stays open when the row is chosen. */
  keepOpen?: boolean;
  danger?: boolean;
  disabled?: boolean;
}

export interface MenuSeparator {
  kind: 'separator';
}

export interface MenuLabel {
  kind: 'label';
  label: ReactNode;
}

export interface MenuCustom {
  kind: 'custom';
  render(): ReactNode;
}

/** For lists put together from parts, whose first part may be empty. */
export const dropLeadingSeparator = (items: readonly MenuItemRecord[]): readonly MenuItemRecord[] =>
  items[0]?.kind === 'separator' ? items.slice(1) : items;
