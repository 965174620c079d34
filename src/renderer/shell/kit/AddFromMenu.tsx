import { Plus } from 'lucide-react';
import type { ReactNode } from 'react';
import { useAnchor } from './anchor.ts';
import { Button } from './Button.tsx';
import type { MenuItemRecord } from './menu-items.ts';
import { Menu, type MenuProps } from './Menu.tsx';

interface AddFromMenuProps extends Pick<MenuProps, 'align' | 'width'> {
  /** Asked while the menu is open. */
  items(): readonly MenuItemRecord[];
  onOpen?(): void;
  disabled?: boolean;
  busy?: boolean;
  /** What is added. */
  children: ReactNode;
}

/** A small button with a plus: its menu offers what can be added to the list beside it. */
export function AddFromMenu(props: AddFromMenuProps) {
  const { items, onOpen, align, width = 260, disabled, busy, children } = props;
  const { anchor, toggle, close } = useAnchor();
  return (
    <>
      <Button
        variant="secondary"
        size="sm"
        aria-haspopup="menu"
        aria-expanded={anchor !== null}
        disabled={disabled}
        busy={busy}
        onClick={(event) => {
          if (!anchor) onOpen?.();
          toggle(event);
        }}
      >
        <Plus size={16} aria-hidden />
        {children}
      </Button>
      {anchor && <Menu anchor={anchor} align={align} width={width} onClose={close} items={items()} />}
    </>
  );
}
