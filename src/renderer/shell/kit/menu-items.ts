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

interface MenuSeparator {
  kind: 'separator';
}

interface MenuLabel {
  kind: 'label';
  label: ReactNode;
}

interface MenuCustom {
  kind: 'custom';
  render(): ReactNode;
}

/** An item, or the condition under which it isn't offered. */
export type MaybeItem = MenuItemRecord | false | undefined;

/** One menu out of groups, with lines between them. What isn't offered leaves nothing behind. */
export const menuOfGroups = (...groups: readonly (readonly MaybeItem[])[]): MenuItemRecord[] =>
  groups
    .map((group) => group.filter((item) => item !== undefined && item !== false))
    .filter((group) => group.length > 0)
    .flatMap((group, place) => (place ? [{ kind: 'separator' }, ...group] : group));
