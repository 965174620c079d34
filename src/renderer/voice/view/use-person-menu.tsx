/*
 * Gives a tile the context menu of its person. The hook holds nothing but the point of the last
 * right click: the handler sets it, closing the menu clears it. A caller has to render the menu as
 * well as attach the handler.
 */
import { type MouseEvent, type ReactNode, useState } from 'react';
import type { User } from '../../../domain/records.ts';
import type { Point } from '../../shell/kit/index.ts';
import { UserMenu } from '../../shell/menus/index.ts';

/** The menu of the person whom a tile shows, at the pointer. */
export function usePersonMenu(user: User): { menu: ReactNode; onContextMenu(event: MouseEvent): void } {
  // Null means closed, and then the menu renders nothing.
  const [anchor, setAnchor] = useState<Point | null>(null);
  return {
    menu: anchor && <UserMenu user={user} anchor={anchor} onClose={() => setAnchor(null)} />,
    // Without preventDefault the browser's own menu would open too.
    onContextMenu(event) {
      event.preventDefault();
      setAnchor({ x: event.clientX, y: event.clientY });
    },
  };
}
